/*
 * Cuts a text into views, not copies, so the text must outlive its pieces.
 */
#include "client/game/utils/Texts.h"

namespace brinvale {

std::vector<std::string_view> split(std::string_view text, char separator, std::size_t most) {
    std::vector<std::string_view> pieces;
    // With most 2, "a,b" stays whole after the first cut.
    while (pieces.size() + 1 < most) {
        const auto end = text.find(separator);
        if (end == std::string_view::npos) break;
        pieces.push_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    pieces.push_back(text);
    return pieces;
}

}  // namespace brinvale
