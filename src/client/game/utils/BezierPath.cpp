/*
 * Reads a path from two texts and cuts stretches out of it for tweens. Parsing checks everything
 * before a path is built, so leg can index points and controls without further checks.
 */
#include "client/game/utils/BezierPath.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"

namespace brinvale {

namespace {

constexpr double FARTHEST_PATH_POINT = 1e6;

/// None unless the text is pairs of numbers, all of them somewhere near the world.
std::optional<std::vector<Vector2D>> pathPointsIn(std::string_view text) {
    std::vector<Vector2D> points;
    // Blank is an empty list, not a failure: a path of a single point has no segments and needs no
    // controls.
    if (trimmed(text).empty()) return points;
    const auto pieces = split(text, ',');
    if (pieces.size() % 2 != 0) return std::nullopt;
    const auto isBad = [](std::string_view piece) {
        // The comparison is negated so that NaN, for which it is false, counts as bad too.
        return trimmed(piece).empty() || !(std::abs(parseReal(piece)) <= FARTHEST_PATH_POINT);
    };
    if (std::ranges::any_of(pieces, isBad)) return std::nullopt;
    for (std::size_t i = 0; i < pieces.size(); i += 2)
        points.push_back({parseReal(pieces[i]), parseReal(pieces[i + 1])});
    return points;
}

}  // namespace

std::optional<BezierPath> BezierPath::parse(std::string_view points, std::string_view controls,
                                            std::string_view owner) {
    const auto refuse = [&](std::string_view reason) {
        log.warn("{0} has no path: {1}", {owner, reason});
        return std::nullopt;
    };
    auto ends = pathPointsIn(points), pulls = pathPointsIn(controls);
    if (!ends || ends->empty()) return refuse("its points aren't pairs of numbers");
    if (!pulls) return refuse("its controls aren't pairs of numbers");
    // Three points need two controls; spare ones are accepted. The subtraction can't wrap, as
    // empty points were refused above.
    if (pulls->size() < ends->size() - 1) return refuse("a segment lacks its control point");

    BezierPath path;
    path._points = std::move(*ends);
    path._controls = std::move(*pulls);
    return path;
}

PathLeg BezierPath::leg(int from, int to) const {
    from = std::clamp(from, 0, segmentCount());
    to = std::clamp(to, 0, segmentCount());
    PathLeg leg{_points[from], _points[to], {}, {}};
    // When both places are equal the loop doesn't run, and the leg stays at its point.
    const int step = from < to ? 1 : -1;
    for (int at = from; at != to; at += step) {
        const Vector2D& end = _points[at + step];
        // Control i belongs to the segment between points i and i + 1, whichever way it is
        // travelled: from 2 back to 1 takes control 1.
        const Vector2D& control = _controls[std::min(at, at + step)];
        leg.x.add(end.x, control.x);
        leg.y.add(end.y, control.y);
    }
    return leg;
}

}  // namespace brinvale
