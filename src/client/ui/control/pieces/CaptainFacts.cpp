/*
 * Writes a captain's name and bonus into controls that the caller owns, and words what a bonus is
 * for. Colour, picture name and amount text come from the captain model, so these functions keep
 * no state and may be called again at any time.
 */
#include "client/ui/control/pieces/CaptainFacts.h"

#include "base/Numbers.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/model/captains/CaptainModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/base/Controls.h"

namespace brinvale {

void showCaptainName(IHaveText& label, const CaptainDefinition& captain) {
    label.setText(localized(captain.nameLoc()));
    label.setTextColor(toInt32(CaptainModel::getCaptainColor(captain)));
}

void showCaptainBonus(IHaveSkin& icon, IHaveText& label, const CaptainDefinition& captain, int amount) {
    // If the UI package lacks the picture, a warning is logged and the icon gets a null skin.
    icon.setSkin(uiPicture(CaptainModel::getBonusTextureName(captain.bonusType(), captain.bonusObjectId())));
    label.setText(CaptainModel::getBonusLoca(captain.bonusType(), toText(amount)));
}

std::string captainBonusText(std::string_view bonusType, std::string_view bonusObjectId) {
    if (bonusType == CaptainDefinition::CAPACITY_FLAT) return localized("KTCP001");
    if (bonusType == CaptainDefinition::CREW_FLAT) return localized("KTCP002");
    if (bonusType == CaptainDefinition::SAILORS_FLAT) return localized("KTCP003");
    if (bonusType == CaptainDefinition::XP_PROFIT_PCT) return localized("KTCP005");
    // From here on only material profit is left, the one kind that depends on the object's id.
    if (bonusType != CaptainDefinition::MATERIAL_PROFIT_PCT) return {};
    if (bonusObjectId == "0") return localized("KTCP039");
    // The material's name is put inside a longer text, so it first goes through withinSentence.
    return localized("MCP004", {withinSentence(materialName(bonusObjectId))});
}

}  // namespace brinvale
