#pragma once

#include <pugixml.hpp>

#include "client/game/utils/Vector2D.h"

namespace brinvale::tools {

/// The ground of a place on the chart: an oval, a little below the middle of its landmark.
struct Island {
    /// From the place's upper left corner and its size.
    Island(double mapX, double mapY, double isoWidth, double isoHeight);

    /// With the water that lies so near to its shore.
    bool holds(const Vector2D& point, double offShore = 0) const;

    Vector2D middle;
    double halfWidth;
};

/// Routes begin and end so far from the shore, and have a point every so often.
inline constexpr double ROUTE_OFF_SHORE = 16;
inline constexpr double ROUTE_STEP = 22;

/// Gives an item, or each of its spots, the "points" and "controls" of a smooth route from home that bends towards each
/// point of its "via" in turn. Routes whose "via" begins alike share their first dots.
void spellOutRoutes(pugi::xml_node item, pugi::xml_node hometown);

}  // namespace brinvale::tools
