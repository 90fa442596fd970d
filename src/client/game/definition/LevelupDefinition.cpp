/*
 * Fills a level of the player from its item, once the base class has read its own part.
 */
#include "client/game/definition/LevelupDefinition.h"

namespace brinvale {

void LevelupDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _xp = getValueInt(item, "xp");
    _medianCapacity = getValueInt(item, "median_capacity");
    _medianCrew = getValueInt(item, "median_crew");
    // A level without this element keeps the optional unset, which differs from an empty list.
    if (item.child("rewards")) _rewards = item.list<RewardDefinition>("rewards", "reward");
}

}  // namespace brinvale
