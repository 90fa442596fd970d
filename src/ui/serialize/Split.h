#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace brinvale {

/// The pieces between the separators, nothing trimmed and none left out: "a,,b" has three.
inline std::vector<std::string> piecesOf(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

}  // namespace brinvale
