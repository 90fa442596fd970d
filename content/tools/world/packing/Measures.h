#pragma once

#include <string>

namespace brinvale::tools {

struct World;

/// What the definitions learn from the pictures: the sizes, pivots and smoke of buildings. Each
/// element is named after a kind of definition and holds, beside the XPath `to` of its place, what is added there.
std::string measuresOf(const World& world);

}  // namespace brinvale::tools
