/*
 * Picks the localized words for a captain's bonus; four kinds are settled by the type alone, and
 * only a material bonus looks at the object's id.
 */
#include "client/ui/control/pieces/CaptainBonusText.h"

#include "client/config/GameContext.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/enum/Material.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

std::string captainBonusText(std::string_view bonusType, std::string_view bonusObjectId) {
    if (bonusType == CaptainDefinition::CAPACITY_FLAT) return localized("KTCP001");
    if (bonusType == CaptainDefinition::CREW_FLAT) return localized("KTCP002");
    if (bonusType == CaptainDefinition::SAILORS_FLAT) return localized("KTCP003");
    if (bonusType == CaptainDefinition::XP_PROFIT_PCT) return localized("KTCP005");
    // Unknown kinds leave here, so the id is read only for material profit.
    if (bonusType != CaptainDefinition::MATERIAL_PROFIT_PCT) return {};
    // The id "0" names no single material, so its text has no name to fill in.
    if (bonusObjectId == "0") return localized("KTCP039");
    return localized("MCP004", {localized(Material::nameLoc(context().definitions(), bonusObjectId))});
}

}  // namespace brinvale
