/*
 * Paints the small things of a street, mixing solids made by lathe, box and beam with flat shapes
 * set round one projected point. The flat shapes are in picture units, where y grows downwards,
 * and do not turn with the u and v axes. The strung pieces share rope, whose points they pick by
 * index. Parts go on roughly from back to front, so moving a call can put a thing behind its own
 * support.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

void lamp(Picture& p, double u, double v, double h) {
    const Point top = project({u, v, p.ground + h});
    beam(p, {u, v, p.ground}, {u, v, p.ground + h}, 1.8, IRON);
    p.spot(p.onGround(u, v), {2.8, 1.8}, IRON);
    p.glow({u, v, p.ground + h + 3}, p.isWinter() ? 20 : 10);
    p.fill(moved({{-2, 0}, {2, 0}, {3, -6}, {-3, -6}}, top), LAMP);
    p.fill(moved({{-4, -6}, {4, -6}, {0, -10}}, top), IRON);
}

/// Draws a sagging rope, and tells eleven points of it.
Corners rope(Picture& p, Vec a, Vec b) {
    Corners line;
    // The drop is 0 at both ends and 5 in the middle; i = 2 gives 5 * (1 - .36) = 3.2. It does not
    // depend on the length, so a short rope hangs as deep as a long one.
    for (const double i : steps(0, 11)) line.push_back(lerp(a, b, i / 10) - UP * (5 * (1 - square(i / 5 - 1))));
    p.line(line, BEAM, .6);
    return line;
}

void bunting(Picture& p, double u0, double v0, double u1, double v1, double h) {
    const Corners line = rope(p, {u0, v0, p.ground + h}, {u1, v1, p.ground + h});
    const Colour colours[] = {CORAL, WHITE, TEAL, BRASS};
    for (int i = 0; i < 10; ++i)
        p.polygon({line[i], line[i + 1], lerp(line[i], line[i + 1], .5) - UP * 6.5}, colours[i % 4]);
}

void lights(Picture& p, double u0, double v0, double u1, double v1, double h) {
    const Corners line = rope(p, {u0, v0, p.ground + h}, {u1, v1, p.ground + h});
    for (int i = 1; i < 10; ++i) {
        p.glow(line[i], 6);
        p.spot(project(line[i]), 1.5, LAMP);
    }
}

void paperLantern(Picture& p, Vec middle) {
    const Point at = project(middle);
    const Colour paper = p.pick({CORAL, CORAL, RED, BRASS});
    p.glow(middle, 15);
    p.spot(at, {4.4, 4.8}, paper);
    p.spot(at, {2.3, 4}, mix(paper, LAMP, .7));
    for (const double dy : {-4.8, 4.8}) p.spot(at + Point{0, dy}, {2.2, .9}, DARK);
}

void lanterns(Picture& p, double u0, double v0, double u1, double v1, double h) {
    const Corners line = rope(p, {u0, v0, p.ground + h}, {u1, v1, p.ground + h});
    for (const int i : {2, 4, 6, 8}) paperLantern(p, line[i] - UP * 5.5);
}

/// A lantern set afloat.
void candleBoat(Picture& p, double u, double v) {
    // A faint gleam below the boat, laid down first so that the hull covers its upper edge.
    p.spot(p.onGround(u, v) + Point{0, 7}, {5, 7}, LAMP, .3);
    p.spot(p.onGround(u, v), {8, 3.4}, BEAM);
    paperLantern(p, {u, v, p.ground + 5});
}

void washing(Picture& p, double u0, double v0, double u1, double v1) {
    const Vec a{u0, v0, p.ground}, b{u1, v1, p.ground};
    for (const Vec& foot : {a, b}) beam(p, foot, foot + UP * 21, 1.8);
    const Corners line = rope(p, a + UP * 20, b + UP * 20);
    // Each cloth spans two pieces of rope and leaves one free before the next: 1 to 3, 4 to 6, 7
    // to 9. A start above 8 would read past the last point. The middle cloth hangs lowest, to 20 -
    // 4.8 - 9 = 6.2 above the ground.
    for (const auto& [i, colour] : {std::pair<int, Colour>{1, WHITE}, {4, 0xF29C8C}, {7, 0x9FD0E8}})
        p.polygon({line[i], line[i + 2], line[i + 2] - UP * 9, line[i] - UP * 9}, colour);
}

void stall(Picture& p, double u, double v, double length, Colour colour, Side side) {
    // The Face starts 31 above the ground, so -31 is the foot of a post. The third number given to
    // at is the distance outwards: the keeper stands at 9, behind a counter that goes from 15 to
    // 28.
    const Face f = upright(p, side, {u, v, p.ground + 31});
    for (const double s : {1., length - 1}) beam(p, f.at(s, -31), f.at(s, 0), 1.8);
    const Vec keeper = f.at(length / 2, 0, 9), a = f.at(0, 0, 15), b = f.at(length, 0, 28);
    person(p, keeper.u, keeper.v);
    // The face runs along u on one side and along v on the other, so min and abs turn two opposite
    // corners into a start and sizes that are not negative.
    box(p, std::min(a.u, b.u), std::min(a.v, b.v), std::abs(a.u - b.u), std::abs(a.v - b.v), 8);
    for (const double s : steps(8, length - 4, 15)) {
        // On the right side s runs towards smaller v, away from the viewer, so counting from the
        // far end paints the trays from back to front there too. A length of 34 gets two, at 8 and
        // 23.
        const Vec at = f.at(side == Side::LEFT ? s : length - s, 0, 21);
        tray(p, at.u - 6.5, at.v - 5.5, p.ground + 8, p.pick({STEEL, STEEL, CORAL}));
    }
    for (const double s : {1., length - 1}) beam(p, f.at(s, -31, 19), f.at(s, -9, 19), 1.8);
    canopy(f, 0, length, 20, colour);
}

void table(Picture& p, double u, double v, MaybeColour parasol) {
    const double g = p.ground;
    person(p, u - 9, v + 1);
    lathe(p, u, v, {{2, g}, {2, g + 7}, {7.5, g + 7}, {7.5, g + 8.5}}, DECK, 12);
    // The white ring colours the top band and the lid of the mug, as lathe carries it up.
    for (const Point& mug : {Point{-3, 2}, {3, -1}})
        lathe(p, u + mug.x, v + mug.y, {{1.3, g + 8.5}, {1.3, g + 11.5, WHITE}, {1.3, g + 12.5}}, BRASS, 6);
    barrel(p, u + 10, v + 4, .55);
    if (!parasol || p.isWinter()) return;
    beam(p, {u, v, g + 8}, {u, v, g + 30}, 1.3);
    const Outline rim = closed(circle({u, v}, 14, 10));
    // The rim is closed, so rim[i + 1] exists for i = 9. The even count lets the two colours
    // alternate all the way round.
    for (int i = 0; i < 10; ++i)
        p.facet({lifted(rim[i], g + 26), lifted(rim[i + 1], g + 26), {u, v, g + 34}}, i % 2 ? WHITE : *parasol);
}

void tent(Picture& p, double u, double v, double r, Colour colour) {
    const Outline rim = closed(circle({}, r, 14));
    // Widths and heights are parts of r, so a tent keeps its shape at any size. With out at 0 the
    // panel number does not matter, and the point lies on the axis.
    const auto at = [&](int i, double out, double up) { return lifted(Point{u, v} + rim[i] * out, p.ground + r * up); };
    Corners solid{at(0, 0, 1.7)};
    for (int i = 0; i < 14; ++i) solid.insert(solid.end(), {at(i, 1, 0), at(i, 1, .8)});
    p.shadow(solid);
    // Runs from the far side round both flanks to the near one. Panel 1 has its middle at 1.5 / 14
    // of a turn, about 39 degrees, close to the viewer's 45.
    const int fromTheBack[] = {8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 0, 1}, DOORWAY = 2;
    for (const int i : fromTheBack)
        p.facet({at(i, 1, 0), at(i + 1, 1, 0), at(i + 1, 1, .8), at(i, 1, .8)},
                i == DOORWAY ? LAMP
                : i % 2      ? WHITE
                             : colour,
                at(0, 0, .2));
    // A second pass, so that the roof, which reaches out to 1.14 r, covers the wall tops.
    for (const int i : fromTheBack) {
        const Colour cloth = i % 2 ? colour : WHITE;
        p.facet({at(i, 1.14, .75), at(i + 1, 1.14, .75), at(i + 1, .42, 1.25), at(i, .42, 1.25)}, cloth, at(0, 0, 0));
        p.facet({at(i, .42, 1.25), at(i + 1, .42, 1.25), at(0, 0, 1.9)}, cloth, at(0, 0, 0));
    }
    finial(p, at(0, 0, 1.85), "brass");
}

void bench(Picture& p, double u, double v) {
    for (const double du : {1, 14}) box(p, u + du, v, 2, 5, 4, IRON);
    box(p, u, v, 17, 6, 1.4, TIMBER, p.ground + 4);
    box(p, u, v - 1, 17, 1, 4, TIMBER, p.ground + 7);
}

void bollard(Picture& p, double u, double v) {
    const double g = p.ground;
    lathe(p, u, v, {{3.4, g}, {2.3, g + 1.5}, {2.1, g + 6}, {3.5, g + 7}, {3.2, g + 8.6}, {1.5, g + 9.6}}, IRON, 10);
}

void post(Picture& p, double u, double v) {
    lathe(p, u, v, {{2.3, p.ground - 4}, {2.3, p.ground + 8, WHITE}, {2.3, p.ground + 11}}, 0x96623A, 8);
}

void fountain(Picture& p, double u, double v, double r) {
    const double g = p.ground;
    lathe(p, u, v, {{r + 2, g}, {r + 2, g + 2}, {r, g + 2}, {r, g + 7}}, SANDSTONE, 8);
    level(p, g + 7).polygon(circle({u, v}, r - 3.5, 8), LAGOON);
    level(p, g + 7).disc(u, v, r * .55, SHALLOW);
    lathe(p, u, v, {{4, g + 7}, {2, g + 11}, {2, g + 17}, {8, g + 20}, {8, g + 21.5}}, SANDSTONE, 12, 0, SHALLOW);
    for (const double reach : {-13, -6, 6, 13}) {
        Outline jet;
        // In picture units, a jet with reach 13 rises about 6 near t = .35 and ends 14 below its
        // start. The 1.01 lets t = 1 in, as steps leaves out its end.
        for (const double t : steps(0, 1.01, .125)) jet.push_back({reach * t, (61 - std::abs(reach)) * t * t - 34 * t});
        p.stroke(moved(jet, project({u, v, g + 22})), FOAM, 1.2, .85);
    }
}

void bridge(Picture& p, double u, double v) {
    for (const double i : steps(0, 13))
        box(p, u - 34 + i * 5.3, v - 12, 4.8, 24, 2.5, tone(DECK, p.any(.12)), 9 - square(i - 6) / 4.5);
    for (const double side : {-12, 12}) {
        // The rail is at 12, 18, 20, 18 and 12 along its five points, and each post goes 10 down
        // from there.
        const auto rail = [&](int i) { return Vec{u - 32 + i * 16, v + side, 20 - square(i - 2) * 2}; };
        for (int i = 0; i < 4; ++i) beam(p, rail(i), rail(i + 1), 2.2, RED);
        for (int i = 0; i < 5; ++i) beam(p, rail(i) - UP * 10, rail(i), 2.4, RED);
    }
}

/// Land for sale.
void sign(Picture& p, double u, double v, double size) {
    beam(p, {u, v, p.ground}, {u, v, p.ground + 44 * size}, 3.4 * size);
    // The axes carry the size, so the numbers below hold for a sign of any size. In those units
    // the board ends at 20 + 22 = 42, just under the top of the post at 44.
    const Face f{p, {u, v + 2, p.ground + 20 * size}, RIGHTWARD * size, UP * size, LEFTWARD};
    f.rect(-16, -2, 32, 24, BEAM);
    f.rect(-14, 0, 28, 20, CREAM);
    f.disc(0, 10, 7.5, tone(BRASS, -.2));
    f.disc(0, 10, 5.8, BRASS);
    f.rect(-.8, 6.5, 1.6, 7, tone(BRASS, -.3));
}

/// Arms that point to both sides.
void signpost(Picture& p, double u, double v, double h) {
    const Point top = project({u, v, p.ground + h});
    beam(p, {u, v, p.ground}, {u, v, p.ground + h}, h * .07);
    for (const auto& [way, colour] : {std::pair{1., CORAL}, {-1., TEAL}}) {
        // The arm is given in parts of h and points right; way = -1 mirrors it. At h 90 its tip is
        // 42.3 from the post.
        Outline arm{{-.1, -.08}, {.36, -.12}, {.47, -.04}, {.36, .06}, {-.1, .08}};
        for (Point& q : arm) q.x *= way;
        const Point at = top + Point{0, h * (way > 0 ? .16 : .38)};
        p.fill(moved(arm, at + Point{1, 2}, h), tone(colour, -.45));
        p.fill(moved(arm, at, h), colour);
        p.stroke(moved({{way * .04, -.005}, {way * .3, -.03}}, at, h), WHITE, h * .035);
    }
}

}  // namespace

void fence(Picture& p, double u0, double v0, double u1, double v1, Colour colour, double gap, double h) {
    const Vec a{u0, v0, p.ground}, b{u1, v1, p.ground};
    for (const double z : {h * .3, h * .72}) p.line({a + UP * z, b + UP * z}, tone(colour, -.2), 1.3);
    // Ending at 1.001 keeps the post at the far end: four parts give t = 0, .25, .5, .75 and 1.
    for (const double t : steps(0, 1.001, 1 / partsOf(distance({u0, v0}, {u1, v1}), gap)))
        beam(p, lerp(a, b, t), lerp(a, b, t) + UP * h, 2.2, colour);
}

void person(Picture& p, double u, double v, MaybeColour colour, Height z) {
    const Point at = project({u, v, z.value_or(p.ground)});
    // pick is called even when a colour is given, because the argument of value_or is worked out
    // first. So a person makes three picks either way.
    const Colour coat = colour.value_or(p.pick({RED, BLUE, TEAL, WHITE, OCHRE, NAVY, WINE}));
    p.spot(at + Point{3, .5}, {5.5, 2}, INK, .22);
    for (const double dx : {-1.3, 1.3}) p.stroke(moved({{dx * 1.2, -.5}, {dx, -6}}, at), 0x4A3D4F, 2);
    p.fill(moved({{-3, -5.5}, {3, -5.5}, {2.3, -12}, {-2.3, -12}}, at), coat, 1, 1.4);
    p.fill(moved({{1, -5}, {3.6, -5}, {2.9, -12}, {1, -12}}, at), tone(coat, -.28));
    p.spot(at - Point{0, 15}, 2.6, p.pick({0xF2C29B, 0xD9A074, 0xA8714D}));
    p.spot(at - Point{0, 16.8}, {3.1, 1.5}, p.pick({BEAM, PALE, NAVY, RED}));
}

void addStreetProps(Words& words) {
    words.add("fence u0 v0 u1 v1 colour=white gap=5 h=9", fence);
    words.add("lamp u v h=30", lamp);
    words.add("person u v colour= z=", person);
    words.add("bunting u0 v0 u1 v1 h", bunting);
    words.add("lights u0 v0 u1 v1 h", lights);
    words.add("lanterns u0 v0 u1 v1 h", lanterns);
    words.add("candle_boat u v", candleBoat);
    words.add("washing u0 v0 u1 v1", washing);
    words.add("stall u v length=34 colour=blue side=left", stall);
    words.add("table u v parasol=", table);
    words.add("tent u v r=26 colour=red", tent);
    words.add("bench u v", bench);
    words.add("bollard u v", bollard);
    words.add("post u v", post);
    words.add("fountain u v r=19", fountain);
    words.add("bridge u v", bridge);
    words.add("sign u v size=1.35", sign);
    words.add("signpost u v h=90", signpost);
}

}  // namespace brinvale::tools
