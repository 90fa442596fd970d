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

    // A ship starts at the position and follows both paths with one progress.
    const Vector2D& fromCityPos() const { return _points.front(); }
    const MotionPath& fromCityX() const { return _fromCityX; }
    const MotionPath& fromCityY() const { return _fromCityY; }
    const Vector2D& toCityPos() const { return _points.back(); }
    const MotionPath& toCityX() const { return _toCityX; }
    const MotionPath& toCityY() const { return _toCityY; }

private:
    std::vector<Vector2D> _points;
    MotionPath _fromCityX, _fromCityY, _toCityX, _toCityY;
};

}  // namespace brinvale
