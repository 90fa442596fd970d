#pragma once

#include <optional>
#include <string_view>

namespace brinvale {

/// A web address inside a text, written "@label@https://address@".
struct TextLink {
    std::string_view label;  ///< the address itself where the text names none
    std::string_view address;
    std::size_t begin, end;  ///< where the markup stands in the text
};

/// The next link from a place in the text on. The results point into the text.
std::optional<TextLink> findLink(std::string_view text, std::size_t from = 0);

}  // namespace brinvale
