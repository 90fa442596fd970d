#include "client/game/definition/LevelupDefinition.h"

namespace brinvale {

void LevelupDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _xp = getValueInt(item, "xp");
    _medianCapacity = getValueInt(item, "median_capacity");
    _medianCrew = getValueInt(item, "median_crew");
    if (const XmlNode rewards = item.child("rewards")) {
        _rewards.emplace();
        for (const XmlNode reward : rewards.children("reward")) _rewards->emplace_back(reward);
    }
}

}  // namespace brinvale
