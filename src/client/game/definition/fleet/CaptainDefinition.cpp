/*
 * Loads captains and their rarities, and works out a captain's bonus, price and place in the shop.
 * Amounts that the item doesn't fix come from BussinessEquation and depend on the player's level,
 * so they are computed at each call and not stored.
 */
#include "client/game/definition/fleet/CaptainDefinition.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/BussinessEquation.h"

namespace brinvale {

void CaptainDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _rarity = getValueInt(item, "rarity");
    _chance = getValueInt(item, "chance");
    _bonusMulti = getValueNumber(item, "bonus_multi");
    _bonusRound = getValueInt(item, "bonus_round");
    _priceMulti = getValueNumber(item, "price_multi");
    _priceRound = getValueInt(item, "price_round");
    _bonusType = getValueString(item, "bonus_type");
    _bonusObjectId = getValueString(item, "bonus_object_id");
    _bonusAmount = getValueInt(item, "bonus_amount");
    _nameLoc = getValueString(item, "name_loc");
    _texture = getValueString(item, "texture");
    _hide = getValueBoolean(item, "hide");
    _charges = getValueInt(item, "charges");
    _eventId = getValueString(item, "event_id");
    _priceId = getValueString(item, "price_id");
    _gemPrice = getValueInt(item, "gem_price");
    _versionId = getValueInt(item, "version");
}

std::int32_t CaptainDefinition::getBonusAmount(std::int32_t playerLevel) const {
    // A fixed amount wins over the formulas whatever the type: 15 stays 15 at every level. With 0
    // here, the two flat types below follow the player's level, and the other kinds of bonus give
    // 0.
    if (_bonusAmount != 0) return _bonusAmount;
    if (_bonusType == CAPACITY_FLAT)
        return BussinessEquation::getBonusAmountCapacityFlatCaptain(playerLevel, _bonusMulti, _bonusRound);
    if (_bonusType == CREW_FLAT)
        return BussinessEquation::getBonusAmountCrewFlatCaptain(playerLevel, _bonusMulti, _bonusRound);
    return 0;
}

std::int32_t CaptainDefinition::getPriceAmount(std::int32_t playerLevel) const {
    return BussinessEquation::getPriceAmountCaptain(playerLevel, _priceMulti, _priceRound);
}

PriceData CaptainDefinition::shopPrice(std::int32_t playerLevel) const {
    // Gems take precedence: with a gem_price of 20 the answer is 20 gems, and price_id isn't
    // looked at. At 0 or less the price is in the material, with an amount for the player's level.
    if (_gemPrice > 0) return {std::string(Material::GEM), _gemPrice};
    return {_priceId, getPriceAmount(playerLevel)};
}

bool CaptainDefinition::visibleInShop(std::span<const std::string> activeEventIds,
                                      std::span<const std::string> hiredDefIds) const {
    // A hidden or hired captain is ruled out before events are looked at, so an active event can't
    // bring one back.
    if (_hide || std::ranges::find(hiredDefIds, defId()) != hiredDefIds.end()) return false;
    // For the event id "0" the active events aren't searched at all.
    return !isOfEvent() || std::ranges::find(activeEventIds, _eventId) != activeEventIds.end();
}

std::int32_t CaptainDefinition::notifId() const { return toInt32(parseReal(defId())); }

std::int32_t CaptainDefinition::notifEventId() const { return toInt32(parseReal(_eventId)); }

void CaptainRarityDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _rarity = getValueInt(item, "rarity");
    _chance = getValueInt(item, "chance");
    _color = getValueUint(item, "color");
}

}  // namespace brinvale
