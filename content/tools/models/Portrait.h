#pragma once

#include "content/tools/models/Mesh.h"

namespace brinvale::tools {

/// A vessel as windows show it: from the side and a little from the front, bow to the left, on a transparent ground
/// and cut off at the water. `fill` is how much of the picture it takes, up to 1; `scale` multiplies its pixels across
/// and down.
Pixels portraitOf(const Mesh& vessel, float fill, int scale = 1);

}  // namespace brinvale::tools
