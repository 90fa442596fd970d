#pragma once

#include "World.h"

namespace brinvale::tools {

/// A building in one of its stages, or its construction site. The origin is the bottom corner of its footprint.
struct BuildingPicture {
    BuildingPicture(const World& world, const Definitions::Building& building, const Definitions::Look& look,
                    Season season = Season::SUMMER);

    Coat coat;
    Area frame;  ///< whole units around the footprint and all that is drawn
    std::optional<Point> chimney;
};

}  // namespace brinvale::tools
