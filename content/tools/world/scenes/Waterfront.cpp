/*
 * Paints the quay with walls, paving and kerb, then what stands on it, the piers, the rocks below
 * the capes and the things in the water, each laid over the one before. Heights count from the
 * quay's top at 0 down to SEA, which is negative. What stands at SEA is finished without shadows.
 */
#include "Town.h"

namespace brinvale::tools {

namespace {

// Heights on the face count up from the water, so HEIGHT is the quay's top. The strips of 9, 5 and
// 2 overlap and darken the wall towards the water. Posts begin at 22, so a wall of 32 or less has
// none.
void quayWall(Picture& p, Side side, Vec from, double length) {
    constexpr double HEIGHT = -SEA;
    constexpr Colour WEED = 0x3F6650;
    const Face f = upright(p, side, {from.u, from.v, SEA}, rectangle(0, 0, length, HEIGHT));
    surface(f, length, HEIGHT, Wall::STONE, 0xB0A697);
    f.rect(0, 0, length, 9, {WEED, .3});
    f.rect(0, 0, length, 5, {WEED, .5});
    f.rect(0, 0, length, 2, {INK, .3});
    f.rect(0, HEIGHT - 6, length, 3, {INK, .2});
    f.rect(0, HEIGHT - 3.5, length, 3.5, SANDSTONE);
    for (const double s : steps(22, length - 10, 62)) {
        f.rect(s + 2, 0, 5, 22, {INK, .2});
        f.rect(s, -1, 4.5, 26, Paint(BEAM).out(2));
    }
}

void quayWalls(Picture& p, const Outline& edge) {
    p.stroke(moved(edge, {0, 7 - SEA}), 0x0B4A70, 40, .16);
    p.stroke(moved(edge, {0, 4 - SEA}), 0x0B4A70, 22, .24);
    const Outline foam = resample(moved(edge, {0, 1 - SEA}), 6);
    // Dashes of 6 and 3 points alternate: 0 to 6, 7 to 10, 11 to 17.
    for (std::size_t i = 0, length = 6; i < foam.size(); i += length + 1, length = 9 - length)
        p.stroke(part(foam, i, i + length), FOAM, 5, .8);

    std::vector<double> order = steps(1, double(edge.size()));
    // The smaller sum of y lies further back and goes first, so that nearer walls cover it.
    std::ranges::stable_sort(order, {}, [&](double i) { return edge[i - 1].y + edge[i].y; });
    for (const double i : order) {
        const Vec a = unproject(edge[i - 1]), b = unproject(edge[i]);
        // Only edges towards greater u or smaller v show a wall; the others face away. The 1
        // passes over tiny differences left by unproject.
        if (b.u > a.u + 1) quayWall(p, Side::LEFT, a, b.u - a.u);
        if (b.v < a.v - 1) quayWall(p, Side::RIGHT, a, a.v - b.v);
    }
}

Mark quayStones(const Outline& outline, Season season) {
    Picture p("quay stones", season);
    p.fill(outline, 0xA69B8A);
    Area ground;  // in u and v
    for (const Point& q : outline) ground.take(Point{unproject(q).u, unproject(q).v});
    int row = 0;
    for (const double v : steps(ground.top, ground.bottom, 12)) {
        for (const double u : steps(ground.left - row++ % 2 * 8, ground.right, 16)) {
            const Point at = project({u + 8, v + 6, 0});
            // One of four points round the centre on the quay is enough for a stone. cutOut trims
            // what hangs over, and with it the outer half of the kerb's strokes.
            if (std::ranges::none_of(oval(at, 14, 8, 4), [&](Point q) { return inside(q, outline); })) continue;
            Colour stone = p.chance(.82) ? 0xC2B6A2 : p.pick({0xC9B095, 0xB0AEA6});
            stone = tone(stone, p.any(-.04, .1) + .07 * noise(at, 50));
            if (p.isWinter()) stone = mix(stone, SNOW, std::clamp(.35 + .7 * noise(at, 40) + p.any(.2), 0., 1.));
            level(p).rect(u + .5, v + .5, 15, 11, stone);
        }
    }
    p.stroke(closed(outline), 0xA8987F, 15);
    p.stroke(closed(outline), p.isWinter() ? SNOW : 0xF0E2C2, 13);
    return cutOut(std::move(p).finished(), outline);
}

void kerbJoints(Picture& p, const Outline& edge) {
    for (std::size_t i = 1; i < edge.size(); ++i) {
        const Vec way = unproject(edge[i]) - unproject(edge[i - 1]), along = unit(way);
        // Each joint is the edge's direction turned towards the back, so it runs into the quay.
        for (const Point& at : resample({edge[i - 1], edge[i]}, 20))
            p.stroke({at, at + project(Vec{along.v, -along.u, 0} * 7)}, 0xB7A587, .8);
    }
}

Coat standing(const TownPlan& plan, std::string_view name, double ground, Season season) {
    Things things;
    plan.addThings(things, name);
    if (season == Season::WINTER)
        if (const Description* more = plan.source.find(std::string(name) + "_in_winter")) plan.addThings(things, *more);
    Picture p(name, season);
    // Must be set before plant, since the plan's things read it while they are painted.
    p.ground = ground;
    things.plant(p);
    return ground == SEA ? std::move(p).withoutShadows() : std::move(p).finished();
}

/// Rocks that have fallen from the capes.
Coat reefs(const TownPlan& plan, Season season) {
    Picture p("reefs", season);
    p.ground = SEA;
    Things rocks;
    for (const Point& foot : resample(plan.westCape, 46) + resample(plan.eastCape, 46)) {
        // The capes' outline is the cliff's top, and its foot is 42 lower, so 54 lies just beyond
        // it in the water. The washes are painted at once and the rocks only by plant, so no wash
        // covers a rock.
        const Point at = foot + Point{0, 54} + p.anyPoint(14, 8);
        const double r = p.any(6, 18);
        wash(p, at, r);
        rocks.addRock(at, r);
    }
    rocks.plant(p);
    return std::move(p).withoutShadows();
}

}  // namespace

Coat waterfront(const TownPlan& plan, Season season) {
    Picture p("quay", season);
    quayWalls(p, plan.quay);
    // quay runs from left to right and quay_back from right to left, which closes the outline.
    p.add(quayStones(plan.quay + plan.line("quay_back"), season));
    kerbJoints(p, plan.quay);
    p.add(placed(standing(plan, "on_the_quay", 0, season), {}));
    p.add(placed(standing(plan, "piers", 0, season), {}));
    p.add(placed(reefs(plan, season), {}));
    p.add(placed(standing(plan, "in_the_water", SEA, season), {}));
    return std::move(p).finished();
}

}  // namespace brinvale::tools
