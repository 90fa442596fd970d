#include "Archipelago.h"

#include <algorithm>

namespace brinvale::tools {

namespace {

/// Of its place's width. The routes of the definitions begin and end off a shore of this size.
constexpr double ISLAND_RADIUS = .7;

double roomAt(const Archipelago& chart, Point at) {
    const auto away = [&](Point from) { return std::sqrt(square(at.x - from.x) + square((at.y - from.y) * 1.45)); };
    double room = 1e9;
    for (const Island& island : chart.islands) room = std::min(room, away(island.middle) - island.r);
    for (const Point& dot : chart.routes) room = std::min(room, away(dot) + 20);
    return room;
}

std::optional<Point> roomiestPoint(const Archipelago& chart, double r) {
    constexpr double LEAST_ROOM = 62, ROOM_ENOUGH = 130;
    const Area sea = chart.size.grown(-r);
    double most = -1e9;
    std::optional<Point> best;
    for (const double y : steps(sea.top + 90, sea.bottom - 30, 30)) {
        for (const double x : steps(sea.left + 40, sea.right - 40, 30)) {
            // Where there is room enough, nearer to home is better: that is where players look.
            const double room = roomAt(chart, {x, y}) - r;
            const double worth = std::min(room, ROOM_ENOUGH) - distance({x, y}, chart.islands.front().middle) / 22;
            if (room < LEAST_ROOM || worth <= most) continue;
            most = worth;
            best = {x, y};
        }
    }
    return best;
}

}  // namespace

Island::Island(const World& world, const Definitions::Place& itsPlace)
    : name(itsPlace.kind + itsPlace.origin.id),
      middle(itsPlace.middle),
      r(itsPlace.width * ISLAND_RADIUS),
      place(&itsPlace) {
    const Line& heading = described(itsPlace, world.landmarks).heading;
    const Arguments words(heading, "landmark ground woods=mixed rock=crag");
    setGround(heading, words.get<std::string_view>(0), words.get<std::string_view>(1));
    rock = words.get<Colour>(2);
    for (const Line& line : world.chart["climates"].lines) {
        const Arguments climate(line, "climate from to ground woods");
        if (middle.y < climate.get<double>(0) || middle.y >= climate.get<double>(1)) continue;
        isWarm = climate.get<std::string_view>(3) == "palms";
        if (turf && woods != Woods::NONE)
            setGround(line, climate.get<std::string_view>(2), climate.get<std::string_view>(3));
    }
}

Island::Island(const Line& line) : name(line.words.front()) {
    const Arguments words(line, "island r ground woods=mixed mountain=0");
    r = words.get<double>(0);
    setGround(line, words.get<std::string_view>(1), words.get<std::string_view>(2));
    mountain = words.get<double>(3);
}

void Island::setGround(const Line& line, std::string_view ground, std::string_view itsWoods) {
    constexpr std::string_view KINDS[] = {"mixed", "pines", "palms", "none"};
    const auto kind = std::ranges::find(KINDS, itsWoods);
    if (kind == std::end(KINDS)) line.refuse("the woods of an island are mixed, pines, palms or none");
    woods = Woods(kind - KINDS);
    isLand = ground != "afloat";
    if (!isLand || ground == "sandbank") return;
    turf = colourNamed(ground);
    if (!turf) line.refuse("the ground of an island is afloat, sandbank or the colour of its turf");
}

/// Capes and bays in turn.
Outline Island::coast() const {
    Picture p(name);
    const double turn = p.any(0, TAU), lobes = p.pick<double>({3, 4, 5});
    Outline ring;
    for (const double angle : steps(0, TAU, TAU / (r > 100 ? 18 : 11))) {
        const Point way = heading(angle) * (r * (.97 + .11 * std::sin(lobes * angle + turn) + p.any(.11)));
        ring.push_back(middle + Point{way.x, 24 + way.y / 2});
    }
    return rounded(ring);
}

Archipelago::Archipelago(const World& world) : size(sizeOf(world.chart)) {
    const Point home = world.definitions.places.front().middle;
    for (const Definitions::Place& place : world.definitions.places) {
        if (!place.isOnChart) continue;
        if (!size.meets(Area{-1, -1, 1, 1}.placed(place.middle))) place.origin.refuse("lies off the chart");
        islands.emplace_back(world, place);
        if (!place.via) continue;
        for (const Point& dot : resample(smoothed(Outline{home} + *place.via + Outline{place.middle}, 3), 30))
            if (!near(dot, routes, 24)) routes.push_back(dot);
    }
    for (const Line& line : world.chart["scenery"].lines) {
        Island island(line);
        const std::optional<Point> middle = roomiestPoint(*this, island.r);
        if (!middle) continue;
        island.middle = *middle;
        islands.push_back(island);
    }
}

}  // namespace brinvale::tools
