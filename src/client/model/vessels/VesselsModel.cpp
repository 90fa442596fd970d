// The fleet's ships and their cargo. Its boats are in VesselsModelBoats.cpp, its captains in VesselsModelCaptains.cpp.

#include "client/model/vessels/VesselsModel.h"

#include <algorithm>
#include <limits>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/Reply.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/Destinations.h"
#include "client/model/vessels/ShipDock.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

namespace {

// Casts without a check, so it fits just the handlers that listenTo registers on ships, where the
// event's target is the ship itself.
ShipModel& shipThatTells(const Event& event) { return *static_cast<ShipModel*>(event.target); }

}  // namespace

void VesselsModel::init() { _clock = refOf(&context().synchronizedTime()); }

void VesselsModel::onDispose() {
    // The clock would otherwise keep a callback into a model that has been disposed of.
    _clock->removeTrigger(on<&VesselsModel::updateCaptains>(this));
    for (const auto& [id, boat] : _boats) boat->dispose();
    for (const auto& ship : _ships) ship->dispose();
    ContextEventDispatcher::onDispose();
}

void VesselsModel::initShipDocks() {
    _shipDocks.clear();
    // A path definition without a path gives no berth. This has to run before initShips, because
    // resume hands out berths from this list.
    for (const auto& berth : context().definitions().listOf<ShipPathDefinition>(ObjectType::SHIP_PATH))
        if (berth->path()) _shipDocks.push_back(make<ShipDock>(*berth));
}

void VesselsModel::initShips(const XmlNode& reply) {
    // The next free id as the server counts it; addShip takes it and counts on whenever a record
    // comes without an id.
    _shipId = reply::count(reply, "ai_ship");
    _ships.clear();
    _shipCargo.clear();
    _cargoOnTheWayStruct.clear();
    // The captains must be loaded by now: a ship whose captain_id isn't found here simply stays
    // without one.
    OrderedMap<std::string, Ref<CaptainModel>> captains;
    for (const auto& captain : _myCaptains) captains.set(captain->objectId(), captain);

    for (const XmlNode item : reply.child("ship").children("item")) {
        log.debug("initShips:Added ship objectId {0}", {item.textOf("inst_id")});
        // Added silently and not activated, since the ship's own timestamps, set below, decide in
        // resume whether and where it lies or sails.
        const auto ship = addShip(item.textOf("def_id"), item.textOf("source_type"),
                                  {.capacityLevel = reply::count(item, "capacity_level"),
                                   .capacityLastLevel = reply::count(item, "next_capacity_level"),
                                   .sailorsLevel = reply::count(item, "sailors_level"),
                                   .sailorsLastLevel = reply::count(item, "next_sailors_level"),
                                   .objectId = reply::text(item, "inst_id"),
                                   .dispatchAdded = false,
                                   .activate = false});
        if (!ship) continue;
        ship->setActivatedTimestamp(reply::time(item, "activated"));
        if (const auto* captain = captains.find(item.textOf("captain_id"))) ship->setCaptain(*captain);
        // A ship that was never sent has no voyage to restore and no cargo to load, so it is
        // complete at this point.
        if (reply::real(item, "sent") <= 0) continue;

        if (auto voyage = restoreVoyage(item)) {
            ship->setMapLocation(std::move(*voyage));
            // Past the halfway point a voyage no longer counts as progress on its way to the
            // place. The map location must be set first, as both calls read it from the ship.
            if (!ship->halfwayPassed()) ship->mapLocation()->addProgressOnTheWay(progressOfVoyage(*ship));
            loadCargo(*ship);
        } else {
            // A ship that is under way but whose voyage can't be restored is dropped from the
            // fleet altogether rather than shown as lying at home.
            removeShip(ship->objectId());
        }
    }

    // Sorted before the ships resume, because they ask for berths in list order and those home
    // first should choose first.
    sortChronologicaly();
    const std::int64_t now = _clock->timestamp();
    _isResuming = true;
    // getShips answers a copy, so a listener that adds, removes or sorts ships meanwhile doesn't
    // disturb this loop.
    for (const auto& ship : getShips()) resume(*ship, now);
    _isResuming = false;
}

/// Puts the ship where it would be had the game been running.
void VesselsModel::resume(ShipModel& ship, std::int64_t now) {
    // Without a voyage the ship is at home or inactive. An activation time of 0 marks one that was
    // never activated, and it gets no berth.
    if (!ship.mapLocation()) {
        applyBoughtLevels(ship);
        if (ship.activatedTimestamp() > 0)
            ShipDock::tryToAssignArrivalDock(ship, _shipDocks, static_cast<double>(now - ship.activatedTimestamp()));
        return;
    }
    // Three phases by elapsed time. With a travel time of 600, departure 20 and arrival 10, a ship
    // sent 595 ago is sailing in and passes -5, that is 5 before its end; one sent 300 ago is at
    // sea and has been for 280; one sent 15 ago still tries to leave from a berth.
    const auto passed = static_cast<double>(now - ship.sentTimestamp());
    const double travelTime = ship.travelTime(), departureTime = ship.definition().departureTime();
    // Comes before the berth or the sea is chosen, so that a voyage already past its middle is
    // marked as such first.
    ship.handleHalfway(passed);
    if (passed >= travelTime - ship.definition().arrivalTime())
        ShipDock::tryToAssignArrivalDock(ship, _shipDocks, passed - travelTime);
    else if (passed >= departureTime || !ShipDock::tryToAssignDepartureDock(ship, _shipDocks, passed))
        ship.setSailOnSea(passed - departureTime);
}

Ref<ShipModel> VesselsModel::addShip(std::string_view defId, std::string_view sourceType, const ShipRecord& record) {
    const auto definition = context().definitions().getDefinition<ShipDefinition>(ObjectType::SHIP, defId);
    if (!definition) {
        log.warnVerbose("addShip: Ship definition defId{0} doesn't exist!", {defId}, {"VesselsModel.addShip"});
        return nullptr;
    }
    // A level of 0 means that none was given, and the definition's start level stands in. It
    // applies to the levels in effect and to the bought ones alike.
    const auto level = [&](std::int32_t given) { return given != 0 ? given : definition->startLevel(); };
    const auto ship = make<ShipModel>(definition, record.objectId.empty() ? toText(_shipId++) : record.objectId,
                                      level(record.capacityLevel), level(record.sailorsLevel), sourceType);
    ship->setUpgradeLevel(level(record.capacityLastLevel), ShipLevelDefinition::CAPACITY);
    ship->setUpgradeLevel(level(record.sailorsLastLevel), ShipLevelDefinition::SAILORS);
    // Listening starts before the ship is announced or activated, so no change of its state goes
    // unheard.
    listenTo(*ship, true);
    _ships.push_back(ship);

    // Decided before the event goes out, because the event has to say whether the ship will be
    // activated, while the activation itself follows it.
    const bool activates = record.activate && hasSlotsFor(*ship);
    if (record.dispatchAdded) {
        VesselsModelEvent event(VesselsModelEvent::SHIP_ADDED);
        event.ships = {ship};
        event.shipWasActivated = activates;
        dispatchEvent(event);
    }
    if (activates) activateShip(ship->objectId());
    return ship;
}

void VesselsModel::removeShip(std::string_view objectId) {
    // Searches from the back, so that with a duplicate id the ship added last goes. That is what
    // initShips needs when it drops the ship it has just added.
    const auto found = std::ranges::find(_ships.rbegin(), _ships.rend(), objectId, &ShipModel::objectId);
    if (found == _ships.rend()) return;
    // Holds its own reference, since the list may have held the last one and the ship is still
    // needed for the event.
    const Ref<ShipModel> ship = *found;
    // The base of a reverse iterator points one past its element, hence the step back.
    _ships.erase(std::prev(found.base()));
    listenTo(*ship, false);
    tell(VesselsModelEvent::SHIP_REMOVED, *ship);
}

// Adding and removing share one list of handlers, so a new ship event entered here is also taken
// off again when the ship leaves.
void VesselsModel::listenTo(ShipModel& ship, bool listens) {
    const auto hear = [&](std::string_view type, const Listener& listener) {
        listens ? ship.addEventListener(type, listener) : ship.removeEventListener(type, listener);
    };
    hear(ShipModelEvent::STATE_CHANGED, on<&VesselsModel::onShipStateChanged>(this));
    hear(ShipModelEvent::HALFWAY_PASSED, on<&VesselsModel::onShipHalfwayPassed>(this));
    hear(ShipModelEvent::SAILING_ON_SEA_FINISHED, on<&VesselsModel::onSailingOnSeaFinished>(this));
    hear(ShipModelEvent::SAILING_TO_DOCKS_FINISHED, on<&VesselsModel::onSailingToDocksFinished>(this));
}

Ref<ShipModel> VesselsModel::getShip(std::string_view objectId) const {
    const auto found = std::ranges::find(_ships, objectId, &ShipModel::objectId);
    return found == _ships.end() ? nullptr : *found;
}

// With several ships of one definition, the first in list order is answered, which after a sort is
// the one home first.
Ref<ShipModel> VesselsModel::getShipByDefId(std::string_view defId) const {
    const auto found = std::ranges::find(_ships, defId, &ShipModel::defId);
    return found == _ships.end() ? nullptr : *found;
}

std::vector<Ref<ShipModel>> VesselsModel::getShips(bool onlyActive, std::int32_t slotUsage) const {
    std::vector<Ref<ShipModel>> ships;
    for (const auto& ship : _ships)
        if ((!onlyActive || ship->isActive()) && (slotUsage == 0 || ship->slotUsage() == slotUsage))
            ships.push_back(ship);
    return ships;
}

std::int32_t VesselsModel::getInActiveShipsCount() const {
    return static_cast<std::int32_t>(std::ranges::count(_ships, false, &ShipModel::isActive));
}

std::int32_t VesselsModel::getSlotUsage(bool onlyActive) const {
    double slots = 0;
    for (const auto& ship : _ships)
        if (!onlyActive || ship->isActive()) slots += ship->slotUsage();
    return toInt32(slots);
}

std::int32_t VesselsModel::getShipDefIdCount(std::string_view defId,
                                             const std::optional<std::vector<std::string>>& sourceTypes) const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(_ships, [&](const auto& ship) { return ship->isOf(defId, sourceTypes); }));
}

VesselsModel::ShipsData VesselsModel::getShipsData() const {
    const auto count = [&](ShipModel::State state) {
        return static_cast<std::int32_t>(std::ranges::count(_ships, state, &ShipModel::state));
    };
    // Filled by position: pendingCount first, then arrivingCount.
    return {count(ShipModel::PENDING), count(ShipModel::TO_DOCKS)};
}

// The strict comparison keeps the earlier ship on a tie. Null when no active ship has this size.
Ref<ShipModel> VesselsModel::getWeakestActiveShip(std::int32_t slotUsage) const {
    Ref<ShipModel> weakest;
    for (const auto& ship : _ships)
        if (ship->isActive() && ship->slotUsage() == slotUsage && (!weakest || ship->capacity() < weakest->capacity()))
            weakest = ship;
    return weakest;
}

Ref<ShipModel> VesselsModel::getStrongestInactiveShip(std::int32_t slotUsage) const {
    Ref<ShipModel> strongest;
    for (const auto& ship : _ships)
        if (!ship->isActive() && ship->slotUsage() == slotUsage &&
            (!strongest || ship->capacity() > strongest->capacity()))
            strongest = ship;
    return strongest;
}

// Counts the slots of active ships. With 5 slots and 3 in use, a ship of 2 still fits, as 5 >= 3 +
// 2, and one of 3 doesn't. The sum is made in 64 bits so that it can't overflow.
bool VesselsModel::hasSlotsFor(const ShipModel& ship) const {
    return context().gameValue().shipSlots() >= std::int64_t{getSlotUsage()} + ship.slotUsage();
}

void VesselsModel::activateShip(std::string_view objectId) {
    const auto ship = getShip(objectId);
    if (!ship || ship->isActive() || !hasSlotsFor(*ship)) return;
    // Set before the sort, which uses it as its second key, and it is what resume later reads to
    // tell that the ship was activated.
    ship->setActivatedTimestamp(_clock->timestamp());
    constexpr double LONG_AGO = std::numeric_limits<std::int32_t>::max();  // it doesn't sail in, it is just there
    ShipDock::tryToAssignArrivalDock(*ship, _shipDocks, LONG_AGO);
    sortChronologicaly();
    tell(VesselsModelEvent::SHIP_ACTIVATED, *ship);
}

void VesselsModel::deactivateShip(std::string_view objectId, bool immediatelly) {
    const auto ship = getShip(objectId);
    if (!ship) return;
    // An inactive ship can't stay chosen for sending, so the choice is cleared and its listeners
    // told before the ship leaves.
    if (_sendShipData && _sendShipData->ship == ship) setSendShipData();
    ship->setSailToDepot(immediatelly);
}

void VesselsModel::upgradeShipToLevel(std::string_view objectId, std::int32_t level, ShipLevelDefinition::Type type) {
    const auto ship = getShip(objectId);
    if (!ship) return;
    // Records the bought level in any case. If cargo keeps it from taking effect now,
    // claimShipCargo or cancelShip applies it later.
    ship->setUpgradeLevel(level, type, true);
    applyBoughtLevels(*ship);
}

void VesselsModel::applyBoughtLevels(ShipModel& ship) {
    // A ship's capacity and sailors mustn't change while it has cargo, so bought levels wait until
    // the cargo is gone. It can be called at any time, as it does nothing when no level is
    // outstanding.
    if (ship.cargo() || ship.level() >= ship.upgradeLevel()) return;
    ship.setLevel(ship.capacityUpgradeLevel(), ShipLevelDefinition::CAPACITY);
    ship.setLevel(ship.sailorsUpgradeLevel(), ShipLevelDefinition::SAILORS, true);
    tell(VesselsModelEvent::SHIP_LEVEL_CHANGED, ship);
}

void VesselsModel::setFocusOnShip(std::string_view objectId) {
    VesselsModelEvent event(VesselsModelEvent::SHIP_FOCUSED);
    bool hasChanged = false;
    for (const auto& ship : _ships) {
        // Idle ships are passed over: they neither gain nor lose the focus here.
        if (ship->state() == ShipModel::IDLE) continue;
        const bool isIt = ship->objectId() == objectId;
        // Notes a change on any ship. Moving the focus from one ship to another changes two but
        // sends one event, which names the new one; repeating the same id sends none. When the
        // focus is just taken away, the event has no ship.
        hasChanged |= isIt != ship->isFocusedIn();
        ship->setFocusType(isIt ? ShipModel::FOCUS : ShipModel::NONE_FOCUS);
        if (isIt) event.ships.push_back(ship);
    }
    if (hasChanged) dispatchEvent(event);
}

// Null clears the choice. The event goes out even if the choice is the same as before.
void VesselsModel::setSendShipData(ShipModel* ship, bool fromCity) {
    _sendShipData = ship ? std::optional(SendShipData{refOf(ship), fromCity}) : std::nullopt;
    dispatchEvent(VesselsModelEvent(VesselsModelEvent::SEND_SHIP_CHANGED));
}

// Cargo is loaded on departure and stays until it is claimed, so this refuses ships still under
// way as well as those with an unclaimed crate.
bool VesselsModel::maySend(const ShipModel& ship) {
    if (ship.cargo()) log.warn("Ship id {0} isn't sent: it has the cargo of a voyage already", {ship.objectId()});
    return !ship.cargo();
}

void VesselsModel::sendShipToMapLocation(std::string_view objectId, Voyage voyage) {
    const auto ship = getShip(objectId);
    if (!ship || !maySend(*ship)) return;
    // Copied out first, since the voyage is moved into the ship on the next line and the event at
    // the end still needs the place.
    const Ref<MapLocationModel> destination = voyage.destination;
    ship->setMapLocation(std::move(voyage));
    playFx(FxKey::SHIP_DEPARTURE);
    ship->handleHalfway();
    loadCargo(*ship);
    // A ship at a berth, or on its way into one, has to sail out of it; a pending one has no berth
    // to leave and goes straight to sea. In other states the voyage is set but the ship doesn't
    // set sail here.
    if (ship->state() == ShipModel::AT_DOCKS || ship->state() == ShipModel::TO_DOCKS)
        ship->setSailFromDocks();
    else if (ship->state() == ShipModel::PENDING)
        ship->setSailOnSea();
    // The voyage gives the ship a new arrival time, which is the first sort key.
    sortChronologicaly();
    tell(VesselsModelEvent::SHIP_SENT_TO_LOCATION, *ship, destination);
}

void VesselsModel::cancelShip(std::string_view objectId) {
    const auto ship = getShip(objectId);
    if (!ship || !ship->mapLocation()) return;
    freeBerth(*ship);
    // Kept for the event, which goes out after the voyage has been cancelled.
    const Ref<MapLocationModel> destination = refOf(ship->mapLocation());
    // Takes back what loadCargo added; otherwise countCommoditiesOnTheWay would go on counting
    // goods that will never come.
    updateCargoOnTheWayStruct(*ship->cargo(), -1);
    ship->cancel();
    applyBoughtLevels(*ship);
    tell(VesselsModelEvent::SHIP_CANCELED, *ship, destination);
    ShipDock::tryToAssignArrivalDock(*ship, _shipDocks);
}

void VesselsModel::speedupShip(std::string_view objectId) {
    const auto ship = getShip(objectId);
    if (!ship || !ship->mapLocation()) return;
    // Given up first, so that the search for a berth below finds this one free as well. The cargo
    // stays counted as on the way, because it still has to be claimed.
    freeBerth(*ship);
    ship->speedup(_clock->timestamp());
    ShipDock::tryToAssignArrivalDock(*ship, _shipDocks);
}

/// Calls nobody in: the ship is about to ask for a berth itself.
void VesselsModel::freeBerth(const ShipModel& ship) {
    ShipDock* dock = ship.dock();
    // A berth has one place for a ship leaving and one for a ship coming in. Each is cleared only
    // if this ship holds it, as another may hold the other.
    if (dock && dock->departingShip() == &ship) dock->setDepartingShip(nullptr);
    if (dock && dock->arrivingShip() == &ship) dock->setArrivingShip(nullptr);
}

void VesselsModel::sortChronologicaly() {
    // Compares arrival time, then activation time: (100, 5), (0, 9), (0, 3) become (0, 3), (0, 9),
    // (100, 5). Being stable, it leaves full ties in their present order.
    std::ranges::stable_sort(
        _ships, {}, [](const auto& ship) { return std::pair(ship->arrivalTime(), ship->activatedTimestamp()); });
}

// Keeps the berths in step with the ship's state, and tells the model's listeners only after that,
// whatever the state.
void VesselsModel::onShipStateChanged(const Event& event) {
    ShipModel& ship = shipThatTells(event);
    ShipDock* dock = ship.dock();
    switch (ship.state()) {
        case ShipModel::AT_DOCKS: {
            const bool isSteamer = ship.definition().propulsion() == PropulsionType::STEAM;
            const auto& sounds = isSteamer ? FxKey::SHIP_STEAM_ARRIVAL : FxKey::SHIP_WIND_ARRIVAL;
            const auto sound = sounds[Utils::randomNumber(0, 1)];
            if (!_isResuming) playFx(sound);  // nobody hears those that have lain there all along
            break;
        }
        case ShipModel::FROM_DOCKS:
            // Takes the leaving place, then falls through to give up the arriving one, so that a
            // waiting ship can come in while this one sails out.
            if (dock) dock->setDepartingShip(&ship);
            [[fallthrough]];
        case ShipModel::TO_DEPOT:
            // A ship that doesn't hold the arriving place mustn't clear it or call others in.
            if (!dock || dock->arrivingShip() != &ship) break;
            dock->setArrivingShip(nullptr);
            ShipDock::checkPendingShips(*dock, _ships);
            break;
        case ShipModel::AT_SEA:
            // The leaving place is held until the ship is really at sea.
            if (dock && dock->departingShip() == &ship) dock->setDepartingShip(nullptr);
            break;
        case ShipModel::PENDING:
            // A ship that waits for a berth loses the focus; the call without an id takes it from
            // all ships that aren't idle.
            if (ship.isFocusedIn()) setFocusOnShip();
            ShipDock::tryToAssignArrivalDock(ship, _shipDocks);
            break;
        case ShipModel::IDLE:
        case ShipModel::TO_DOCKS:
            break;
    }
    tell(VesselsModelEvent::SHIP_STATE_CHANGED, ship);
}

void VesselsModel::onShipHalfwayPassed(const Event& event) {
    ShipModel& ship = shipThatTells(event);
    // A ship without a voyage has no halfway point worth reporting, so the event is swallowed.
    if (ship.mapLocation()) tell(VesselsModelEvent::SHIP_HALFWAY_PASSED, ship);
}

void VesselsModel::onSailingOnSeaFinished(const Event& event) {
    ShipDock::tryToAssignArrivalDock(shipThatTells(event), _shipDocks);
}

void VesselsModel::onSailingToDocksFinished(const Event& event) {
    ShipModel& ship = shipThatTells(event);
    ship.setToDefault();
    const Ref<ShipCargoModel> cargo = refOf(ship.cargo());
    // A ship may also sail in without a voyage behind it, for instance after its activation; then
    // there is no crate to put down.
    if (!cargo) return;
    cargo->updatePosition();
    // The crate now waits at the berth, but the ship keeps its cargo too, and the goods count as
    // on the way until claimShipCargo.
    _shipCargo.set(ship.objectId(), cargo);
    tell(VesselsModelEvent::SHIP_CARGO_ADDED, cargo);
}

// Needs the map location to be set already. Each cargo counted here is taken off once, by
// cancelShip or by claimShipCargo.
void VesselsModel::loadCargo(ShipModel& ship) {
    ship.addCargo(createShipCargo(ship));
    updateCargoOnTheWayStruct(*ship.cargo(), 1);
}

void VesselsModel::updateCargoOnTheWayStruct(const ShipCargoModel& cargo, int sign) {
    const std::int32_t amount = cargo.gain().totalAmount();
    // Loading 200 and 150 of a material and then claiming the 200 leaves 150. Cargo that isn't a
    // material, or has no amount, is left out both ways, so the sums stay even.
    if (cargo.outputType() == ObjectType::MATERIAL && amount > 0)
        _cargoOnTheWayStruct[cargo.outputId()] += sign * amount;
}

// With an id it sums that material alone, commodity or not; without one it sums the commodities
// and leaves out other materials.
double VesselsModel::countCommoditiesOnTheWay(std::string_view materialId) const {
    double total = 0;
    for (const auto& [id, amount] : _cargoOnTheWayStruct)
        if (materialId.empty() ? Material::isCommodity(context().definitions(), id) : id == materialId) total += amount;
    return total;
}

std::vector<Ref<CargoModel>> VesselsModel::getShipCargo() const {
    std::vector<Ref<CargoModel>> crates;
    for (const auto& [id, cargo] : _shipCargo) crates.push_back(cargo);
    return crates;
}

// Null while the cargo is still at sea, even though the ship carries it: just crates put down at a
// berth are found here.
Ref<ShipCargoModel> VesselsModel::getShipCargoByObjectId(std::string_view objectId) const {
    const Ref<ShipCargoModel>* cargo = _shipCargo.find(objectId);
    return cargo ? *cargo : nullptr;
}

Ref<ShipCargoModel> VesselsModel::claimShipCargo(std::string_view shipObjectId, bool instant) {
    const auto ship = getShip(shipObjectId);
    if (!ship) return nullptr;
    // This reference keeps the cargo alive for the event and the caller once the ship has let go
    // of it.
    const Ref<ShipCargoModel> cargo = refOf(ship->cargo());
    if (!cargo) {
        log.warn("Ship id {0} has no cargo to claim", {shipObjectId});
        return nullptr;
    }
    _shipCargo.erase(shipObjectId);
    // Taken off before the cargo is claimed, so that the amount subtracted is read from the gain
    // as it was counted.
    updateCargoOnTheWayStruct(*cargo, -1);
    cargo->claim(instant);
    ship->claimCargo();
    // Has to follow claimCargo, as levels bought during the voyage don't take effect while the
    // ship has cargo.
    applyBoughtLevels(*ship);
    tell(VesselsModelEvent::SHIP_CARGO_CLAIMED, cargo);
    return cargo;
}

// The place is given for events about sending and cancelling; for the others it stays empty.
void VesselsModel::tell(std::string_view type, ShipModel& ship, Ref<MapLocationModel> mapLocation) {
    VesselsModelEvent event(type);
    event.ships = {refOf(&ship)};
    event.mapLocation = std::move(mapLocation);
    dispatchEvent(event);
}

void VesselsModel::tell(std::string_view type, const Ref<ShipCargoModel>& cargo) {
    VesselsModelEvent event(type);
    event.shipCargo = {cargo};
    dispatchEvent(event);
}

}  // namespace brinvale
