/*
 * Restores the player's boats from the server's reply, gives each a dock and gathers what they
 * catch until it is claimed. initBoatDocks has to run before initBoats, since a boat that finds no
 * free dock is left out. From then on a boat's arrival at its docking spot drives
 * onBoatAtDockingSpot, which puts one turn's catch into that boat's crate and passes the news on.
 * Boats and crates are kept in two maps that share the boat's object id as key.
 */
#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/model/GameValue.h"
#include "client/model/Reply.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

VesselsModelEvent aboutBoat(std::string_view type, Ref<BoatModel> boat) {
    VesselsModelEvent event(type);
    event.boats = {std::move(boat)};
    return event;
}

VesselsModelEvent aboutCatch(std::string_view type, Ref<BoatCargoModel> crate) {
    VesselsModelEvent event(type);
    event.boatCargo = {std::move(crate)};
    return event;
}

}  // namespace

// Definitions without a path give no dock. The order of the definitions is kept, and boats fill
// the docks in that order.
void VesselsModel::initBoatDocks() {
    _boatDocks.clear();
    for (const auto& berth : context().definitions().listOf<BoatPathDefinition>(ObjectType::BOAT_PATH))
        if (berth->path()) _boatDocks.push_back(make<BoatDock>(*berth));
}

void VesselsModel::initBoats(const XmlNode& reply) {
    // Where addBoat goes on counting when a record brings no id of its own.
    _boatId = reply::count(reply, "ai_boat");
    _boats.clear();
    _boatCargo.clear();
    for (const XmlNode item : reply.child("boat").children("item")) {
        // Takes the first dock without a boat. The dock is not read from the reply, so the order
        // of the items decides who lies where.
        const auto dock = std::ranges::find(_boatDocks, nullptr, &BoatDock::boat);
        if (dock == _boatDocks.end()) {
            log.warn("Boat id {0} is left out: no berth is free", {item.textOf("inst_id")});
            continue;
        }
        log.debug("initBoats:Added boat defId {0}", {item.textOf("def_id")});
        addBoat(item.textOf("def_id"), **dock, context().gameValue().boatLevel(),
                {.level = reply::count(item, "level"),
                 .cargoCountTaken = reply::count(item, "turn"),
                 .productionStart = reply::time(item, "prod_start"),
                 .objectId = reply::text(item, "inst_id"),
                 .dispatchAdded = false});
    }
}

std::vector<Ref<BoatDock>> VesselsModel::getFreeBoatDocks() const {
    std::vector<Ref<BoatDock>> docks = _boatDocks;
    std::erase_if(docks, [](const auto& dock) { return dock->boat(); });
    return docks;
}

// Registers the boat and settles the turns that passed since its production start. A level of 0 in
// the record falls back to boatLevel, and an empty object id to the next number of _boatId.
void VesselsModel::addBoat(std::string_view defId, BoatDock& dock, std::int32_t boatLevel, const BoatRecord& record) {
    const auto definition = context().definitions().getDefinition<BoatDefinition>(ObjectType::BOAT, defId);
    if (!definition) {
        log.warnVerbose("addBoat: Boat definition defId{0} doesn't exist!", {defId}, {"VesselsModel.addBoat"});
        return;
    }
    const auto boat = make<BoatModel>(definition, record.level > 0 ? record.level : boatLevel, refOf(&dock),
                                      record.objectId.empty() ? toText(_boatId++) : record.objectId);
    boat->addEventListener(BoatModelEvent::AT_DOCKING_SPOT, on<&VesselsModel::onBoatAtDockingSpot>(this));
    _boats.set(boat->objectId(), boat);
    dock.setBoat(boat);

    // A start in the future is pulled back to now, so the elapsed time is never negative. With a
    // turn time of 600 and 5 turns, a start 1500 seconds ago gives 2 turns done; 6000 seconds ago
    // would give 10, capped to 5. The cap is applied in 64 bits, before the value is narrowed.
    const std::int64_t now = _clock->timestamp(), start = std::min(record.productionStart, now);
    const auto turnsDone =
        static_cast<std::int32_t>(std::min<std::int64_t>((now - start) / boat->turnTime(), boat->turnsCount()));
    // Turns whose catch was already taken are not paid again: 2 done and 1 taken add one. A start
    // of 0 means no production, though turnsDone is then large.
    if (start > 0 && turnsDone > record.cargoCountTaken) addBoatCargo(*boat, turnsDone - record.cargoCountTaken);
    if (start > 0 && turnsDone < boat->turnsCount()) {
        boat->setForSail(now, start);
    } else {
        // A boat with no turns left to sail catches up with the fleet's level here; one still at
        // sea keeps its own.
        if (boat->isBelow(boatLevel)) boat->setLevel(boatLevel);
        boat->setAtDocks();
    }
    // Sent last, so listeners find the boat registered, on its dock and with its catch.
    if (record.dispatchAdded) dispatchEvent(aboutBoat(VesselsModelEvent::BOAT_ADDED, boat));
}

std::vector<Ref<BoatModel>> VesselsModel::getBoats() const {
    std::vector<Ref<BoatModel>> boats;
    for (const auto& [id, boat] : _boats) boats.push_back(boat);
    return boats;
}

Ref<BoatModel> VesselsModel::getBoat(std::string_view objectId) const {
    const Ref<BoatModel>* boat = _boats.find(objectId);
    return boat ? *boat : nullptr;
}

void VesselsModel::setBoatForSail(std::string_view objectId, std::int64_t timenow, std::int64_t startTime,
                                  bool dispatchStarted) {
    const auto boat = getBoat(objectId);
    if (!boat) return;
    boat->setForSail(timenow, startTime);
    if (dispatchStarted) dispatchEvent(BoatModelEvent(BoatModelEvent::STARTED_FISHING));
}

// Boats that are not idle are passed over and keep the level they have.
void VesselsModel::setBoatLevel(std::int32_t boatLevel) {
    for (const auto& boat : getBoats())
        if (boat->isIdle()) setBoatLevelForObjectId(boatLevel, boat->objectId());
}

// Levels only rise here: an unknown boat, or one already at the level, gives false and its turns
// are left alone.
bool VesselsModel::setBoatLevelForObjectId(std::int32_t boatLevel, std::string_view objectId) {
    const auto boat = getBoat(objectId);
    if (!boat || !boat->isBelow(boatLevel)) return false;
    boat->setLevel(boatLevel);
    boat->resetTurns();
    return true;
}

// The cast holds only while this handler is attached to boats alone. The catch is stored before
// the event, so listeners can already find the crate.
void VesselsModel::onBoatAtDockingSpot(const Event& event) {
    const Ref<BoatModel> boat = refOf(static_cast<BoatModel*>(event.target));
    addBoatCargo(*boat, 1);
    dispatchEvent(aboutBoat(VesselsModelEvent::BOAT_FINISHED_TURN, boat));
}

// A boat has at most one crate, and later turns add to it until it is claimed. BOAT_CARGO_ADDED is
// sent for a new crate only, before this catch goes in.
void VesselsModel::addBoatCargo(BoatModel& boat, std::int32_t count) {
    auto crate = getBoatCargoByObjectId(boat.objectId());
    if (!crate) {
        crate = make<BoatCargoModel>(refOf(&boat));
        _boatCargo.set(boat.objectId(), crate);
        dispatchEvent(aboutCatch(VesselsModelEvent::BOAT_CARGO_ADDED, crate));
    }
    crate->addCargo(boat.outputId(), boat.outputAmount(), count);
}

std::vector<Ref<BoatCargoModel>> VesselsModel::getBoatCargo() const {
    std::vector<Ref<BoatCargoModel>> crates;
    for (const auto& [id, crate] : _boatCargo) crates.push_back(crate);
    return crates;
}

Ref<BoatCargoModel> VesselsModel::getBoatCargoByObjectId(std::string_view boatObjectId) const {
    const Ref<BoatCargoModel>* crate = _boatCargo.find(boatObjectId);
    return crate ? *crate : nullptr;
}

// The crate leaves the map before the event, so a second claim gets null and the next turn starts
// a new crate.
Ref<BoatCargoModel> VesselsModel::claimBoatCargo(std::string_view boatObjectId) {
    const auto crate = getBoatCargoByObjectId(boatObjectId);
    if (!crate) return nullptr;
    _boatCargo.erase(boatObjectId);
    dispatchEvent(aboutCatch(VesselsModelEvent::BOAT_CARGO_CLAIMED, crate));
    return crate;
}

}  // namespace brinvale
