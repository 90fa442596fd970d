#pragma once

#include <string>
#include <vector>

#include "base/Value.h"

namespace brinvale {

/// Puts each value in place of the first "%s" that is left. Surplus values and surplus placeholders change nothing.
std::string replaceSpecials(std::string text, const std::vector<Value>& values);

}  // namespace brinvale
