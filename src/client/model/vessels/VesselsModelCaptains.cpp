/*
 * Keeps the captains the player owns and the two offers of captains to hire, one that rotates with
 * time and one tied to running events. initCaptains comes first: it loads the owned captains and
 * the state of the rotation, from which updateRotatedCaptains builds the offer and sets a trigger
 * for the next change. An owned captain is assigned to a ship, loses charges through chargeCaptain
 * and, at zero, leaves by way of unassignCaptainFromShip and sellCaptain. Sold-out marks are kept
 * apart for each offer and are dropped when that offer is renewed.
 */
#include <algorithm>
#include <tuple>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/rules/CaptainRotation.h"
#include "client/game/utils/Texts.h"
#include "client/model/Reply.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

// Empty pieces are dropped, so "12,,15," gives "12" and "15", and an empty text gives an empty
// list.
std::vector<std::string> captainIdsIn(std::string_view text) {
    std::vector<std::string> ids;
    for (const std::string_view id : split(text, ','))
        if (!id.empty()) ids.emplace_back(id);
    return ids;
}

// Captains of equal rarity keep the order they came in.
void sortRarestFirst(std::vector<Ref<CaptainDefinition>>& captains) {
    std::ranges::stable_sort(captains, std::greater(), &CaptainDefinition::rarity);
}

}  // namespace

// Captains are added without events or notifications and sorted once at the end. The player's
// level must be known by now: it stands in for a missing bonus amount and a missing rotation
// level.
void VesselsModel::initCaptains(const XmlNode& reply) {
    _captainId = reply::count(reply, "ai_captain");
    _myCaptains.clear();
    _rotatedCaptains.clear();
    _eventCaptains.clear();
    for (const XmlNode item : reply.child("captain").children("item")) {
        log.debug("initCaptains:Added captain defId {0} objectId {1}", {item.textOf("def_id"), item.textOf("inst_id")});
        addCaptain(item.textOf("def_id"), item.textOf("source_type"),
                   {.charges = reply::integer(item, "charges"),
                    .bonusAmount = reply::count(item, "bonus_amount"),
                    .objectId = reply::text(item, "inst_id"),
                    .shipId = reply::text(item, "ship_id"),
                    .created = reply::time(item, "created"),
                    .dispatchAdded = false});
    }
    sortMyCaptains();

    const XmlNode rotation = reply.child("aux_captain");
    _cptSeed = reply::integer(rotation, "rotation_pseudo_random_seed");
    _cptRotTime = reply::time(rotation, "rotation_time");
    _cptRotTimeOffset = reply::count(rotation, "rotation_time_offset");
    _cptRotPlayerLevel =
        rotation.child("rotation_level") ? reply::count(rotation, "rotation_level") : context().playerModel().level();
    _cptNewDefIds = captainIdsIn(rotation.textOf("rotation_def_ids"));
    _cptSoldOutRotatedDefIds = captainIdsIn(rotation.textOf("soldout_def_ids"));
    // The marks for event captains are not read from the reply; updateEventCaptains works them out
    // from the captains owned.
    _cptSoldOutEventDefIds.clear();

    const DefinitionsDatabase& definitions = context().definitions();
    if (!definitions.hasDefinition(ObjectType::SETTINGS, "1")) return;
    const auto settings = definitions.getDefinition<SettingsDefinition>(ObjectType::SETTINGS, "1");
    const std::int32_t interval = toInt32(parseReal(settings->getPair("captain_rotation_interval")));
    // A value that is not above zero leaves the interval as it was, since updateRotatedCaptains
    // divides by it.
    if (interval > 0) _cptRotInterval = interval;
}

// Returns null when the definition is unknown. With dispatchAdded off the list is left unsorted,
// and the caller has to call sortMyCaptains.
Ref<CaptainModel> VesselsModel::addCaptain(std::string_view defId, std::string_view sourceType,
                                           const CaptainRecord& record) {
    const auto definition = context().definitions().getDefinition<CaptainDefinition>(ObjectType::CAPTAIN, defId);
    if (!definition) {
        log.warnVerbose("addCaptain: Captain definition defId{0} doesn't exist!", {defId}, {"VesselsModel.addCaptain"});
        return nullptr;
    }
    // Values that mean "not given" are filled in: charges of -1 take the definition's, a created
    // time of 0 becomes now, and a bonus of 0 is worked out for the player's level. Charges of 0
    // are kept as they are.
    const auto captain = make<CaptainModel>(
        definition, record.objectId.empty() ? toText(_captainId++) : record.objectId,
        record.charges == -1 ? definition->charges() : record.charges,
        record.created == 0 ? _clock->timestamp() : record.created,
        record.bonusAmount == 0 ? definition->getBonusAmount(context().playerModel().level()) : record.bonusAmount,
        sourceType);
    captain->setShipId(record.shipId);
    _myCaptains.push_back(captain);
    if (record.dispatchAdded) {
        sortMyCaptains();
        tell(VesselsModelEvent::CAPTAIN_ADDED, captain, nullptr);
        context().notificationModel().createNotification(*captain);
    }
    return captain;
}

void VesselsModel::sortMyCaptains() {
    // Bonus order and material go upwards; a and b are swapped for the last three fields, so these
    // go downwards. With equal order and material, rarity 3 comes before rarity 1, and among
    // equals the newest comes first.
    std::ranges::stable_sort(_myCaptains, [](const auto& a, const auto& b) {
        return std::tuple(a->bonusOrder(), a->materialId(), b->rarity(), b->bonusAmount(), b->created()) <
               std::tuple(b->bonusOrder(), b->materialId(), a->rarity(), a->bonusAmount(), a->created());
    });
}

// The local reference keeps the captain alive after it leaves the list, for the event and for the
// caller. The ship is cleared only if it still holds this very captain.
Ref<CaptainModel> VesselsModel::sellCaptain(std::string_view captainId) {
    const auto captain = getCaptain(captainId);
    if (!captain) return nullptr;
    std::erase(_myCaptains, captain);
    if (const auto ship = getShip(captain->shipId()); ship && ship->captain() == captain.get())
        ship->setCaptain(nullptr);
    tell(VesselsModelEvent::CAPTAIN_SOLD, captain, nullptr);
    return captain;
}

Ref<CaptainModel> VesselsModel::getCaptain(std::string_view captainId) const {
    const auto found = std::ranges::find(_myCaptains, captainId, &CaptainModel::objectId);
    return found == _myCaptains.end() ? nullptr : *found;
}

// Without a list of ships all captains are returned; a list that is given but empty returns none.
// The sorted order is kept.
std::vector<Ref<CaptainModel>> VesselsModel::getMyCaptains(
    const std::optional<std::vector<std::string>>& shipIds) const {
    std::vector<Ref<CaptainModel>> captains = _myCaptains;
    if (shipIds)
        std::erase_if(captains, [&](const auto& captain) { return !std::ranges::count(*shipIds, captain->shipId()); });
    return captains;
}

std::int32_t VesselsModel::unassignedCaptainCount() const {
    return static_cast<std::int32_t>(std::ranges::count(_myCaptains, false, &CaptainModel::assignedToShip));
}

void VesselsModel::assignCaptainToShip(std::string_view shipId, std::string_view captainId) {
    const auto captain = getCaptain(captainId);
    const auto ship = getShip(shipId);
    if (!captain || !ship) return log.debug("assignCaptainToShip:Missing captain {0} ship {1}", {captainId, shipId});
    // Both ends of the link are set, because sellCaptain finds the ship by the captain's id for it
    // and then checks the ship's own captain.
    captain->setShipId(ship->objectId());
    ship->setCaptain(captain);
    tell(VesselsModelEvent::CAPTAIN_ASSIGNED, captain, ship);
}

// Without consume the captain stays owned and CAPTAIN_UNASSIGN is sent. With consume it leaves the
// fleet, and listeners get CAPTAIN_SOLD and later CAPTAIN_CONSUMED instead.
void VesselsModel::unassignCaptainFromShip(std::string_view shipId, std::string_view captainId, bool consume) {
    const auto captain = getCaptain(captainId);
    const auto ship = getShip(shipId);
    if (!captain || !ship)
        return log.debug("unassignCaptainFromShip:Missing captain {0} ship {1}", {captainId, shipId});
    captain->setShipId("0");
    ship->setCaptain(nullptr);
    if (!consume) return tell(VesselsModelEvent::CAPTAIN_UNASSIGN, captain, ship);

    // The sale has to come before updateEventCaptains, which reads _myCaptains and would otherwise
    // still count this captain as sold out.
    sellCaptain(captain->objectId());
    if (const CaptainDefinition& definition = captain->definition(); definition.isOfEvent()) {
        // The tavern has them on offer again.
        updateEventCaptains();
        if (definition.visibleInShop(context().eventsModel().getActiveEventsDefId()))
            context().notificationModel().createNotification(definition, true);
    }
    tell(VesselsModelEvent::CAPTAIN_CONSUMED, captain, ship);
}

void VesselsModel::chargeCaptain(std::string_view shipId, std::string_view captainId) {
    const auto captain = getCaptain(captainId);
    if (!captain || !getShip(shipId)) return;
    // The lower bound keeps charges from going below zero: 3 becomes 2, while 1 and 0 both end at
    // 0 and use the captain up.
    captain->setCharges(std::max(captain->charges(), 1) - 1);
    if (captain->charges() == 0) unassignCaptainFromShip(shipId, captainId, true);
}

// Runs both after loading and at each trigger. When no change is due, the offer is rebuilt from
// the ids already held and no event is sent.
void VesselsModel::updateRotatedCaptains() {
    const DefinitionsDatabase& definitions = context().definitions();
    const std::int64_t now = _clock->timestamp();
    const bool isDue = now >= nextRotationTime();
    // Rounds down to a multiple of the interval: with 3600, a now of 10000 gives 7200.
    // drawRotation feeds this time into the seed, so it must be set first, and the moment of the
    // call within the interval makes no difference.
    _cptRotTime = now - now % _cptRotInterval;
    if (isDue) drawRotation();

    _rotatedCaptains.clear();
    for (const std::string& defId : _cptNewDefIds)
        if (auto captain = definitions.getDefinition<CaptainDefinition>(ObjectType::CAPTAIN, defId))
            _rotatedCaptains.push_back(std::move(captain));
    sortRarestFirst(_rotatedCaptains);

    if (isDue) dispatchEvent(VesselsModelEvent(VesselsModelEvent::ROTATED_CAPTAINS_UPDATE));
    // The trigger leads back here through updateCaptains, which keeps the rotation going.
    _clock->addTrigger(on<&VesselsModel::updateCaptains>(this), static_cast<double>(nextRotationTime() - now));
}

// Each seed is made from the one before it, together with the player's id, the rotation time and
// the level, so the level has to be stored first. The draw is given just the definitions and that
// seed.
void VesselsModel::drawRotation() {
    const PlayerModel& player = context().playerModel();
    _cptRotPlayerLevel = player.level();
    _cptSeed = CaptainRotation::nextSeed(_cptSeed, player.pid(), _cptRotTime, _cptRotPlayerLevel);
    _cptSoldOutRotatedDefIds.clear();
    _cptNewDefIds.clear();
    for (const auto& captain : CaptainRotation::draw(context().definitions(), _cptSeed))
        _cptNewDefIds.push_back(captain->defId());
}

void VesselsModel::updateCaptains() {
    // Remembered beforehand, because a rotation that is due overwrites it. The event offer is
    // renewed only when the level has changed.
    const std::int32_t level = _cptRotPlayerLevel;
    updateRotatedCaptains();
    if (_cptRotPlayerLevel != level) updateEventCaptains();
}

// Starts from nothing each time. With no active event or no visible captain the offer stays empty
// and no event is sent.
void VesselsModel::updateEventCaptains() {
    _captainEvent = nullptr;
    _eventCaptains.clear();
    _cptSoldOutEventDefIds.clear();
    const EventsModel& events = context().eventsModel();
    const std::vector<std::string> activeIds = events.getActiveEventsDefId();
    if (activeIds.empty()) return;

    // An event captain without a gem price counts as sold out while the player owns one; those
    // priced in gems are not marked here.
    for (const auto& captain : _myCaptains)
        if (captain->eventId() != 0 && captain->definition().gemPrice() == 0)
            _cptSoldOutEventDefIds.push_back(captain->defId());
    for (const auto& captain : context().definitions().listOf<CaptainDefinition>(ObjectType::CAPTAIN))
        if (captain->isOfEvent() && captain->visibleInShop(activeIds)) _eventCaptains.push_back(captain);
    if (_eventCaptains.empty()) return;

    // Read before sorting, so the event is that of the first captain in definition order, not of
    // the rarest.
    _captainEvent = events.getEvent(_eventCaptains.front()->eventId());
    sortRarestFirst(_eventCaptains);
    dispatchEvent(VesselsModelEvent(VesselsModelEvent::EVENT_CAPTAINS_UPDATE));
}

// A mark on a rotated captain lasts until the next draw, one on an event captain until
// updateEventCaptains runs again.
void VesselsModel::markSoldOut(const CaptainDefinition& captain) {
    (captain.isOfEvent() ? _cptSoldOutEventDefIds : _cptSoldOutRotatedDefIds).push_back(captain.defId());
}

void VesselsModel::tell(std::string_view type, Ref<CaptainModel> captain, Ref<ShipModel> ship) {
    VesselsModelEvent event(type);
    event.captains = {std::move(captain)};
    if (ship) event.ships = {std::move(ship)};
    dispatchEvent(event);
}

}  // namespace brinvale
