/*
 * Draws the buildings and writes down, as XML, the numbers that can only be read off the pictures.
 * A building yields one element for each of its levels and then one for its site. The site's frame
 * is needed first, because the levels of a building off the grid are placed by it, and the site's
 * own element comes last, because its bounds are told in the first level's picture.
 */
#include "Measures.h"

#include <pugixml.hpp>
#include <sstream>

#include "../scenes/Buildings.h"

namespace brinvale::tools {

namespace {

std::string listOf(const Outline& points) {
    std::string list;
    for (const Point& q : points)
        list += (list.empty() ? "" : ",") + std::to_string(std::lround(q.x)) + "," + std::to_string(std::lround(q.y));
    return list;
}

class Entry {
public:
    Entry(pugi::xml_node measures, const Origin& origin)
        : _node(measures.append_child(std::filesystem::path(origin.file).stem().c_str())) {
        set("to", origin.path);
    }

    void set(const char* field, const std::string& text) { _node.append_attribute(field) = text.c_str(); }
    void set(const char* x, const char* y, Point point) {
        _node.append_attribute(x) = std::lround(point.x);
        _node.append_attribute(y) = std::lround(point.y);
    }
    // The two points are used as pairs of edges, so the order is left, right, top, bottom: a
    // picture of 100 by 80 gives 0,100,0,80.
    void setBounds(const Area& area) { set("bounds", listOf({{area.left, area.right}, {area.top, area.bottom}})); }

    void addParticle(const std::string& id, Point at) {
        if (id.empty()) return;
        if (!_particles) _particles = _node.append_child("particle_new");
        pugi::xml_node particle = _particles.append_child("particle");
        particle.append_attribute("particle_id") = id.c_str();
        particle.append_attribute("data") = listOf({at}).c_str();
    }

private:
    pugi::xml_node _node, _particles;
};

Point cornerOf(const Area& area) { return {area.left, area.top}; }

void measure(pugi::xml_node measures, const World& world, const Definitions::Building& building) {
    const Area site = BuildingPicture(world, building, building.site).frame;
    // Off the grid, the game puts the site's upper left corner on the building's position.
    const Point position = building.stands ? cornerOf(site) : Point();
    std::map<std::string, BuildingPicture> stages;
    for (const Definitions::Look& level : building.levels) {
        // Levels that share a texture share one picture, made for the first of them, but each
        // still gets its own entry.
        const BuildingPicture& picture = stages.try_emplace(level.texture, world, building, level).first->second;
        const Point corner = cornerOf(picture.frame), size{picture.frame.width(), picture.frame.height()};
        Entry entry(measures, level.origin);
        entry.set("texture", level.texture);
        entry.set("iso_width", "iso_height", size);
        // The pivot is the building's position seen from the picture's upper left corner. On the
        // grid the position is 0, so a frame that starts at -60, -90 has its pivot at 60, 90.
        entry.set("pivot_x", "pivot_y", position - corner);
        entry.setBounds({0, 0, size.x, size.y});
        if (building.stands) entry.set("iso_x", "iso_y", *building.stands + position);
        if (picture.chimney) entry.addParticle(world.definitions.smokeId, *picture.chimney - corner);
        // The game adds (55, -20) to this one.
        if (building.produces) entry.addParticle(world.definitions.idleId, {size.x * .62 - 55, size.y * .25 + 20});
    }

    // A site has one box for all stages; it fits the first, and bubbles float a little higher over the taller ones.
    Entry entry(measures, building.site.origin);
    entry.set("tile_width", "tile_height", building.tiles);
    // The loop above has put the first level into stages, so at finds it; levels must not be
    // empty. If the site starts at -50 and that level's frame at -60, the box starts at 10.
    entry.setBounds(site.placed(cornerOf(stages.at(building.levels.front().texture).frame) * -1));
}

}  // namespace

std::string measuresOf(const World& world) {
    pugi::xml_document document;
    const pugi::xml_node measures = document.append_child("measures");
    for (const Definitions::Building& building : world.definitions.buildings) measure(measures, world, building);
    std::ostringstream text;
    document.save(text);
    return text.str();
}

}  // namespace brinvale::tools
