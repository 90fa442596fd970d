#pragma once

#include <string>
#include <vector>

#include "client/game/utils/Vector2D.h"

namespace brinvale {

/// The clouds that cover the world map: rows of seven, every other one shifted by half a step.
struct FogGrid {
    static constexpr int TOTAL_COLUMNS = 11;  ///< a row ends with the first even column from this one on
    static constexpr int TOTAL_ROWS = 23;
    static constexpr int SQUARE_SIZE = 256;
    // Of one cloud.
    static constexpr int WIDTH = 404;
    static constexpr int HEIGHT = 395;

    struct Cell {
        std::string key;  ///< "column_row"; two rows of clouds share a row's number
        Vector2D centre;
    };
    /// In the order in which they are drawn.
    static std::vector<Cell> cells();
};

}  // namespace brinvale
