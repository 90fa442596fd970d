#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "../canvas/Geometry.h"

namespace brinvale::tools {

/// A place in the definitions.
struct Origin {
    std::string file;
    std::string id;
    std::string path;  ///< an XPath from the file's root

    [[noreturn]] void refuse(const std::string& reason) const;
};

/// What the pictures of the world need to know of content/definitions. It is read from the sources, because the packed
/// definitions in their turn hold what is measured from the pictures.
struct Definitions {
    struct Look {
        Origin origin;
        std::string texture;
    };
    struct Building {
        std::string id;
        Point tiles;                  ///< columns and rows
        std::optional<Point> stands;  ///< the bottom corner of one that isn't on the grid
        bool produces;
        std::vector<Look> levels;
        Look site;
    };
    struct BuildArea {
        Origin origin;
        Area tiles;  ///< between grid lines
    };
    struct Place : Look {
        std::string kind;
        Point middle;
        double width;
        bool isOnChart;
        std::optional<Outline> via;  ///< the points towards which its route bends
        std::string liftedFog;       ///< the keys of the clouds that an outpost lifts, with commas between
    };

    explicit Definitions(const std::filesystem::path& folder);

    /// Where two lines of the grid meet: the bottom corner of the tile of that column and row.
    Point corner(double column, double row) const;
    Outline plot(const Area& tiles) const;

    Point gridOffset;
    std::vector<Building> buildings;
    std::vector<BuildArea> buildAreas;
    std::vector<Place> places;  ///< a wreck once for each of its spots
    Outline fishingSpots;
    std::vector<Look> particles;
    std::string smokeId, idleId;  ///< of the particles over buildings
    std::vector<Look> themes;     ///< that events ask for
};

}  // namespace brinvale::tools
