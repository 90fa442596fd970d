/*
 * Draws the gear and buildings of masons, miners and millers into a Picture. A function places its
 * parts by u and v on the ground plane and takes heights from the picture's ground. Calls run
 * roughly from back to front, and where things overlap the later one belongs on top, so their
 * order matters. buildingSite is put together from several of the others, with sizes taken from
 * its plot; all functions but tarpaulin get a word of their own at the end.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

/// The jib reaches out by du and dv. It lifts a stone of the load's colour, or a crate.
void crane(Picture& p, double u, double v, double h, double du, double dv, double drop, Colour colour,
           MaybeColour load) {
    const double g = p.ground, k = h / 80;
    // With the default reach of 40 and 0, the tip is 86.4 + 14 = 100.4 above the ground and the
    // head of the mast 68.8. The tail goes three tenths of the reach the other way, to u - 12, and
    // carries the counterweight.
    const Vec tip{u + du, v + dv, g + h * 1.08 + (du + dv) * .35}, head{u, v, g + h * .86};
    const Vec tail{u - du * .3, v - dv * .3, g + h * .36}, hook = tip - UP * drop;
    box(p, u - 9 * k, v - 9 * k, 18 * k, 18 * k, 5, STONE);
    box(p, tail.u - 5 * k, tail.v - 5 * k, 10 * k, 10 * k, 11, STONE, tail.z - 12);
    p.line({tail, head, tip}, DARK, 1);
    beam(p, {u, v, g + 5}, head, 6 * k, colour);
    if (h > 100) {  // the big ones have a winch house
        block(p, u - 13, v - 13, 26, 26, 26, Wall::BOARDS, CREAM, g + 5, "o", "d", colour, true);
        hip(p, 14, SLATE, 4);
        // The house has just covered the mast, so its upper part is drawn again and seems to come
        // out of the roof.
        beam(p, {u, v, g + 42}, head, 6 * k, colour);
    } else {
        for (const Point& foot : {Point{-8, 7}, {7, -8}, {8, 8}})
            beam(p, {u + foot.x, v + foot.y, g + 5}, {u, v, g + h * .38}, 3, colour);
        wheel(upright(p, Side::LEFT, {u, v + 6, g + 20}), 8, RED, 2);
    }
    beam(p, tail, tip, 4.6 * k, colour);
    beam(p, head, lerp(tail, tip, .62), 2.2 * k, colour);
    cone(p, u, v, 4.5, 6, head.z, IRON);
    p.line({tip, hook}, DARK, 1);
    p.spot(project(tip), 2.8 * k, IRON);
    p.spot(project(tip), k, BRASS);
    // Either load has its top 8 below the hook, -19 + 11 or -24 + 16, which is where the ropes
    // end. Without a load colour it is the crate.
    load ? box(p, tip.u - 7, tip.v - 7, 14, 14, 11, *load, hook.z - 19)
         : crate(p, tip.u - 8, tip.v - 8, 16, PALE, hook.z - 24);
    for (const Vec& corner : {Vec{-7, 7, -8}, {7, -7, -8}, {7, 7, -8}})
        p.line({hook + UP * 3, hook + corner}, DARK, .7);
}

void scaffold(Picture& p, double u, double v, double length, double h, Side side) {
    const Face f = upright(p, side, {u, v, p.ground});
    const double bay = length / partsOf(length, 30);
    for (const double t : steps(24, h - 5, 24)) {
        p.facet({f.at(-3, t, -8), f.at(length + 3, t, -8), f.at(length + 3, t), f.at(-3, t)}, tone(PALE, .15));
        beam(p, f.at(-4, t - 1), f.at(length + 4, t - 1), 2.2);
    }
    // The extra 1 keeps the last post in when the bays add up to a hair less than the length. A
    // length of 90 in three parts has posts at 0, 30, 60 and 90.
    for (const double s : steps(0, length + 1, bay)) beam(p, f.at(s, 0), f.at(s, h + p.any(3)), 2.4, DECK);
    beam(p, f.at(0, 2), f.at(bay, 23), 1.6, DECK);
}

// Five strips between a straight back edge and a front edge that sags: the sine is 0 at both ends,
// and front(2) hangs 4.8 lower. In winter the snow stops short of the front, so a rim of cloth
// still shows.
void tarpaulin(Picture& p, double u, double v, double du, double dv, double z, Colour colour) {
    const auto back = [&](int i) { return Vec{u + du * i / 5, v, z}; };
    const auto front = [&](int i) { return back(i) + Vec{0, dv, -5 * std::sin(PI * i / 5)}; };
    for (int i = 0; i < 5; ++i) {
        p.facet({back(i), back(i + 1), front(i + 1), front(i)}, i % 2 ? WHITE : colour);
        if (!p.isWinter()) continue;
        const Vec edge{0, -dv * .16, 0};
        p.facet({back(i), back(i + 1), front(i + 1) + edge, front(i) + edge}, SNOW);
    }
    p.facet({back(5), front(5), front(5) - Vec{0, 3, 14}, back(5) + Vec{0, 4, -9}}, colour);
}

void ladder(Picture& p, double u, double v, double h) {
    const Vec foot{u, v + h * .3, p.ground}, head{u, v, p.ground + h}, across{7, 0, 0};
    beam(p, foot, head, 1.6, PALE);
    beam(p, foot + across, head + across, 1.6, PALE);
    for (const double t : steps(4, h, 5))
        p.line({lerp(foot, head, t / h), lerp(foot, head, t / h) + across}, PALE, 1.2);
}

/// Walls half built, a frame above them, a crane and what the masons need, on a plot of any size.
void buildingSite(Picture& p, double du, double dv) {
    // A plot of 200 by 200 gives u = v = 30, w = 114, d = 100 and h = 72, so right is 144 and
    // front 130.
    const double u = du * .15, v = dv * .15, w = du * .57, d = dv * .5, h = 30 + (du + dv) * .105;
    const double right = u + w, front = v + d, middle = u + w / 2;
    const bool isRoomy = du > 2 * TILE && dv > 2 * TILE;
    yard(p, "flags", u, v, w, d);
    block(p, u, v, w, 7, h * .65, Wall::STONE, SANDSTONE, {}, w > 70 ? "-n-n" : "-n");
    block(p, u, v + 7, 7, d - 7, h * .55, Wall::STONE, SANDSTONE, {}, "", d > 60 ? "nn-" : "n-");
    for (const double post : {u + 2, right - 6}) box(p, post, v + 2, 4, 4, h + 2);
    box(p, u + 2, v + 2, w - 4, 4, 4, TIMBER, h);
    box(p, u + 2, v + 2, 4, d - 4, 4, TIMBER, h);
    box(p, u + 2, front - 6, 4, 4, h + 2);
    box(p, middle - 2, v + 2, 4, d - 4, 4, TIMBER, h);
    block(p, right - 7, v + 7, 7, d * .55, 24, Wall::BRICK, BRICK);
    block(p, right - 7, v + 7 + d * .55, 7, d * .45 - 7, 12, Wall::BRICK, BRICK);
    block(p, u + 7, front - 7, w / 2, 7, 24, Wall::BRICK, BRICK);
    // This post stands on the brick wall, which is 24 high, and ends at 24 + h - 22 = h + 2, level
    // with the others.
    box(p, middle - 2, front - 6, 4, 4, h - 22, TIMBER, 24);
    box(p, u + 2, front - 6, w / 2, 4, 4, TIMBER, h);
    tarpaulin(p, u + 1, v + 1, w / 2 + 2, d * .62, h + 5, TEAL);
    // The foot is halfway between the right wall and the edge of the plot, and the negative reach
    // swings the load back towards the walls. The cap of 98 stays below crane's limit of 100, so
    // no winch house appears here.
    crane(p, (right + du) / 2, v + 12, std::min(98., h + 19), -du * .15, dv * .24, 26, RED, SANDSTONE);
    // The first deck is 24 up and lies between front + 2 and front + 10. So the person at front +
    // 6 stands on it, and the ladder of 28 ends just above it.
    scaffold(p, u - 2, front + 10, w * .72, h * .82, Side::LEFT);
    person(p, u + w * .24, front + 6, OCHRE, 24);
    ladder(p, u + w * .57, front + 10, 28);
    stack(p, right + 4, front - 14, BRICK, isRoomy ? 13 : 9, isRoomy ? 10 : 8, isRoomy ? 8 : 6);
    boards(p, 12, dv - 22, du * .25, 13, isRoomy ? 4 : 2);
    heap(p, du * .62, dv - 17, isRoomy ? 12 : 8, SAND);
    person(p, du * .81, dv * .84, RED);
    fence(p, du - 38, dv - 5, du - 5, dv - 5, CORAL, 16);
    fence(p, du - 5, dv - 38, du - 5, dv - 5, CORAL, 16);
}

/// A bench of the quarry: big courses, saw marks on top.
void cutStone(Picture& p, double u, double v, double du, double dv, double h) {
    constexpr Colour CUT = 0xD9CFBA;
    box(p, u, v, du, dv, h, 0xE3DAC6);
    // outline[1].x gives back each face's own width, so that one loop serves both du and dv.
    for (const Face& f : {upright(p, Side::LEFT, {u, v + dv, p.ground}, rectangle(0, 0, du, h)),
                          upright(p, Side::RIGHT, {u + du, v + dv, p.ground}, rectangle(0, 0, dv, h))}) {
        f.polygon(f.outline, tone(CUT, -.16));
        courses(f, {}, f.outline[1].x, h, CUT, {20, 14}, .07);
    }
    courses(level(p, p.ground + h, rectangle(u, v, du, dv)), {u, v}, du, dv, 0xEDE5D2, {20, 14}, .05);
}

/// A channel of molten iron.
void melt(Picture& p, double u, double v, double du, double dv) {
    const Face f = level(p, p.ground + 3);
    box(p, u - 2, v - 2, du + 4, dv + 4, 3, IRON);
    f.rect(u, v, du, dv, Paint(0xFF7A24).shining());
    // The bright core lies 1.5 inside the edge, so du and dv have to be more than 3.
    f.rect(u + 1.5, v + 1.5, du - 3, dv - 3, Paint(0xFFDB6B).shining());
    p.glow(f.at(u + du / 2, v + dv / 2, 1), 22);
}

void kiln(Picture& p, double u, double v, double r) {
    std::vector<Ring> profile{{1, 0},    {1.04, .4}, {1, .8, CREAM},   {.96, .95, BRICK}, {.8, 1.4},
                              {.5, 1.9}, {.32, 2.4}, {.3, 2.8, CREAM}, {.36, 3}};
    // The profile is written for a radius of 1 and a ground of 0. With r = 26 the top ring comes
    // to 78 above the ground, the height where the chimney is noted below.
    for (Ring& ring : profile) ring = {ring.r * r, p.ground + ring.z * r, ring.colour};
    lathe(p, u, v, profile, BRICK, 18, .08, DARK);
    openings(upright(p, Side::LEFT, {u - r * .3, v + r, p.ground}), r * .9, r * .8, "F", BRICK);
    p.chimneys.push_back(project({u, v, p.ground + r * 3}));
}

/// Hung in a frame.
void bell(Picture& p, double u, double v, double r) {
    const double z = p.ground + r * .6, top = z + r * 2;
    // The posts stand apart along equal and opposite steps in u and v. With r = 20 the lip hangs
    // at 12, the crown ends at 54 and the crossbeam, drawn last, is centred at 58.
    const Vec aside{r * .95, -r * .95, 0}, foot{u, v, p.ground}, head{u, v, top + 6};
    for (const double side : {-1, 1}) beam(p, foot + aside * (side * 1.15), head + aside * side, 6, TIMBER);
    std::vector<Ring> profile{{1, 0},     {.94, .14},  {.74, .4, BRONZE}, {.68, .52, BRASS}, {.6, 1},
                              {.54, 1.4}, {.36, 1.66}, {.12, 1.76},       {.12, 2.1}};
    for (Ring& ring : profile) ring = {ring.r * r, z + ring.z * r, ring.colour};
    lathe(p, u, v, profile, BRASS, 20);
    beam(p, head - aside * 1.2, head + aside * 1.2, 8, TIMBER);
}

/// The mouth of a mine, with rails.
void adit(Picture& p, double u, double v) {
    const Face f = upright(p, Side::LEFT, {u, v, p.ground});
    f.rect(-14, 0, 28, 32, DARK);
    for (const double s : {-17, 13}) f.rect(s, 0, 4.5, 32, Paint(PALE).out(1));
    f.rect(-21, 30, 42, 5, Paint(PALE).out(1));
    for (const double t : steps(4, 70, 8)) level(p, p.ground).rect(u - 10, v + t, 20, 3, BEAM);
    for (const double s : {-6, 6}) p.line({f.at(s, 1), f.at(s, 1, 70)}, STEEL, 1.6);
}

void windmill(Picture& p, double u, double v, double size) {
    const double g = p.ground;
    cylinder(p, u, v, 17 * size, 52 * size, CREAM, {}, 12 * size);
    cone(p, u, v, 15 * size, 20 * size, g + 52 * size, TERRACOTTA);
    door(upright(p, Side::LEFT, {u + 3, v + 17 * size, g}), 0, 8, 15, TIMBER);
    for (const double angle : steps(.5, TAU, TAU / 4)) {
        const Point way = heading(angle) * size;
        // The first axis runs along the sail and the second is the same turned by a quarter, both
        // in an upright plane just in front of the tower. As way already carries the size, the
        // numbers below are those of a mill of size 1.
        const Face sail{p, {u, v + 19 * size, g + 50 * size}, {way.x, 0, way.y}, {-way.y, 0, way.x}, LEFTWARD};
        sail.rect(10, 0, 34, 10, WHITE);
        for (const double s : steps(10, 45, 8.5)) sail.rect(s - .3, 0, .6, 10, DECK);
        sail.bar({}, {45, 0}, 1.8, BEAM);
    }
}

}  // namespace

// The names must keep the order of the function's parameters after the picture. What follows = is
// the default; the empty one of load leaves the colour unset.
void addWorks(Words& words) {
    words.add("crane u v h=80 du=40 dv=0 drop=34 colour=timber load=", crane);
    words.add("scaffold u v length h side=left", scaffold);
    words.add("ladder u v h", ladder);
    words.add("site du dv", buildingSite);
    words.add("cutstone u v du dv h", cutStone);
    words.add("melt u v du dv", melt);
    words.add("kiln u v r=26", kiln);
    words.add("bell u v r", bell);
    words.add("adit u v", adit);
    words.add("windmill u v size=1", windmill);
}

}  // namespace brinvale::tools
