/*
 * Gathers what the player has from the models of the current run into one snapshot for the
 * connection, and hands pushes on to the models. Rewards of completed levels that the player
 * hasn't claimed yet are counted in.
 */
#include "client/model/ConnectedModels.h"

#include <limits>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/model/Pushes.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

namespace {

// Ships are passed over silently, while a type not known here is logged and left out.
void add(StateSnapshot& snapshot, const RewardDefinition& reward, bool isLevelReached) {
    if (reward.objectType == ObjectType::MATERIAL)
        snapshot.addMaterial(reward.defId, reward.amount);
    else if (reward.objectType == ObjectType::SAILOR)
        snapshot.sailors += isLevelReached ? 0 : reward.amount;  // they come with the level
    else if (reward.objectType != ObjectType::SHIP)
        log.warn("Unhandled reward type {0}", {reward.objectType.toString()});
}

}  // namespace

int ConnectedModels::level() const { return context().playerModel().level(); }

StateSnapshot ConnectedModels::snapshot() const {
    const PlayerModel& player = context().playerModel();
    StateSnapshot snapshot;
    snapshot.level = player.level();
    snapshot.xp = toInt32(player.xp());
    const auto xpOf = [](int level) {
        const auto definition = PlayerModel::getDefinitionForLevel(level);
        // A level without a definition gets a threshold that no experience reaches.
        return definition ? definition->xp() : std::numeric_limits<double>::max();
    };
    // Has to come before the loop, which runs up to the snapshot's level. With level 4 claimed,
    // the player at 5 and the snapshot at 6, the rewards of 4 and 5 are added, but sailors only
    // from 5, as level 5 is already reached.
    snapshot.climb(player.xpNext(), xpOf);
    // The server books a level's rewards as soon as it is completed; the player gets them with its window.
    for (int level = player.claimedLevel(); level < snapshot.level; ++level)
        if (const auto completed = PlayerModel::getDefinitionForLevel(level); completed && completed->rewards())
            for (const RewardDefinition& reward : *completed->rewards()) add(snapshot, reward, level < player.level());
    // Added, not assigned, because rewards may have put sailors there already.
    snapshot.sailors += context().sailorsModel().sailorsCount();
    for (const auto& [id, material] : context().materialModel().getPlayerMaterials())
        snapshot.addMaterial(id, material.amount());
    for (const auto& captain : context().vesselsModel().getMyCaptains())
        snapshot.addCaptain(captain->objectId(), {captain->charges(), captain->defId(), captain->bonusType()});
    return snapshot;
}

void ConnectedModels::apply(const XmlNode& push) { applyPush(push); }

}  // namespace brinvale
