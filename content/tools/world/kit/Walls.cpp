/*
 * Raises buildings out of upright faces, painting each in layers from the bare wall to its
 * openings and shading. block records its place and size in p.block; storeys, cornices and
 * battlements read that record, so a block must come before them. A cornice raises the recorded
 * height and a storey becomes the new record, so the next piece sits on top. box leaves the record
 * alone and can be called in between. A text of bays holds one letter for each equal share of a
 * wall.
 */
#include "Kit.h"

namespace brinvale::tools {

namespace {

Corners cornersOf(double u, double v, double du, double dv, double z, double h) {
    Corners corners;
    for (const Point& foot : rectangle(u, v, du, dv))
        for (const double height : {z, z + h}) corners.push_back(lifted(foot, height));
    return corners;
}

void plaster(const Face& f, double w, double h, Colour colour) {
    Picture& p = f.picture;
    // One patch for each full 260 of area: a wall of 52 by 30 gets 6.
    for (int i = 0; i < int(w * h / 260); ++i) f.rect(p.any(0, w), p.any(0, h), p.any(4, 8), 2.6, tone(colour, -.1));
    int row = 0;
    for (const double t : steps(0, h, 5.5)) {
        const double size = 4 + 3 * (row++ % 2);
        for (const double s : {0., w - size}) f.rect(s, t + .3, size, 4.9, tone(STONE, p.any(0, .2)));
    }
}

void timberFrame(const Face& f, double w, double h, std::string_view bays) {
    // With no bays the width sets the count, and each bay is read as a dot. A dot gets one brace
    // that leans towards the middle of the wall: of five bays, the first three rise to the right
    // and the last two to the left. An x gets both braces.
    const int count = bays.empty() ? int(partsOf(w, 18)) : int(bays.size());
    for (int i = 0; i < count; ++i) {
        const double a = w * i / count, b = w * (i + 1) / count;
        const char bay = bays.empty() ? '.' : bays[i];
        if (bay == 'x' || (bay == '.' && 2 * i < count)) f.bar({a, 0}, {b, h}, 1.9, BEAM);
        if (bay == 'x' || (bay == '.' && 2 * i >= count)) f.bar({b, 0}, {a, h}, 1.9, BEAM);
        if (bay != 'x' && bay != '.') f.rect(a, h * .24, b - a, 1.6, BEAM);
    }
    // The posts cover the ends of the braces. Taking off the post's own width first makes the last
    // one end flush at w.
    for (int i = 0; i <= count; ++i) f.rect((w - 2.4) * i / count, 0, 2.4, h, BEAM);
    f.rect(0, 0, w, 2.6, BEAM);
    f.rect(0, h - 2.4, w, 2.4, BEAM);
}

void flowerBox(const Face& f, double s, double t, double w) {
    Picture& p = f.picture;
    f.rect(s - w / 2 - 1.5, t - 3.6, w + 3, 3.4, Paint(TIMBER).out(1.6));
    const Colour petal = p.pick({RED, 0xF27FA0, CORAL});
    // All leaves go on before the first petal, so that they hide no flower.
    for (const double x : steps(s - w / 2, s + w / 2 + 1, 2.6)) p.spot(project(f.at(x, t + p.any(.8), 2)), 2, LEAF);
    for (const double x : steps(s - w / 2, s + w / 2 + 1, 2.6))
        p.spot(project(f.at(x, t + 1 + p.any(.8), 2)), 1.2, petal);
}

void clockFace(const Face& f, double s, double t, double r) {
    const Paint hands = Paint(NAVY).out(1);
    f.disc(s + 1, t - 1.2, r + 1.6, {INK, .22});
    f.disc(s, t, r + 1.8, Paint(BRASS).out(1));
    f.disc(s, t, r, Paint(WHITE).out(1).shining(f.normal.v > 0));
    for (const Point& hour : circle({s, t}, r * .8, 12)) f.disc(hour.x, hour.y, .6, hands);
    f.bar({s, t}, {s + r * .42, t + r * .55}, 1.3, hands);
    f.bar({s, t}, {s - r * .45, t + r * .2}, 1.7, hands);
}

void porthole(const Face& f, double s, double t) {
    f.disc(s, t, 5.4, WHITE);
    f.disc(s, t, 4, GLASS);
    f.rect(s - .4, t - 4, .8, 8, WHITE);
    f.rect(s - 4, t - .4, 8, .8, WHITE);
}

void archway(const Face& f, double s, double w, double h, char bay) {
    f.arch(s, 0, w + 4, h + 2, SANDSTONE);
    f.arch(s, 0, w, h, 0x7A5C55);
    // Shifted by 1.2 and narrowed by 2.4, the dark opening meets the right edge and leaves 2.4 of
    // the jamb in view on the left.
    f.arch(s + 1.2, 0, w - 2.4, h - 1.5, DARK);
    if (bay == 'b') f.arch(s + .5, h * .25, w * .5, h * .5, Paint(BRASS).shining());
    if (bay != 'F') return;
    for (const auto& [k, flame] : {std::pair{.86, 0xE8491F}, {.64, 0xFF9A2B}, {.38, 0xFFE98C}})
        f.arch(s + .6, 0, w * k, h * k, Paint(flame).shining());
    f.picture.glow(f.at(s, h * .3), 30);
}

void storey(Picture& p, double h, Wall wall, Colour colour, double jut, std::string_view left, std::string_view right,
            MaybeColour trim, bool eaves) {
    // The base is the top of the last block, and block then records the new one: on walls of 30
    // from height 0, a storey of 20 makes the next one start at 50.
    const Picture::Block b = p.block;
    block(p, b.u - jut, b.v - jut, b.du + 2 * jut, b.dv + 2 * jut, h, wall, colour, b.z + b.h, left, right,
          trim.value_or(b.trim), eaves);
}

void stairs(Picture& p, double u, double v, double du, int count) {
    // Each step reaches down to the ground. Three of them are 7.2, 4.8 and 2.4 high, with the
    // lowest nearest to the viewer and painted last.
    for (int i = 0; i < count; ++i) box(p, u, v + i * 4, du, 4, (count - i) * 2.4, SANDSTONE);
}

void banner(Picture& p, double u, double v, double z, Colour colour, double h) {
    const Face f = upright(p, Side::LEFT, {u, v, z});
    f.polygon({{-4.5, 0}, {4.5, 0}, {4.5, -h}, {0, 4 - h}, {-4.5, -h}}, Paint(colour).out(1));
    f.disc(0, -h * .4, 2.3, Paint(BRASS).out(1));
    f.rect(-5.5, 0, 11, 1.3, Paint(BRASS).out(1));
}

/// The teeth on top of the last block.
void battlements(Picture& p) {
    const Picture::Block b = p.block;
    const auto tooth = [&](double u, double v) { box(p, u, v, 6, 6, 7, b.colour, b.z + b.h); };
    // A tooth is 6 wide, so the last one starts at du - 6; ending the steps at du - 5 keeps it in.
    const auto us = steps(b.u, b.u + b.du - 5, (b.du - 6) / partsOf(b.du - 6, 12));
    const auto vs = steps(b.v, b.v + b.dv - 5, (b.dv - 6) / partsOf(b.dv - 6, 12));
    for (const double v : vs)
        for (const double u : us)
            if (u == us.front() || u == us.back() || v == vs.front() || v == vs.back()) tooth(u, v);
}

}  // namespace

void courses(const Face& f, Point from, double w, double h, Colour colour, Point stone, double spread) {
    int row = 0;
    for (const double t : steps(from.y, from.y + h, stone.y)) {
        // Rows start .1 and .5 of a stone early by turns, so that their joints do not line up.
        // Stones can overrun both sides, and nothing in this function cuts them.
        for (double s = from.x - stone.x * (row++ % 2 ? .5 : .1); s < from.x + w;) {
            const double size = stone.x * f.picture.any(.75, 1.3);
            f.rect(s + .35, t + .35, size - .7, stone.y - .7, tone(colour, f.picture.any(-spread, spread * 1.8)));
            s += size;
        }
    }
}

void surface(const Face& f, double w, double h, Wall wall, Colour colour, std::string_view bays) {
    const bool hasDarkJoints = wall == Wall::STONE || wall == Wall::PLANKS || wall == Wall::BOARDS;
    // This coat shows through in the joints, so it must go on first; the courses leave gaps of .7
    // between stones for it.
    f.polygon(f.outline, Paint(tone(colour, hasDarkJoints ? -.2 : wall == Wall::BRICK ? .22 : 0)).seamed());
    switch (wall) {
        case Wall::FLAT:
            return;
        case Wall::PLASTER:
            return plaster(f, w, h, colour);
        case Wall::TIMBER:
            return timberFrame(f, w, h, bays);
        case Wall::STONE:
            return courses(f, {}, w, h, colour, {11, 6});
        case Wall::BRICK:
            return courses(f, {}, w, h, colour, {8, 4}, .09);
        case Wall::PLANKS:
            for (const double s : steps(0, w, 5)) f.rect(s + .35, 0, 4.3, h, tone(colour, f.picture.any(-.09, .12)));
            return;
        case Wall::BOARDS:
            for (const double t : steps(0, h, 4.5)) f.rect(0, t + .8, w, 3.7, tone(colour, f.picture.any(-.06, .1)));
            for (const double s : {0., w - 2.4}) f.rect(s, 0, 2.4, h, WHITE);
    }
}

void window(const Face& f, double s, double t, double w, double h, char bay, MaybeColour shutters) {
    const bool isLit = bay == 'l' || bay == 'L', isArched = bay == 'a' || bay == 'L';
    const double left = s - w / 2, right = s + w / 2;
    const auto pane = [&](double foot, double width, double height, const Paint& paint) {
        isArched ? f.arch(s, foot, width, height, paint) : f.rect(s - width / 2, foot, width, height, paint);
    };
    pane(t - 1, w + 2.6, h + 2.3, WHITE);
    pane(t, w, h, Paint(isLit ? LAMP : GLASS).shining(isLit));
    f.polygon({{left, t}, {right, t}, {right, t + h * .6}, {left, t + h * .2}},
              Paint(isLit ? 0xF59B38 : 0x8CC8E0, .55).shining(isLit));
    f.rect(s - .45, t, .9, h, isLit ? BEAM : WHITE);
    f.rect(left, t + h * .52, w, .9, isLit ? BEAM : WHITE);
    // The shutters stand 1 away from the glass on either side, which leaves part of the white
    // frame in view.
    if (shutters) {
        for (const double x : {left - 4.8, right + 1}) {
            f.rect(x + .7, t - 1.3, 3.8, h + 1, {INK, .2});
            f.rect(x, t - .5, 3.8, h + 1, Paint(*shutters).out(.6));
            for (const double y : {.25, .7}) f.rect(x, t + h * y, 3.8, .8, Paint(tone(*shutters, -.25)).out(.6));
        }
    }
    f.rect(left - 1, t - 4, w + 3, 3, {INK, .18});
    // The flower box takes the place of the sill.
    if (bay == 'f') return flowerBox(f, s, t, w);
    f.rect(left - 1.5, t - 1.8, w + 3, 1.5, Paint(WHITE).out(1.6));
}

void door(const Face& f, double s, double w, double h, Colour colour) {
    f.arch(s, 0, w + 4.5, h + 2.4, SANDSTONE);
    f.arch(s, 0, w, h, tone(colour, -.55));
    f.arch(s + .5, 0, w - 1.4, h - 1.2, colour);
    for (const double x : steps(s - w / 2 + 3, s + w / 2 - 1, 3)) f.rect(x, 0, .5, h - w * .3, tone(colour, -.25));
    for (const double t : {h * .2, h * .55}) f.rect(s - w / 2 + 1, t, w - 1.4, 1, IRON);
    if (w > 11) f.rect(s - .2, 0, 1.1, h - 1, DARK);  // a gate has two wings
    f.disc(s + 2.6, h * .4, .9, BRASS);
}

void openings(const Face& f, double w, double h, std::string_view bays, Colour trim) {
    using std::min;
    for (std::size_t i = 0; i < bays.size(); ++i) {
        // Four bays on a wall of 60 get 15 each, with middles at 7.5, 22.5, 37.5 and 52.5. Empty
        // bays skip the loop, so nothing is divided by zero.
        const double room = w / bays.size(), s = room * (i + .5);
        const auto is = [&](std::string_view letters) { return letters.find(bays[i]) != letters.npos; };
        // A dot, an x and a dash are accepted but draw nothing here; timberFrame reads the same
        // text for its beams.
        if (!is("wflaLodgnbFc.x-")) refuseWord(bays.substr(i, 1), "bay");
        if (is("wfl"))
            window(f, s, min(h * .32, 12.), 7.5, min(12., h * .46), bays[i], room > 16 ? trim : MaybeColour());
        if (is("aL")) window(f, s, h * .24, min(9., room * .55), min(22., h * .56), bays[i]);
        if (is("o")) porthole(f, s, h / 2);
        if (is("d")) door(f, s, 11, min(21., h - 4), trim);
        if (is("g")) door(f, s, min(26., room - 4), min(30., h - 5), trim);
        if (is("nbF")) archway(f, s, min(24., room - 6), h < 36 ? h * .8 : 29, bays[i]);
        if (is("c")) clockFace(f, s, h / 2, min(room, h) * .34);
    }
}

void block(Picture& p, double u, double v, double du, double dv, double h, Wall wall, Colour colour, Height height,
           std::string_view left, std::string_view right, Colour trim, bool eaves) {
    const double z = height.value_or(p.ground);
    p.block = {u, v, du, dv, z, h, wall, colour, trim};
    p.shadow(cornersOf(u, v, du, dv, z, h));
    for (const Side side : {Side::LEFT, Side::RIGHT}) {
        const bool isLeft = side == Side::LEFT;
        const double w = isLeft ? du : dv;
        // Both faces start at the front, v + dv: the left one at u, the right one at the near
        // corner, from where it runs back.
        const Face f = upright(p, side, {isLeft ? u : u + du, v + dv, z}, rectangle(0, 0, w, h));
        surface(f, w, h, wall, colour, isLeft ? left : right);
        // The stone foot goes on after the wall and before the openings, so that a door cuts
        // through it.
        if (z == p.ground && (wall == Wall::PLASTER || wall == Wall::TIMBER)) courses(f, {}, w, 4.5, STONE, {8, 4.5});
        openings(f, w, h, isLeft ? left : right, trim);
        if (eaves)
            for (const double depth : {3, 6, 9}) f.rect(0, h - depth, w, depth, {INK, .085});
        if (z == p.ground)
            for (const double depth : {2, 5, 9}) f.rect(0, 0, w, depth, {SOIL, .07});
    }
    level(p, z + h).rect(u, v, du, dv, tone(colour, .1));
}

void cornice(Picture& p, Colour colour, double jut, double h) {
    Picture::Block& b = p.block;
    // The box comes before the sum because it must start at the old top. b is a reference, so
    // p.block itself grows: on walls of 30, a cornice of 3 makes the next storey start at 33. The
    // recorded width stays as it was.
    box(p, b.u - jut, b.v - jut, b.du + 2 * jut, b.dv + 2 * jut, h, colour, b.z + b.h);
    b.h += h;
}

void box(Picture& p, double u, double v, double du, double dv, double h, Colour colour, Height height) {
    const double z = height.value_or(p.ground);
    p.shadow(cornersOf(u, v, du, dv, z, h));
    // The three sides in view get three tones of one colour, which sets them apart; the top is the
    // last.
    upright(p, Side::LEFT, {u, v + dv, z}).rect(0, 0, du, h, Paint(tone(colour, -.04)).seamed(.4));
    upright(p, Side::RIGHT, {u + du, v + dv, z}).rect(0, 0, dv, h, Paint(colour).seamed(.4));
    level(p, z + h).rect(u, v, du, dv, Paint(tone(colour, .16)).seamed(.4));
}

void addWalls(Words& words) {
    // An empty z= puts a block on the ground, and an empty trim= lets a storey keep the trim of
    // the block below.
    words.add("block u v du dv h wall=plaster colour=cream z= left= right= trim=teal eaves=1", block);
    words.add("storey h wall=timber colour=cream jut=0 left= right= trim= eaves=1", storey);
    words.add("cornice colour=white jut=2 h=3", cornice);
    words.add("battlements", battlements);
    words.add("box u v du dv h colour=timber z=", box);
    words.add("stairs u v du count=3", stairs);
    words.add("banner u v z colour=wine h=24", banner);
}

}  // namespace brinvale::tools
