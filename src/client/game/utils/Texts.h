#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace brinvale {

/// The text without the white space around it.
inline std::string_view trimmed(std::string_view text) {
    const auto isBlank = [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

/// The pieces between the separators, empty ones too; at most as many as asked for, the last with all that is left. An
/// empty text is one empty piece.
std::vector<std::string_view> split(std::string_view text, char separator, std::size_t most = std::string_view::npos);

}  // namespace brinvale
