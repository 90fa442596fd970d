/*
 * Finds the next link markup in a text by searching for the address first and then for the @ signs
 * around it.
 */
#include "ui/utils/LinkMarkup.h"

#include <algorithm>

namespace brinvale {

namespace {

constexpr std::size_t NONE = std::string_view::npos;

bool isAddressAt(std::string_view text, std::size_t mark) {
    return text.substr(mark).starts_with("@http://") || text.substr(mark).starts_with("@https://");
}

}  // namespace

std::optional<TextLink> findLink(std::string_view text, std::size_t from) {
    // NONE is the greatest size_t, so min picks the scheme that occurs, or the earlier one of two.
    std::size_t mark = std::min(text.find("@http://", from), text.find("@https://", from));
    if (mark == NONE) return std::nullopt;
    std::size_t close = text.find('@', mark + 1);
    if (close == NONE) return std::nullopt;

    std::size_t open = mark > from ? text.rfind('@', mark - 1) : NONE;
    // An @ before the starting place is out of bounds, such as the one that closed the previous
    // link.
    if (open != NONE && open < from) open = NONE;
    // A label may look like an address itself.
    const std::size_t next = text.find('@', close + 1);
    if (open == NONE && next != NONE && isAddressAt(text, close)) {
        open = mark;
        mark = close;
        close = next;
    }
    const std::size_t begin = open == NONE ? from : open, labelStart = open == NONE ? from : open + 1;
    const std::string_view address = text.substr(mark + 1, close - mark - 1);
    const std::string_view label = text.substr(labelStart, mark - labelStart);
    return TextLink{label.empty() ? address : label, address, begin, close + 1};
}

}  // namespace brinvale
