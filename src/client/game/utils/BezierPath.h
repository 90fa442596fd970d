#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "client/game/utils/Vector2D.h"
#include "tween/MotionPath.h"

namespace brinvale {

/// A stretch of a path as a tween takes it: whoever stands at `start` and follows `x` and `y` in step comes to `end`.
struct PathLeg {
    Vector2D start, end;
    MotionPath x, y;
};

/// A chain of quadratic Bezier segments, as the definitions write the ways of ships and boats.
class BezierPath {
public:
    /// Reads "x0,y0,x1,y1,…" and one control point for each segment in the same form. What isn't such a path gives
    /// none, and one warning that names its owner.
    static std::optional<BezierPath> parse(std::string_view points, std::string_view controls, std::string_view owner);

    /// At least one.
    const std::vector<Vector2D>& points() const { return _points; }
    int segmentCount() const { return static_cast<int>(_points.size()) - 1; }

    /// The way from one point to another, by their places in the list; backwards when the first is the higher. Places
    /// beyond the ends count as the ends.
    PathLeg leg(int from, int to) const;

private:
    std::vector<Vector2D> _points;
    std::vector<Vector2D> _controls;
};

}  // namespace brinvale
