#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Texts are UTF-8. Their lengths are counted in characters, and no character is ever cut in two.

namespace brinvale {

std::size_t characterCount(std::string_view text);

/// The beginning or the end of a text; the whole text when it isn't longer.
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string_view lastCharacters(std::string_view text, std::size_t count);

/// For codes, schemes and keywords: only the letters A to Z change, whatever the locale.
std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);

}  // namespace brinvale
