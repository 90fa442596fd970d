/*
 * Loads a lost treasure with its bounds, positions and chain of chests. Each chest builds itself
 * from its node and keeps its place in the file, whatever its order value says.
 */
#include "client/game/definition/live/LostTreasureDefinition.h"

namespace brinvale {

LostTreasureChestDefinition::LostTreasureChestDefinition(const Item& chest)
    : id(Definition::getValueInt(chest, "id")),
      nameLoc(Definition::getValueString(chest, "name_loc")),
      unlockTime(Definition::getValueInt(chest, "unlock_time")),
      rewardCount(Definition::getValueInt(chest, "reward_count")),
      order(Definition::getValueInt(chest, "order")),
      thumbnail(Definition::getValueString(chest, "thumbnail")),
      koefMin(Definition::getValueNumber(chest, "koef_min")),
      koefMax(Definition::getValueNumber(chest, "koef_max")),
      rewards(chest.list("rewards", "reward", GeneratedRewardDefinition::ofChest)) {}

void LostTreasureDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _nameLoc = getValueString(item, "name_loc");
    _reqLevel = getValueInt(item, "req_level");
    _maxLevel = getValueInt(item, "max_level");
    _reqUnplayedDays = getValueInt(item, "req_unplayed_days");
    _modelName = getValueString(item, "model_name");
    // Both corners must be scaled alike: x from -1 to 1 becomes -2 to 2.
    _minBounds = getValueVector3D(item, "bounds_min") * 2.f;  // the model is drawn at twice its size
    _maxBounds = getValueVector3D(item, "bounds_max") * 2.f;
    _chests = item.list<LostTreasureChestDefinition>("chests", "chest");
    // An empty text is never parsed and leaves _positions as it was, which is empty on a new
    // object.
    if (!item.textOf("positions").empty()) _positions = getVector2Array(item, "positions");
}

}  // namespace brinvale
