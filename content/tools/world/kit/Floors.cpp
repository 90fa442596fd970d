/*
 * Lays the ground: yards, fields, pools, planks and decks on piles. The words for descriptions
 * raise isOnFloor on the picture while they paint and put it down at the end, while helpers such
 * as paving and pavedYard leave it to their caller. A surface starts with a broad base colour, and
 * stones, plants or planks then go over it on a regular grid, with random slips and tones to break
 * it up.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

void pavedYard(Picture& p, double u, double v, double du, double dv, Colour colour, double size) {
    Outline corners;
    // Circles of radius 5 around corners moved in by 5 give, through their hull, a rounded
    // rectangle of the full size: for u=0 and du=60 they sit at 5 and 55 and reach 0 and 60. So du
    // and dv should be at least 10.
    for (const Point& q : rectangle(u + 5, v + 5, du - 10, dv - 10)) corners = corners + circle(q, 5, 8);
    const Face f = level(p, p.ground, hull(corners));
    f.polygon(f.outline, Paint(tone(colour, -.1)).seamed(2));
    paving(f, u, v, du, dv, colour, size);
}

void vegetables(Picture& p, double u, double v, double du, double dv) {
    for (const double t : steps(v + 4, v + dv - 1, 7)) {
        // Picked once for each row, so that a row holds a single crop.
        const Colour crop = p.pick({LIME, LEAF, AUTUMN});
        for (const double s : steps(u + 4, u + du - 1, 6)) {
            const Point at = project({s, t, p.ground + 1});
            p.spot(at, {3, 2.3}, tone(LEAF, -.25));
            p.spot(at - Point{.5, 1}, {2.1, 1.7}, tone(crop, .15));
        }
    }
}

void planking(Picture& p, double u, double v, double du, double dv, double z) {
    // The old value is put back at the end rather than false, because deck calls this with the
    // flag already up.
    const bool wasOnFloor = std::exchange(p.isOnFloor, true);
    const Face f = level(p, z, rectangle(u - 1, v - 1, du + 2, dv + 2));
    const double length = std::max(du, dv);
    f.rect(u, v, du, dv, tone(DECK, -.35));
    for (const double along : steps(0, length - 1, 6)) {
        // Planks lie across the longer side, 5.3 wide in steps of 6, so .7 of the dark base shows
        // between them. The last is cut to fit: with a length of 40 it starts at 36 and is 4 wide.
        const double size = std::min(5.3, length - along), slip = p.any(.8);
        f.polygon(du >= dv ? rectangle(u + along, v + slip, size, dv) : rectangle(u + slip, v + along, du, size),
                  tone(DECK, p.any(-.1, .2)));
    }
    p.isOnFloor = wasOnFloor;
}

void pile(Picture& p, Vec foot, double h) {
    const Point at = project(foot);
    p.spot(at + Point{0, 1}, {7, 3}, FOAM, .55);
    p.stroke(moved({{0, 3}, {0, 9}}, at), INK, 4, .18);
    // Screen y grows downwards, so the top is at a negative offset. It stops 3 short of the
    // height, under the planks.
    p.stroke(moved({{0, 0}, {0, 3 - h}}, at), tone(BEAM, -.2), 5);
    p.stroke(moved({{-1, -5}, {-1, 3 - h}}, at), 0x96623A, 2.2);
}

void pool(Picture& p, double u, double v, double r) {
    Outline shape = circle({}, r, 8);
    // The corners are shifted once, before the loop, so that the shore, the water and the deep
    // middle are the same shape at three scales.
    for (Point& q : shape) q = q + p.anyPoint(r * .25, r * .25);
    p.isOnFloor = true;
    for (const auto& [k, colour] : {std::pair<double, Colour>{1.12, 0xE0C28C}, {1, SHALLOW}, {.6, 0x55C8C6}})
        level(p, p.ground).polygon(moved(rounded(shape), {u, v}, k), Paint(colour).shining());
    p.isOnFloor = false;
}

/// Rows of a crop on bare earth.
void field(Picture& p, double u, double v, double du, double dv, Colour crop) {
    p.isOnFloor = true;
    level(p, p.ground)
        .polygon(rounded(resample(closed(rectangle(u - 4, v - 4, du + 8, dv + 8)), 30)),
                 p.isWinter() ? 0xC9D6EA : 0xA57E4C);
    if (p.isWinter()) crop = LAWN;
    for (const double t : steps(v + 2, v + dv - 4, 11)) {
        for (const double s : steps(u + 4, u + du, 5.5)) {
            // Bends the rows gently: a plant lies 2 to 6 beyond its row's start, and the wave
            // repeats about every 188 units.
            const Point at = p.onGround(s, t + 4 + 2 * std::sin(s / 30));
            p.spot(at + Point{1, 0}, {5, 3}, tone(crop, -.22));
            blades(p, at, tone(crop, p.any(-.03, .25)), p.any(7, 11));
        }
    }
    p.isOnFloor = false;
}

/// A compass rose laid in stone.
void mosaic(Picture& p, double u, double v) {
    p.isOnFloor = true;
    const Face f = level(p, p.ground);
    for (const auto& [r, colour] : {std::pair{40, 0xB7A587}, {38, 0xF0E2C2}, {32, 0x7E9BB5}, {29, 0xE6D2A9}})
        f.disc(u, v, r, colour);
    // The short diagonal points come first, so that the long ones lie over them. Each point is two
    // triangles that share the line from the middle to the tip, one white and one coloured.
    for (const int i : {1, 3, 5, 7, 0, 2, 4, 6})
        for (const double side : {-1, 1})
            f.polygon(
                moved({{}, heading(TAU * i / 8) * (i % 2 ? 24 : 37), heading(TAU * i / 8 + side * .6) * 9}, {u, v}),
                side < 0 ? WHITE
                : i % 2  ? SLATE
                         : TERRACOTTA);
    p.isOnFloor = false;
}

}  // namespace

/// Stones of every tone, some of them missing.
void paving(const Face& f, double u, double v, double du, double dv, Colour colour, double size) {
    int row = 0;
    for (const double t : steps(v, v + dv, size)) {
        // Every other row starts .6 of a size earlier, so that the joints don't line up. For size
        // 10 a stone takes 13 by 10, of which .9 each way is left as the joint.
        for (const double s : steps(u - size * .6 * (row++ % 2), u + du, size * 1.3)) {
            if (!f.picture.chance(.85)) continue;
            const Outline stone = rectangle(s + .45, t + .45, size * 1.3 - .9, size - .9);
            f.polygon(size < 10 ? rounded(stone, 1) : stone, tone(colour, f.picture.any(-.06, .2)));
        }
    }
}

void yard(Picture& p, std::string_view kind, double u, double v, double du, double dv) {
    p.isOnFloor = true;
    const Face f = level(p, p.ground);
    Outline ragged = resample(closed(rectangle(u, v, du, dv)), 14);
    for (Point& q : ragged) q = q + p.anyPoint(2, 2);
    ragged = rounded(ragged);
    if (kind == "cobbles") {
        pavedYard(p, u, v, du, dv, 0xD8C4A2, 7);
    } else if (kind == "flags") {
        pavedYard(p, u, v, du, dv, PAVING, 11);
    } else if (kind == "bed") {
        f.polygon(ragged, SOIL);
        vegetables(p, u, v, du, dv);
    } else {
        // Any other word has to be a colour, and it is looked up before anything is painted.
        const MaybeColour colour = colourNamed(kind);
        if (!colour) refuseWord(kind, "yard: that is cobbles, flags, bed or a colour");
        f.polygon(ragged, Paint(*colour, .45).seamed(5));
        f.polygon(ragged, *colour);
        // One speck for each 130 units of area: a yard of 60 by 40 gets 18. The largest, of radius
        // 5, take half the change of tone.
        for (int i = 0; i < int(du * dv / 130); ++i) {
            const double r = p.pick<double>({1, 1.4, 2, 5});
            p.spot(p.onGround(p.any(u + 5, u + du - 5), p.any(v + 5, v + dv - 5)), {r, r / 2},
                   tone(*colour, p.pick<double>({-.14, .22}) / (r > 2 ? 2 : 1)));
        }
    }
    p.isOnFloor = false;
}

/// Planks on piles.
void deck(Picture& p, double u, double v, double du, double dv, double z, double water) {
    p.isOnFloor = true;
    level(p, water).rect(u + 3, v - 1, du + 5, dv + 3, {INK, .3});
    // The spacing divides the length less 6, which puts the outer piles 3 from the ends: for du=90
    // in 3 parts they stand at 3, 31, 59 and 87. The second row stops 8 short, as the corner
    // already has its pile.
    for (const double a : steps(u + 3, u + du, (du - 6) / partsOf(du, 30))) pile(p, {a, v + dv - 2, water}, z - water);
    for (const double b : steps(v + 3, v + dv - 8, (dv - 6) / partsOf(dv, 30)))
        pile(p, {u + du - 2, b, water}, z - water);
    upright(p, Side::LEFT, {u, v + dv, z - 4.5}).rect(0, 0, du, 4.5, tone(DECK, -.3));
    upright(p, Side::RIGHT, {u + du, v + dv, z - 4.5}).rect(0, 0, dv, 4.5, tone(DECK, -.3));
    planking(p, u, v, du, dv, z);
    p.isOnFloor = false;
}

void addFloors(Words& words) {
    words.add("yard kind u v du dv", yard);
    // The water level repeats SEA as text, so the two must be changed together.
    words.add("deck u v du dv z=0 water=-26", deck);
    words.add("planking u v du dv z=0", planking);
    words.add("pool u v r", pool);
    words.add("field u v du dv crop", field);
    words.add("mosaic u v", mosaic);
}

}  // namespace brinvale::tools
