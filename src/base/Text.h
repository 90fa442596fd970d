#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>

// Texts are UTF-8. Their lengths are counted in characters, and no character is ever cut in two.

namespace brinvale {

class Value;

std::size_t characterCount(std::string_view text);

/// The beginning or the end of a text; the whole text when it isn't longer.
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string_view lastCharacters(std::string_view text, std::size_t count);

/// For codes, schemes and keywords: only the letters A to Z change, whatever the locale.
std::string lowerCase(std::string_view text);
std::string upperCase(std::string_view text);

/// Puts the text of value n wherever "{n}" stands. What a value itself says is never filled.
std::string formatString(std::string_view format, std::span<const Value> values);

}  // namespace brinvale
