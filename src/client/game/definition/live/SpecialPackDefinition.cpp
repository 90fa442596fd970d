/*
 * Reads a special pack: its contents and prices, its timing, and the rules that say to whom it is
 * offered. The rules are only stored here, in the audience, and nothing is checked against a
 * player.
 */
#include "client/game/definition/live/SpecialPackDefinition.h"

namespace brinvale {

void SpecialPackDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    StoreDefinition::initBy(item, objectType, defId);
    _description = getValueString(item, "description");
    _packType = getValueString(item, "type");
    _portalLink = getValueBoolean(item, "portal_link");
    // The bonus for the portal is added to each reward here, on top of what the reward's own
    // constructor reads.
    _rewards = item.list("rewards", "reward", [](const Item& entry) {
        RewardDefinition reward(entry);
        reward.portalBonus = getValueInt(entry, "portal_bonus");
        return reward;
    });
    _prices = item.list<PackPriceDefinition>("prices", "price");
    _eventId = getValueString(item, "event_id");
    _exclusiveSet = getValueInt(item, "exclusive_set");
    _duration = getValueInt(item, "duration");
    _cooldown = getValueInt(item, "cooldown");
    // Only exactly 1 counts as set; any other number reads as false.
    _obsolete = getValueInt(item, "obsolete") == 1;

    _audience.reqLevel = getValueInt(item, "req_level");
    _audience.maxLevel = getValueInt(item, "max_level");
    _audience.earlyLevelStart = getValueInt(item, "early_level_start") == 1;
    _audience.loginCount = getValueInt(item, "login_count");
    // An empty text must not fill the optional, or it would look like a segment with an empty
    // name.
    if (!item.textOf("segment").empty()) _audience.segment = getValueString(item, "segment");
    _audience.paymentMax = getValueNumber(item, "payment_max");
    _audience.paymentAvgMin = getValueNumber(item, "payment_avg_min");
    _audience.paymentAvgMax = getValueNumber(item, "payment_avg_max");
    _audience.paymentTwm = getValueNumber(item, "payment_twm");
    _audience.transactions = getValueInt(item, "transactions");
    // A missing field would read as 0, which is not the value that switches this rule off, so the
    // default of -1 is kept unless the field is there.
    if (item.child("big_pack_count")) _audience.bigPackCount = getValueInt(item, "big_pack_count");
}

}  // namespace brinvale
