#pragma once

#include <cstddef>
#include <string_view>

// Texts are UTF-8. Their lengths are counted in characters, and no character is ever cut in two.

namespace brinvale {

std::size_t characterCount(std::string_view text);

/// The beginning or the end of a text; the whole text when it isn't longer.
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string_view lastCharacters(std::string_view text, std::size_t count);

}  // namespace brinvale
