/*
 * Holds what one captain's bonus is and turns bonus types into icons, texts and sort keys. A
 * single table, read through lookOfBonus, supplies the order, icon, sign and unit, so a new bonus
 * type needs a row there. The constructor works out both sort keys once, while the static methods
 * serve any bonus, with or without a captain.
 */
#include "client/model/captains/CaptainModel.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/Material.h"

namespace brinvale {

namespace {

struct BonusLook {
    std::string_view type;
    std::int32_t order;
    std::string_view texture;
    std::string_view sign, unit;
};

const BonusLook& lookOfBonus(std::string_view type) {
    // Both are static because the function returns a reference into them. A type without a row
    // gets order 0, below the listed ones, and a plain plus sign.
    static constexpr BonusLook UNKNOWN{"", 0, "xp", "+", ""};
    static constexpr BonusLook LOOKS[] = {
        {CaptainDefinition::CAPACITY_FLAT, 1, "60x60-wooden-box-icon", "+", ""},
        {CaptainDefinition::MATERIAL_PROFIT_PCT, 2, "60x60-wooden-box-icon", "+", "%"},
        {CaptainDefinition::CREW_FLAT, 3, "sailor", "+", ""},
        {CaptainDefinition::SAILORS_FLAT, 4, "50x50-people-icon", "-", ""},
        {CaptainDefinition::XP_PROFIT_PCT, 5, "xp", "+", "%"},
    };
    const auto* look = std::ranges::find(LOOKS, type, &BonusLook::type);
    return look == std::end(LOOKS) ? UNKNOWN : *look;
}

}  // namespace

// The type and object of the bonus come from the definition, but the amount is the caller's. The
// order and material id are computed from _bonus, so it must stay declared before them in the
// class.
CaptainModel::CaptainModel(Ref<CaptainDefinition> definition, std::string objectId, std::int32_t charges,
                           std::int64_t created, std::int32_t bonusAmount, std::string_view sourceType)
    : _definition(std::move(definition)),
      _objectId(std::move(objectId)),
      _charges(charges),
      _created(created),
      _bonus{_definition->bonusType(), bonusAmount, _definition->bonusObjectId()},
      _bonusOrder(lookOfBonus(_bonus.type).order),
      _materialId(toInt32(parseReal(_bonus.objectId))),
      _sourceType(sourceType) {}

std::int32_t CaptainModel::notifId() const { return toInt32(parseReal(_objectId)); }

std::string CaptainModel::getBonusTextureName(std::string_view bonusType, std::string_view bonusObjectId) {
    // Object id "0" names no single material, so that bonus keeps the general icon from the table.
    if (bonusType == CaptainDefinition::MATERIAL_PROFIT_PCT && bonusObjectId != "0")
        return Material::iconFor(context().definitions(), bonusObjectId);
    return std::string(lookOfBonus(bonusType).texture);
}

std::string CaptainModel::getBonusLoca(std::string_view bonusType, std::string_view bonusAmount) {
    const BonusLook& look = lookOfBonus(bonusType);
    // The sign depends on the type alone: 20 becomes "+20%" for MATERIAL_PROFIT_PCT, and 3 becomes
    // "-3" for SAILORS_FLAT.
    return std::string(look.sign).append(bonusAmount).append(look.unit);
}

std::uint32_t CaptainModel::getCaptainColor(const CaptainDefinition& definition) {
    constexpr std::uint32_t GOLD = 0xFFD200;
    // Rarity 0 is gold without a lookup, and so is a rarity that no definition lists.
    if (definition.rarity() == 0) return GOLD;
    for (const auto& rarity : context().definitions().listOf<CaptainRarityDefinition>(ObjectType::CAPTAIN_RARITY))
        if (rarity->rarity() == definition.rarity()) return rarity->color();
    return GOLD;
}

}  // namespace brinvale
