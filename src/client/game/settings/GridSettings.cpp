/*
 * Copies the tile size and offset of the grid at construction, then turns tile numbers into world
 * places with them.
 */
#include "client/game/settings/GridSettings.h"

#include "base/Error.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

GridSettings::GridSettings(const DefinitionsDatabase& definitions) {
    const auto grid = definitions.getDefinition<GridSettingsDefinition>(ObjectType::GRID_SETTINGS, "1");
    if (!grid) throw Error("The city has no grid: the grid settings \"1\" are missing");
    _tileWidth = grid->tileWidth();
    _tileHeight = grid->tileHeight();
    _offsetX = grid->offsetX();
    _offsetY = grid->offsetY();
}

// With half tiles of 50 by 25 and no offset, tile (2, 1) lies at (50, 75).
Vector2D GridSettings::toIso(std::int32_t column, std::int32_t row) const {
    return Utils::twoDToIso(column, row, tileWidthHalf(), tileHeightHalf(), _offsetX, _offsetY);
}

}  // namespace brinvale
