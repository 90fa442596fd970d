/*
 * Builds natural scenery: ground, cliffs, plants and water. Depth turns shores and lands into a
 * grid of distances once, and its contours then feed both the colour bands and the surf. Things
 * only collects feet and drawing functions, which run when plant is called.
 */
#include "Terrain.h"

namespace brinvale::tools {

namespace {

// Both the depth where no shore reaches and the reach of a shore. It must stay above the deepest
// band: noise within 1 either way can shrink it to 648, against a band at 620.
constexpr double OPEN_SEA = 900;

// Wall and pillars both ask here, so they rise and sink together. The waves reach at most three
// swells: 100 with a swell of 5 stays within 85 to 115.
double heightAt(const Cliff& cliff, double x) {
    return cliff.height + cliff.swell * (2 * std::sin(x / 170 + 1.6) + std::sin(x / 61));
}

/// The wall, in three tiers that lean back. Returns its rim.
Outline cliffWall(Picture& p, const Cliff& cliff) {
    const double step = cliff.step, BULGES[] = {0, .42, .5, .1};
    const Outline walked = resample(cliff.foot, step / 3);
    // Corners stand two to five thirds of a step apart and bulge by turns towards the viewer. The
    // first bulge is 0 and the last foot point is added unmoved, so both ends stay where the foot
    // has them.
    Outline line;
    for (std::size_t i = 0; i < walked.size(); i += p.pick<int>({2, 3, 3, 5}))
        line.push_back(walked[i] + Point{0, BULGES[line.size() % 4] * step * p.any(.4, 1.3)});
    line.push_back(cliff.foot.back());

    // share runs from 0 at the foot to 1 at the rim. All tiers walk the same line, so they have
    // equally many corners, which the facets below pair by index.
    const auto tier = [&](double share, double rough) {
        Corners corners;
        for (const Point& q : line)
            corners.push_back(unproject(q + p.anyPoint(step * .12, step * .06) - Point{0, share * step * .3}) +
                              UP * (heightAt(cliff, q.x) * (share + p.any(rough))));
        return corners;
    };
    const Corners tiers[] = {tier(0, 0), tier(.38, .12), tier(.72, .12), tier(1, 0)};
    for (int k = 0; k < 3; ++k)
        for (std::size_t i = 1; i < line.size(); ++i)
            p.facet({tiers[k][i - 1], tiers[k][i], tiers[k + 1][i], tiers[k + 1][i - 1]},
                    tone(cliff.rock, -.2 + .15 * k + p.any(.04)));
    return project(tiers[3]);
}

/// A plain cliff is a curtain: pillars in front break the wall up.
void cliffPillars(Picture& p, const Cliff& cliff) {
    const double step = cliff.step;
    // From the tall row close to the wall to the low one farthest out, so that nearer pillars
    // cover those behind.
    for (const auto& [share, out, often] : {Vec{.92, .1, .45}, {.6, .36, .55}, {.3, .6, .4}}) {
        for (const Point& q : resample(cliff.foot, step * .95)) {
            if (!p.chance(often + .35 * noise({q.x, share * 500}, step * 1.6))) continue;
            if (cliff.gap && std::abs(q.x - *cliff.gap) < 52) continue;
            const Vec at = unproject(q + Point{p.any(step * .3), out * step});
            const MaybeColour top = p.chance(share + .1) ? tone(cliff.turf, p.any(.08)) : MaybeColour();
            const double r = step * p.any(.42, .72) * (.6 + share * .4);
            rock(p, at.u, at.v, r, heightAt(cliff, q.x) * share * p.any(.8, 1.12), cliff.rock, top, .8);
        }
    }
}

}  // namespace

Outline scatter(Picture& p, const Area& area, double gap) {
    Outline points;
    int row = 0;
    for (const double y : steps(area.top, area.bottom, gap / 2))
        for (const double x : steps(area.left + gap * (row++ % 2) / 2, area.right, gap))
            points.push_back(Point{x, y} + p.anyPoint(gap * .36, gap * .18));
    return points;
}

void patches(Picture& p, const Outline& land, std::initializer_list<Colour> colours, double gap, double size) {
    for (const Point& middle : scatter(p, areaOf(land), gap)) {
        const double r = p.any(.5, 1.2) * size;
        Outline shape = oval(middle, r, r / 2, 8);
        for (Point& q : shape) q = q + p.anyPoint(r * .3, r * .15);
        if (std::ranges::all_of(shape, [&](Point q) { return inside(q, land); }))
            p.fill(rounded(shape), p.pick(colours), .42);
    }
}

Outline cliff(Picture& p, const Cliff& cliff) {
    // The rim runs from left to right and behind from right to left, so together they go once
    // round.
    const Outline rim = cliffWall(p, cliff), plateau = rim + cliff.behind;
    Outline hang = resample(rim, cliff.step / 3);
    for (Point& q : hang) q.y += p.any(.06, .3) * cliff.step;
    p.fill(moved(hang, {2, cliff.step * .16}) + reversed(rim), INK, .2);
    p.fill(smoothed(hang, 1) + reversed(rim), cool(cliff.turf, .25));
    p.fill(plateau, cliff.turf, 1, 1.5);
    p.stroke(rim, tone(cliff.turf, .16), cliff.step * .06);
    cliffPillars(p, cliff);
    return plateau;
}

void Things::addWoodland(Point foot, double size, double pines) {
    // Captured by value, since this runs only in plant. The offsets read the noise elsewhere for
    // pines than for autumn, so their drifts don't coincide.
    add(foot, [=](Picture& p, double u, double v) {
        if (noise(foot + Point{300, 0}, 130 * size) + p.any(.45) + pines + (p.isWinter() ? .3 : 0) > .15) {
            const double h = (p.any(66, 118) + 16 * noise(foot, 45)) * size;
            return pine(p, u, v, h, p.pick({PINE, 0x3C8A55, 0x2A7058, 0x4F9650, 0x35806A}));
        }
        const bool isTurning = noise(foot + Point{0, 90}, 90 * size) + p.any(.3) > .55;
        const double h = p.any(58, 92) * size;
        tree(p, u, v, h, isTurning ? AUTUMN : p.pick({LEAF, LEAF, LIME, 0x4E9448, 0x74AC40}));
    });
}

void Things::addBush(Point foot, double low, double high) {
    add(foot, [=](Picture& p, double u, double v) { bush(p, u, v, p.any(low, high), p.pick({LEAF, LEAF, 0x4E9448})); });
}

void Things::addRock(Point foot, double r, Colour colour) {
    add(foot, [=](Picture& p, double u, double v) { rock(p, u, v, r, r * p.any(.9, 1.5), colour); });
}

Outline Things::feet() const {
    Outline feet;
    for (const auto& thing : _things) feet.push_back(thing.first);
    return feet;
}

void Things::plant(Picture& p) {
    // What is higher on the screen is farther away and goes first; equal feet keep the order in
    // which they were added.
    std::ranges::stable_sort(_things, {}, [](const auto& thing) { return thing.first.y; });
    for (const auto& [foot, draw] : _things) {
        const Vec at = unproject(foot, p.ground);
        draw(p, at.u, at.v);
    }
}

// Four cells of margin on each side and one more point to close the last cell: a width of 100 with
// cells of 10 gives 19 columns.
Depth::Depth(const Area& area, const std::vector<Shore>& shore, const std::vector<Outline>& lands, double cell)
    : _origin{area.left - 4 * cell, area.top - 4 * cell},
      _cell(cell),
      _columns(int(area.width() / cell) + 9),
      _rows(int(area.height() / cell) + 9),
      _depths(_columns * _rows, OPEN_SEA) {
    // The outermost cells stay open sea, so that every contour closes.
    const Area inner{1, 1, _columns - 1., _rows - 1.};
    const auto eachCell = [&](const Area& part, auto change) {
        const Area cells = part.placed(_origin * (-1 / cell), 1 / cell).whole().within(inner);
        if (cells.isEmpty()) return;
        for (int row = int(cells.top); row < cells.bottom; ++row)
            for (int column = int(cells.left); column < cells.right; ++column)
                change(_depths[row * _columns + column], _origin + Point{column * cell, row * cell});
    };
    // The box bounds the work: a width of .5 reaches 450 sideways and 225 up and down. Where
    // shores overlap, the smallest depth counts.
    for (const Shore& s : shore)
        eachCell(Area{-1, -.5, 1, .5}.placed(s.at, OPEN_SEA * s.width),
                 [&](double& depth, Point q) { depth = std::min(depth, apart(q, s.at) / s.width); });
    // Scaling leaves a depth of 0 at 0, so the noise bends the contours but not the shoreline
    // itself.
    eachCell(area.grown(4 * cell), [](double& depth, Point q) { depth *= 1 + .2 * noise(q, 70) + .08 * noise(q, 23); });
    // abs keeps the ground negative where two lands overlap; a plain change of sign would turn it
    // back into water.
    for (const Outline& land : lands)
        eachCell(areaOf(land), [&](double& depth, Point q) { depth = inside(q, land) ? -std::abs(depth) : depth; });
}

Point Depth::placeOf(int index) const {
    return _origin + Point{double(index % _columns), double(index / _columns)} * _cell;
}

// Takes the nearest grid point. Points outside are clamped to the outermost ones, which hold open
// sea.
double Depth::at(Point point) const {
    const Point cell = (point - _origin) * (1 / _cell);
    return _depths[std::clamp(int(cell.y + .5), 0, _rows - 1) * _columns +
                   std::clamp(int(cell.x + .5), 0, _columns - 1)];
}

// Goes round each square between four grid points and notes where the contour crosses its sides.
// Neighbouring squares name a shared side alike, so the links chain up into loops.
std::vector<Outline> Depth::contours(double depth) const {
    using Edge = std::pair<int, int>;  // from the shallower cell to the deeper
    std::map<Edge, Edge> following;
    for (int first = 0; first < (_rows - 1) * _columns; ++first) {
        if (first % _columns == _columns - 1) continue;
        const int corners[] = {first, first + 1, first + 1 + _columns, first + _columns, first};
        std::pair<Edge, bool> crossings[4];
        int count = 0;
        for (int i = 0; i < 4; ++i) {
            const int a = corners[i], b = corners[i + 1];
            const bool leaves = _depths[a] < depth;
            if (leaves != (_depths[b] < depth)) crossings[count++] = {leaves ? Edge{a, b} : Edge{b, a}, leaves};
        }
        // Only a crossing out of the shallows gets a link, to the next one, where the walk comes
        // back in. With four crossings this cuts off each deep corner, so shallows that touch
        // diagonally stay joined.
        for (int i = 0; i < count; ++i)
            if (crossings[i].second) following[crossings[i].first] = crossings[(i + 1) % count].first;
    }
    std::vector<Outline> loops;
    while (!following.empty()) {
        Outline loop;
        for (auto edge = following.begin(); edge != following.end();) {
            const auto [a, b] = edge->first;
            // a is shallower than depth and b isn't, so the divisor is never 0. Depths of 15 and
            // 25 put the line for 20 halfway.
            loop.push_back(lerp(placeOf(a), placeOf(b), (depth - _depths[a]) / (_depths[b] - _depths[a])));
            // Each link is taken out as it is followed, so the loop ends on coming back to its
            // first, which is gone by then.
            edge = following.find(following.extract(edge).mapped());
        }
        if (loop.size() > 5) loops.push_back(rounded(loop, 1));
    }
    return loops;
}

void Depth::paintBands(Picture& p, double deepest) const {
    const auto band = [&](double depth, Colour colour) {
        if (depth > deepest) return;
        // One polygon, in which the ways from loop to loop are walked there and back: holes stay holes.
        Outline all;
        for (const Outline& loop : contours(depth)) all = std::move(all) + closed(loop) + Outline{_origin};
        p.fill(all, colour);
    };
    const auto ramp = [&](Colour dark, Colour light, std::initializer_list<double> depths) {
        // The last depth of a ramp gets the light colour in full, from which the next ramp starts.
        // Bands go from deep to shallow, each painted over the one before; with deepest at 315 the
        // first is plain WATER.
        double step = 0;
        for (const double depth : depths) band(depth, mix(dark, light, ++step / depths.size()));
    };
    const Colour shallow = p.isWinter() ? 0xA5DDE6 : SHALLOW, lagoon = p.isWinter() ? 0x45A9CB : LAGOON;
    ramp(DEEP, WATER, {620, 500, 400, 315});
    ramp(WATER, lagoon, {245, 190, 145, 110});
    ramp(lagoon, shallow, {80, 57, 38});
    band(20, p.isWinter() ? 0xDDF1F7 : mix(SHALLOW, SAND, .4));
}

void Depth::paintSurf(Picture& p, double depth, double width, double alpha, double length) const {
    for (const Outline& loop : contours(depth)) {
        for (std::size_t i = 0; i < loop.size(); i += 1 + std::size_t(p.any(.1, .6) * length)) {
            const Outline crest = part(loop, i, i + std::size_t(p.any(.5, 1.6) * length));
            // Moved on before the check, so that short pieces are passed over too. The check also
            // keeps the division below from being by 0.
            i += crest.size();
            if (crest.size() < 4) continue;
            Outline swell = crest;
            for (std::size_t k = 0; k < swell.size(); ++k)
                swell[k].y += width * std::sin(PI * k / (swell.size() - 1)) * p.any(.8, 1.2) + .6;
            p.fill(crest + reversed(swell), FOAM, alpha);
        }
    }
}

void wavelet(Picture& p, Point middle, double width, Colour colour, double alpha) {
    Outline shape;
    // Drawn from -1 to 1 and then scaled, so a width of 20 covers 40 across. The limit of 1.01
    // lets 1 itself in.
    for (const double t : steps(-1, 1.01, .25)) shape.push_back({t, -.13 * std::pow(1 - std::abs(t), 1.8)});
    for (const double t : {.5, 0., -.5}) shape.push_back({t, .055 * (1 - t * t)});
    p.fill(moved(shape, middle, width), colour, alpha);
}

void ripple(Picture& p, Point middle, double size, bool hasCrest) {
    const double width = p.any(11, 24) * size;
    wavelet(p, middle + Point{4, 3.5 * size}, width * 1.5, 0x0E5585, .2);
    wavelet(p, middle, width, 0xA5E6EE, p.any(.22, .5));
    if (hasCrest) wavelet(p, middle - Point{0, .5}, width / 2, FOAM, .85);
}

}  // namespace brinvale::tools
