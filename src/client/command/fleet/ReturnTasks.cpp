/*
 * Fills in the message that claims a returned ship's cargo. The kind of place chooses the action
 * name and also which of the debug fields are added, while the ship supplies its own load, crew
 * and captain.
 */
#include "client/command/fleet/ReturnTasks.h"

#include "client/game/rules/map/VoyageActions.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

UnloadShipTask::UnloadShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location)
    : Task(VoyageActions::to(location.objectType()).claim) {
    set("inst_id", ship.objectId()).set("player_level", playerLevel);
    set("debug_capacity", ship.capacity()).set("debug_capacity_used", ship.capacityUsedDebug());
    set("debug_sailors", ship.sailors()).set("debug_sailors_used", ship.sailorsUsedDebug());
    set("debug_location_level", ship.mapLocationLevel()).set("debug_uniqueId", location.uniqueId());
    // Both captain fields hang on this one chained statement, so a ship without a captain sends
    // neither.
    if (const CaptainModel* captain = ship.captain())
        set("debug_captain_id", captain->objectId()).set("debug_captain_def_id", captain->defId());

    // The pointer is null for a place that isn't a contractor, and the tests below use it as a yes
    // or no.
    const auto* contractor = dynamic_cast<const ContractorModel*>(&location);
    const bool isOutpost = location.objectType() == ObjectType::OUTPOST;
    if (contractor || isOutpost || location.objectType() == ObjectType::UPGRADEABLE)
        set("debug_progress", location.progress());
    // An upgradeable place reports its progress above but no goal here; contractors and outposts
    // report both.
    if (contractor || isOutpost) set("debug_goalProgress", location.goalProgress());
    if (contractor)
        set("debug_contractId", contractor->contractId())
            .set("debug_objectiveTypeId", contractor->objectiveTypeId().toString());
}

}  // namespace brinvale
