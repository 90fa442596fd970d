#pragma once

#include "../../flat/Surface.h"
#include "Picture.h"

namespace brinvale::tools {

/// Paints the part of a coat that lies in an area of whole units. A large one is painted in strips, side by side.
Surface paint(const Coat& coat, const Area& area);

}  // namespace brinvale::tools
