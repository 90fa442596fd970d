#pragma once

#include <string>
#include <string_view>

/// An empty pattern is found nowhere, and what was put in is never searched again.
namespace brinvale::StringUtils {

std::string replace(std::string text, std::string_view pattern, std::string_view replacement);
/// Only the first.
std::string replaceOnce(std::string text, std::string_view pattern, std::string_view replacement);

}  // namespace brinvale::StringUtils
