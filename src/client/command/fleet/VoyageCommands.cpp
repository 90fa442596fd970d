/*
 * Handles a voyage after departure: calling it off, shortening it, delivering at the halfway point
 * and taking home the cargo of wrecks and treasures. The commands read what the voyage holds from
 * the ship or its cargo, change the stock, sailors and places to match, and tell the server. Steps
 * that end or advance the voyage in the fleet model come after the reads that depend on it.
 */
#include "client/command/fleet/VoyageCommands.h"

#include "client/command/Grants.h"
#include "client/command/fleet/ReturnTasks.h"
#include "client/command/fleet/ShipTask.h"
#include "client/config/GameContext.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/rules/VoyageRules.h"
#include "client/game/rules/map/VoyageActions.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/Destinations.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"

namespace brinvale {

namespace {

/// The material that the ship took from the stock, if any.
std::optional<MaterialAmount> goodsAboard(const ShipModel& ship) {
    const auto traded = static_cast<double>(ship.tradeAmount());
    // Trades come first because they keep their goods in tradeAmount; other deliveries use
    // capacityUsed. The caller must have checked that the ship has a location, as it is
    // dereferenced below.
    if (ship.dealerTradeDef()) return MaterialAmount{ship.dealerTradeDef()->inputId, traded};
    if (ship.mkpOutputDef()) return MaterialAmount{ship.mkpOutputDef()->inputId, traded};
    const MapLocationModel& place = *ship.mapLocation();
    if (place.errandKind() != Errand::DELIVER) return std::nullopt;
    return MaterialAmount{place.materialId(), static_cast<double>(ship.capacityUsed())};
}

}  // namespace

CancelShipCommand::CancelShipCommand(ShipModel& ship) : BaseCommand("CancelShipCommand") {
    MapLocationModel* place = ship.mapLocation();
    // Once the ship has delivered, the goods are no longer aboard and can't be given back, so
    // nothing is sent or changed.
    if (!place || ship.hasDelivered()) return;
    addTask(ShipTask("cancel_ship", ship.objectId()));

    // Takes back what send() announced at departure: 40 on the way becomes -40 here.
    place->addProgressOnTheWay(-progressOf(ship.voyage()));
    if (const auto goods = goodsAboard(ship)) context().materialModel().addMaterialPlayer(goods->defId, goods->amount);
    const CaptainBonus bonus = ship.captain() ? ship.captain()->bonus() : CaptainBonus();
    // On a crew errand the sailors are the load, so 12 aboard means 12 come back. For the others
    // the number is worked out from the place's demand and the captain's bonus.
    context().sailorsModel().addSailors(
        place->errandKind() == Errand::CREW ? ship.sailorsUsed() : VoyageRules::sailorsCost(place->sailors(), bonus));
    // Comes last because the refunds above still read the voyage, the place and the captain from
    // the ship.
    context().vesselsModel().cancelShip(ship.objectId());
}

SpeedupShipCommand::SpeedupShipCommand(ShipModel& ship, std::int32_t gemsAmount) : BaseCommand("SpeedupShipCommand") {
    if (!ship.mapLocation()) return;  // it has moored while the player was asked about the gems
    // Speeding up skips the halfway point, so a delivery still due there is made now, before the
    // fleet model moves the ship on.
    if (!ship.halfwayPassed() && VoyageRules::deliversHalfway(ship.mapLocationType())) deliver(ship);
    context().materialModel().substractGems(context().playerModel().getGemsPriceByCheckIsFree(gemsAmount));
    context().vesselsModel().speedupShip(ship.objectId());
    addTask(ShipTask("speedup_ship", ship.objectId()));
}

// The action name depends on the kind of place, so the ship must still have its destination when
// this is created.
HalfwayCommand::HalfwayCommand(const ShipModel& ship) : BaseCommand("HalfwayCommand") {
    addTask(ShipTask(VoyageActions::to(ship.mapLocationType()).halfway, ship.objectId()));
    deliver(ship);
}

// The wreck disappears from the map with its cargo; unloadTreasure() leaves the map as it is.
void UnloadWreckAndTreasureCommand::unloadWreck(ShipCargoModel& cargo, bool isRewarded, double rewardMultiplier) const {
    context().mapModel().removeLocation(cargo.mapLocation()->objectId(), ObjectType::SHIPWRECK);
    unload(cargo, isRewarded, rewardMultiplier);
}

void UnloadWreckAndTreasureCommand::unloadTreasure(ShipCargoModel& cargo, bool isRewarded,
                                                   double rewardMultiplier) const {
    unload(cargo, isRewarded, rewardMultiplier);
}

void UnloadWreckAndTreasureCommand::unload(ShipCargoModel& cargo, bool isRewarded, double rewardMultiplier) const {
    const ShipModel* ship = cargo.ship();
    if (!ship || ship->cargo() != &cargo) return;  // a chest opens once
    VesselsModel& fleet = context().vesselsModel();
    if (cargo.chargeCaptain() && ship->captain()) fleet.chargeCaptain(ship->objectId(), ship->captain()->objectId());

    // The cast is to a reference, so a location of any other kind throws std::bad_cast instead of
    // giving null.
    const auto& place = dynamic_cast<const WreckAndTreasureModel&>(*cargo.mapLocation());
    // Built before claimShipCargo(), since it reads load, crew and captain from the ship. The
    // video mark has to be set before the task is handed on.
    UnloadShipTask task(*ship, cargo.playerLevel(), place);
    if (isRewarded) task.setReward();
    addTask(task);
    fleet.claimShipCargo(ship->objectId());

    // Without the video the multiplier passed in is ignored: a reward of 10 with a multiplier of 2
    // gives 20 when rewarded and 10 when not.
    const double multiplier = isRewarded ? rewardMultiplier : 1;
    for (const auto& reward : place.rewards())
        Grants{.xp = true, .sailors = true}.give(reward->objectType(), reward->defId(), reward->amount() * multiplier);
}

}  // namespace brinvale
