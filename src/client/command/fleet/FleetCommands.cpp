/*
 * Buys, upgrades and moves ships, and buys boats and sailors, with each command doing its whole
 * work in its constructor. A command adds a task for the server and applies the same change to the
 * local fleet, stock, sailors and experience, as far as they are concerned. The tasks name what is
 * bought and mostly how it is paid, but not the price, so the amounts taken from the stock are
 * worked out on this side alone.
 */
#include "client/command/fleet/FleetCommands.h"

#include "client/command/Payment.h"
#include "client/command/fleet/ShipTask.h"
#include "client/config/GameContext.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/model/GameValue.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

namespace {

struct BuyShipTask : Task {
    BuyShipTask(std::string_view defId, bool isGemBuy) : Task("purchase") {
        set("type", "ship").set("def_id", defId).set("payment_type", paymentType(isGemBuy));
    }
};

// A type other than CAPACITY or SAILORS is sent as "standard".
struct UpgradeShipTask : ShipTask {
    UpgradeShipTask(std::string_view shipId, bool isGemBuy, ShipLevelDefinition::Type type)
        : ShipTask("upgrade_ship", shipId) {
        set("payment_type", paymentType(isGemBuy));
        set("upgrade_type", type == ShipLevelDefinition::CAPACITY  ? "capacity"
                            : type == ShipLevelDefinition::SAILORS ? "sailors"
                                                                   : "standard");
    }
};

struct BuyBoatTask : Task {
    explicit BuyBoatTask(std::string_view defId) : Task("purchase") {
        set("type", "boat").set("def_id", defId).set("payment_type", paymentType(false));
    }
};

// Serves both sailor commands, so the server gets the same message from either. It holds the
// number of sailors but not the gems spent.
struct BuySailorsTask : Task {
    explicit BuySailorsTask(std::int32_t amount) : Task("purchase") { set("type", "sailors").set("amount", amount); }
};

}  // namespace

// The definition's shop price holds both prices and the experience; isGemBuy picks the price, and
// the experience is the same either way.
BuyShipCommand::BuyShipCommand(const ShipDefinition& ship, bool isGemBuy) : BaseCommand("BuyShipCommand") {
    addTask(BuyShipTask(ship.defId(), isGemBuy));
    context().vesselsModel().addShip(ship.defId(), SourceType::SHOP);
    const PriceDefinition& price = ship.shopPrice();
    payEither(isGemBuy, price.gemPrice, price.materialPrice);
    context().playerModel().updateXp(price.xp);
}

UpgradeShipCommand::UpgradeShipCommand(std::string_view objectId, std::int32_t level, std::int32_t xp,
                                       std::span<const PriceData> materialPrice, std::int32_t gemPrice,
                                       ShipLevelDefinition::Type type)
    : BaseCommand("UpgradeShipCommand") {
    // The gem price is also the switch: 5 means five gems and leaves materialPrice alone, 0 means
    // the materials are paid. The task below repeats the same test, so the two must stay alike or
    // the server would book another payment than the stock.
    payEither(gemPrice > 0, gemPrice, materialPrice);
    addTask(UpgradeShipTask(objectId, gemPrice > 0, type));
    context().vesselsModel().upgradeShipToLevel(objectId, level, type);
    context().playerModel().updateXp(xp);
}

ActivateShipCommand::ActivateShipCommand(const ShipModel& ship) : BaseCommand("ActivateShipCommand") {
    context().vesselsModel().activateShip(ship.objectId());
    addTask(ShipTask("activate_ship", ship.objectId()));
}

// The name is a parameter so that DeactivateShipCommand can share this body under its own name.
// Both send deactivate_ship, and the server isn't told about immediatelly.
SendShipToDepotCommand::SendShipToDepotCommand(const char* name, const ShipModel& ship, bool immediatelly)
    : BaseCommand(name) {
    VesselsModel& fleet = context().vesselsModel();
    fleet.deactivateShip(ship.objectId(), immediatelly);
    // The captain is freed only in the local model; no separate task goes out for him.
    if (ship.captain()) fleet.unassignCaptainFromShip(ship.objectId(), ship.captain()->objectId());
    addTask(ShipTask("deactivate_ship", ship.objectId()));
}

BuyBoatCommand::BuyBoatCommand(const BoatDefinition& boat, BoatDock& dock) : BaseCommand("BuyBoatCommand") {
    VesselsModel& fleet = context().vesselsModel();
    // The price depends on how many boats the player has before this one, so it is looked up ahead
    // of addBoat(). With three boats the price is asked for a count of 3; after adding it would be
    // asked for 4.
    const std::vector<PriceData>* price = boat.price().getMaterialPrice(fleet.getBoatCount());
    fleet.addBoat(boat.defId(), dock, context().gameValue().boatLevel());
    // Without a material price for that count, nothing is taken from the stock.
    if (price) context().materialModel().substractMaterials(*price);
    addTask(BuyBoatTask(boat.defId()));
}

BuySailorsCommand::BuySailorsCommand(std::int32_t sailors, std::int32_t gemsSpent) : BaseCommand("BuySailorsCommand") {
    addTask(BuySailorsTask(sailors));
    context().materialModel().removeMaterialPlayer(Material::GEM, gemsSpent);
    context().sailorsModel().addSailors(sailors);
}

// Differs from BuySailorsCommand in its name and in the order of its steps; the task, the gems and
// the sailors are handled by the same calls.
BuyMoreSailorsCommand::BuyMoreSailorsCommand(std::int32_t sailorsAmount, std::int32_t gemAmount)
    : BaseCommand("BuyMoreSailorsCommand") {
    context().sailorsModel().addSailors(sailorsAmount);
    context().materialModel().removeMaterialPlayer(Material::GEM, gemAmount);
    addTask(BuySailorsTask(sailorsAmount));
}

}  // namespace brinvale
