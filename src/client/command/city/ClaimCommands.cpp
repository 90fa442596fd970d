/*
 * Takes in what ships, boats and barrels have brought. For ships and boats it settles the models
 * and leaves the goods for the caller to book, while a barrel's content is booked and shown right
 * here. The order of calls matters, because claiming or resetting changes what the checks and
 * tasks read.
 */
#include "client/command/city/ClaimCommands.h"

#include "base/Log.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/fleet/ReturnTasks.h"
#include "client/config/GameContext.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"

namespace brinvale {

namespace {

struct StartBoatProductionTask : Task {
    explicit StartBoatProductionTask(const BoatModel& boat) : Task("start_boat_prod") {
        set("inst_id", boat.objectId());
    }
};

struct FinishBoatProductionTask : Task {
    FinishBoatProductionTask(const BoatModel& boat, std::int32_t turns) : Task("finish_boat_prod") {
        set("inst_id", boat.objectId()).set("turns", turns);
    }
};

// The player level is the one stored with the content, not one asked for anew when the task is
// made.
struct ConfirmBarrelTask : Task {
    ConfirmBarrelTask(const BarrelModel& barrel, const BarrelMaterial& content) : Task("confirm_barrel") {
        set("def_id", barrel.definition().defId());
        set("material_id", content.definition.defId).set("type", content.definition.type.toString());
        set("amount", content.amount).set("player_level", content.playerLevel);
    }
};

// It only logs, and the unloading goes on regardless. For a ship sent at 1000 with a travel time
// of 300, a claim at 1299 is logged and one at 1300 is not.
void warnOfEarlyUnload(const ShipModel& ship, const MapLocationModel& place) {
    const std::int64_t now = context().synchronizedTime().timestamp();
    if (now >= ship.sentTimestamp() + place.getTravelTime(ship.mapLocationLevel())) return;
    log.warn("Unload time discrepancy, timestamp: {0} sentTimestamp: {1} ship_id: {2} location_id: {3}",
             {now, ship.sentTimestamp(), ship.objectId(), place.uniqueId()});
}

}  // namespace

ClaimShipCargoCommand::ClaimShipCargoCommand(const ShipCargoModel* cargo) : BaseCommand("ClaimShipCargoCommand") {
    if (!cargo) return;
    const ShipModel* const ship = cargo->ship();
    const MapLocationModel* const place = cargo->mapLocation();
    // Without a ship or a place the crate stays unclaimed and no task is sent. If both are
    // missing, the log names only the ship.
    if (!ship || !place) {
        log.warn(ship ? "Location model missing!" : "Ship model missing!");
        return;
    }
    VesselsModel& vessels = context().vesselsModel();
    if (cargo->chargeCaptain() && ship->captain()) vessels.chargeCaptain(ship->objectId(), ship->captain()->objectId());

    // Of a chest the server hears when it is opened.
    if (place->errandKind() != Errand::SALVAGE) {
        // A crate without goods skips the check of the time, but its unloading is still reported.
        if (cargo->outputType() != ObjectType::NULL_TYPE) warnOfEarlyUnload(*ship, *place);
        addTask(UnloadShipTask(*ship, cargo->playerLevel(), *place));
    }
    // After the task, which tells the hold with which the ship has sailed.
    vessels.claimShipCargo(ship->objectId());
}

ClaimBoatCargoCommand::ClaimBoatCargoCommand(const BoatCargoModel& cargo) : BaseCommand("ClaimBoatCargoCommand") {
    BoatModel& boat = cargo.boat();
    context().vesselsModel().claimBoatCargo(boat.objectId());
    boat.resetCargo(context().synchronizedTime().timestamp());
    // Has to come before resetTurns(), while the boat still has its own count. A surplus is only
    // logged: with 5 turns in the cargo against 3 on the boat, 5 are sent.
    if (cargo.turns() > boat.turnsCount())
        log.warnVerbose("Sending too many turns.", {}, {"ClaimBoatCargoCommand"});
    else
        log.info("Sending turns: {0}", {cargo.turns()});
    boat.resetTurns();
    addTask(FinishBoatProductionTask(boat, cargo.turns()));
}

SendBoatFishingCommand::SendBoatFishingCommand(const BoatModel& boat) : BaseCommand("SendBoatFishingCommand") {
    log.info("Sending boat fishing: {0}", {boat.objectId()});
    const std::int64_t now = context().synchronizedTime().timestamp();
    context().vesselsModel().setBoatForSail(boat.objectId(), now, now, true);
    addTask(StartBoatProductionTask(boat));
}

ClickBarrelCommand::ClickBarrelCommand(BarrelModel& barrel) : BaseCommand("ClickBarrelCommand") {
    // Asked for once and kept, so that the server, the stock and the display all get the same
    // content.
    const std::optional<BarrelMaterial> content = context().barrels().getNextBarrellMaterial();
    if (content) addTask(ConfirmBarrelTask(barrel, *content));
    // Done even when there is no content, so an empty barrel counts as clicked too, though nothing
    // is sent or booked for it.
    barrel.setClicked();
    if (!content) return;
    const OneResourceChangeData gain{content->definition.type, content->definition.defId, content->amount};
    ResourcesAndXpChangeCommand{gain};
    if (ICityView* city = context().cityView()) city->showResourceAndXpChange(barrel, gain);
}

}  // namespace brinvale
