#include "ui/utils/StringUtils.h"

namespace brinvale::StringUtils {

std::string replace(std::string text, std::string_view pattern, std::string_view replacement) {
    if (pattern.empty()) return text;
    for (auto at = text.find(pattern); at != text.npos; at = text.find(pattern, at + replacement.size()))
        text.replace(at, pattern.size(), replacement);
    return text;
}

std::string replaceOnce(std::string text, std::string_view pattern, std::string_view replacement) {
    const auto at = pattern.empty() ? text.npos : text.find(pattern);
    return at == text.npos ? text : text.replace(at, pattern.size(), replacement);
}

}  // namespace brinvale::StringUtils
