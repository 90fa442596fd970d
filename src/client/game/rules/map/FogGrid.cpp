/*
 * Lays the clouds out line by line, with odd lines on odd columns.
 */
#include "client/game/rules/map/FogGrid.h"

#include "base/Numbers.h"

namespace brinvale {

std::vector<FogGrid::Cell> FogGrid::cells() {
    std::vector<Cell> cells;
    for (int line = 0; line < TOTAL_ROWS; ++line) {
        for (int even = 0; even < TOTAL_COLUMNS + 2; even += 2) {
            const int column = even + line % 2;
            cells.push_back({toText(column) + "_" + toText(line / 2),
                             {SQUARE_SIZE * (column - 0.5), SQUARE_SIZE * (line / 2.0 - 1)}});
        }
    }
    return cells;
}

}  // namespace brinvale
