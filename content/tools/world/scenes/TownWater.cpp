/*
 * Paints the sea from one depth field, which the constructor builds from the waterline. bands
 * gives the broad colours, cut away where land will lie, and adds the running water. surf gives
 * the fine lines along the coast, which townGround lays under the land.
 */
#include "Town.h"

namespace brinvale::tools {

namespace {

std::vector<Depth::Shore> shoreOf(const TownPlan& plan) {
    std::vector<Depth::Shore> shore;
    for (const Point& at : resample(plan.waterline, 16)) {
        const double alongQuay = at.x - plan.quay.front().x;
        const bool isQuay = alongQuay > 0 && at.x < plan.quay.back().x;
        // The quay is tested first, so it wins where the beach is near. Its value falls from .85
        // and stays at .55 from 600 along the quay.
        shore.push_back({at, isQuay ? std::max(.55, .85 - .0005 * alongQuay) : near(at, plan.beach, 40) ? 1.9 : 1.05});
    }
    return shore;
}

/// Pale cells in the shallows; the gaps between them read as ripples.
void caustics(Picture& p, const Area& area, const Depth& depth) {
    for (const Point& at : scatter(p, area, 30)) {
        // Depths from 14 to 24 all pass; below that the chance falls, and beyond 130 none does.
        if (depth.at(at) < 14 || p.any(14, 120) < depth.at(at) - 10) continue;
        const double r = p.any(8, 16);
        Outline cell = oval(at, r, r * .4, 5);
        for (Point& q : cell) q = q + p.anyPoint(4, 1.5);
        p.fill(rounded(cell), 0xD8FFF4, p.any(.1, .22));
    }
}

}  // namespace

TownWater::TownWater(const TownPlan& plan)
    : _plan(plan), _depth(plan.size, shoreOf(plan), {plan.waterline + plan.behind}, 12) {}

Coat TownWater::bands(Season season) const {
    Picture p("water", season);
    const Area all = _plan.size.grown(40);
    p.fill(rectangle(all.left, all.top, all.width(), all.height()), DEEP);
    for (const Point& at : scatter(p, all, 330)) {
        Outline swell = oval(at, p.any(150, 330), p.any(40, 85), 14);
        for (Point& q : swell) q = q + p.anyPoint(44, 17);
        p.fill(rounded(swell, 3), p.pick({0x0F5482, WATER}), .2);
    }
    _depth.paintBands(p, 620);
    for (const Point& at : scatter(p, areaOf(_plan.beach).grown(150), 85))
        if (_depth.at(at) > 45 && _depth.at(at) < 130 && p.chance(.5))
            for (int i = 0; i < 5; ++i) p.spot(at + p.anyPoint(20, 8), {p.any(4, 11), p.any(2.5, 4.5)}, 0x15809A, .2);
    caustics(p, all, _depth);
    // Fish stand where the boats go for them.
    for (const Point& spot : _plan.definitions.fishingSpots)
        for (int i = 0; i < 14; ++i)
            p.fill(moved({{-7, 2}, {0, -2}, {5, -2}, {9, -6}, {10, -1}, {0, 2}}, spot + p.anyPoint(60, 22), 1.3),
                   0x0C4670, .45);

    // wet is the part that is kept. Each column takes the highest shore within 100 and goes 50
    // above it, so that water reaches under the land's uneven edge: shores at 600 and 560 give
    // 510. A column with no shore near stays at the bottom.
    const Outline shore = resample(_plan.waterline, 16);
    Outline wet{{all.right, all.bottom}, {all.left, all.bottom}};
    for (const double x : steps(all.left, all.right + 40, 40)) {
        wet.push_back({x, all.bottom});
        for (const Point& q : shore)
            if (std::abs(q.x - x) < 100) wet.back().y = std::min(wet.back().y, q.y - 50);
    }
    // The running water is added after the cut, since it comes from far above the shore and would
    // be lost with the rest.
    return {cutOut(std::move(p).finished(), wet), placed(runningWater(_plan, season), {})};
}

Coat TownWater::surf() const {
    Picture p("surf");
    _depth.paintSurf(p, 62, 3, .35, 14);
    _depth.paintSurf(p, 40, 4.5, .65, 14);
    _depth.paintSurf(p, 22, 6, .9, 18);
    const Coat surf = std::move(p).finished();
    // Only the open coast has it.
    const Point west = _plan.quay.front(), east = _plan.quay.back();
    const double right = _plan.size.right + 8, bottom = _plan.size.bottom;
    // The two shapes leave out the stretch before the quay; the left one slants back by 400 from
    // the quay's end.
    return {cutOut(surf, {{-8, 8}, {west.x, 8}, west, {west.x - 400, bottom}, {-8, bottom}}),
            cutOut(surf, {{east.x, 8}, {right, 8}, {right, bottom}, {east.x, bottom}})};
}

}  // namespace brinvale::tools
