#pragma once

#include <string>
#include <string_view>

#include "base/Text.h"

namespace brinvale {

/// Networks that want to be logged in to first, a hotel's say, answer every request with a page of their own.
inline bool isWebPage(std::string_view reply) {
    const std::string text = lowerCase(reply);
    return text.find("<!doctype html") != text.npos || text.find("<html") != text.npos;
}

}  // namespace brinvale
