#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace brinvale {

/// The text without the white space around it.
std::string_view trimmed(std::string_view text);

/// The pieces between the separators, empty ones too; at most as many as asked for, the last with all that is left. An
/// empty text is one empty piece.
std::vector<std::string_view> split(std::string_view text, char separator, std::size_t most = std::string_view::npos);

}  // namespace brinvale
