#include "Chart.h"

#include "Buildings.h"

namespace brinvale::tools {

namespace {

using Woods = Island::Woods;

bool staysForGood(const Definitions::Place& place) {
    return place.kind == "outpost" || place.kind == "contractor" || place.kind == "global_contractor";
}

/// What lies on the clearing of a place that comes and goes: it is low, and hides under the landmark.
void addUndergrowth(Things& things, Picture& p, const Island& island) {
    const double r = island.r / CHART_SCALE * .5;
    for (int i = 0; i < 12; ++i) flowers(p, p.anyPoint(r * .9, r * .42), p.pick({0xFFF3C0, 0xFFF3C0, 0xF3B6C8}), 7, 16);
    for (int i = 0; i < 14; ++i) {
        const Point at = p.anyPoint(r * .95, r * .45);
        p.chance(.7) ? things.addBush(at, 8, 13) : things.addRock(at, p.any(7, 13), island.rock);
    }
}

/// The same for a bank of sand: pools, driftwood and what grows in salt.
void addFlotsam(Things& things, Picture& p, const Island& island, Point centre) {
    const double r = island.r / CHART_SCALE;
    const auto anywhere = [&] { return centre + p.anyPoint(r * .68, r * .3); };
    for (int i = 0; i < 5; ++i) {
        const Point at = anywhere(), size{p.any(16, 34), p.any(6, 11)};
        tuft(p, at, size.x * 1.25, size.y * 1.35, tone(SAND, -.1), 7);
        if (i % 2 == 0) tuft(p, at, size.x, size.y, SHALLOW, 7);
    }
    for (int i = 0; i < 16; ++i) {
        things.add(anywhere(), [](Picture& on, double u, double v) {
            for (int blade = 0; blade < 7; ++blade)
                blades(on, on.onGround(u, v) + on.anyPoint(13, 4), on.pick({LIME, LEAF}), on.any(9, 19));
        });
        if (i % 2 == 0) things.addRock(anywhere(), p.any(6, 15), island.rock);
        if (i % 5 == 0)
            things.add(anywhere(), [axis = i % 2 ? Axis::U : Axis::V](Picture& on, double u, double v) {
                trunk(on, u, v, on.ground + 3, on.any(28, 46), 3.4, axis);
            });
    }
}

/// Beaches and headlands in turn. Returns the plateau.
Outline raiseTurf(Picture& p, const Island& island, const Outline& coast) {
    const double turn = p.any(0, TAU);
    Outline ring;
    for (const Point& q : coast)
        ring.push_back(lerp({0, 8}, q, .84 + .14 * std::sin(2 * TAU * ring.size() / coast.size() + turn)));
    std::ranges::rotate(ring, std::ranges::max_element(ring, {}, &Point::x));
    const std::size_t west = std::ranges::min_element(ring, {}, &Point::x) - ring.begin();
    const Outline front = reversed(part(ring, 0, west + 1)), back = reversed(part(ring, west, ring.size()));
    p.stroke(moved(front, {6, 6}), INK, 16, .14);
    const Colour turf = p.isWinter() ? GRASS : *island.turf;
    const Outline plateau = cliff(p, {front, moved(back, {0, -26}), 21, 0, 22, island.rock, turf});
    patches(p, plateau, {tone(turf, .2), cool(turf, .12)}, 50, 32);
    return plateau;
}

void addPlants(Things& things, Picture& p, const Island& island, const Outline& plateau) {
    const bool isWild = !island.place;
    const double clear = isWild ? island.mountain * .62 : island.r / CHART_SCALE * .56;
    for (const Point& at : scatter(p, areaOf(plateau), island.woods == Woods::PALMS ? 44 : 34)) {
        if (!inside(at + Point{0, 8}, plateau) || !inside(at - Point{0, 6}, plateau) || apart(at, {}) < clear) continue;
        if (island.woods != Woods::NONE && (at.y < 0 || isWild) && p.chance(.8)) {
            if (island.woods == Woods::PALMS)
                things.add(at, [](Picture& on, double u, double v) { palm(on, u, v, on.any(52, 76)); });
            else
                things.addWoodland(at, .62, island.woods == Woods::PINES ? 1 : -.3);
        } else if (p.chance(.3)) {
            island.woods == Woods::NONE ? things.addRock(at, p.any(5, 10), island.rock) : things.addBush(at, 7, 11);
        }
    }
    if (!isWild && island.place->kind != "hometown" && !staysForGood(*island.place)) addUndergrowth(things, p, island);
    if (island.mountain <= 0) return;
    for (const auto& [dx, dy, k] : {Vec{0, -10, 1}, {-.46, 0, .66}, {.46, 2, .74}, {.06, 30, .42}})
        things.add({dx * island.mountain, dy},
                   [r = island.mountain * (.2 + .36 * k), h = island.mountain * k](Picture& on, double u, double v) {
                       peak(on, u, v, r, h, 0xB8AC9E, h > 135 ? WHITE : MaybeColour());
                   });
}

Mark islandMark(const Island& island, Season theme) {
    const Season season = island.seasonIn(theme);
    constexpr Point CENTRE{0, 24 / CHART_SCALE};
    const Outline coast = moved(island.coast(), island.middle * (-1 / CHART_SCALE), 1 / CHART_SCALE);
    Picture p(island.name, season), top(island.name + " top", season);
    Outline foam;
    for (const Point& q : coast) foam.push_back(lerp(CENTRE, q, 1.03 + .015 * std::sin(foam.size() * 1.7)));
    p.fill(foam, FOAM, 1, 6);
    p.fill(coast, 0xE0C28C);
    p.fill(moved(coast, {}, .95), p.isWinter() ? 0xF3EEE2 : SAND);

    Things things;
    if (island.turf) addPlants(things, p, island, raiseTurf(p, island, coast));
    if (!island.turf && island.place && !staysForGood(*island.place)) addFlotsam(things, p, island, CENTRE);
    for (int i = 0; i < 4 && !island.turf && !island.place; ++i) {
        const Point at = CENTRE + p.anyPoint(island.r * .7, island.r * .2);
        if (island.woods == Woods::PALMS)
            things.add(at, [](Picture& on, double u, double v) { palm(on, u, v, on.any(52, 80)); });
        else
            things.addRock(at, p.any(8, 22), 0xA39C9A);
    }
    for (const Point& q : coast)
        if (p.chance(.07)) things.addRock(lerp(CENTRE, q, 1.13), p.any(5, 12), ROCK);
    things.plant(top);
    Coat coat = std::move(p).finished();
    coat.push_back(placed(std::move(top).finished(), {}));
    return placed(std::move(coat), island.middle, CHART_SCALE);
}

void compassRose(Picture& p, Point middle, double r) {
    constexpr Colour PARCHMENT = 0xF6E8CF;
    const auto flat = [&](double angle, double reach) {
        return middle + Point{std::cos(angle), std::sin(angle) / 2} * (r * reach);
    };
    for (const auto& [k, width] : {Point{1, 2}, {.92, 1}, {.5, 1}})
        p.stroke(closed(oval(middle, r * k, r * k / 2, 48)), PARCHMENT, width, .55);
    for (const int i : {1, 3, 5, 7, 9, 11, 13, 15, 2, 6, 10, 14, 0, 4, 8, 12}) {
        const double angle = TAU * i / 16, reach = i % 4 == 0 ? 1.25 : i % 2 ? .6 : .85;
        p.fill({middle, flat(angle, reach), flat(angle - .7, .2)}, PARCHMENT);
        p.fill({middle, flat(angle, reach), flat(angle + .7, .2)}, i == 12 ? CORAL : 0xC9973E);
    }
}

void whale(Picture& p, Point at) {
    const Outline under{{-58, 0}, {-36, -17}, {10, -12}, {46, -10}, {62, -26},
                        {60, -8}, {78, 0},    {44, -2},  {0, 16},   {-44, 16}};
    p.fill(moved(rounded(under), at), 0x0C4670, .6);
    p.spot(at + Point{-22, 1}, {32, 8}, FOAM, .7);
    p.fill(moved(rounded({{-54, 4}, {-40, -19}, {-8, -15}, {12, 3}, {-20, 7}}), at), 0x3E5F88);
    p.spot(at + Point{-30, -10}, {12, 3}, 0x6F92B8);
    for (const double side : {-1, 1})
        p.stroke(moved(smoothed({{0, -16}, {side * 2, -38}, {side * 13, -33}}), at - Point{32, 0}), FOAM, 2.6);
}

}  // namespace

Depth depthOf(const Archipelago& chart) {
    std::vector<Depth::Shore> shore;
    std::vector<Outline> lands;
    for (const Island& island : chart.islands) {
        if (!island.isLand) continue;
        lands.push_back(island.coast());
        for (std::size_t i = 0; i < lands.back().size(); i += 2)
            shore.push_back({lands.back()[i], (island.turf ? .41 : .6) * (.6 + island.r / 350)});
    }
    return {chart.size, shore, lands, 9};
}

Coat chartGround(const World& world, const Archipelago& chart, const Depth& depth, Season season) {
    Picture p("sea", season);
    depth.paintBands(p, CHART_SHELF);
    for (const Point& at : scatter(p, chart.size, 45))
        if (const double swell = noise(at, 120); depth.at(at) > 70 && depth.at(at) < 270 && p.any(1) < swell + .25)
            ripple(p, at, .72, swell > .55);
    for (const Outline& loop : depth.contours(245)) p.stroke(closed(loop), 0xBDEDF2, 1, .2);
    depth.paintSurf(p, 34, 2.2, .6, 11);

    std::vector<Island> islands = chart.islands;
    std::ranges::stable_sort(islands, {}, [](const Island& island) { return island.middle.y; });
    for (const Island& island : islands) {
        if (island.name == "rose") compassRose(p, island.middle, island.r);
        if (island.name == "whale") whale(p, island.middle);
        if (island.isLand) p.add(islandMark(island, season));
        // The game draws these only until they are manned, or have all they asked for.
        if (island.place && staysForGood(*island.place))
            p.add(placed(landmark(world, *island.place, season), island.middle));
    }
    return std::move(p).finished();
}

std::vector<const Definitions::Place*> picturedPlaces(const World& world) {
    std::vector<const Definitions::Place*> places;
    for (const Definitions::Place& place : world.definitions.places)
        if (std::ranges::none_of(places, [&](const auto* known) { return known->texture == place.texture; }))
            places.push_back(&place);
    return places;
}

Coat landmark(const World& world, const Definitions::Place& place, Season theme) {
    const Island island(world, place);
    const Season season = island.seasonIn(theme);
    const Description& description = described(place, world.landmarks);
    Words words = kitWords();
    words.add("use building u v size", [&](Picture& p, const Arguments& arguments) {
        const auto name = arguments.get<std::string_view>(0);
        const double size = arguments.get<double>(3);
        for (const Definitions::Building& building : world.definitions.buildings) {
            const auto level = std::ranges::find(building.levels, name, &Definitions::Look::texture);
            if (level == building.levels.end()) continue;
            const Point middle = p.onGround(arguments.get<double>(1), arguments.get<double>(2));
            const Point corner = middle + project(lifted(building.tiles * (TILE / 2 * size), 0));
            return p.add(placed(BuildingPicture(world, building, *level, season).coat, corner, size));
        }
        refuseWord(name, "picture of a building");
    });
    Picture p(description.name(), season);
    words.draw(p, description);
    // Sand and water lie lower than turf.
    const Point foot{0, island.turf ? 0. : 22.};
    return {placed(std::move(p).finished(), foot, CHART_SCALE)};
}

Coat postcard(const World& world, const Definitions::Place& place) {
    Island island(world, place);
    island.middle = {};
    if (!island.isLand) island.r *= 1.15;
    Picture p(island.name);
    for (const auto& [k, colour] : {std::pair{1.34, WATER}, {1.24, LAGOON}, {1.13, island.isLand ? SHALLOW : 0x55C8C6}})
        p.fill(moved(rounded(island.coast()), {0, 24 * (1 - k)}, k), colour);
    if (island.isLand) p.add(islandMark(island, Season::SUMMER));
    p.add(placed(landmark(world, place, Season::SUMMER), {}));
    return std::move(p).finished();
}

Coat routeDot() {
    Picture p;
    p.spot({1, 2}, {5, 3.8}, INK, .3);
    p.spot({}, {4.4, 3.5}, 0xFFF0C2);
    return std::move(p).finished();
}

Coat padlock() {
    Picture p;
    const Outline shackle = Outline{{-11, -2}} + part(closed(circle({0, -14}, 11, 24)), 12, 25) + Outline{{11, -2}};
    const Outline body = rounded(resample(closed(rectangle(-18, -6, 36, 29)), 10));
    p.spot({1, 3}, 37, INK, .3);
    p.spot({}, 36, CREAM);
    p.spot({}, 32.5, 0x17324D);
    p.stroke(shackle, 0x8EA2B8, 6.5);
    p.stroke(moved(shackle, {-.9, -.9}), STEEL, 3.4);
    p.fill(body, tone(BRASS, -.3));
    p.fill(moved(body, {-.8, -1}, .93), BRASS);
    p.spot({0, 4}, 4, DARK);
    p.fill({{-1.6, 4}, {1.6, 4}, {2.8, 15}, {-2.8, 15}}, DARK);
    return std::move(p).finished();
}

Coat fogCloud() {
    // x, y and radius of its heads, from the back; each is lit from the upper left.
    constexpr Vec HEADS[] = {{-70, -78, 104}, {80, -66, 92}, {0, -16, 140},  {185, -4, 96},
                             {-190, 8, 92},   {250, 26, 48}, {-250, 36, 46}, {-128, 44, 84},
                             {96, 44, 112},   {-22, 88, 96}, {150, 92, 44},  {-130, 96, 36}};
    Picture p("fog"), under;
    for (const auto& [x, y, r] : HEADS) under.spot({x * 1.06, y * 1.1 + 14}, {r * 1.12, r * .72}, INK);
    p.add(stain(std::move(under).finished(), 0xDCE6F8, 1, 7));
    for (const auto& [x, y, r] : HEADS) {
        tuft(p, {x, y}, r, r * .52, 0xC8D4F1, 12);
        tuft(p, {x - r * .05, y - r * .1}, r * .92, r * .44, 0xEEF0FB, 11);
        tuft(p, {x - r * .16, y - r * .22}, r * .68, r * .3, 0xFFFDF8, 9);
    }
    return std::move(p).finished();
}

}  // namespace brinvale::tools
