/*
 * Fills a museum level with its number, turns, turn time and coin output from the item, after the
 * base class's own reading.
 */
#include "client/game/definition/city/MuseumLevelDefinition.h"

namespace brinvale {

void MuseumLevelDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _levelId = getValueInt(item, "id");
    _turnsCount = getValueInt(item, "turn_count");
    _turnTime = getValueInt(item, "turn_time");
    _outputAmount = getValueInt(item, "output_amount");
}

}  // namespace brinvale
