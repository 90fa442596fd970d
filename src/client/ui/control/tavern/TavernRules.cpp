/*
 * Narrows a list of captains by ship or by bonus, working on its own copy.
 */
#include "client/ui/control/tavern/TavernRules.h"

#include <algorithm>

#include "client/model/captains/CaptainModel.h"

namespace brinvale {

Captains getUsableCaptains(Captains captains, std::string_view shipId) {
    std::erase_if(captains, [&](const auto& one) { return one->assignedToShip() && one->shipId() != shipId; });
    // Whoever is still assigned belongs to this ship, so he moves to the front; the others keep
    // their order.
    std::ranges::stable_partition(captains, &CaptainModel::assignedToShip);
    return captains;
}

Captains filterCaptains(Captains captains, std::string_view bonusType) {
    if (!bonusType.empty()) std::erase_if(captains, [&](const auto& one) { return one->bonusType() != bonusType; });
    return captains;
}

}  // namespace brinvale
