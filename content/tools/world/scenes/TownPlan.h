#pragma once

#include "Terrain.h"
#include "World.h"

namespace brinvale::tools {

/// Reads content/world/town.txt, in which "x,y" is a point of the town and "column:row" one of its grid.
class TownPlan {
public:
    explicit TownPlan(const World& world);

    Point point(const Line& line, const std::string& word) const;
    /// All points below a heading, as one line.
    Outline line(std::string_view name) const;
    /// A line for each row below a heading.
    std::vector<Outline> lines(std::string_view name) const;
    /// The rows below a heading are shapes of the kit with points in place of u and v.
    void addThings(Things& things, const Description& description) const;
    void addThings(Things& things, std::string_view name) const { addThings(things, source[name]); }

    const Definitions& definitions;
    const Descriptions& source;
    const Area size;

    // The coast from left to right. Capes are told by the top of their cliff, the quay by its edge on the grid.
    const Outline westCape, beach, turf, quay, eastCape;
    const Outline behind;     ///< closes the land above the picture
    const Outline waterline;  ///< from left to right
    const Outline meadows;    ///< where grass grows
    const Outline stream;
};

}  // namespace brinvale::tools
