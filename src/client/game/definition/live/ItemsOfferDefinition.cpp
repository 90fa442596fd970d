/*
 * Loads an offer and the rewards its chest may hold. The offer's initBy reads its own values and
 * has each reward build itself from its node, in file order. Limits are stored as written; a
 * reward's level range is applied later, when fits is called.
 */
#include "client/game/definition/live/ItemsOfferDefinition.h"

namespace brinvale {

ItemsOfferRewardDefinition::ItemsOfferRewardDefinition(const Item& reward)
    : GeneratedRewardDefinition(ofChest(reward).withWholeXpPcts()),
      scalable(Definition::getValueInt(reward, "scalable")),
      maxCount(Definition::getValueInt(reward, "max_count")),
      offsetMin(Definition::getValueInt(reward, "offset_min")),
      offsetMax(Definition::getValueInt(reward, "offset_max")),
      minLevel(Definition::getValueInt(reward, "min_level")),
      maxLevel(Definition::getValueInt(reward, "max_level")),
      group(Definition::getValueInt(reward, "group")),
      orderId(Definition::getValueInt(reward, "order_id")),
      dropChance(Definition::getValueString(reward, "drop_chance")) {}

void ItemsOfferDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _nameLoc = getValueString(item, "name_loc");
    _spoilerLoc = getValueString(item, "spoiler_loc");
    _eventId = getValueString(item, "event_id");
    _shipDefId = getValueString(item, "ship_def_id");
    _chest = getValueString(item, "chest");
    _gemPrice = getValueInt(item, "gem_price");
    _maxCount = getValueInt(item, "max_count");
    _freeCount = getValueInt(item, "free_count");
    _rewardCount = getValueInt(item, "reward_count");
    _rewards = item.list<ItemsOfferRewardDefinition>("rewards", "reward");
    _startTime = getValueTime(item, "start_time");
    _endTime = getValueTime(item, "end_time");
    _duration = getValueInt(item, "duration");
}

}  // namespace brinvale
