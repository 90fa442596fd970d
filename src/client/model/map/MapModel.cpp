/*
 * Holds the places of the map and announces their changes as MapModelEvents. Each place sits in
 * _locations, in order of arrival, and in _index, by kind and unique id; add() and
 * removeLocation() keep the two in step. Most changes look a place up, alter it and then report
 * through tell(). Three triggers on the synchronized clock drive unlocking, refreshing and the
 * request for new wrecks, and the first two are armed again for the next place due after they
 * fire.
 */
#include "client/model/map/MapModel.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/Reply.h"
#include "client/model/map/Admission.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/HometownModel.h"
#include "client/model/map/MapEditorLocationModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

/// New wrecks are asked for so many seconds after the server has them.
constexpr std::int64_t WRECK_GRACE = 300;

// The static casts rely on objectType() matching the definition's real class. Shipwrecks aren't
// made here but in addWrecks(), which has their instance data; a kind without a case throws.
Ref<MapLocationModel> makeMapLocation(const Ref<MapLocationDefinition>& definition) {
    switch (definition->objectType()) {
        case ObjectType::UPGRADEABLE:
            return make<UpgradeableModel>(std::static_pointer_cast<UpgradeableDefiniton>(definition));
        case ObjectType::CROSSROAD:
            return make<CrossroadModel>(std::static_pointer_cast<CrossroadDefinition>(definition));
        case ObjectType::DEALER:
            return make<DealerModel>(std::static_pointer_cast<DealerDefinition>(definition));
        case ObjectType::MARKETPLACE:
            return make<MarketplaceModel>(std::static_pointer_cast<MarketplaceDefinition>(definition));
        case ObjectType::HOMETOWN:
            return make<HometownModel>(definition);
        case ObjectType::MAP_EDITOR_LOCATION:
            return make<MapEditorLocationModel>(definition);
        default:
            throw Error("The map doesn't add places of the kind " + std::string(definition->objectType().toString()));
    }
}

/// Moves a timer to the earliest of the times; without any it stays as it is.
template <class Waits, class Time>
void awaitEarliest(const MapLocations& locations, Waits waits, Time time, const Callback<>& callback) {
    // Of places due at 500 and 300, the trigger moves to 300. Places for which waits is false
    // don't count.
    std::optional<std::int64_t> earliest;
    for (const auto& location : locations) {
        if (!std::invoke(waits, location)) continue;
        const std::int64_t due = std::invoke(time, location);
        if (!earliest || due < *earliest) earliest = due;
    }
    if (earliest) context().synchronizedTime().moveTrigger(callback, *earliest);
}

}  // namespace

// Rebuilds places of one kind from the reply, without an event. Items whose definition is unknown
// are skipped, and a place takes its server state before it is added.
template <class Model, class Kind>
void MapModel::restore(const XmlNode& items, ObjectType objectType) {
    for (const XmlNode item : items.children("item")) {
        const auto definition = context().definitions().getDefinition<Kind>(objectType, item.textOf("def_id"));
        if (!definition) continue;
        const auto location = make<Model>(definition);
        location->updateFromServer(item);
        add(location);
    }
}

void MapModel::initLocations(const XmlNode& reply) {
    restore<CrossroadModel, CrossroadDefinition>(reply.child("crossroad"), ObjectType::CROSSROAD);
    restore<UpgradeableModel, UpgradeableDefiniton>(reply.child("upgradeables"), ObjectType::UPGRADEABLE);
}

void MapModel::initShipwrecks(const XmlNode& reply) {
    addWrecks(reply.child("wreck"));
    // The time has to be set before setTrigger(), which computes the trigger from it.
    setNextShipwreck(reply::time(reply, "next_wreck"));
    setTrigger();
}

// Adds the admitted candidates that aren't on the map yet. Those already there aren't checked for
// admission again, but their hidden and locked flags are brought up to date; they appear neither
// in the result nor in the event.
MapLocations MapModel::addLocations(const std::optional<DefIds>& defIds, ObjectType objectType, bool dispatchAdded) {
    MapLocations added;
    for (const auto& definition : Admission::candidates<MapLocationDefinition>(objectType, defIds)) {
        Ref<MapLocationModel> location = getLocation(definition->defId(), objectType);
        if (!location) {
            if (!Admission().admits(*definition)) continue;
            location = added.emplace_back(makeMapLocation(definition));
            location->updateStats();
            add(location);
        }
        // Flags are set before the event below, so listeners see new places in their final state.
        location->setHidden(Admission::isOutOfSeason(*definition));
        location->setLocked(Admission::isTooEarly(*definition));
    }
    if (dispatchAdded) tell(MapModelEvent::LOCATIONS_ADDED, added, objectType);
    // Needed even when nothing was added, because the loop may have locked places that were there
    // before.
    updateNearestUnlock();
    return added;
}

void MapModel::addWrecks(const XmlNode& wrecks, bool dispatchAdded) {
    MapLocations added;
    for (const XmlNode item : wrecks.children("item")) {
        const std::string_view defId = item.textOf("def_id");
        const auto definition =
            context().definitions().getDefinition<ShipwreckDefinition>(ObjectType::SHIPWRECK, defId);
        if (!definition) {
            log.warnVerbose("addWrecks: Wreck defId {0} doesn't exist", {defId}, {"MapModel.addWrecks"});
            continue;
        }
        // One that a ship has loaded is out of sight; that ship only needs a route.
        const std::int32_t status = reply::integer(item, "status");
        // A wreck with a status above 0 is hidden below, and freeSpot() ignores hidden wrecks, so
        // its spot 0 blocks no other.
        const std::int32_t spot = status == 0 ? freeSpot(*definition) : 0;
        // The wreck is added even without a spot; assignFreeSpots() tries again once others are
        // hidden.
        if (spot == ShipwreckModel::NO_SPOT)
            log.warnVerbose("addWrecks: Can't find free spot for wreck defId {0}", {defId}, {"MapModel.addWrecks"});

        const auto wreck = make<ShipwreckModel>(reply::text(item, "inst_id"), definition);
        wreck->setHidden(status > 0);
        wreck->setSailors(reply::count(item, "sailors"));
        wreck->setSpotIdx(spot);
        wreck->setRewards(readPlaceRewards(item, "rewards"));
        // Adding inside the loop lets freeSpot() see this wreck's spot as taken when it handles
        // the next item.
        add(wreck);
        added.push_back(wreck);
    }
    // Unlike tell(), this sends the event even when the list is empty.
    if (dispatchAdded) dispatchEvent(MapModelEvent(MapModelEvent::LOCATIONS_ADDED, std::move(added)));
}

// Finds the lowest spot that no visible wreck holds. Spot numbers are compared across all wrecks,
// whatever their definition. With 4 spots, of which 0 and 2 are taken, the answer is 1, provided
// that its outpost is known; otherwise 3 is tried, and then NO_SPOT is returned.
std::int32_t MapModel::freeSpot(const ShipwreckDefinition& definition) const {
    const auto& wrecks = _index[ObjectType::SHIPWRECK];
    if (wrecks.empty() && definition.totalSpots() > 0) return 0;

    std::vector<bool> isTaken(definition.totalSpots());
    for (const auto& [id, location] : wrecks) {
        const auto& wreck = static_cast<const ShipwreckModel&>(*location);
        // Another wreck's definition may have more spots than this one; without the upper bound,
        // its index could write past the end of isTaken.
        if (!wreck.isHidden() && wreck.isSpotValid() && wreck.spotIdx() < definition.totalSpots())
            isTaken[wreck.spotIdx()] = true;
    }
    for (std::int32_t spot = 0; spot < definition.totalSpots(); ++spot) {
        const std::string_view outpostId = definition.getSpotOutpostId(spot);
        // A spot tied to an outpost counts only while the player's outposts include it; a spot
        // with NONE has no such condition.
        const bool isKnown =
            outpostId == MapLocationDefinition::NONE || context().outpostsModel().getOutpost(outpostId);
        if (isKnown && !isTaken[spot]) return spot;
    }
    return ShipwreckModel::NO_SPOT;
}

void MapModel::assignFreeSpots() {
    MapLocations assigned;
    // getLocations() lists the latest arrivals first, so they get the first choice of free spots.
    for (const auto& location : getLocations(ObjectType::SHIPWRECK)) {
        auto& wreck = static_cast<ShipwreckModel&>(*location);
        if (wreck.isHidden() || wreck.isSpotValid()) continue;
        // Storing the spot at once makes it count as taken for the wrecks that follow.
        wreck.setSpotIdx(freeSpot(wreck.definition()));
        if (wreck.isSpotValid()) assigned.push_back(location);
    }
    tell(MapModelEvent::SHIPWRECKS_SPOT_ASSIGNED, std::move(assigned), ObjectType::SHIPWRECK);
}

// Ids must be unique within a kind: a second place with the same id would replace the first in the
// index, while the list kept both. The index is written first because the next statement moves the
// reference away.
void MapModel::add(Ref<MapLocationModel> location) {
    _index[location->objectType()][location->uniqueId()] = location;
    _locations.push_back(std::move(location));
}

void MapModel::removeLocation(std::string_view uniqueId, ObjectType objectType) {
    const Ref<MapLocationModel> location = getLocation(uniqueId, objectType);
    if (!location) return;
    std::erase(_locations, location);
    // The index of this kind is rebuilt from what is left in the list, so the list has to be
    // erased from first. The local reference keeps the removed place alive for the event.
    _index[objectType].clear();
    for (const auto& other : _locations)
        if (other->objectType() == objectType) _index[objectType][other->uniqueId()] = other;
    tell(MapModelEvent::LOCATIONS_REMOVED, {location}, objectType);
}

Ref<MapLocationModel> MapModel::getLocation(std::string_view uniqueId, ObjectType objectType) const {
    const auto found = _index[objectType].find(std::string(uniqueId));
    return found == _index[objectType].end() ? nullptr : found->second;
}

// Walks the list backwards, so the place added last comes first.
MapLocations MapModel::getLocations(ObjectType objectType) const {
    MapLocations locations;
    std::copy_if(_locations.rbegin(), _locations.rend(), std::back_inserter(locations),
                 [&](const auto& location) { return location->objectType() == objectType; });
    return locations;
}

std::int32_t MapModel::getConfirmationCount() const {
    return static_cast<std::int32_t>(std::ranges::count_if(
        _locations, [](const auto& location) { return location->confirmationPending() && !location->isHidden(); }));
}

void MapModel::updateLocation(std::string_view uniqueId, ObjectType objectType, std::int32_t value) {
    const Ref<MapLocationModel> location = getLocation(uniqueId, objectType);
    if (!location) return;
    location->updateProgress(value);
    tell(MapModelEvent::LOCATIONS_UPDATED, {location}, objectType);
}

void MapModel::confirmLocation(std::string_view uniqueId, ObjectType objectType) {
    const Ref<MapLocationModel> location = getLocation(uniqueId, objectType);
    if (!location) return;
    location->confirm(context().synchronizedTime().timestamp());
    location->updateStats();
    // isRefreshing() depends on the confirmation time, so it can be asked only after confirm(). It
    // stays false for places without a refresh time.
    if (location->isRefreshing()) updateNearestRefresh();
    tell(MapModelEvent::LOCATIONS_CONFIRMED, {location}, objectType);
}

void MapModel::speedupRefreshLocation(std::string_view uniqueId, ObjectType objectType) {
    const Ref<MapLocationModel> location = getLocation(uniqueId, objectType);
    if (!location) {
        log.warnVerbose("speedupRefreshLocation: Location uniqueId {0} type {1} doesn't exist",
                        {uniqueId, objectType.toString()}, {"MapModel.speedupRefreshLocation"});
        return;
    }
    location->refresh(true);
    location->updateStats();
    tell(MapModelEvent::LOCATIONS_REFRESHED, {location});
    // The place no longer counts as refreshing, so the trigger moves to the next one. If none is
    // left it stays put, and onRefresh() then finds nothing to do.
    updateNearestRefresh();
}

void MapModel::hideLocations(const DefIds& uniqueIds, ObjectType objectType) {
    MapLocations hidden;
    for (const std::string& id : uniqueIds)
        if (const auto location = getLocation(id, objectType)) hidden.emplace_back(location)->setHidden(true);
    tell(MapModelEvent::LOCATIONS_HIDDEN, std::move(hidden), objectType);
    // Hidden wrecks give up their spots, which may now go to visible wrecks still without one.
    if (objectType == ObjectType::SHIPWRECK) assignFreeSpots();
}

void MapModel::unhideLocations(const DefIds& uniqueIds, ObjectType objectType) {
    MapLocations shown;
    // Ids of places that are already visible are passed over, so the event lists real changes
    // only.
    for (const std::string& id : uniqueIds)
        if (const auto location = getLocation(id, objectType); location && location->isHidden())
            shown.emplace_back(location)->setHidden(false);
    tell(MapModelEvent::LOCATIONS_UNHIDDEN, std::move(shown), objectType);
}

void MapModel::updateLocationStats() {
    // Figures are rescaled only where progress and what is on the way add up to 0, so a goal
    // doesn't shift once ships have contributed. The widening to 64 bits keeps the negation from
    // overflowing.
    for (const auto& location : _locations)
        if (location->progress() == -static_cast<std::int64_t>(location->progressOnTheWay())) location->updateStats();
}

void MapModel::updateNearestUnlock() {
    awaitEarliest(_locations, &MapLocationModel::isLocked, &MapLocationModel::unlockTime,
                  on<&MapModel::onUnlock>(this));
}

// At 500, places due at 400 and 500 open together, while one due at 700 stays locked and becomes
// the trigger's next time. The event follows the loop, so listeners can't disturb the iteration.
void MapModel::onUnlock() {
    const std::int64_t now = context().synchronizedTime().timestamp();
    MapLocations unlocked;
    for (const auto& location : _locations)
        if (location->isLocked() && location->unlockTime() <= now) unlocked.emplace_back(location)->setLocked(false);
    tell(MapModelEvent::LOCATIONS_UNLOCKED, std::move(unlocked));
    updateNearestUnlock();
}

void MapModel::updateNearestRefresh() {
    awaitEarliest(_locations, &MapLocationModel::isRefreshing, &MapLocationModel::refreshEndTime,
                  on<&MapModel::onRefresh>(this));
}

void MapModel::onRefresh() {
    const std::int64_t now = context().synchronizedTime().timestamp();
    MapLocations refreshed;
    for (const auto& location : _locations) {
        // A place confirmed at 1000 with a refresh time of 600 is passed over until the clock
        // reaches 1600.
        if (!location->isRefreshing() || location->refreshEndTime() > now) continue;
        location->refresh(false);
        location->updateStats();
        refreshed.push_back(location);
    }
    tell(MapModelEvent::LOCATIONS_REFRESHED, std::move(refreshed));
    updateNearestRefresh();
}

// A next wreck time of 0 or less leaves the trigger alone. Otherwise minDelay is the least wait
// from now: at 1000 with a delay of 60, a wreck due at 900 gives max(1060, 1200) = 1200, and one
// due at 500 gives max(1060, 800) = 1060.
void MapModel::setTrigger(std::int32_t minDelay) {
    if (_nextShipwreck <= 0) return;
    SynchronizedTime& clock = context().synchronizedTime();
    clock.moveTrigger(on<&MapModel::onRegenerate>(this),
                      std::max(clock.timestamp() + minDelay, _nextShipwreck + WRECK_GRACE));
}

// Only signals that wrecks are due; the model changes when addWrecks() receives them.
void MapModel::onRegenerate() { dispatchEvent(MapModelEvent(MapModelEvent::SHIPWRECKS_REGENERATE)); }

void MapModel::showPathsForSailorsCount(std::int32_t sailorsCount) {
    // With 5 sailors, a place that needs 5 gets its path and one that needs 6 doesn't. drawPath()
    // still withholds it where ships can't sail.
    for (const auto& location : _locations) location->setDrawPath(sailorsCount >= location->sailors());
}

void MapModel::showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
    for (const auto& location : _locations) location->showPathForLocation(uniqueId, objectType);
}

// An empty list sends nothing, so callers can pass their results on without checking.
void MapModel::tell(std::string_view type, MapLocations locations, ObjectType objectType) {
    if (!locations.empty()) dispatchEvent(MapModelEvent(type, std::move(locations), objectType));
}

}  // namespace brinvale
