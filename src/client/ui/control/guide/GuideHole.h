#pragma once

#include <optional>

#include "engine/Geometry.h"

namespace brinvale {

class Object;

/// Where the guide's overlay leaves a target in the light, in whole UI units of the stage. The target is a boat, a
/// ship, a building, a place of the map, a window or a control; what the width and the height mean depends on which.
/// Nothing for any other, and for one that is gone.
std::optional<Rect> holeAround(const Object& target, int width, int height);

}  // namespace brinvale
