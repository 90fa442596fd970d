/*
 * Carries out the player's dealings with captains inside the constructors of commands, so that
 * creating a command is what runs it. Most of them hand addTask() a task for the server and change
 * the local models reached through context() in the same go, without waiting for an answer. The
 * rotation command only reports what the fleet model holds, and the migration command only changes
 * the player's experience.
 */
#include "client/command/fleet/CaptainCommands.h"

#include "client/command/Payment.h"
#include "client/command/fleet/ShipTask.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"

namespace brinvale {

namespace {

// The price id also decides the payment type: it counts as a gem payment only when it equals
// Material::GEM.
struct BuyCaptainTask : Task {
    BuyCaptainTask(std::string_view defId, std::string_view priceId) : Task("purchase") {
        set("type", "captain").set("def_id", defId).set("price_def_id", priceId);
        set("payment_type", paymentType(priceId == Material::GEM));
    }
};

struct SellCaptainTask : Task {
    SellCaptainTask(std::string_view captainId, std::int32_t playerLevel) : Task("sell_captain") {
        set("inst_id", captainId).set("player_level", playerLevel);
    }
};

// Built on Task and not on ShipTask because the ship's id travels as ship_inst_id here, while
// ShipTask would write it as inst_id.
struct AssignCaptainTask : Task {
    AssignCaptainTask(std::string_view captainId, std::string_view shipId) : Task("assign_ship_captain") {
        set("captain_inst_id", captainId).set("ship_inst_id", shipId);
    }
};

struct SaveCaptainRotationTask : Task {
    SaveCaptainRotationTask(const VesselsModel& fleet, std::int32_t playerLevel) : Task("save_captain_rotation") {
        std::string defIds;
        // The comma goes before an id once the list has something in it, so a, b and c become
        // "a,b,c" and an empty offer stays an empty string.
        for (const std::string& defId : fleet.cptNewDefIds()) defIds += (defIds.empty() ? "" : ",") + defId;
        set("level", playerLevel).set("rotation_time", fleet.cptRotTime());
        set("seed", fleet.cptSeed()).set("def_ids", defIds);
    }
};

void freeCaptainOf(const ShipModel& ship) {
    if (ship.captain()) context().vesselsModel().unassignCaptainFromShip(ship.objectId(), ship.captain()->objectId());
}

}  // namespace

BuyCaptainCommand::BuyCaptainCommand(const CaptainDefinition& captain, std::string_view priceId,
                                     std::int32_t priceAmount)
    : BaseCommand("BuyCaptainCommand") {
    addTask(BuyCaptainTask(captain.defId(), priceId));
    VesselsModel& fleet = context().vesselsModel();
    // Only a captain hired for something other than gems is marked as sold out.
    if (priceId != Material::GEM) fleet.markSoldOut(captain);
    // The level comes from the rotation and not from the player: an offer drawn at level 10 and
    // taken at level 12 asks for the bonus of level 10.
    fleet.addCaptain(captain.defId(), SourceType::SHOP,
                     {.bonusAmount = captain.getBonusAmount(fleet.cptRotPlayerLevel())});
    // The price is booked as a negative addition, so a price of 50 adds -50.
    context().materialModel().addMaterialPlayer(priceId, -static_cast<double>(priceAmount));
}

SellCaptainCommand::SellCaptainCommand(const CaptainModel& captain) : BaseCommand("SellCaptainCommand") {
    addTask(SellCaptainTask(captain.objectId(), context().playerModel().level()));
    context().vesselsModel().sellCaptain(captain.objectId());
}

AssignCaptainCommand::AssignCaptainCommand(const CaptainModel& captain, const ShipModel& ship, bool isSwitch)
    : BaseCommand("AssignCaptainCommand") {
    // This has to come before the assignment, since freeCaptainOf() frees whoever the ship holds
    // at that moment and would otherwise take the new captain off again.
    if (isSwitch) freeCaptainOf(ship);
    addTask(AssignCaptainTask(captain.objectId(), ship.objectId()));
    context().vesselsModel().assignCaptainToShip(ship.objectId(), captain.objectId());
}

RemoveCaptainCommand::RemoveCaptainCommand(const ShipModel& ship) : BaseCommand("RemoveCaptainCommand") {
    addTask(ShipTask("remove_ship_captain", ship.objectId()));
    freeCaptainOf(ship);
}

SaveCaptainRotationCommand::SaveCaptainRotationCommand() : BaseCommand("SaveCaptainRotationCommand") {
    addTask(SaveCaptainRotationTask(context().vesselsModel(), context().playerModel().level()));
}

// Sends no task, because the experience comes from the server in the first place.
CaptainMigrationCommand::CaptainMigrationCommand(std::int32_t xp) : BaseCommand("CaptainMigrationCommand") {
    context().playerModel().updateXp(xp);
}

}  // namespace brinvale
