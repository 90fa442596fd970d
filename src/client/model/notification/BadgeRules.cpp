/*
 * Compares the game's models with the store's badges, and makes, marks or deletes badges where the
 * two differ. An object serves one pass: the constructor takes a snapshot of level, time and
 * events, then apply first clears out stale badges and after that settles the things of each kind.
 * It works directly on the store's own vector, so an index is good only until an item before it is
 * erased. Changes go through the store's methods, which tell the server, and recalculate
 * dispatches what is still unannounced at the end.
 */
#include "client/model/notification/BadgeRules.h"

#include <algorithm>
#include <ranges>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/Places.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// The level, the time and the events are read once, so the whole pass judges by the same moment.
// The items are a reference, not a copy: a badge made early in the pass is found by the later
// steps.
BadgeRules::BadgeRules(NotificationModel& store)
    : _store(store),
      _items(store._items),
      _playerLevel(context().playerModel().level()),
      _now(context().synchronizedTime().timestamp()),
      _activeEvents(context().eventsModel().getActiveEventsDefId()) {
    for (const auto& captain : context().vesselsModel().getMyCaptains()) _hiredCaptains.push_back(captain->defId());
}

// The clean-up has to come first. A thing whose badge is of version 4 would otherwise count as
// having one, and wouldn't get its badge of version 5.
void BadgeRules::apply() {
    deleteOld();
    calculateAchievements();
    calculateShips();
    calculateBuildings();
    calculateCaptains();
    calculateWrecksAndSocialContracts();
    calculateMapLocations();
}

void BadgeRules::deleteOld() {
    std::vector<std::int32_t> oldVersions, inactiveEvents;
    const auto note = [](std::vector<std::int32_t>& list, std::int32_t value) {
        // Zero means no version or no event. Were it noted, the loops below would erase the badges
        // that have none.
        if (value != 0 && std::ranges::find(list, value) == list.end()) list.push_back(value);
    };
    // The ids are gathered before anything is erased, as erasing would upset this walk over the
    // same vector.
    for (const NotificationItem& item : _items | std::views::reverse) {
        if (item.versionId != _store._newContentVersion) note(oldVersions, item.versionId);
        if (!isActiveEvent(item.eventId)) note(inactiveEvents, item.eventId);
    }
    for (const std::int32_t version : oldVersions) {
        _store.send(NotificationTask::REMOVE, {.key = {}, .versionId = version});  // all of that version at once
        log.info("Delete version: {0}", {version});
        std::erase_if(_items, [&](const NotificationItem& item) { return item.versionId == version; });
    }
    // Badges marked as seen go too, so a thing can get a fresh one if its event runs again.
    for (const std::int32_t event : inactiveEvents) {
        log.info("Delete event: {0}", {event});
        std::erase_if(_items, [&](const NotificationItem& item) { return item.eventId == event; });
    }

    // Backwards, because the clean-up may erase the item at i. The items that then move down have
    // been visited already.
    for (std::size_t i = _items.size(); i-- > 0;) {
        const NotificationItem::Key key = _items[i].key;
        // On a ship, INFO goes with the id of one that the player owns and ALERT with the id of a
        // definition, which calculateShips looks after.
        const bool isOwnShip = key.objectType == ObjectType::SHIP && key.notificationType == NotificationType::INFO;
        if (ObjectType(key.objectType).isMapLocation())
            cleanUpLocation(i);
        else if (key.objectType == ObjectType::CAPTAIN)
            cleanUpCaptain(i);
        else if (isOwnShip && !context().vesselsModel().getShip(toText(key.id)))
            _store.removeNotificationInternal(i);
    }
}

void BadgeRules::cleanUpLocation(std::size_t index) {
    const NotificationItem::Key& key = _items[index].key;
    const auto location = findPlace(key.objectType, toText(key.id));
    // A place that is gone loses its badge outright, even one with a version or an event. A place
    // that still exists goes through the softer removal below, which may keep the badge as seen.
    if (!location) return _store.deleteInternal(index);
    const auto* contract = dynamic_cast<const SocialContractorModel*>(location.get());
    // For other kinds of place the cast gives null, and this is false. With _now at 1000, a
    // contract that activates at 1060 is still to come.
    const bool isStillToCome = contract && contract->activate() >= _now;
    if (isStillToCome || location->isHidden() || location->done() || location->isLocked())
        _store.removeNotificationInternal(index);
}

void BadgeRules::cleanUpCaptain(std::size_t index) {
    const NotificationItem& item = _items[index];
    const VesselsModel& vessels = context().vesselsModel();
    const std::string id = toText(item.key.id);
    // Here too the type decides what the id means: with INFO a captain looked up among the
    // vessels, otherwise a captain's definition.
    if (item.key.notificationType == NotificationType::INFO) {
        if (!vessels.getCaptain(id)) _store.removeNotificationInternal(index);
        return;
    }
    const auto captain = context().definitions().getDefinition<CaptainDefinition>(ObjectType::CAPTAIN, id);
    if (!captain) return _store.deleteInternal(index);
    // By the ids: at a login the tavern has those already, but not yet their captains.
    const bool isOffered = captain->isOfEvent() && item.isUnseen()
                               ? captain->visibleInShop(_activeEvents, _hiredCaptains)
                               : std::ranges::count(vessels.cptNewDefIds(), id) > 0;
    // A badge that is already seen and has a version or an event isn't changed by this, so it can
    // be asked for again at every pass.
    if (!isOffered) _store.removeNotificationInternal(index);
}

void BadgeRules::calculateAchievements() {
    const auto achievements = context().achievements().getAchievements(false);
    for (const auto& achievement : achievements | std::views::reverse)
        settle(*achievement, achievement->isCollectable());
}

// Without the workshop ship badges are neither made nor removed here. bigWorkshopBuilt makes those
// for the ships that are unlocked.
void BadgeRules::calculateShips() {
    if (!context().buildablesModel().existBuildingType(BuildingType::BIG_WORKSHOP)) return;
    const auto ships = context().definitions().listOf<ShipDefinition>(ObjectType::SHIP);
    // Ships of an event are settled both ways: when the event isn't running, an existing badge is
    // taken away.
    for (const auto& ship : ships)
        if (!ship->hide() && ship->notifEventId() != NotificationItem::NO_EVENT) settle(*ship, eventOrVersion(*ship));
    // A ship of older content is skipped, not settled with false: bigWorkshopBuilt may have given
    // it a badge, which that would take away.
    for (const auto& ship : ships)
        if (!ship->hide() && ship->notifEventId() == NotificationItem::NO_EVENT && eventOrVersion(*ship))
            settle(*ship, true);

    // Comes after the making on purpose. A new ship that countShipsFromShop already counts gets
    // its badge and has it marked as seen in the same pass, and later passes find it and make no
    // other.
    for (std::size_t i = _items.size(); i-- > 0;) {
        const NotificationItem::Key key = _items[i].key;
        const bool isInShop = key.objectType == ObjectType::SHIP && key.notificationType == NotificationType::ALERT;
        if (isInShop && _items[i].isUnseen() && DTOUtil::countShipsFromShop(toText(key.id)) > 0)
            _store.removeNotificationInternal(i);
    }
}

void BadgeRules::calculateBuildings() {
    for (const BuildingDTO& line : DTOUtil::getBuildingDTO()) settle(*line.definition, line.isUnlocked());
}

void BadgeRules::calculateCaptains() {
    // The others get their badges when they come to the tavern.
    for (const auto& captain : context().definitions().listOf<CaptainDefinition>(ObjectType::CAPTAIN))
        if (captain->notifEventId() > 0 && captain->visibleInShop(_activeEvents, _hiredCaptains))
            settle(*captain, isActiveEvent(captain->notifEventId()));
}

void BadgeRules::calculateWrecksAndSocialContracts() {
    // A wreck's badge stays as seen when the wreck is hidden, so it isn't made anew if the wreck
    // shows again.
    for (const auto& wreck : context().mapModel().getLocations(ObjectType::SHIPWRECK))
        settle(*wreck, !wreck->isHidden());
    for (const auto& place : context().socialContracts().getContractors())
        settle(*place, !place->isHidden() && !place->done() && place->activate() <= _now);
}

void BadgeRules::calculateMapLocations() {
    const auto consider = [this](const MapLocationModel& place, std::int32_t playerLevel = 0) {
        // Places outside the running events and the new content are left alone here;
        // cleanUpLocation has dealt with their badges. A contractor for level 12 isn't due for a
        // player of level 10, and loses a badge it has.
        if (eventOrVersion(place))
            settle(place, !place.isHidden() && !place.done() && !place.isLocked() && playerLevel <= _playerLevel);
    };
    for (const auto& place : context().mapModel().getLocations()) consider(*place);
    for (const auto& place : context().contractorsModel().getContractors())
        consider(*place, place->definition().playerLevel());
    for (const auto& place : context().outpostsModel().getOutposts()) consider(*place, place->playerLevel());
    for (const auto& place : context().outpostsModel().getShiptreasures()) consider(*place);
    for (const auto& place : context().globalContractorsModel().getContractors()) consider(*place);
}

// The active events are texts and a badge holds a number, so "12" is parsed to match 12.
bool BadgeRules::isActiveEvent(std::int32_t eventId) const {
    return std::ranges::any_of(_activeEvents, [&](const std::string& id) { return toInt32(parseReal(id)) == eventId; });
}

// The event outranks the version. A thing of event 7 and the new version isn't due while event 7
// isn't running, and a negative event is never due.
bool BadgeRules::eventOrVersion(const INotification& target) const {
    if (target.notifEventId() == NotificationItem::NO_EVENT) return target.versionId() == _store._newContentVersion;
    return target.notifEventId() > 0 && isActiveEvent(target.notifEventId());
}

// A seen badge counts as there, which keeps it from being made again. Both calls dispatch an
// update themselves, in mid-pass. The loops that hold an index use removeNotificationInternal
// instead, which only raises the flag.
void BadgeRules::settle(const INotification& target, bool isDue) {
    const bool hasItem = std::ranges::count(_items, NotificationItem::getKeyFrom(target), &NotificationItem::key) > 0;
    if (isDue && !hasItem) _store.createNotification(target);
    if (!isDue && hasItem) _store.removeNotification(target);
}

}  // namespace brinvale
