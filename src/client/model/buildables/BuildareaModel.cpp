/*
 * Tells whether a tile belongs to a build area and where the area's middle lies, keeping that
 * point after the first request.
 */
#include "client/model/buildables/BuildareaModel.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/settings/GridSettings.h"

namespace brinvale {

bool BuildareaModel::hasTile(std::int32_t column, std::int32_t row) const {
    return std::ranges::find(tiles(), TileDefinition{column, row}) != tiles().end();
}

Rect BuildareaModel::gridCenter() const {
    if (_gridCenter) return *_gridCenter;
    // Halfway between the lowest and highest value on one axis, whatever lies between: columns 2,
    // 3 and 6 give 4. Without tiles it is 0.
    const auto middle = [this](std::int32_t TileDefinition::*side) {
        if (tiles().empty()) return 0;
        const auto [first, last] = std::ranges::minmax(tiles(), {}, side);
        return toInt32((double(first.*side) + last.*side) / 2);
    };
    const Vector2D point =
        context().gridSettings().toIso(middle(&TileDefinition::column), middle(&TileDefinition::row));
    return _gridCenter.emplace(Rect{point.x, point.y, 0, 0});
}

}  // namespace brinvale
