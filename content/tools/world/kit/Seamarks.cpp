#include "Kit.h"

namespace brinvale::tools {

namespace {

void lantern(Picture& p, double u, double v, double r, double z, Colour colour) {
    const Outline rail = closed(circle({u, v}, r + 5.5, 16));
    const auto railing = [&](bool front) {
        for (std::size_t i = 1; i < rail.size(); ++i) {
            const Point a = rail[i - 1], b = rail[i];
            if ((a.x + a.y + b.x + b.y > 2 * (u + v)) == front)
                p.line({lifted(a, z + 2), lifted(a, z + 11), lifted(b, z + 11)}, NAVY, 1.1);
        }
    };
    lathe(p, u, v, {{r, z - 7}, {r + 6, z}, {r + 6, z + 2.5}}, NAVY, 24);
    railing(false);
    lathe(p, u, v, {{r * .72, z + 2.5}, {r * .72, z + 8}}, WHITE);
    const Point at = project({u, v, z + 8});
    const double w = r * .96;
    p.spot(at, {w, w / 2}, LAMP);
    p.fill(rectangle(at.x - w, at.y - 22, 2 * w, 22), LAMP);
    p.spot(at - Point{0, 7}, {w * .55, 9}, 0xFFFDF0);
    for (const Point& bar : circle({u, v}, r * .68, 10))
        if (bar.x + bar.y >= u + v - 2) p.line({lifted(bar, z + 8), lifted(bar, z + 29)}, NAVY, 1);
    railing(true);
    cone(p, u, v, r * .9, 19, z + 30, colour, "ball");
    p.glow({u, v, z + 15}, 44);
}

/// The tower of a lighthouse.
void beacon(Picture& p, double u, double v, double r, double h, double z, int stripes, Colour colour) {
    const double neck = r * .62;
    std::vector<Ring> bands;
    for (int i = 0; i <= stripes; ++i)
        bands.push_back({r + (neck - r) * i / stripes, z + h * i / stripes, i % 2 ? colour : WHITE});
    lathe(p, u, v, bands, WHITE, 28);
    const auto wallAt = [&](double k) {
        constexpr Vec OUT{.45, .89, 0};
        return Face{p, Vec{u, v, z + h * k} + OUT * lerp(r, neck, k), {.89, -.45, 0}, UP, OUT};
    };
    for (const double k : h > 120 ? steps(.3, .8, .2) : steps(.55, 1)) window(wallAt(k), 0, -5, 5, 10, 'a');
    door(wallAt(0), 0, 10, 19, TEAL);
    lantern(p, u, v, neck, z + h, colour);
}

void buoy(Picture& p, double u, double v, Colour colour, double size) {
    const double g = p.ground;
    p.spot(p.onGround(u, v), Point{13, 5} * size, FOAM, .5);
    lathe(p, u, v,
          {{6 * size, g},
           {6 * size, g + 3 * size},
           {4 * size, g + 8 * size, WHITE},
           {2.6 * size, g + 14 * size, colour},
           {size, g + 22 * size}},
          colour, 10);
}

/// Shallow water, with a bank of the colour in it.
void shoal(Picture& p, double u, double v, double r, MaybeColour bank) {
    Outline shape = oval({}, r * 1.414, r * .707, 11);
    for (Point& q : shape) q = q * p.any(.86, 1.1);
    const auto ring = [&](double k, Colour colour, double alpha) {
        p.fill(moved(rounded(shape), p.onGround(u, v), k), colour, alpha);
    };
    p.isOnFloor = true;
    for (const double k : {1.6, 1.42}) ring(k, LAGOON, .4);
    for (const double k : {1.24, 1.08}) ring(k, SHALLOW, .4);
    if (bank) {
        ring(.98, FOAM, 1);
        ring(.9, tone(*bank, -.1), 1);
        ring(.83, *bank, 1);
    }
    p.isOnFloor = false;
}

/// A rock in the water.
void skerry(Picture& p, double u, double v, double r, Colour colour) {
    wash(p, p.onGround(u, v), r);
    rock(p, u, v, r, r * p.any(.9, 1.7), colour);
}

/// The lines of a ship that stands in a picture; those that sail are models. Along it, t runs from -0.5 at the stern to
/// 0.5 at the bow.
struct Hull {
    Vec middle;
    Point way;
    double length;

    double halfBeam() const { return length * .16; }
    double depth() const { return length * .095 + 4; }
    double nearSide() const { return way.x > way.y ? 1 : -1; }
    bool comesTowardsUs() const { return way.x + way.y >= 0; }
    Vec at(double t, double aside, double h) const {
        return middle + lifted(way * (t * length) + Point{-way.y, way.x} * aside, h);
    }
    /// On one side's planking, from 0 at the keel to 1 at the rail.
    Vec skin(double t, double side, double k) const {
        const double bow = std::max(0., t - .08) / .42, stern = std::max(0., -t - .1) / .4;
        const double w = halfBeam() * (1 - .97 * std::pow(bow, 2.2)) * (1 - .32 * square(stern));
        const double h = depth() * (1 + .6 * square(bow) + .5 * square(stern));
        return at(t * (.9 + .1 * k), side * w * (.66 + .34 * std::sin(std::min(1., k * 1.25) * PI / 2)), h * k);
    }
    static std::vector<double> stations() { return steps(-.5, .501, 1. / 14); }
    Corners strake(double side, double k) const {
        Corners line;
        for (const double t : stations()) line.push_back(skin(t, side, k));
        return line;
    }
};

void hullSide(Picture& p, const Hull& hull, double side, Colour colour, Colour stripe, bool ribs) {
    const bool isNear = side == hull.nearSide();
    const struct {
        double low, high;
        Colour paint;
    } strakes[] = {{0, .12, ribs ? colour : DARK}, {.12, .62, colour}, {.62, .78, stripe}, {.78, 1, colour}};
    for (int i = 0; i < 14; ++i) {
        const double a = -.5 + (hull.comesTowardsUs() ? i : 13 - i) / 14., b = a + 1. / 14;
        for (const auto& [low, high, paint] : strakes)
            if (!ribs || a <= -.2 || high < .7)
                p.facet({hull.skin(a, side, low), hull.skin(b, side, low), hull.skin(b, side, high),
                         hull.skin(a, side, high)},
                        isNear ? paint : TIMBER);
    }
    if (!ribs) return p.line(hull.strake(side, 1), tone(PALE, .2), 2);
    for (const double t : Hull::stations())
        p.line({hull.skin(t, side, .62), hull.skin(t, side, .8), hull.skin(t, side, 1), hull.skin(t, side, 1.35)},
               tone(PALE, isNear ? .1 : -.15), 2.6);
}

void hullInside(Picture& p, const Hull& hull, bool isDecked, bool ribs) {
    const double height = ribs ? .15 : isDecked ? .8 : .35;
    const Corners port = hull.strake(-1, height), starboard = hull.strake(1, height);
    for (int i = 0; i < 6; ++i) {
        Corners plank;
        for (std::size_t k = 0; k < port.size(); ++k) plank.push_back(lerp(port[k], starboard[k], i / 6.));
        for (std::size_t k = port.size(); k--;) plank.push_back(lerp(port[k], starboard[k], (i + 1) / 6.));
        p.polygon(plank, tone(ribs ? BEAM : PALE, i % 2 * .12 - .04), 1, .4);
    }
    if (isDecked && !ribs) return;
    for (const double t : ribs ? Hull::stations() : steps(-.25, .3, .24))
        p.line({hull.skin(t, -1, .62), hull.skin(t, 0, ribs ? .2 : .62), hull.skin(t, 1, .62)}, DECK, ribs ? 2.4 : 4);
}

void deckHouse(Picture& p, const Hull& hull, double from, double to, double w, double h, Colour wall, Colour roof) {
    const Outline ring = closed(rectangle(from, -w, to - from, 2 * w));
    const double foot = hull.depth() * .8, top = hull.depth() + h;
    Corners lid;
    for (int i = 0; i < 4; ++i) {
        const Point a = ring[i], b = ring[i + 1];
        p.facet({hull.at(a.x, a.y, foot), hull.at(b.x, b.y, foot), hull.at(b.x, b.y, top), hull.at(a.x, a.y, top)},
                wall, hull.at((from + to) / 2, 0, hull.depth()));
        lid.push_back(hull.at(a.x, a.y, top));
    }
    p.polygon(lid, roof, 1, 1.6);
}

/// A bellied square sail between two heights of a mast.
void sail(Picture& p, const Hull& hull, double t, double low, double high, double w) {
    const auto at = [&](double across, double down) {
        return hull.at(t + .015 + .075 * std::sin(down * 2.3) * (1 - .5 * square(across)),
                       across * w * (.86 + .2 * down),
                       lerp(high, low, down) + hull.length * .025 * down * (1 - square(across)));
    };
    for (const double down : steps(0, 1, .25)) {
        for (int i = 0; i < 6; ++i) {
            const double a = i / 3. - 1, b = a + 1 / 3.;
            const Corners cloth{at(a, down), at(b, down), at(b, down + .25), at(a, down + .25)};
            const Vec normal = cross(cloth[2] - cloth[0], cloth[3] - cloth[1]);
            p.polygon(cloth, mix(shade(WHITE, normal * (facesUs(normal) ? 1 : -1)), 0xFFF5D8, .66 + .12 * (i % 2)), 1,
                      .5);
        }
    }
}

void rigging(Picture& p, const Hull& hull, int masts, bool sails) {
    const double tall = hull.length * .72, deep = hull.depth();
    std::vector<double> feet = masts == 1 ? steps(.1, 1) : masts == 2 ? steps(-.16, .2, .33) : steps(-.24, .3, .24);
    const Vec sprit = hull.at(.68, 0, deep * 2.1);
    Corners stay{hull.at(-.5, 0, deep * 1.5)};
    for (const double t : feet) stay.push_back(hull.at(t, 0, tall));
    stay.push_back(sprit);
    beam(p, hull.at(.42, 0, deep * 1.4), sprit, 2.2);
    p.line(stay, DARK, .6, .8);
    if (!hull.comesTowardsUs()) std::ranges::reverse(feet);
    for (const double t : feet) {
        for (const double side : {-1, 1})
            for (const double back : {0., .04, .08})
                p.line({hull.skin(t - back, side, 1), hull.at(t, 0, tall * .72)}, DARK, .5, .65);
        beam(p, hull.at(t, 0, deep * .8), hull.at(t, 0, tall), 1.6 + hull.length / 110);
        for (const auto& [low, high, span] : {Vec{.3, .58, 1.65}, {.61, .86, 1.2}}) {
            const double w = hull.halfBeam() * span, z = tall * high;
            if (sails) sail(p, hull, t, tall * low, z, w);
            if (!sails) beam(p, hull.at(t + .01, -w * .82, z - 3), hull.at(t + .01, w * .82, z - 3), deep * .22, WHITE);
            beam(p, hull.at(t, -w, z), hull.at(t, w, z), 1.8);
        }
        p.fill(moved({{0, 0}, {.1, .01}, {0, .035}}, project(hull.at(t, 0, tall)), hull.length), CORAL);
    }
}

/// The heading is in degrees from the u axis towards the v axis. One with a height of its own lies on dry land.
void ship(Picture& p, double u, double v, double degrees, double length, Colour colour, int masts, bool sails,
          Colour stripe, bool ribs, Height z) {
    const Hull hull{{u, v, z.value_or(p.ground)}, heading(degrees * PI / 180) * .707, length};
    if (z) {
        Corners rail = hull.strake(1, 1);
        for (const Vec& q : hull.strake(-1, 1)) rail.push_back(q);
        p.shadow(rail);
    } else {
        const Outline waterline = closed(project(hull.strake(1, 0)) + reversed(project(hull.strake(-1, 0))));
        p.fill(tools::hull(waterline + moved(waterline, {14, hull.depth() * 1.2})), INK, .26);
        p.stroke(waterline, FOAM, length * .07, .3);
        p.stroke(waterline, FOAM, length * .03, .8);
    }
    hullSide(p, hull, -hull.nearSide(), colour, stripe, ribs);
    hullInside(p, hull, masts > 0, ribs);
    hullSide(p, hull, hull.nearSide(), colour, stripe, ribs);
    if (!hull.comesTowardsUs())
        p.facet({hull.skin(-.5, 1, 0), hull.skin(-.5, -1, 0), hull.skin(-.5, -1, 1), hull.skin(-.5, 1, 1)}, colour);
    if (ribs) return beam(p, hull.skin(.5, 0, 0), hull.at(.55, 0, hull.depth() * 2.4), 4, PALE);
    if (masts == 0) return;
    if (length > 120)
        for (const double t : steps(-.29, .3, 1. / 14)) p.spot(project(hull.skin(t, hull.nearSide(), .46)), 1.4, LAMP);
    deckHouse(p, hull, -.42, -.26, hull.halfBeam() * .5, hull.depth() * .7, CREAM, length < 100 ? colour : TERRACOTTA);
    deckHouse(p, hull, -.1, .02, hull.halfBeam() * .36, 1, BEAM, TIMBER);
    rigging(p, hull, masts, sails);
}

}  // namespace

void wash(Picture& p, Point middle, double r) {
    const bool wasOnFloor = std::exchange(p.isOnFloor, true);
    p.spot(middle + Point{0, 3}, {r * 2.6, r * 1.3}, SHALLOW, .3);
    tuft(p, middle + Point{0, 1}, r * 1.6, r * .8, 0xD5F4EE, 11);
    p.stroke(part(oval(middle + Point{0, 2}, r * 2.2, r * 1.1, 16), 0, 8), FOAM, 1.4, .6);
    p.isOnFloor = wasOnFloor;
}

void addSeamarks(Words& words) {
    words.add("beacon u v r h z=0 stripes=5 colour=red", beacon);
    words.add("buoy u v colour size=1", buoy);
    words.add("shoal u v r bank=", shoal);
    words.add("skerry u v r colour=crag", skerry);
    words.add("ship u v heading length=150 colour=navy masts=1 sails=0 stripe=brass ribs=0 z=", ship);
}

}  // namespace brinvale::tools
