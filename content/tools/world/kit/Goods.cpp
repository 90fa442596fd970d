/*
 * Builds wares and small props out of boxes, turned profiles, beams and flat faces. Groups such as
 * crates and barrels only place the single pieces at fixed offsets. Heights start from the ground
 * of the picture unless one is passed in, which is how one piece is set upon another. The offsets
 * within a shape depend on each other's sizes, so a changed height or width has to be followed
 * through the pieces around it.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

void crates(Picture& p, double u, double v) {
    crate(p, u, v, 14, PALE);
    crate(p, u + 15, v + 1, 12, TIMBER);
    crate(p, u + 2, v + 15, 12, p.pick({PALE, TEAL, TIMBER}));
    // Raised by 14, the height of the first crate, on which it stands.
    crate(p, u + 2, v + 1, 11, p.pick({PALE, TERRACOTTA}), p.ground + 14);
}

void barrels(Picture& p, double u, double v) {
    for (const Point& at : {Point{0, 0}, {10, 1}, {3, 10}}) barrel(p, u + at.x, v + at.y);
}

void sacks(Picture& p, double u, double v) {
    // The last sack is lifted by 7 to rest on the other three.
    for (const Vec& at : {Vec{0, 0, 0}, {9, 1, 0}, {3, 9, 0}, {4, 3, 7}}) {
        const double z = p.ground + at.z;
        lathe(p, u + at.u, v + at.v, {{4, z}, {5.2, z + 3}, {4.4, z + 7}, {1.2, z + 10}, {2, z + 12}}, 0xF0DDB0, 9);
    }
}

void logs(Picture& p, double u, double v, double length, Axis axis, int rows) {
    for (int row = 0; row < rows; ++row) {
        for (int i = 0; i < rows - row; ++i) {
            // Logs of radius 4.5 lie 9 apart, and each row moves by half of that into the hollows
            // of the one below. It rises by 7.6 rather than 9 because the logs nest. Three rows
            // take 3 + 2 + 1 logs.
            const double aside = i * 9 + row * 4.5, slip = p.any(2);
            trunk(p, u + (axis == Axis::U ? slip : aside), v + (axis == Axis::U ? aside : slip),
                  p.ground + 4.5 + row * 7.6, length, 4.5, axis);
        }
    }
}

void pot(Picture& p, double u, double v, Colour colour) {
    const double g = p.ground;
    lathe(p, u, v, {{3.5, g}, {7, g + 6}, {6.5, g + 11}, {3, g + 15}, {4.4, g + 18}}, colour, 12, 0, DARK);
}

void hive(Picture& p, double u, double v) {
    const double z = p.ground + 5;
    box(p, u - 8, v - 8, 16, 16, 5, TIMBER);
    // A ring's colour holds from there upwards, so naming pale and brass in turn gives the
    // stripes.
    lathe(p, u, v,
          {{8, z}, {8.8, z + 4, PALE}, {8.4, z + 8, BRASS}, {7, z + 13, PALE}, {4.5, z + 17, BRASS}, {0, z + 20}},
          BRASS, 12);
    p.spot(project({u + 3, v + 8, z + 3}), 2.2, DARK);
}

/// Open, with its gold spilt before it.
void chest(Picture& p, double u, double v) {
    const double g = p.ground;
    // The open lid stands at the back and is drawn before the chest.
    box(p, u, v - 3, 30, 4, 16, WINE, g + 14);
    box(p, u, v, 30, 20, 15, WINE);
    for (const double s : {3, 23}) upright(p, Side::LEFT, {u, v + 20, g}).rect(s, 0, 4, 15, BRASS);
    for (int i = 0; i < 40; ++i) {
        const double a = p.any(2, 28), b = p.any(2, 44);
        // The chest is 20 deep and 15 high, so a coin with b below 20 lies heaped at 16 or more,
        // and one beyond it on the ground.
        p.spot(project({u + a, v + b, g + (b < 20 ? 16 + p.any(0, 5) : 0)}), {3.4, 2}, tone(0xFFCB3A, p.any(-.15, .4)));
    }
    p.glow({u + 15, v + 10, g + 20}, 36);
}

void coil(Picture& p, double u, double v) {
    // The discs go from large to small, and each leaves only a rim of the one before: 5 over 6
    // shows a strand 1 wide.
    for (const auto& [r, colour] :
         {std::pair<double, Colour>{6, 0xA98752}, {5, 0xF0DDB0}, {3.8, 0xA98752}, {2.9, 0xF0DDB0}, {1.5, BEAM}})
        level(p, p.ground + 1.5).disc(u, v, r, colour);
}

void cart(Picture& p, double u, double v, Colour load) {
    const double g = p.ground;
    for (const double dv : {2, 11}) beam(p, {u + 22, v + dv, g + 8}, {u + 36, v + dv, g + 2}, 1.6);
    box(p, u, v, 24, 13, 6, TIMBER, g + 6);
    // The bed starts at 6 and is 6 high, so the load stands at 12.
    box(p, u + 2, v + 2, 9, 9, 6, load, g + 12);
    box(p, u + 13, v + 2, 8, 9, 4, load, g + 12);
    // The middle is as high as the radius, so the wheel just touches the ground; it stands 1.5
    // clear of the side.
    wheel(upright(p, Side::LEFT, {u + 10, v + 14.5, g + 6.5}), 6.5, BEAM, 1.6);
}

/// Hung up to dry.
void net(Picture& p, double u, double v, double length) {
    const Face f = upright(p, Side::LEFT, {u, v, p.ground},
                           {{1, 25}, {3, 8}, {length * .3, 4}, {length * .75, 5}, {length - 2, 9}, {length - 1, 25}});
    f.polygon(f.outline, {0x2E7F7C, .45});
    // A strand moves 24 sideways as it climbs 24, so the first ones start 24 before the edge to
    // cover the near end as well.
    for (const double s : steps(-24, length, 4)) {
        f.bar({s, 2}, {s + 24, 26}, .6, 0xE9F2DC);
        f.bar({s + 24, 2}, {s, 26}, .6, 0xE9F2DC);
    }
    for (const double s : {0., length}) beam(p, f.at(s, 0), f.at(s, 28), 2.2);
    beam(p, f.at(-2, 25), f.at(length + 2, 25), 2.2);
    for (const double s : steps(5, length - 2, 7)) p.spot(project(f.at(s, 6)), 1.8, CORAL);
}

}  // namespace

void crate(Picture& p, double u, double v, double size, Colour colour, Height height) {
    // No height means the ground, whereas a height of 0 is taken as it is.
    const double z = height.value_or(p.ground);
    // Chosen once, before any drawing, so that all sides of a crate match.
    colour = tone(colour, p.any(.08));
    box(p, u, v, size, size, size, colour, z);
    for (const Face& f : {upright(p, Side::LEFT, {u, v + size, z}), upright(p, Side::RIGHT, {u + size, v + size, z})}) {
        f.rect(1.6, 1.6, size - 3.2, size - 3.2, tone(colour, -.26));
        f.bar({1.5, 1.5}, {size - 1.5, size - 1.5}, 1.8, colour);
    }
    for (const double k : {.33, .66}) level(p, z + size).rect(u, v + size * k, size, .6, tone(colour, -.18));
}

void barrel(Picture& p, double u, double v, double size) {
    std::vector<Ring> profile{
        {4, 0}, {4.7, 2.5, IRON}, {4.9, 3.7, TIMBER}, {5.2, 6.5}, {4.9, 9.3, IRON}, {4.7, 10.5, TIMBER}, {4, 13}};
    // The profile is written for size 1. The ground is added after scaling, so that a larger
    // barrel still stands on it: at size 2 the ring {5.2, 6.5} becomes 10.4 wide and 13 up.
    for (Ring& ring : profile) ring = {ring.r * size, p.ground + ring.z * size, ring.colour};
    lathe(p, u, v, profile, TIMBER, 12, 0, DECK);
}

void boards(Picture& p, double u, double v, double du, double dv, int layers) {
    for (int i = 0; i < layers; ++i) {
        // A layer takes 3.4: a bearer of 1.2, set in by 2 all round, and boards of 2.2 on top.
        box(p, u + 2, v + 2, du - 4, dv - 4, 1.2, BEAM, p.ground + i * 3.4);
        box(p, u + p.any(1.2), v + p.any(1.2), du, dv, 2.2, tone(PALE, p.any(0, .25)), p.ground + i * 3.4 + 1.2);
    }
}

/// Cut stones or ingots.
void stack(Picture& p, double u, double v, Colour colour, double du, double dv, double h) {
    // These are places in a grid, not lengths: a step is a block and a gap of 1, or one height.
    // With du=13 and h=8, {.4, 0, 1} stands 5.6 along and 8 up, across the joint below.
    for (const Vec& at : {Vec{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, {.4, 0, 1}, {.5, 1, 1}})
        box(p, u + at.u * (du + 1), v + at.v * (dv + 1), du, dv, h, tone(colour, p.any(-.05, .12)),
            p.ground + at.z * h);
}

void heap(Picture& p, double u, double v, double r, Colour colour) {
    const double g = p.ground;
    // As high as its foot is wide from the middle: for r=14 the rings are 14, 8.68, 3.5 and 0 at
    // heights 0, 7, 12.6 and 14.
    lathe(p, u, v, {{r, g}, {r * .62, g + r * .5}, {r * .25, g + r * .9}, {0, g + r}}, colour, 10, .08);
}

void tray(Picture& p, double u, double v, Height height, Colour goods) {
    const double z = height.value_or(p.ground);
    box(p, u, v, 13, 11, 4, PALE, z);
    level(p, z + 4).rect(u + 1, v + 1, 11, 9, mix(goods, NAVY, .8));
    // Four bars fit, at 2.5, 5.2, 7.9 and 10.6, lying 1 above the lining.
    for (const double along : steps(u + 2.5, u + 11, 2.7))
        p.line({{along, v + 2.5, z + 5}, {along, v + 8.5, z + 5}}, tone(goods, p.any(-.1, .2)), 2.1);
}

// Arguments reach a function by position, so a form must list them in the order of its parameters.
// The defaults that descriptions get are those written here; the ones in Kit.h serve only calls
// from code. An empty default such as "z=" suits only an optional parameter, which then stays
// unset.
void addGoods(Words& words) {
    words.add("crate u v size=12 colour=pale z=", crate);
    words.add("crates u v", crates);
    words.add("barrel u v size=1", barrel);
    words.add("barrels u v", barrels);
    words.add("sacks u v", sacks);
    words.add("logs u v length=40 axis=u rows=3", logs);
    words.add("boards u v du dv layers=4", boards);
    words.add("stack u v colour=sandstone du=13 dv=10 h=8", stack);
    words.add("heap u v r=14 colour=iron", heap);
    words.add("tray u v z= goods=steel", tray);
    words.add("pot u v colour=terracotta", pot);
    words.add("hive u v", hive);
    words.add("chest u v", chest);
    words.add("coil u v", coil);
    words.add("cart u v load=sandstone", cart);
    words.add("net u v length=40", net);
}

}  // namespace brinvale::tools
