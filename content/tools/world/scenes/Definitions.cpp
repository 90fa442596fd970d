/*
 * Reads a folder of XML sources into one Definitions object, all of it inside the constructor.
 * Each item travels with an Origin that gains file, id and path on the way down, so that a bad
 * value can be refused by name with a SourceError. Two orders matter: construction sites are read
 * before the buildings that look them up, and the home town before the other places.
 */
#include "Definitions.h"

#include <cstdio>
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "../../Files.h"
#include "../../XmlSource.h"

namespace brinvale::tools {

namespace {

using Node = pugi::xml_node;

// The attribute wins over a child element of the same name; with neither, the text is empty rather
// than an error.
std::string fieldOf(Node node, const char* name) {
    return node.attribute(name) ? node.attribute(name).value() : node.child_value(name);
}

Point pairOf(Node node, const char* x, const char* y) {
    return {std::atof(fieldOf(node, x).c_str()), std::atof(fieldOf(node, y).c_str())};
}

void eachChild(Node parent, const char* name, const Origin& origin, const std::function<void(Node, Origin)>& read) {
    // XPath counts from 1 and only among siblings of the same name, hence the step before use.
    int number = 0;
    for (const Node child : parent.children(name))
        read(child, {origin.file, origin.id, origin.path + name + "[" + std::to_string(++number) + "]"});
}

/// A kind without a file has no items.
void eachItem(const std::filesystem::path& folder, const std::string& kind,
              const std::function<void(Node, Origin)>& read) {
    const std::filesystem::path file = folder / (kind + ".xml");
    if (!std::filesystem::exists(file)) return;
    // Nodes only point into this document, which is gone when the function returns, so readers
    // must copy out what they keep.
    const pugi::xml_document document = readXml(file);
    eachChild(document.document_element(), "item", {file.filename().string()}, [&](Node item, Origin origin) {
        origin.id = fieldOf(item, "def_id");
        read(item, origin);
    });
}

/// Whatever takes room on the chart, the home town first.
std::vector<std::string> kindsOfPlaces(const std::filesystem::path& folder) {
    // Put in without a look at its file, so that the constructor can expect the home town as the
    // first place. The other kinds are judged by their first item alone.
    std::vector<std::string> kinds{"hometown"};
    for (const auto& file : filesBelow(folder, ".xml"))
        if (readXml(file).document_element().child("item").attribute("iso_width") && file.stem() != kinds.front())
            kinds.push_back(file.stem().string());
    return kinds;
}

Definitions::Building readBuilding(Node item, const Origin& origin) {
    Definitions::Building building{
        origin.id, pairOf(item, "tile_width", "tile_height"), {}, fieldOf(item, "type") == "factory"};
    if (fieldOf(item, "on_grid") != "1") {
        Point& at = building.stands.emplace();
        if (std::sscanf(fieldOf(item, "stands").c_str(), "%lf,%lf", &at.x, &at.y) != 2)
            origin.refuse("isn't on the grid and doesn't say where it stands=\"x,y\"");
    }
    // Outlives the single level: one without a texture takes the last that was named, so a,
    // nothing, b gives a, a, b.
    std::string texture;
    eachChild(item.child("levels"), "level", {origin.file, origin.id, origin.path + "/levels/"},
              [&](Node level, Origin where) {
                  if (!fieldOf(level, "texture").empty()) texture = fieldOf(level, "texture");
                  building.levels.push_back({where, texture});
              });
    if (building.levels.empty()) origin.refuse("has no levels");
    return building;
}

Definitions::BuildArea readBuildArea(Node item, const Origin& origin) {
    const std::string text = fieldOf(item, "blocked_tiles");
    // %n isn't among the four results but tells how far the reading got, so text after the
    // rectangle is refused. Tiles count from 1 with both ends included, grid lines from 0:
    // 17-24,9-16 becomes left 16, right 24, top 8, bottom 16.
    int left = 0, right = 0, top = 0, bottom = 0, read = 0;
    if (std::sscanf(text.c_str(), "%d-%d,%d-%d%n", &left, &right, &top, &bottom, &read) != 4 ||
        read != int(text.size()))
        origin.refuse("can only be drawn when its tiles are one rectangle, such as 17-24,9-16");
    return {origin, {left - 1., top - 1., double(right), double(bottom)}};
}

/// The end of a boat's way out.
Point readFishingSpot(Node item, const Origin& origin) {
    std::istringstream points(fieldOf(item, "points"));
    // Overwritten by each point in turn, so the last one read remains: a dock_index of 3 reads
    // five points. Each needs a comma after it, so a list that ends at the spot is refused.
    Point spot;
    char comma = 0;
    for (int i = 0; i < std::atoi(fieldOf(item, "dock_index").c_str()) + 2; ++i)
        if (!(points >> spot.x >> comma >> spot.y >> comma)) origin.refuse("has no way home from its fishing spot");
    return spot;
}

// No attribute gives no value, an empty one gives a value without bends. The added semicolon lets
// the last pair end like the others.
std::optional<Outline> readVia(Node node) {
    if (!node.attribute("via")) return {};
    std::istringstream text(fieldOf(node, "via") + ";");
    Outline bends;
    char between = 0;
    for (Point bend; text >> bend.x >> between >> bend.y >> between;) bends.push_back(bend);
    return bends;
}

void readPlace(Node item, const Origin& origin, const std::string& kind, std::vector<Definitions::Place>& places) {
    const Point size = pairOf(item, "iso_width", "iso_height");
    const std::string texture =
        kind == "wreck" && fieldOf(item, "texture").empty() ? "shipwreck" : fieldOf(item, "texture");
    // Position and bends come from the node, all else from the item that its spots share. A map_x
    // and map_y of 100,200 with a size of 40 by 30 puts the middle at 120,215.
    const auto add = [&](Node node, bool isOnChart) {
        places.push_back({{origin, texture},
                          kind,
                          pairOf(node, "map_x", "map_y") + size * .5,
                          size.x,
                          isOnChart,
                          readVia(node),
                          fieldOf(item, "unlocked_fog")});
    };
    // The item itself is added even when it isn't on the chart, so a wreck with three spots makes
    // four places.
    add(item, kind != "wreck" && kind != "map_editor_location");
    for (const Node spot : item.child("spots").children("spot")) add(spot, true);
}

}  // namespace

void Origin::refuse(const std::string& reason) const { throw SourceError(file + ": " + id + ": " + reason); }

Definitions::Definitions(const std::filesystem::path& folder) {
    eachItem(folder, "grid_settings", [&](Node item, Origin origin) {
        if (fieldOf(item, "tile_width") != "100") origin.refuse("the pictures are made for a tile_width of 100");
        gridOffset = pairOf(item, "offset_x", "offset_y");
    });
    std::map<std::string, Look> sites;
    eachItem(folder, "construction_site", [&](Node item, Origin origin) {
        sites[fieldOf(item, "name")] = {origin, fieldOf(item, "texture")};
    });
    eachItem(folder, "building", [&](Node item, Origin origin) {
        buildings.push_back(readBuilding(item, origin));
        const auto site = sites.find(fieldOf(item, "name"));
        if (site == sites.end()) origin.refuse("has no construction site of its name");
        buildings.back().site = site->second;
    });
    eachItem(folder, "buildarea", [&](Node item, Origin origin) { buildAreas.push_back(readBuildArea(item, origin)); });
    for (const std::string& kind : kindsOfPlaces(folder))
        eachItem(folder, kind, [&](Node item, Origin origin) { readPlace(item, origin, kind, places); });
    if (places.empty() || places.front().kind != "hometown") throw SourceError("hometown.xml: there is no home town");
    eachItem(folder, "boat_path",
             [&](Node item, Origin origin) { fishingSpots.push_back(readFishingSpot(item, origin)); });
    eachItem(folder, "particle", [&](Node item, Origin origin) {
        particles.push_back({origin, fieldOf(item, "texture")});
        if (fieldOf(item, "type") == "building_smoke") smokeId = origin.id;
        if (fieldOf(item, "type") == "building_idle") idleId = origin.id;
    });
    eachItem(folder, "event", [&](Node item, Origin origin) {
        for (const char* screen : {"city", "map"}) themes.push_back({origin, fieldOf(item, screen)});
    });
}

Point Definitions::corner(double column, double row) const {
    return gridOffset + project({column * TILE, row * TILE, 0});
}

// Goes round from the corner of least column and row, so points 0 and 2 are opposite; landForSale
// measures the depth of a tree between them.
Outline Definitions::plot(const Area& tiles) const {
    return {corner(tiles.left, tiles.top), corner(tiles.right, tiles.top), corner(tiles.right, tiles.bottom),
            corner(tiles.left, tiles.bottom)};
}

}  // namespace brinvale::tools
