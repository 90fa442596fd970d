/*
 * Replaces patterns in strings, splits text into lines and compares endings regardless of case.
 */
#include "ui/utils/StringUtils.h"

#include <algorithm>

#include "base/Text.h"

namespace brinvale::StringUtils {

std::string replace(std::string text, std::string_view pattern, std::string_view replacement) {
    if (pattern.empty()) return text;
    // The search goes on behind the inserted text, so replacing "a" with "aa" comes to an end.
    for (auto at = text.find(pattern); at != text.npos; at = text.find(pattern, at + replacement.size()))
        text.replace(at, pattern.size(), replacement);
    return text;
}

std::string replaceOnce(std::string text, std::string_view pattern, std::string_view replacement) {
    const auto at = pattern.empty() ? text.npos : text.find(pattern);
    return at == text.npos ? text : text.replace(at, pattern.size(), replacement);
}

std::vector<std::string> splitLines(std::string_view text) {
    constexpr std::string_view BREAKS = "\r\n";
    std::vector<std::string> lines;
    // Each start is a character that is no break, which skips blank lines: "a\r\n\r\nb" gives "a"
    // and "b".
    for (auto start = text.find_first_not_of(BREAKS); start != text.npos;) {
        // After the last break find_first_of gives npos, and min turns it into the end of the
        // text.
        const auto end = std::min(text.find_first_of(BREAKS, start), text.size());
        lines.emplace_back(text.substr(start, end - start));
        start = text.find_first_not_of(BREAKS, end);
    }
    return lines;
}

bool endsWith(std::string_view text, std::string_view ending) { return lowerCase(text).ends_with(lowerCase(ending)); }

}  // namespace brinvale::StringUtils
