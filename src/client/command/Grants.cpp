/*
 * Books rewards straight into the client's models and sends no task itself. A kind whose flag is
 * off, or that has no line here, is passed over without a word.
 */
#include "client/command/Grants.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

void Grants::give(ObjectType type, std::string_view defId, double amount) const {
    if (type == ObjectType::MATERIAL && materials) context().materialModel().addMaterialPlayer(defId, amount);
    if (type == ObjectType::XP && xp) context().playerModel().updateXp(toInt32(amount));
    if (type == ObjectType::SAILOR && sailors) context().sailorsModel().addSailors(amount);
    if (type == ObjectType::CAPTAIN && captains) context().vesselsModel().addCaptain(defId, SourceType::REWARD);
    if (type == ObjectType::SHIP && ships) context().vesselsModel().addShip(defId, shipSource);
}

// The order of the list counts: ids of ships and captains come from counting, so two ships that
// swapped places would swap ids.
void Grants::give(std::span<const Ref<GeneratedRewardData>> rewards) const {
    for (const auto& reward : rewards) give(reward->objectType(), reward->defId(), reward->amount());
}

}  // namespace brinvale
