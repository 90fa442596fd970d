/*
 * Each getter compares the bonus's kind with the one it answers for and turns the whole-number
 * amount into units, a share or a factor.
 */
#include "client/game/rules/CaptainBonus.h"

#include "client/game/definition/fleet/CaptainDefinition.h"

namespace brinvale {

std::int32_t CaptainBonus::capacityFlat() const { return type == CaptainDefinition::CAPACITY_FLAT ? amount : 0; }

std::int32_t CaptainBonus::crewFlat() const { return type == CaptainDefinition::CREW_FLAT ? amount : 0; }

std::int32_t CaptainBonus::sailorsFlat() const { return type == CaptainDefinition::SAILORS_FLAT ? amount : 0; }

double CaptainBonus::materialsProfitPct(std::string_view materialId) const {
    const bool applies = type == CaptainDefinition::MATERIAL_PROFIT_PCT && (objectId == "0" || objectId == materialId);
    // Dividing by 100.0 keeps the fraction: an amount of 25 gives 0.25, where whole numbers would
    // give 0.
    return applies ? amount / 100.0 : 0;
}

double CaptainBonus::xpProfitPct() const { return type == CaptainDefinition::XP_PROFIT_PCT ? 1 + amount / 100.0 : 1; }

}  // namespace brinvale
