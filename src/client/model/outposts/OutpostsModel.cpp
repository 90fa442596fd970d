/*
 * Keeps the outposts, the treasures and the fog of the world map, and tells listeners what has
 * changed. The login is read in order: initOutposts comes before initShiptreasures, which looks up
 * the outpost of a treasure, and initFog before fog is lifted. addOutposts and addShiptreasures
 * then add what is missing and refresh the season state of what is there. Later calls update,
 * confirm, hide or show places, and setFogUnlocked carries an outpost's state over to its clouds.
 */
#include "client/model/outposts/OutpostsModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/model/Reply.h"
#include "client/model/map/Admission.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void OutpostsModel::initFog() {
    _fog.clear();
    // The map's size before the insertion serves as the drawing order, so the first cloud gets 0
    // and the next 1.
    for (const FogGrid::Cell& cell : FogGrid::cells())
        _fog.set(cell.key, make<FogModel>(cell, static_cast<std::int32_t>(_fog.size())));
}

// Restores outposts with their crew, but leaves the fog as it is: addOutposts lifts it later for
// those that are done.
void OutpostsModel::initOutposts(const XmlNode& reply) {
    constexpr std::string_view TAG = "OutpostsModel.initOutposts";
    for (const XmlNode item : reply.child("outpost").children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition = context().definitions().getDefinition<OutpostDefinition>(ObjectType::OUTPOST, defId);
        if (!definition) {
            log.warnVerbose("initOutposts: Outpost defId {0} doesn't exist", {defId}, {TAG});
            continue;
        }
        const auto outpost = make<OutpostModel>(definition);
        // Progress is added, not set; on a new outpost with no crew that comes to the same.
        outpost->updateProgress(reply::count(item, "crew"));
        outpost->setDone(reply::flag(item, "done"));
        // A generated outpost takes its scale from the level in the reply, so its goal doesn't
        // move with levels gained since. Others keep none, and OutpostModel falls back on the
        // player's present scale.
        if (definition->isGenerated())
            outpost->updateGeneratedData(Admission::scaleOf(reply::integer(item, "player_level"), "initOutposts", TAG));
        outpost->setHidden(Admission::isOutOfSeason(*definition));
        _outposts.add(outpost);
    }
}

void OutpostsModel::initShiptreasures(const XmlNode& reply) {
    const XmlNode treasures = reply.child("treasure");
    for (const XmlNode item : treasures.children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition =
            context().definitions().getDefinition<ShiptreasureDefinition>(ObjectType::SHIPTREASURE, defId);
        if (!definition) {
            log.warnVerbose("initShiptreasures: Shiptreasure defId {0} doesn't exist", {defId},
                            {"OutpostsModel.initShiptreasures"});
            continue;
        }
        if (!Admission().admits(*definition)) continue;
        const auto treasure = make<ShiptreasureModel>(definition, reply::count(item, "sailors"));
        treasure->setDone(reply::flag(item, "done"));
        // A treasure takes over the hidden state of its outpost, if that one has been loaded.
        if (const auto outpost = getOutpost(definition->outpostId())) treasure->setHidden(outpost->isHidden());
        _shiptreasures.add(treasure);
    }
    // Rewards are looked up by id among the stored treasures, so this waits until the loop has
    // added them.
    addShiptreasureRewards(treasures);
}

// Creates the admitted outposts that are missing and refreshes those already there. Just the new
// ones are reported in the event.
void OutpostsModel::addOutposts(const std::optional<DefIds>& defIds, bool dispatchAdded) {
    std::vector<Ref<OutpostModel>> added;
    for (const auto& definition : Admission::candidates<OutpostDefinition>(ObjectType::OUTPOST, defIds)) {
        Ref<OutpostModel> outpost = getOutpost(definition->defId());
        if (!outpost) {
            if (!Admission().admits(*definition)) continue;
            outpost = added.emplace_back(make<OutpostModel>(definition));
            // Fixes the scale at the level on which the outpost appears.
            outpost->updateGeneratedData();
            _outposts.add(outpost);
        }
        outpost->setHidden(Admission::isOutOfSeason(*definition));
        outpost->setLocked(Admission::isTooEarly(*definition));
        // Needs the two flags set above. This also lifts the fog of outposts that came done with
        // the login; a locked or hidden one keeps its fog.
        if (outpost->done() && !outpost->isLocked() && !outpost->isHidden()) setFogUnlocked(*outpost, true);
    }
    awaitUnlock();
    if (dispatchAdded && !added.empty()) dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::ADDED_OUTPOSTS, added));
}

// One trigger serves all locked outposts, moved to the earliest unlock. It has to be called again
// whenever the set of locked outposts changes.
void OutpostsModel::awaitUnlock() {
    if (const auto earliest = _outposts.earliestUnlock())
        context().synchronizedTime().moveTrigger(on<&OutpostsModel::checkLockedOutposts>(this), *earliest);
}

void OutpostsModel::checkLockedOutposts() {
    const auto unlocked = _outposts.unlock(context().synchronizedTime().timestamp());
    // The player may have gained levels since the outpost was added, so the scale is taken afresh
    // as it opens.
    for (const auto& outpost : unlocked) outpost->updateGeneratedData();
    // Sets the trigger for the next locked outposts, even if this round opened none.
    awaitUnlock();
    if (!unlocked.empty()) dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::UNLOCKED_OUTPOSTS, unlocked));
}

// The value is added to the crew. Reaching the goal doesn't finish the outpost: it stays
// unconfirmed until confirmOutpost marks it done and lifts the fog.
void OutpostsModel::updateOutpost(std::string_view defId, std::int32_t value) {
    const Ref<OutpostModel> outpost = _outposts.expect(defId, ObjectType::OUTPOST);
    if (!outpost) return;
    outpost->updateProgress(value);
    dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::OUTPOST_UPDATED, std::vector{outpost}));
}

void OutpostsModel::confirmOutpost(std::string_view defId) {
    const Ref<OutpostModel> outpost = _outposts.expect(defId, ObjectType::OUTPOST);
    if (!outpost) return;
    outpost->setDone(true);
    setFogUnlocked(*outpost, true);
    OutpostsModelEvent event(OutpostsModelEvent::OUTPOST_CONFIRMED, std::vector{outpost});
    // These are the keys from the definition, including those for which setFogUnlocked found no
    // cloud.
    event.fogKeys = outpost->unlockedFogKeys();
    dispatchEvent(event);
}

// Closes the fog again over the hidden outposts, done or not, and sends the affected clouds along
// in the same event.
void OutpostsModel::hideOutposts(const DefIds& defIds) {
    OutpostsModelEvent event(OutpostsModelEvent::HIDDED_OUTPOSTS, _outposts.hide(defIds));
    for (const auto& outpost : event.outposts)
        std::ranges::copy(setFogUnlocked(*outpost, false), std::back_inserter(event.fog));
    if (!event.outposts.empty()) dispatchEvent(event);
}

void OutpostsModel::unhideOutposts(const DefIds& defIds) {
    const auto shown = _outposts.unhide(defIds);
    // An outpost that returns is scaled to the player's level of now, not to that of its first
    // appearance.
    for (const auto& outpost : shown) outpost->updateGeneratedData();
    if (!shown.empty()) dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::UNHIDED_OUTPOSTS, shown));
}

// Returns the clouds it has changed. A key without a cloud is logged and left out: of a, b and c
// with b missing, a and c come back.
std::vector<Ref<FogModel>> OutpostsModel::setFogUnlocked(const OutpostModel& outpost, bool isUnlocked) {
    std::vector<Ref<FogModel>> cells;
    for (const std::string& key : outpost.unlockedFogKeys()) {
        if (const Ref<FogModel>* cell = _fog.find(key))
            cells.emplace_back(*cell)->setUnlocked(isUnlocked);
        else
            log.warn("Outpost {0} names the fog {1}, which isn't on the map", {outpost.defId(), key});
    }
    return cells;
}

std::vector<Ref<FogModel>> OutpostsModel::getFog() const {
    std::vector<Ref<FogModel>> cells;
    for (const auto& [key, cell] : _fog) cells.push_back(cell);
    return cells;
}

// Leaves the unlocked state alone, so switching the fog back on keeps what the outposts have
// lifted.
void OutpostsModel::setFogVisibility(bool visible) {
    for (const auto& [key, cell] : _fog) cell->setVisible(visible);
}

void OutpostsModel::addShiptreasures(const std::optional<DefIds>& defIds, bool dispatchAdded) {
    // Worked out once from the present level and given to new treasures; those already there keep
    // their own number of sailors.
    const std::int32_t sailors = BussinessEquation::getSailorsForTreasure(context().playerModel().level());
    std::vector<Ref<ShiptreasureModel>> added;
    for (const auto& definition : Admission::candidates<ShiptreasureDefinition>(ObjectType::SHIPTREASURE, defIds)) {
        Ref<ShiptreasureModel> treasure = getShiptreasure(definition->defId());
        if (!treasure) {
            if (!Admission().admits(*definition)) continue;
            treasure = added.emplace_back(make<ShiptreasureModel>(definition, sailors));
            _shiptreasures.add(treasure);
        }
        // Runs for old and new treasures alike, so a repeated call also follows a change of
        // season.
        treasure->setHidden(Admission::isOutOfSeason(*definition));
    }
    if (dispatchAdded && !added.empty())
        dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::ADDED_SHIPTREASURES, added));
}

void OutpostsModel::addShiptreasureRewards(const XmlNode& treasures) {
    for (const XmlNode item : treasures.children("item")) {
        const std::string_view defId = item.textOf("def_id");
        if (const auto treasure = getShiptreasure(defId))
            treasure->setRewards(readPlaceRewards(item, "rewards"));
        else
            log.warn("OutpostsModel.addShiptreasureRewards: Trying to add rewards for not existing location defId {0}",
                     {defId});
    }
}

void OutpostsModel::hideShiptreasures(const DefIds& defIds) {
    const auto hidden = _shiptreasures.hide(defIds);
    // Unlike a hidden outpost, a hidden treasure also counts as done.
    for (const auto& treasure : hidden) treasure->setDone(true);
    if (!hidden.empty()) dispatchEvent(OutpostsModelEvent(OutpostsModelEvent::HIDDED_SHIPTREASURES, hidden));
}

void OutpostsModel::showPathsForSailorsCount(std::int32_t sailorsCount, std::int32_t playerLevel) {
    // Outposts go by the player's level, treasures by the number of sailors: an outpost for level
    // 10 gets no path at level 9, however many sailors there are.
    for (const auto& outpost : getOutposts()) outpost->setDrawPath(playerLevel >= outpost->playerLevel());
    _shiptreasures.showPathsForSailorsCount(sailorsCount);
}

void OutpostsModel::showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
    _outposts.showPathForLocation(uniqueId, objectType);
    _shiptreasures.showPathForLocation(uniqueId, objectType);
}

}  // namespace brinvale
