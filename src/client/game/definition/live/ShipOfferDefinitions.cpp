/*
 * Reads two kinds of ship offers: one with a level range and a running time, the other with two
 * dates and a list of ships. In the second kind the levels stand with each ship, and itemFor picks
 * the ship by them.
 */
#include "client/game/definition/live/ShipOfferDefinitions.h"

#include <algorithm>

namespace brinvale {

void MerchantOfferDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _enabled = getValueBoolean(item, "enabled");
    _reqLevel = getValueInt(item, "req_level");
    _maxLevel = getValueInt(item, "max_level");
    _shipDefId = getValueString(item, "ship_def_id");
    _offerTime = getValueInt(item, "offer_time");
}

VintageOfferItemDefinition::VintageOfferItemDefinition(const Item& item)
    : defId(Definition::getValueString(item, "id")),
      objectType(Definition::getValueType(item, "type")),
      minLevel(Definition::getValueUint(item, "min_level")),
      maxLevel(Definition::getValueUint(item, "max_level")) {}

void VintageOfferDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _nameLoc = getValueString(item, "name_loc");
    _enabled = getValueBoolean(item, "enabled");
    _startTime = getValueTime(item, "start_time");
    _endTime = getValueTime(item, "end_time");
    _items = item.list<VintageOfferItemDefinition>("items", "item");
}

const VintageOfferItemDefinition* VintageOfferDefinition::itemFor(std::int32_t level) const {
    // The first match wins, so the order of the list decides where ranges overlap: with 1 to 20
    // before 15 to 30, level 17 gets the first ship. The result points into _items.
    const auto item = std::ranges::find_if(_items, [&](const auto& candidate) { return candidate.fits(level); });
    return item == _items.end() ? nullptr : &*item;
}

}  // namespace brinvale
