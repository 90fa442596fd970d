/*
 * Reads a gift from its item: the text keys and picture, the level and times that bound it, and
 * the list of rewards.
 */
#include "client/game/definition/GiftDefinition.h"

namespace brinvale {

void GiftDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _titleLoc = getValueString(item, "title_loc");
    _headerLoc = getValueString(item, "header_loc");
    _flavourLoc = getValueString(item, "flavour_loc");
    _picture = getValueString(item, "picture");
    _playerLevel = getValueInt(item, "player_level");
    _startTime = getValueTime(item, "start_time");
    _duration = getValueInt(item, "duration");
    _endTime = getValueTime(item, "end_time");
    _rewards = item.list("rewards", "reward", [](const Item& entry) {
        RewardDefinition reward(entry);
        // Set after the constructor has read the entry, so the value read here is the one that
        // stays.
        reward.portalBonus = getValueInt(entry, "portal_bonus");
        return reward;
    });
}

}  // namespace brinvale
