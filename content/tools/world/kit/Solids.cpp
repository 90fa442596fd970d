/*
 * Builds round and long solids out of flat polygons and strokes. The upright turned ones share one
 * path: a caller lists rings from foot to top, then lathe casts their shadow, paints the facets
 * that face the viewer and closes the top. A tip is added afterwards through finial. What is
 * painted later covers what is there, so the order of calls decides what stands in front.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

void flag(Picture& p, double u, double v, double h, Colour colour, Height z) {
    const Point top = project({u, v, z.value_or(p.ground) + h});
    p.stroke(moved({{0, h}, {0, -1}}, top), h > 25 ? WHITE : IRON, 1.4);
    p.fill(moved({{0, 0}, {6, -1}, {11, 1.5}, {20, 1.5}, {15, 5}, {19, 9}, {11, 9.5}, {6, 7.5}, {0, 8.5}}, top),
           colour);
    p.fill(moved({{6, -1}, {11, 1.5}, {11, 9.5}, {6, 7.5}}, top), tone(colour, -.2));
}

void dome(Picture& p, double u, double v, double r, double h, double z, Colour colour, std::string_view tip) {
    std::vector<Ring> profile{{r + 1.5, z - 1.5}};
    for (int i = 0; i < 7; ++i) profile.push_back({r * std::cos(i * PI / 12), z + h * std::sin(i * PI / 12)});
    // Index 0 is the lip, so index 4 is the ring at 3 * 15 = 45 degrees. Lathe carries a colour
    // upwards, so all above that ring takes it too.
    if (p.isWinter()) profile[4].colour = SNOW;
    lathe(p, u, v, profile, colour);
    // The ribs spread to both sides of an eighth of a turn, the viewer's direction, as a line has
    // no far side to leave out. In winter they end at .6, under the snow that starts at .79.
    for (const double angle : steps(-.8, 2.5, .52)) {
        Corners rib;
        for (const double a : steps(0, p.isWinter() ? .8 : 1.5, .2))
            rib.push_back(lifted(Point{u, v} + heading(angle) * (r * std::cos(a)), z + h * std::sin(a)));
        p.line(rib, tone(colour, .35), .8, .7);
    }
    finial(p, {u, v, z + h}, tip);
}

void columns(Picture& p, double u, double v, double length, int count, double h, double z) {
    for (int i = 0; i < count; ++i)
        lathe(p, u + length * i / std::max(1, count - 1), v,
              {{4.2, z}, {4.2, z + 2}, {3, z + 3}, {2.6, z + h - 3}, {4.2, z + h - 1}, {4.2, z + h}}, WHITE, 12);
}

void glow(Picture& p, double u, double v, double z, double r) { p.glow({u, v, z}, r); }

/// One length, with a joint at each end.
void tube(Picture& p, double u0, double v0, double z0, double u1, double v1, double z1, Colour colour) {
    const Outline ends = project(Corners{{u0, v0, z0}, {u1, v1, z1}});
    p.stroke(ends, tone(colour, -.3), 5);
    p.stroke(moved(ends, {-.8, -.8}), tone(colour, .2), 2.4);
    for (const Point& end : ends) p.spot(end, 3.2, BRASS);
}

}  // namespace

// The profile needs at least one ring, for its last one is read without a test. A ring's colour
// holds from there upwards until another ring names one, and also tints the lid; a colour on the
// last ring has no effect.
void lathe(Picture& p, double u, double v, const std::vector<Ring>& profile, Colour colour, int sides, double rough,
           MaybeColour cap) {
    std::vector<Corners> rings;
    Corners solid;
    for (const Ring& ring : profile) {
        rings.emplace_back();
        for (const Point& q : circle({u, v}, std::max(ring.r, .05), sides)) rings.back().push_back(lifted(q, ring.z));
        for (int i = 0; i < sides; i += 2) solid.push_back(rings.back()[i]);
    }
    p.shadow(solid);

    const auto angleOf = [&](double side) { return TAU * (side + .5) / sides; };
    std::vector<double> order = steps(0, sides);
    // Sorts the facets from far to near: with the eighth of a turn added, the sine is greatest
    // towards growing u and v.
    std::ranges::stable_sort(order, {}, [&](double side) { return std::sin(angleOf(side) + TAU / 8); });
    for (std::size_t k = 1; k < profile.size(); ++k) {
        const Ring &low = profile[k - 1], &high = profile[k];
        colour = low.colour.value_or(colour);
        for (const double side : order) {
            const int i = int(side), j = (i + 1) % sides;
            // A rising wall points outwards; a step at one height points straight up if it narrows
            // and down if it widens. The sign is right only for rings listed upwards.
            const Vec normal = lifted(heading(angleOf(side)) * (high.z - low.z), low.r - high.r);
            if (facesUs(normal))
                p.polygon({rings[k - 1][i], rings[k - 1][j], rings[k][j], rings[k][i]},
                          shade(tone(colour, p.any(rough)), normal), 1, .5);
        }
    }
    const Ring& top = profile.back();
    if (top.r <= 1) return;
    p.polygon(rings.back(), tone(colour, .18));
    if (cap) level(p, top.z).disc(u, v, top.r * .72, *cap);
}

void cylinder(Picture& p, double u, double v, double r, double h, Colour colour, Height height,
              std::optional<double> top, MaybeColour cap, MaybeColour band) {
    const double z = height.value_or(p.ground), count = partsOf(h, 5);
    std::vector<Ring> profile;
    // Lathe carries a colour on, so the ring after a band must set the plain one again. With 8
    // parts, the band colours the second part from the foot and the second from the top.
    for (const double i : steps(0, count + 1))
        profile.push_back({lerp(r, top.value_or(r), i / count), z + h * i / count,
                           i == 1 || i == count - 2 ? band.value_or(colour) : colour});
    lathe(p, u, v, profile, colour, 18, .07, cap);
    if (cap) p.chimneys.push_back(project({u, v, z + h + 2}));
}

void cone(Picture& p, double u, double v, double r, double h, double z, Colour colour, std::string_view tip) {
    std::vector<Ring> profile;
    // The power makes the sides curve inwards: at i = 4 the radius is .32 of r, where a straight
    // cone has .43.
    for (const double i : steps(0, 8)) profile.push_back({r * std::pow(1 - i / 7, 1.35), z + h * i / 7});
    lathe(p, u, v, profile, colour, 18, .09);
    finial(p, {u, v, z + h - 2}, tip);
}

void finial(Picture& p, Vec foot, std::string_view tip) {
    if (tip.empty()) return;
    if (tip != "ball") {
        const MaybeColour colour = colourNamed(tip);
        // refuseWord must not return, as the colour is read right after it.
        if (!colour) refuseWord(tip, "tip: that is ball, or the colour of a flag");
        flag(p, foot.u, foot.v, 20, *colour, foot.z);
    }
    const Point at = project(foot);
    p.stroke({at, at - Point{0, 8}}, BRASS, 1.3);
    p.spot(at - Point{0, 2.5}, 2.5, BRASS);
    p.spot(at - Point{.8, 3.3}, 1, WHITE);
}

void beam(Picture& p, Vec a, Vec b, double width, Colour colour) {
    const Vec aside{width / 4, -width / 4, 0};
    const Outline ends{project(a), project(b)};
    p.shadow({a + aside, a - aside, b + aside, b - aside});
    p.stroke(ends, tone(colour, -.3), width);
    p.stroke(moved(ends, Point{-.2, -.2} * width), tone(colour, .08), width * .52);
}

void trunk(Picture& p, double u, double v, double z, double length, double r, Axis axis) {
    const auto at = [&](double along, Point q) {
        return Vec{u, v, z} + (axis == Axis::U ? Vec{along, q.x, q.y} : Vec{q.x, along, q.y});
    };
    const Outline ring = closed(circle({}, r, 10));
    const Colour bark = tone(0x8E5B35, p.any(.08));
    Corners solid;
    for (const Point& q : ring) solid.insert(solid.end(), {at(0, q), at(length, q)});
    p.shadow(solid);
    for (std::size_t i = 1; i < ring.size(); ++i)
        p.facet({at(0, ring[i - 1]), at(length, ring[i - 1]), at(length, ring[i]), at(0, ring[i])}, bark,
                at(length / 2, {}));
    // Each cut is painted over the larger one before it, so the factors must go down.
    for (const auto& [k, wood] : {std::pair{1., bark}, {.84, tone(PALE, .2)}, {.5, PALE}, {.2, tone(PALE, -.2)}}) {
        Corners cut;
        for (const Point& q : ring) cut.push_back(at(length, q * k));
        p.polygon(cut, tone(wood, axis == Axis::U ? -.1 : 0));
    }
}

void wheel(const Face& f, double r, Colour colour, double width) {
    const Outline rim = closed(circle({}, r, 16));
    for (std::size_t i = 1; i < rim.size(); ++i) f.bar(rim[i - 1], rim[i], width, Paint(colour).seamed(.4));
    for (const Point& spoke : circle({}, r, 8)) f.bar({}, spoke, width * .6, colour);
}

void addSolids(Words& words) {
    // The names in a text follow the order of the function's parameters after the Picture, so both
    // must change together.
    words.add("cylinder u v r h colour=brick z= top= cap= band=", cylinder);
    words.add("cone u v r h z colour=slate tip=", cone);
    words.add("dome u v r h z colour=copper tip=", dome);
    words.add("columns u v length count h z", columns);
    words.add("glow u v z r", glow);
    words.add("flag u v h colour=coral z=", flag);
    words.add("log u v z length r=4.5 axis=u", trunk);
    words.add("pipe u0 v0 z0 u1 v1 z1 colour=bronze", tube);
}

}  // namespace brinvale::tools
