/*
 * Owns the player's lost treasures, fills them from the login and chooses a new one when none is
 * open. A clock trigger runs updateTreasures(), which turns chests whose time is up from UNLOCKING
 * to COLLECTABLE. _unlocking lists the treasures that wait for this, and entries leave it before
 * listeners are told, since a listener may start the next chest at once. read() has to come first,
 * because it sets the clock that the other methods use.
 */
#include "client/model/lost_treasures/LostTreasuresModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/rules/Chests.h"
#include "client/model/Reply.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void LostTreasuresModel::read(const XmlNode& reply) {
    _clock = refOf(&context().synchronizedTime());
    _treasures.clear();
    _unlocking.clear();
    for (const XmlNode item : reply.child("lost_treasure").children("item")) {
        const auto definition = context().definitions().getDefinition<LostTreasureDefinition>(ObjectType::LOST_TREASURE,
                                                                                              item.textOf("def_id"));
        if (!definition) continue;
        // The count serves as an index into the chests, so a negative one becomes 0.
        addTreasure(definition, reply::real(item, "seed"), std::max(0, reply::integer(item, "claimed_chests")));
        // A chest whose time ran out while the player was away also starts as UNLOCKING;
        // updateTreasures() opens it.
        if (const std::int64_t started = reply::time(item, "unlock_started"); started > 0)
            startUnlocking(definition->defId(), started);
    }
    // Comes after the loop, when an open treasure from the login is known. Fully collected ones
    // stay in the map and so aren't chosen again.
    addTreasureByLevel(context().playerModel().level());
}

Ref<LostTreasureModel> LostTreasuresModel::addTreasure(const Ref<LostTreasureDefinition>& definition, double seed,
                                                       std::int32_t claimedChests) {
    // addTreasureByLevel() passes 0 to have the seed derived from the treasure and the player.
    if (seed <= 0) seed = Chests::lostTreasureSeed(definition->defId(), context().playerModel().pid());
    // The place is the first position of the first definition listed, whichever treasure is added.
    const auto first = context().definitions().listOf<LostTreasureDefinition>(ObjectType::LOST_TREASURE).front();
    if (first->positions().empty()) {
        log.warn("The lost treasures have no positions, so {0} isn't shown", {definition->defId()});
        return nullptr;
    }
    const auto treasure = make<LostTreasureModel>(definition, first->positions().front(), seed, claimedChests);
    _treasures.set(definition->defId(), treasure);
    if (!treasure->collectedAll()) _clock->addTrigger(on<&LostTreasuresModel::updateTreasures>(this), 1, true);
    return treasure;
}

Ref<LostTreasureModel> LostTreasuresModel::getTreasure() const {
    for (const auto& [id, treasure] : _treasures)
        if (!treasure->collectedAll()) return treasure;
    return nullptr;
}

void LostTreasuresModel::addTreasureByLevel(std::int32_t playerLevel) {
    if (getTreasure()) return;
    const double secondsAway = static_cast<double>(_clock->timestamp()) - context().playerModel().lastRegen();
    // Only full days count: 250000 seconds are about 2.9 days and give 2, too few for a treasure
    // that requires 3.
    const double daysAway = std::floor(secondsAway / SynchronizedTime::ONE_DAY_IN_SECONDS);
    for (const auto& definition : context().definitions().listOf<LostTreasureDefinition>(ObjectType::LOST_TREASURE)) {
        if (_treasures.contains(definition->defId()) || definition->reqUnplayedDays() > daysAway) continue;
        // A bound of 0 means no bound, and both ends are included: 10 and 20 admit levels 10 to
        // 20.
        if (definition->reqLevel() != 0 && playerLevel < definition->reqLevel()) continue;
        if (definition->maxLevel() != 0 && playerLevel > definition->maxLevel()) continue;
        const auto treasure = addTreasure(definition, 0, 0);
        if (treasure) dispatchEvent(LostTreasuresModelEvent(treasure));
        // Ends the search even if the treasure couldn't be placed, since any other would lack a
        // position for the same reason.
        return;
    }
}

void LostTreasuresModel::startUnlocking(std::string_view defId, std::int64_t timestamp) {
    const Ref<LostTreasureModel>* known = _treasures.find(defId);
    if (!known || (*known)->collectedAll()) return;
    // A second start only renews the time; the treasure isn't listed twice.
    if (std::ranges::find(_unlocking, *known) == _unlocking.end()) _unlocking.push_back(*known);
    (*known)->startUnlocking(timestamp);
}

void LostTreasuresModel::updateTreasures() {
    // Whoever hears of an open chest may collect it, and unlock the next.
    const auto unlocking = _unlocking;
    for (auto treasure = unlocking.rbegin(); treasure != unlocking.rend(); ++treasure) {
        // A listener called earlier in this pass may have changed a treasure that is still in the
        // copy.
        if ((*treasure)->state() != LostTreasureModel::UNLOCKING) continue;
        // A chest started at 1000 with an unlockTime of 60 opens at 1060. The chest is used
        // unchecked because startUnlocking() refuses a treasure that has none left.
        if ((*treasure)->unlockStarted() + (*treasure)->currentChest()->unlockTime > _clock->timestamp()) continue;
        // Erased before the state changes: if a listener starts the next chest, its new entry must
        // survive.
        std::erase(_unlocking, *treasure);
        (*treasure)->setState(LostTreasureModel::COLLECTABLE);
    }
}

void LostTreasuresModel::collect(std::string_view defId) {
    const Ref<LostTreasureModel>* known = _treasures.find(defId);
    if (!known) return;
    // Holds its own reference, as the pointer into the map may not outlast the listeners or the
    // erase below.
    const Ref<LostTreasureModel> treasure = *known;
    std::erase(_unlocking, treasure);
    treasure->collect();
    if (!treasure->collectedAll()) return;
    // Told before the erase, so the treasure is still in the map while listeners run, though
    // getTreasure() already passes over it.
    treasure->sink();
    _treasures.erase(treasure->defId());
}

}  // namespace brinvale
