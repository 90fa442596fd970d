/*
 * Paints the town's land in layers, and the moving water of stream and falls as a coat of its own.
 * townGround stacks surf, flat ground, forest floor, hills, woods, haze and waterfront in that
 * order, the later ones lying over the earlier. Where stream and falls run, the land gets holes,
 * and runningWater paints the same courses a little wider through the same layStream and Fall, so
 * the two must keep to one geometry. Trees, bushes and rocks are gathered in Things first and
 * planted once the flat parts below them are done.
 */
#include "Town.h"

namespace brinvale::tools {

namespace {

constexpr Colour UPLAND = 0x8AB654, FOREST_FLOOR = 0x4F8A48;

// The beach runs from left to right and back returns from right to left, which closes the outline.
// The three fills share that back and differ at the sea: foam reaches 3 to 9 below the beach's
// line, wet sand ends on it and dry sand about 11 above, so a strip of each stays visible.
void beach(Picture& p, const TownPlan& plan) {
    // Well under the turf and the quay.
    const Outline back = Outline{plan.beach.back() + Point{50, -30}} + moved(reversed(plan.turf), {-40, -30});
    Outline lap = resample(plan.beach, 9), dry = plan.beach;
    for (std::size_t i = 0; i < lap.size(); ++i)
        lap[i] = lap[i] + Point{3 * std::sin(i * 1.3), 6 + 3 * std::sin(i * .9)};
    for (Point& q : dry) q = q + Point{-4, -11 + 3 * noise(q, 20)};
    p.fill(lap + back, FOAM);
    p.fill(plan.beach + back, 0xDDBF8A);
    p.fill(dry + back, p.isWinter() ? 0xF3EEE2 : SAND);
    for (const Point& at : scatter(p, areaOf(dry + back), 22))
        if (inside(at + Point{0, 14}, plan.beach + back))
            p.spot(at, {p.any(1, 2.4), 1}, p.pick({WHITE, 0xDDBF8A, 0xDDBF8A}));
}

// The outline given is the top of the cliff, so its foot is put 42 lower. The foam goes first and
// 4 lower still, so that the cliff covers its upper part.
void cape(Picture& p, const Outline& top, const Outline& behind) {
    p.stroke(moved(top, {0, 46}), FOAM, 14, .85);
    cliff(p, {.foot = moved(top, {0, 42}), .behind = behind, .height = 36, .step = 26});
}

void meadows(Picture& p, const TownPlan& plan) {
    cape(p, plan.westCape, {plan.turf.front(), plan.westCape.front() - Point{0, 100}});
    cape(p, plan.eastCape, moved({plan.eastCape.back(), plan.eastCape.front()}, {0, -60}));
    p.stroke(moved(plan.turf, {0, 5}), 0xD9BC84, 9);
    const std::size_t capeEnd = plan.westCape.size();
    Outline inland = plan.meadows;  // the capes have their own turf, with a ragged rim
    // The whole cape moves up by 24 and its last three points also move left: with five points,
    // those are 2, 3 and 4, counted from 0.
    for (std::size_t i = 0; i < capeEnd; ++i) inland[i] = inland[i] - Point{i + 3 < capeEnd ? 0. : 24., 24};
    // TownPlan ends meadows with the east cape and the two points of behind, so size - 2 - i
    // counts back from the cape's last point. The cape's first point isn't reached and stays where
    // it meets the quay's back.
    for (std::size_t i = 1; i < plan.eastCape.size(); ++i) inland[inland.size() - 2 - i].y -= 24;
    p.fill(inland, GRASS);
    for (const Point& at : resample(plan.turf, 13)) tuft(p, at - Point{0, 1}, p.any(6, 13), 4.5, GRASS, 6);
    patches(p, inland, {0xA9CC5E, 0x7FB050, 0xB5CF66}, 105, 70);

    // Land to build on shows its tiles as mown squares. Only flat things lie here: a building may come anywhere.
    for (const auto& [origin, tiles] : plan.definitions.buildAreas) {
        p.fill(plan.definitions.plot(tiles), LAWN, .55);
        // An even sum of column and row makes a chequerboard: (2, 4) is mown, (3, 4) isn't.
        for (const double column : steps(tiles.left, tiles.right))
            for (const double row : steps(tiles.top, tiles.bottom))
                if (int(column + row) % 2 == 0)
                    p.fill(plan.definitions.plot({column, row, column + 1, row + 1}), 0xE2F08C,
                           p.isWinter() ? .4 : .13);
    }
    weeds(p, inland);
}

/// The stream's bed or its water. It ends so far above its mouth.
void layStream(Picture& p, const Outline& course, double width, Colour colour, double end = 0) {
    // What is left to fall decides width and colour, so the course must run downwards; the loop
    // stops at the first point nearer to the mouth than end.
    const double source = course.front().y, mouth = course.back().y;
    for (const Point& at : resample(course, 4)) {
        const double left = mouth - at.y;
        if (left < end) break;
        // The pool is fullest 15 below the source, and the delta grows from 53 above the mouth to
        // about .48 at it. A width of 24 without noise gives a radius of 19 in mid-course and 48
        // in the pool.
        const double pool = 1.2 * std::exp(-square((at.y - source - 15) / 26)), delta = std::max(0., 53 - left) / 110;
        const double r = width * (.8 + .12 * noise(at, 18) + pool + delta);
        // Two blends follow each other: from 108 to 58 above the mouth the colour turns to
        // SHALLOW, and from 58 to 8 that takes on up to .4 of sand or foam. A bed that ends at 105
        // gets only .06 of the first.
        const Colour sea = mix(SHALLOW, p.isWinter() ? FOAM : SAND, .4 * std::clamp((58 - left) / 50, 0., 1.));
        p.spot(at, {r, r * .55}, mix(colour, sea, std::clamp((108 - left) / 50, 0., 1.)));
    }
}

// Two wider layers, 40 and 33 against 24, leave banks on both sides of the hole. They end 105
// above the mouth while the hole runs on, so the last stretch has no banks.
void stream(Picture& p, const Outline& course) {
    layStream(p, course, 40, cool(GRASS, .2), 105);
    layStream(p, course, 33, 0xD9C592, 105);
    Picture water("stream", p.season);
    layStream(water, course, 24, LAGOON);
    p.add(hole(std::move(water).finished()));
}

// All paths are gathered before painting, and the verge is laid along all of them before any
// tread. Path by path, the verge of one would cross the tread of another. Points within 42 of the
// stream are dropped, so a path breaks off at the banks.
void paths(Picture& p, const TownPlan& plan) {
    Outline trodden;
    for (const Outline& path : plan.lines("paths"))
        for (const Point& at : resample(smoothed(path, 3), 5))
            if (!near(at, plan.stream, 42)) trodden.push_back(at);
    const Colour verge = p.isWinter() ? 0xD3DEEE : 0xB5BE6C, tread = p.isWinter() ? 0xD9D2C8 : 0xE1C58F;
    for (const auto& [colour, r] : {std::pair{verge, 20.}, {tread, 14.5}})
        for (const Point& at : trodden) p.spot(at + p.anyPoint(2, 1), {r, r * .56}, colour);
    for (const Point& at : trodden)
        if (p.chance(.35)) p.spot(at + p.anyPoint(8, 4), {2, 1.1}, p.pick({0xC4A56F, 0xF3E2B8}));
}

// Only the first and last point of a row count, as opposite corners in u and v. All borders come
// before all surfaces, so that streets open into each other where they cross.
void streets(Picture& p, const TownPlan& plan) {
    std::vector<Area> streets;  // in u and v
    for (const Outline& corners : plan.lines("streets")) {
        const Vec from = unproject(corners.front()), to = unproject(corners.back());
        streets.push_back(areaOf({{from.u, from.v}, {to.u, to.v}}));
    }
    const auto outlineOf = [](const Area& a) { return rectangle(a.left, a.top, a.width(), a.height()); };
    for (const Area& street : streets) level(p).polygon(outlineOf(street.grown(3)), 0xE3D5B6);
    for (const Area& street : streets) level(p).polygon(outlineOf(street), 0xAFA28E);
    for (const Area& a : streets) paving(level(p, 0, outlineOf(a)), a.left, a.top, a.width(), a.height(), 0xC4B8A4, 8);
}

/// A brook that comes from the back and falls over a terrace.
struct Fall {
    Point foot;
    double height, length;  ///< of the cliff, and of the brook above it

    Point lip() const { return foot - Point{0, height + 32}; }
    Outline brook() const {
        return smoothed(
            moved({{-40, -length}, {150, -length * .7}, {90, -length * .4}, {-10, -70}, {20, -25}, {0, 0}}, lip()), 3);
    }
    /// What the game moves.
    void addWater(Picture& p, double margin = 0) const {
        p.stroke(brook(), LAGOON, 42 + 2 * margin);
        p.stroke(brook(), 0x6AD2D0, 18);
        const double half = 22 + margin, below = 28 + margin;
        p.fill({lip() - Point{half, 0}, lip() + Point{half, 0}, foot + Point{below, 0}, foot - Point{below, 0}},
               0x5CCBD6, 1, 3);
        for (double x = -18; x <= 18; x += 6)
            p.stroke({lip() + Point{x, p.any(4)}, foot + Point{x * 1.2, -p.any(6, 30)}},
                     int(x) % 4 ? 0xA8EAEA : 0x35ADC8, 3, .7);
    }
};

// Interpolates the line's y at x. The line must run from left to right and have two points or
// more. The search leaves out both ends, so after[-1] and *after exist even if x lies outside; the
// outermost stretch is then carried on. Between (0, 100) and (200, 140), x = 50 gives 110.
double footAt(const Outline& line, double x) {
    const auto after = std::find_if(line.begin() + 1, line.end() - 1, [&](Point q) { return q.x >= x; });
    return lerp(after[-1].y, after->y, (x - after[-1].x) / (after->x - after[-1].x));
}

// The place depends on the plan alone, so runningWater finds the fall exactly where hills cut its
// hole. hills also takes the cliff's height from here.
Fall fallOver(const TownPlan& plan, bool isUpper) {
    const double x = plan.stream.front().x, foot = footAt(plan.line(isUpper ? "upper_cliff" : "lower_cliff"), x) + 14;
    return isUpper ? Fall{{x, foot}, 72, 440} : Fall{{x, foot}, 66, 180};
}

void waterfall(Picture& p, const Fall& fall) {
    Picture water("fall");
    fall.addWater(water);
    p.add(hole(std::move(water).finished()));
    const Point lip = fall.lip(), foot = fall.foot;
    // The lowest streak starts 36 above the foot and the longest is 36, so none runs past it.
    for (int i = 0; i < 36; ++i) {
        const Point top{lip.x + p.any(22), p.any(lip.y - 4, foot.y - 36)};
        p.stroke({top, top + Point{(top.x - lip.x) * .06, p.any(14, 36)}}, p.pick({FOAM, FOAM, 0xA8EAEA, 0x35ADC8}),
                 p.any(1.5, 4), .85);
    }
    for (const double side : {-38, 38}) {
        const Vec at = unproject(foot + Point{side, -8});
        rock(p, at.u, at.v, 15, fall.height + 16, CRAG, UPLAND, .75);
    }
    for (int i = 0; i < 14; ++i) tuft(p, foot + p.anyPoint(32, 4), p.any(6, 12), 6, p.pick({FOAM, WHITE, 0xCDEFF0}), 6);
}

/// Two terraces, their woods, and the mountains beyond.
void hills(Picture& scene, const TownPlan& plan) {
    const Outline lower = plan.line("lower_cliff"), upper = plan.line("upper_cliff");
    const std::vector<Outline> clearings = plan.lines("clearings");
    Things things;
    // The lower terrace goes first and the upper one lies over it. The things of both wait until
    // the two are done, so that a tree on the lower can stand before the upper cliff.
    for (const Outline* foot : {&lower, &upper}) {
        const bool isUpper = foot == &upper;
        const Fall falls = fallOver(plan, isUpper);
        Picture p(isUpper ? "upper" : "lower", scene.season), shade;
        shade.stroke(*foot, INK, 60);
        p.add(stain(std::move(shade).finished(), INK, .3, 8));
        const Outline plateau = cliff(p, {*foot, plan.behind, falls.height, 7, 34, CRAG, UPLAND, falls.foot.x});
        patches(p, plateau, {0xA9CC5E, 0x74A84E}, 80, 50);
        waterfall(p, falls);
        const Outline brook = resample(falls.brook(), 20);
        for (const Point& at : scatter(p, areaOf(plateau).within(plan.size.grown(40)), isUpper ? 50 : 46)) {
            if (!inside(at + Point{0, 12}, plateau) || near(at, brook, 62)) continue;
            // Nothing grows where the upper terrace will cover the lower one, nor within 22 below
            // its foot.
            if (!isUpper && at.y - 22 < footAt(upper, at.x)) continue;
            const bool isClear = std::ranges::any_of(clearings, [&](const Outline& c) { return inside(at, c); });
            // Outside the clearings trees stand where the noise is above -.1; the upper terrace
            // adds .25 and a broader noise, so its woods vary over wide stretches. Other places
            // get a bush, one in three or in a clearing one in 25, or else flowers.
            if (!isClear && noise(at, 90) + (isUpper ? .25 + .4 * noise(at, 260) : 0) > -.1)
                things.addWoodland(at, .68 + at.y / 3600, at.y < 200 ? .6 : .2);
            else if (p.chance(isClear ? .04 : .33))
                things.addBush(at, 8, 13);
            else
                flowers(p, at, p.pick({WHITE, 0xFFE066}), isClear ? 3 : 7);
        }
        scene.add(std::move(p));
    }
    plan.addThings(things, "on_the_hills");
    Picture top("hills", scene.season);
    things.plant(top);
    scene.add(std::move(top));
}

/// Trees wherever nothing else is, between the hills and the sea.
Things lowlandWoods(Picture& floor, const TownPlan& plan) {
    const Outline cliffFoot = plan.line("lower_cliff"), underCliff = resample(cliffFoot, 30);
    Outline ways = resample(plan.stream, 12);
    for (const Outline& path : plan.lines("paths")) ways = ways + resample(smoothed(path), 12);
    const Outline upperStream = part(plan.stream, 0, plan.stream.size() / 2);
    std::vector<Outline> clearings = plan.lines("clearings");
    std::vector<Outline> plots;
    for (const auto& area : plan.definitions.buildAreas) plots.push_back(plan.definitions.plot(area.tiles.grown(.45)));
    const auto isIn = [](Point at, const std::vector<Outline>& outlines) {
        return std::ranges::any_of(outlines, [&](const Outline& outline) { return inside(at, outline); });
    };

    Things things;
    for (const Point& at : scatter(floor, areaOf(plan.meadows).within(plan.size.grown(40)), 46)) {
        if (at.y < footAt(cliffFoot, at.x) + 22 || !inside(at + Point{30, 34}, plan.meadows) ||
            !inside(at + Point{-30, 34}, plan.meadows))
            continue;
        // A tree reaches up from its foot and would hide a plot just behind it. If the plot ends
        // at y = 500, a foot at 560 is refused because 490 lies inside. The next test guards the
        // upper stream in the same way.
        if (isIn(at, clearings) || isIn(at, plots) || isIn(at - Point{0, 70}, plots)) continue;
        if (near(at, ways, 48) || near(at - Point{0, 45}, upperStream, 80)) continue;
        // Within 130 of the cliff's foot a noise below -.15 makes a gap, elsewhere it takes -.5,
        // and one place in ten is open anyway. Of the open places .6 get a bush, .24 a rock and
        // .16 nothing.
        const bool isOpen = noise(at, 75) < (near(at, underCliff, 130) ? -.15 : -.5) || floor.chance(.1);
        if (!isOpen) {
            things.addWoodland(at);
            floor.spot(at, {46, 24}, FOREST_FLOOR);
        } else if (floor.chance(.6)) {
            things.addBush(at, 9, 15);
        } else if (floor.chance(.6)) {
            things.addRock(at, floor.any(9, 20));
        }
    }
    // i + 16 rather than size() - 16, which would wrap round for a short stream. The stones leave
    // out the source and the mouth.
    for (std::size_t i = 8; i + 16 < plan.stream.size(); i += 5)
        things.addRock(plan.stream[i] + Point{floor.pick<double>({-32, 32}), 0}, floor.any(4, 8), ROCK);
    return things;
}

}  // namespace

// Both the point 12 above and the one 12 below must be on the land, so that plants keep off its
// rim. Flowers need a noise above .36 and so grow in groups.
void weeds(Picture& p, const Outline& land) {
    for (const Point& at : scatter(p, areaOf(land), 44)) {
        if (!inside(at + Point{0, 12}, land) || !inside(at - Point{0, 12}, land)) continue;
        if (noise(at, 42) > .36)
            flowers(p, at, p.pick({WHITE, WHITE, 0xFFE066, 0xF7A8B8, 0xF2604C}), 6, 15);
        else
            blades(p, at, p.pick({0x74A548, 0x74A548, 0xBBD872}), p.any(4, 7));
    }
}

Coat runningWater(const TownPlan& plan, Season season) {
    // It reaches under its banks, since it moves.
    constexpr double MARGIN = 7;
    Picture p("running water", season);
    for (const bool isUpper : {true, false}) fallOver(plan, isUpper).addWater(p, MARGIN);
    // 24 is the width of the hole that stream cuts; with the margin it makes 31, still less than
    // the inner bank's 33.
    layStream(p, plan.stream, 24 + MARGIN, LAGOON);
    layStream(p, plan.stream, 12, 0x5CCBCB);
    // What glides along shows that it flows; it is drawn at half its size, so it is broad.
    for (const Point& at : resample(plan.stream, 13)) {
        wavelet(p, at + p.anyPoint(11, 4), p.any(8, 13), FOAM, .85);
        if (p.chance(.5)) wavelet(p, at + p.anyPoint(14, 4), p.any(6, 10), 0x2FA5BE, .6);
    }
    return std::move(p).finished();
}

Coat townGround(const TownPlan& plan, const TownWater& water, Season season) {
    Picture scene("town", season), land("ground", season), floor("forest floor"), woods("woods", season);
    scene.add(placed(water.surf(), {}));
    beach(land, plan);
    meadows(land, plan);
    stream(land, plan.stream);
    paths(land, plan);
    streets(land, plan);
    scene.add(std::move(land));

    // floor is painted in here, so this comes before the stain. The things are planted only after
    // the hills, which puts the trees in front of the lower cliff, and the plan's own rows join
    // them first.
    Things things = lowlandWoods(floor, plan);
    scene.add(stain(std::move(floor).finished(), scene.isWinter() ? 0xB4C6E2 : FOREST_FLOOR, .6, 8));
    hills(scene, plan);
    plan.addThings(things, "on_the_land");
    if (scene.isWinter()) plan.addThings(things, "on_the_land_in_winter");
    things.plant(woods);
    scene.add(std::move(woods));

    // Far hills pale in a sunny haze. Never darken them instead; it looks like rain.
    scene.add({.kind = Mark::HAZE,
               .colour = scene.isWinter() ? 0xE6EEFA : 0xD9F0DC,
               .alpha = .5,
               .area = {-40, -40, plan.size.right + 40, 720}});
    // It comes after the haze and so keeps its full colours.
    scene.add(placed(waterfront(plan, season), {}));
    return std::move(scene).finished();
}

}  // namespace brinvale::tools
