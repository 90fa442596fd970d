#pragma once

#include <string>
#include <string_view>
#include <vector>

/// An empty pattern is found nowhere, and what was put in is never searched again.
namespace brinvale::StringUtils {

std::string replace(std::string text, std::string_view pattern, std::string_view replacement);
/// Only the first.
std::string replaceOnce(std::string text, std::string_view pattern, std::string_view replacement);

/// Without the empty ones, whatever the line ends are.
std::vector<std::string> splitLines(std::string_view text);
/// Capitals don't matter.
bool endsWith(std::string_view text, std::string_view ending);

}  // namespace brinvale::StringUtils
