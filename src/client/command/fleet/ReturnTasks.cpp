#include "client/command/fleet/ReturnTasks.h"

#include "base/Error.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

namespace {

const char* unloadActionFor(ObjectType kind) {
    switch (kind) {
        case ObjectType::UPGRADEABLE:
            return "unload_ship_upgradeable";
        case ObjectType::MARKETPLACE:
            return "unload_ship_marketplace";
        case ObjectType::DEALER:
            return "unload_ship_dealer";
        case ObjectType::SHIPWRECK:
            return "unload_ship_wreck";
        case ObjectType::SHIPTREASURE:
            return "unload_ship_treasure";
        default:
            throw Error("No ship brings goods from a " + std::string(kind.toString()));
    }
}

const char* dockActionFor(ObjectType kind) {
    switch (kind) {
        case ObjectType::CONTRACTOR:
            return "dock_ship_contractor";
        case ObjectType::OUTPOST:
            return "dock_ship_outpost";
        case ObjectType::SOCIAL_CONTRACTOR:
            return "dock_ship_social_contract";
        case ObjectType::GLOBAL_CONTRACTOR:
            return "dock_ship_global_contractor";
        default:
            throw Error("No ship delivers to a " + std::string(kind.toString()));
    }
}

void describeReturn(Task& task, const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location) {
    task.set("inst_id", ship.objectId()).set("player_level", playerLevel);
    task.set("debug_capacity", ship.capacity()).set("debug_capacity_used", ship.capacityUsedDebug());
    task.set("debug_sailors", ship.sailors()).set("debug_sailors_used", ship.sailorsUsedDebug());
    task.set("debug_location_level", ship.mapLocationLevel()).set("debug_uniqueId", location.uniqueId());
    if (const CaptainModel* captain = ship.captain())
        task.set("debug_captain_id", captain->objectId()).set("debug_captain_def_id", captain->defId());
}

}  // namespace

UnloadShipTask::UnloadShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location)
    : Task(unloadActionFor(location.objectType())) {
    describeReturn(*this, ship, playerLevel, location);
    if (location.objectType() == ObjectType::UPGRADEABLE) set("debug_progress", location.progress());
}

DockShipTask::DockShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location)
    : Task(dockActionFor(location.objectType())) {
    describeReturn(*this, ship, playerLevel, location);
    const auto* contractor = dynamic_cast<const ContractorModel*>(&location);
    if (contractor || location.objectType() == ObjectType::OUTPOST)
        set("debug_progress", location.progress()).set("debug_goalProgress", location.goalProgress());
    if (contractor)
        set("debug_contractId", contractor->contractId())
            .set("debug_objectiveTypeId", contractor->objectiveTypeId().toString());
}

}  // namespace brinvale
