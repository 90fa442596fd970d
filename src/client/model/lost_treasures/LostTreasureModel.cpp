/*
 * Leads one treasure through its chests, with _claimedChests as the index of the current one.
 * Unlocking stores the start time and collecting moves the index on, and both report a state
 * change. Roll the rewards before collect(), or they come from the next chest.
 */
#include "client/model/lost_treasures/LostTreasureModel.h"

#include "base/Log.h"
#include "client/game/rules/Chests.h"

namespace brinvale {

void LostTreasureModel::setState(std::string_view state) {
    if (state == _state) return;
    _state = state;
    dispatch(LostTreasureModelEvent::STATE_CHANGE);
}

const LostTreasureChestDefinition* LostTreasureModel::currentChest() const {
    // With 3 chests, 2 claimed gives the last chest, and 3 claimed gives the warning and nullptr.
    if (_claimedChests >= 0 && !collectedAll()) return &chests()[_claimedChests];
    log.warn("current chest not found (out of range). _claimedChests: {0} _definition.chests.length: {1}",
             {_claimedChests, chests().size()});
    return nullptr;
}

void LostTreasureModel::startUnlocking(std::int64_t timestamp) {
    // Set before the state, so that listeners of the change already read the new time.
    _unlockStarted = timestamp;
    setState(UNLOCKING);
}

std::vector<Ref<GeneratedRewardData>> LostTreasureModel::generateRewards(std::int32_t playerLevel,
                                                                         std::int32_t xpNext) {
    const LostTreasureChestDefinition* chest = currentChest();
    if (!chest) return {};
    return Chests::rollLostTreasure(*chest, _seed, playerLevel, xpNext);
}

void LostTreasureModel::collect() {
    ++_claimedChests;
    _unlockStarted = 0;
    // Told even when it was idle before, as with a chest that needs no unlocking: it is the next chest's turn.
    _state = IDLE;
    dispatch(LostTreasureModelEvent::STATE_CHANGE);
}

}  // namespace brinvale
