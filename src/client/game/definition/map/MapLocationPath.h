#pragma once

#include <vector>

#include "client/game/utils/BezierPath.h"

namespace brinvale {

/// The route between the harbour and a place on the map. The way home is the way out, backwards.
class MapLocationPath {
public:
    explicit MapLocationPath(const BezierPath& path);

    /// From the harbour to the place; the map draws a dot at each.
    const std::vector<Vector2D>& points() const { return _points; }

    const PathLeg& fromCity() const { return _fromCity; }
    const PathLeg& toCity() const { return _toCity; }

private:
    std::vector<Vector2D> _points;
    PathLeg _fromCity, _toCity;
};

}  // namespace brinvale
