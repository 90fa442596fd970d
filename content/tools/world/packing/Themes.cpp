#include "Themes.h"

#include "../canvas/Together.h"
#include "../scenes/Effects.h"

namespace brinvale::tools {

namespace {

/// Soft bands of colour lose nothing at half their size.
constexpr double WATER_SCALE = 2;
/// The size at which the game shows a landmark that isn't pointed at.
constexpr double LANDMARK_AT_REST = .9;
constexpr int RIPPLE_KINDS = 8;

std::string element(const std::string& name, const std::string& content) {
    return "<" + name + ">" + content + "</" + name + ">\n";
}

std::string layer(const std::string& type, const std::string& content = "") {
    return element("layer", "\n" + element("type", type) + content);
}

std::string layout(const Area& size, const std::string& layers) {
    return element("render", "\n" + element("width", std::to_string(int(size.right))) +
                                 element("height", std::to_string(int(size.bottom))) + layers);
}

/// Values with commas between them.
struct List {
    List& operator<<(const std::string& value) {
        text += (text.empty() ? "" : ",") + value;
        return *this;
    }
    List& operator<<(double value) { return *this << std::to_string(std::lround(value)); }
    List& operator<<(Point point) { return *this << point.x << point.y; }

    std::string text;
};

std::string batch(const std::string& atlas, const List& pieces) {
    return element("batch", "\n" + element("atlas", atlas) + element("pieces", pieces.text));
}

/// Adds a few kinds of wavelets to a sheet, and says where they lie: in drifts, wherever it is deep enough.
std::vector<Tile> strewRipples(Sheet& sheet, const Area& sea, const Depth& depth, double shallowest, double size) {
    const std::size_t first = sheet.pieces.size();
    for (int kind = 0; kind < RIPPLE_KINDS; ++kind) {
        const Coat coat = ripples(kind, size);
        sheet.pieces.push_back({"ripples_" + std::to_string(kind), coat, areaOf(coat).whole()});
    }
    Picture p("ripples");
    std::vector<Tile> strewn;
    for (const Point& at : scatter(p, sea, 118 * size)) {
        const double swell = noise(at, 170 * size);
        if (depth.at(at) < shallowest || p.any(1) > swell) continue;
        const Sheet::Piece& piece = sheet.pieces[first + 2 * int(p.any(0, RIPPLE_KINDS / 2)) + (swell > .4)];
        strewn.push_back({piece.name, at + Point{piece.frame.left, piece.frame.top}});
    }
    return strewn;
}

std::string printWater(Press& press, const TownPlan& plan, const TownWater& water, const Theme& theme) {
    const std::string atlas = "water1" + std::string(theme.suffix);
    Sheet sheet{
        .tiled = {{placed(water.bands(theme.season), {}, 1 / WATER_SCALE)}, plan.size.placed({}, 1 / WATER_SCALE)}};
    const std::vector<Tile> strewn = strewRipples(sheet, plan.size, water.depth(), 110, 1);
    List pieces, waves;
    for (const Tile& tile : tilesOf(press.print("atlas/" + atlas, sheet)))
        pieces << tile.name << tile.corner * WATER_SCALE << WATER_SCALE << WATER_SCALE;
    for (const Tile& tile : strewn) pieces << tile.name << tile.corner << 1 << 1;

    for (const double y : steps(0, plan.size.bottom, WAVE_PATTERN_SIZE))
        for (const double x : steps(0, plan.size.right, WAVE_PATTERN_SIZE))
            if (std::ranges::any_of(rectangle(x, y, WAVE_PATTERN_SIZE, WAVE_PATTERN_SIZE), [&](Point q) {
                    return !inside({std::min(q.x, plan.size.right), q.y - 50}, plan.waterline + plan.behind);
                }))
                waves << Point{x, y};
    return layer("water", batch(atlas, pieces) + element("seaWaves", waves.text));
}

std::string printGround(Press& press, const TownPlan& plan, const TownWater& water, const Theme& theme) {
    const std::string atlas = "ground1" + std::string(theme.suffix);
    List pieces;
    for (const Tile& tile :
         tilesOf(press.print("atlas/" + atlas, {.tiled = {townGround(plan, water, theme.season), plan.size}})))
        pieces << tile.name << tile.corner << 1 << 1;
    return layer("ground", batch(atlas, pieces));
}

std::string printBuildAreas(Press& press, const TownPlan& plan, const Theme& theme) {
    const std::string suffix(theme.suffix), atlas = "buildarea1" + suffix;
    const bool isOnSnow = theme.season == Season::WINTER;
    Sheet sheet;
    std::string items;
    for (const Definitions::BuildArea& area : plan.definitions.buildAreas) {
        const Coat coat = landForSale(plan, area, theme.season);
        if (coat.empty()) continue;
        const Area frame = areaOf(coat).whole();
        sheet.pieces.push_back({area.origin.id, coat, frame});
        List item;
        item << area.origin.id << frame.left << frame.top << frame.width() << frame.height()
             << area.tiles.right + area.tiles.bottom;
        items += element("item", item.text);
    }
    sheet.addCentred("unlockedGrid" + suffix, gridTile(isOnSnow ? TEAL : WHITE, .34));
    sheet.addCentred("possibleGrid" + suffix, gridTile(isOnSnow ? CORAL : LAMP, .26));
    press.print("atlas/" + atlas, sheet);
    return layer("buildings", element("buildarea", "\n" + element("atlas", atlas) + items));
}

/// The game multiplies this by 0x1885CA.
Sheet::Piece plainSea() {
    Picture p;
    p.fill(rectangle(-8, -8, 24, 24), {255 * PLAIN_SEA.r / 0x18, 255 * PLAIN_SEA.g / 0x85, 255 * PLAIN_SEA.b / 0xCA});
    return {"water_quad", std::move(p).finished(), {0, 0, 8, 8}};
}

}  // namespace

void printTown(Press& press, const TownPlan& plan, const TownWater& water, const Theme& theme) {
    std::string layers[3];
    together(3, [&](std::size_t i) {
        layers[i] = i == 0   ? printWater(press, plan, water, theme)
                    : i == 1 ? printGround(press, plan, water, theme)
                             : printBuildAreas(press, plan, theme);
    });
    press.write("xml/cityRender" + std::string(theme.suffix) + ".xml",
                layout(plan.size, layers[0] + layers[1] + layers[2] + layer("vessels") + layer("cloud")));
}

void printChart(Press& press, const World& world, const Archipelago& chart, const Depth& depth, const Theme& theme) {
    const std::string suffix(theme.suffix), atlas = "mapGround1" + suffix;
    Sheet sheet{{plainSea()}, {chartGround(world, chart, depth, theme.season), chart.size}};
    sheet.addCentred("path_dot", routeDot());
    sheet.addCentred("locked", padlock());
    for (const Definitions::Place* place : picturedPlaces(world))
        sheet.addCentred(place->texture, {placed(landmark(world, *place, theme.season), {}, 1 / LANDMARK_AT_REST)});
    const std::vector<Tile> strewn = strewRipples(sheet, chart.size, depth, 270, .72);

    List pieces;
    for (const std::vector<Tile>& tiles : {strewn, tilesOf(press.print("atlas/" + atlas, sheet))})
        for (const Tile& tile : tiles) pieces << tile.name << tile.corner;
    const std::string named = element("atlas", atlas);
    press.write("xml/mapRender" + suffix + ".xml",
                layout(chart.size, layer("mapWater", named) + layer("mapGrid") +
                                       layer("mapGround", batch(atlas, pieces)) + layer("mapDestination", named) +
                                       layer("mapFog", element("fogatlas", "mapFog1") + named) + layer("mapShip")));
}

}  // namespace brinvale::tools
