/*
 * Reads one build area from its item: the base part, what it requires, its price and its blocked
 * tiles. The tiles are appended to the list, so an object is meant to be read once.
 */
#include "client/game/definition/BuildareaDefinition.h"

#include "base/Numbers.h"
#include "client/utils/Texts.h"

namespace brinvale {

void BuildareaDefinition::initBy(const XmlNode& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _xp = getValueInt(item, "xp");
    _requirementId = getValueString(item, "req_id");
    _requirementDefId = getValueString(item, "req_def_id");
    _requirementTypeId = getValueType(item, "req_type");
    _requirementLevel = getValueInt(item, "req_level");
    _price.updateMaterialPrice(item);
    _price.gemPrice = getValueInt(item, "gem_price");

    // "column,row;column,row": here a text that ends in a semicolon has one more tile, (0, 0).
    const std::string tiles = getValueString(item, "blocked_tiles");
    // A piece without a comma is a column in row 0: "3,4;5" gives (3, 4) and (5, 0).
    for (const std::string_view tile : split(tiles, ';')) {
        const auto parts = split(tile, ',', 2);
        _tiles.push_back({toInt32(parseReal(parts.front())), parts.size() > 1 ? toInt32(parseReal(parts.back())) : 0});
    }
}

}  // namespace brinvale
