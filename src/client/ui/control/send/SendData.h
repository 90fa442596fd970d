#pragma once

#include "base/Object.h"

namespace brinvale {

class MapLocationModel;

/// What each of the windows that send a ship is opened with: a place of its own kind.
struct PlaceData {
    Ref<MapLocationModel> location;
};

}  // namespace brinvale
