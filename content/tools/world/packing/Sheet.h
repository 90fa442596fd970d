#pragma once

#include <string>

#include "../canvas/Picture.h"

namespace brinvale::tools {

/// One picture file of the game before it is painted: an atlas, or a texture of one piece.
struct Sheet {
    struct Piece {
        std::string name;  ///< none for a texture
        Coat coat;
        Area frame;              ///< what the game takes for the whole picture, in whole units
        bool isTrimmed = false;  ///< what is empty of the frame takes no room
    };
    /// A picture too large to be drawn in one: it is cut into tiles, and the empty ones are left out.
    struct Tiled {
        Coat coat;
        Area area;
    };
    struct Painted {
        std::string png, descriptor;
    };

    /// A piece whose frame lies evenly around the origin: the game draws it by its middle.
    void addCentred(std::string name, Coat coat);

    /// The same for the same marks.
    std::string fingerprint() const;
    Painted painted() const;

    std::vector<Piece> pieces;
    Tiled tiled;
};

struct Tile {
    std::string name;
    Point corner;
};
/// The tiles that an atlas was cut into.
std::vector<Tile> tilesOf(const std::string& descriptor);

}  // namespace brinvale::tools
