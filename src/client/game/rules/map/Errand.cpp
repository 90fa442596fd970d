/*
 * Tells whether a captain's bonus matters to an errand. isCaptainUsable() compares a wanted amount
 * with what the ship manages alone, while chargesCaptain() settles crew and trade errands by the
 * crew or load given to it and hands the remaining cases to isCaptainUsable().
 */
#include "client/game/rules/map/Errand.h"

#include "client/game/definition/fleet/CaptainDefinition.h"

namespace brinvale {

bool Errand::chargesCaptain(std::string_view bonusType, Ship ship, std::int32_t load, std::int32_t crew) const {
    if (kind == CREW && bonusType == CaptainDefinition::CREW_FLAT) return crew > ship.sailors;
    if (bonusType == CaptainDefinition::CAPACITY_FLAT) {
        // Here koef is input per unit, so the load is divided: 50 at koef 4 makes 12.5 units, too
        // many for a capacity of 12.
        if (kind == BARTER) return koef > 0 && static_cast<double>(load) / koef > ship.capacity;
        if (kind == SELL) return load > static_cast<double>(ship.capacity) * koef;
    }
    return isCaptainUsable(bonusType, ship, load);
}

bool Errand::isCaptainUsable(std::string_view bonusType, Ship ship, double wanted) const {
    if (kind == NONE) return false;
    const bool exceedsHold = wanted > static_cast<double>(ship.capacity) * koef;
    if (bonusType == CaptainDefinition::CAPACITY_FLAT)
        return kind == BARTER || kind == SELL || ((kind == FETCH || kind == DELIVER) && exceedsHold);
    if (bonusType == CaptainDefinition::MATERIAL_PROFIT_PCT) return kind == FETCH && exceedsHold;
    if (bonusType == CaptainDefinition::CREW_FLAT)
        return kind == CREW ? wanted > static_cast<double>(ship.sailors) * koef : sailors > ship.sailors;
    if (bonusType == CaptainDefinition::SAILORS_FLAT) return kind != CREW && sailors > 0;
    return bonusType == CaptainDefinition::XP_PROFIT_PCT;
}

}  // namespace brinvale
