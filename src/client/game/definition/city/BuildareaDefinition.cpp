/*
 * Reads a build area's reward, requirements, price and tiles from its item, after the base class
 * has done its own reading.
 */
#include "client/game/definition/city/BuildareaDefinition.h"

#include "base/Numbers.h"

namespace brinvale {

void BuildareaDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _xp = getValueInt(item, "xp");
    _requirementId = getValueString(item, "req_id");
    _requirementDefId = getValueString(item, "req_def_id");
    _requirementTypeId = getValueType(item, "req_type");
    _requirementLevel = getValueInt(item, "req_level");
    _price.updateMaterialPrice(item);
    _price.gemPrice = getValueInt(item, "gem_price");

    // Here a text that ends in a semicolon has one more tile, (0, 0).
    const auto tiles = pointsIn(item.textOf("blocked_tiles"));
    _tiles.reserve(tiles.size());
    // x becomes the column and y the row, so a point (3, 4) gives the tile in column 3 and row 4.
    for (const Vector2D& tile : tiles) _tiles.push_back({toInt32(tile.x), toInt32(tile.y)});
}

}  // namespace brinvale
