#include "base/Text.h"

#include <algorithm>

namespace brinvale {

namespace {

bool beginsCharacter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

/// The alphabet that begins with one letter becomes that which begins with the other.
std::string withAlphabet(std::string_view text, char from, char to) {
    std::string changed(text);
    for (char& letter : changed)
        if (letter >= from && letter <= from + ('z' - 'a')) letter = static_cast<char>(letter - from + to);
    return changed;
}

}  // namespace

std::size_t characterCount(std::string_view text) {
    return static_cast<std::size_t>(std::ranges::count_if(text, beginsCharacter));
}

std::string_view firstCharacters(std::string_view text, std::size_t count) {
    for (std::size_t i = 0; i < text.size(); ++i)
        if (beginsCharacter(text[i]) && count-- == 0) return text.substr(0, i);
    return text;
}

std::string_view lastCharacters(std::string_view text, std::size_t count) {
    const std::size_t length = characterCount(text);
    return length <= count ? text : text.substr(firstCharacters(text, length - count).size());
}

std::string lowerCase(std::string_view text) { return withAlphabet(text, 'A', 'a'); }
std::string upperCase(std::string_view text) { return withAlphabet(text, 'a', 'A'); }

}  // namespace brinvale
