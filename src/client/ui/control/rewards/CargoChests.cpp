/*
 * Runs the chest windows for cargo from wrecks and treasures. In both, init() sets up an OpenChest
 * with the window's own part names, setData() passes it the rewards of the place, and the claim
 * callback unloads the ship. Unloading comes first, then the voyage's gain is booked, and
 * onBooked() is told last.
 */
#include "client/ui/control/rewards/CargoChests.h"

#include "base/Log.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/logging/LogTag.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/wreck_and_treasure/ShiptreasureModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/rewards/OpenChest.h"
#include "client/ui/control/rewards/RewardRenderer.h"

namespace brinvale {

void ShipwreckCargo::init() {
    _chest = addTrait(make<OpenChest>(
        OpenChest::Kind{.placement = VideoRewardPlacement::WRECK_REWARD,
                        .rowClass = rowOf<WreckAndTreasureCargoItem>,
                        .pictureId = "imgChest",
                        .listIds = {"lstItems1", "lstItems2"},
                        .collectId = "btnCollect",
                        .countStates = {"ONE_ITEM", "TWO_ITEMS", "THREE_ITEMS", "FOUR_ITEMS", "FIVE_ITEMS"}}));
}

void ShipwreckCargo::setData(const CargoChestData& data) {
    // The cargo has to come from a wreck: a cast to a reference throws std::bad_cast for any other
    // place, whereas the treasure window below logs and returns.
    const auto& wreck = dynamic_cast<const ShipwreckModel&>(*data.cargo->mapLocation());
    playFx(FxKey::UI_OPEN);
    _chest->show({.picture = wreck.uiTexture(),
                  .rewards = wreck.rewards(),
                  .defId = wreck.definition().defId(),
                  .instId = wreck.objectId(),
                  .claim = on<&ShipwreckCargo::unload>(this)});
}

// The video's result goes only into the unload command; the gain is booked without the multiplier.
void ShipwreckCargo::unload(bool isWatched, double multiplier) {
    UnloadWreckAndTreasureCommand().unloadWreck(*data().cargo, isWatched, multiplier);
    ResourcesAndXpChangeCommand{data().cargo->gain()};
    // Called after both commands, so the receiver can count on them having been issued.
    data().onBooked();
}

void ShiptreasureCargo::init() {
    _chest = addTrait(make<OpenChest>(
        OpenChest::Kind{.placement = VideoRewardPlacement::TREASURE_REWARD,
                        .rowClass = rowOf<WreckAndTreasureCargoItem>,
                        .pictureId = "imgGift",
                        .listIds = {"lstTreasure1", "lstTreasure2"},
                        .collectId = "btnCollect",
                        .countStates = {"default", "TWO_ITEMS", "THREE_ITEMS", "FOUR_ITEMS", "FIVE_ITEMS"}}));
}

void ShiptreasureCargo::setData(const CargoChestData& data) {
    // Data can arrive after the window has closed; it is then logged as a warning and dropped. The
    // checks run before the sound and the chest, so a rejected call leaves no half-filled window.
    if (!started()) return log.warnVerbose("setData() - already closed", {}, {LogTag::NEED_CHECK});
    if (!data.cargo) return log.fatalVerbose("setData() - data missing: null", {}, {LogTag::NEED_CHECK});
    const MapLocationModel* place = data.cargo->mapLocation();
    // Casting a null pointer gives null, so the one check below covers both a missing place and a
    // place of another kind. The log message tells them apart.
    const auto* treasure = dynamic_cast<const ShiptreasureModel*>(place);
    if (!treasure)
        return log.fatalVerbose("setData() - missing location model: {0}",
                                {place ? place->objectType().toString() : "null"}, {LogTag::NEED_CHECK});

    playFx(FxKey::UI_OPEN);
    // Copied into the member because rewards() returns a reference to it. The copy is taken before
    // any multiplier applies.
    _rewards = treasure->rewards();
    _chest->show({.picture = treasure->uiTexture(),
                  .rewards = _rewards,
                  .defId = treasure->definition().defId(),
                  .claim = on<&ShiptreasureCargo::unload>(this)});
}

// Follows the same order as the wreck: unload, book the gain, then report.
void ShiptreasureCargo::unload(bool isWatched, double multiplier) {
    UnloadWreckAndTreasureCommand().unloadTreasure(*data().cargo, isWatched, multiplier);
    ResourcesAndXpChangeCommand{data().cargo->gain()};
    data().onBooked();
}

}  // namespace brinvale
