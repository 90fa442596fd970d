/*
 * Measures, cuts and recases UTF-8 text and fills numbered placeholders. Counting and cutting
 * share one test for a character's first byte, so they agree on where characters begin.
 */
#include "base/Text.h"

#include <algorithm>
#include <charconv>

#include "base/Value.h"

namespace brinvale {

namespace {

// Continuation bytes have the form 10xxxxxx: of the two bytes of "é", C3 A9, only C3 passes.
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
    // The count drops at each character's beginning, and the beginning met at zero is the cut: the
    // first two characters of "aéb" end before byte 3.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (beginsCharacter(text[i]) && count-- == 0) return text.substr(0, i);
    return text;
}

std::string_view lastCharacters(std::string_view text, std::size_t count) {
    const std::size_t length = characterCount(text);
    // Testing the length first keeps the unsigned subtraction from wrapping.
    return length <= count ? text : text.substr(firstCharacters(text, length - count).size());
}

std::string lowerCase(std::string_view text) { return withAlphabet(text, 'A', 'a'); }
std::string upperCase(std::string_view text) { return withAlphabet(text, 'a', 'A'); }

std::string formatString(std::string_view format, std::span<const Value> values) {
    std::string text;
    const char* const end = format.data() + format.size();
    for (const char* at = format.data(); at != end;) {
        std::size_t number = values.size();
        // Without digits, or with a number too large, from_chars leaves the number at
        // values.size(), which the test below refuses, so the brace is copied as it stands.
        const char* const close = *at == '{' ? std::from_chars(at + 1, end, number).ptr : end;
        if (close != end && close != at + 1 && *close == '}' && number < values.size()) {
            text += values[number].asText();
            at = close + 1;
        } else {
            text += *at++;
        }
    }
    return text;
}

}  // namespace brinvale
