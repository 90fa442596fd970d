/*
 * Pays out the museum's coins and moves ships from the fleet into the museum. Both commands change
 * the client's models first and send their task last, so a task must not depend on anything that
 * those changes have overwritten.
 */
#include "client/command/city/MuseumCommands.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

namespace {

struct StoreShipInMuseumTask : Task {
    explicit StoreShipInMuseumTask(const ShipModel& ship) : Task("store_ship_museum") {
        set("inst_id", ship.objectId());
    }
};

}  // namespace

ClaimMuseumProductionCommand::ClaimMuseumProductionCommand(bool startNextCycle)
    : BaseCommand("ClaimMuseumProductionCommand") {
    MuseumModel& museum = context().museumModel();
    // Kept from before startCycles(), as both the payment and the confirmation depend on it. With
    // no turns passed no coins are booked, yet the task still goes out with 0.
    const std::int32_t turns = museum.passedTurns();
    log.info("Confirming {0} cycles in museum, start next: {1}", {turns, startNextCycle});
    if (turns > 0) context().materialModel().addMaterialPlayer(Material::COIN, museum.productionAmount());
    if (startNextCycle) museum.startCycles();
    addTask(ConfirmMuseumTask(turns));
}

StoreShipInMuseumCommand::StoreShipInMuseumCommand(ShipModel& ship) : BaseCommand("StoreShipInMuseumCommand") {
    log.info("Store ship: {0}, defId: {1}", {ship.objectId(), ship.defId()});
    // Keeps the ship alive once the fleet has let go of it: its notification, its experience and
    // the id in the task are all read after removeShip().
    const Ref<ShipModel> held = refOf(&ship);
    context().vesselsModel().removeShip(ship.objectId());
    if (context().notificationModel().hasNotification(ship)) context().notificationModel().removeNotification(ship);
    context().museumModel().addShip(held);
    context().playerModel().updateXp(ship.definition().museumXp());
    addTask(StoreShipInMuseumTask(ship));
}

}  // namespace brinvale
