/*
 * Sends the player's choices on the map to the server: paying to renew a site, picking an option
 * at a crossroad, and asking for new wrecks or social contracts. The first two also change the
 * local models at once. The two requests change nothing here, as their results come from the
 * server.
 */
#include "client/command/map/MapCommands.h"

#include "client/config/GameContext.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/material/MaterialModel.h"

namespace brinvale {

namespace {

struct SpeedupRefreshDestinationTask : Task {
    explicit SpeedupRefreshDestinationTask(const MapLocationModel& destination) : Task("speedup_refresh_destination") {
        set("dest_id", destination.uniqueId()).set("type", destination.objectType().toString());
    }
};

struct ChooseCrossroadOptionTask : Task {
    ChooseCrossroadOptionTask(std::string_view crossroadId, const CrossroadOptionDefinition& option)
        : Task("choose_crossroad_option") {
        set("crossroad_def_id", crossroadId).set("option_type", option.destType).set("option_def_id", option.destDefId);
    }
};

struct RegenerateShipwrecksTask : Task {
    RegenerateShipwrecksTask() : Task("generate_wreck") {}
};

struct RegenerateSocialContractsTask : Task {
    RegenerateSocialContractsTask() : Task("regenerate_social_contracts") {}
};

}  // namespace

// The cost is the caller's to work out. It is charged as given and isn't part of the task.
SpeedupRefreshDestinationCommand::SpeedupRefreshDestinationCommand(std::int32_t currentCost,
                                                                   UpgradeableModel& upgradeable)
    : BaseCommand("SpeedupRefreshDestinationCommand") {
    addTask(SpeedupRefreshDestinationTask(upgradeable));
    context().materialModel().substractGems(currentCost);
    context().mapModel().speedupRefreshLocation(upgradeable.uniqueId(), upgradeable.objectType());
}

ChooseCrossroadOptionCommand::ChooseCrossroadOptionCommand(CrossroadModel& crossroadModel, std::int32_t optionIdx)
    : BaseCommand("ChooseCrossroadOptionCommand") {
    // Looked up first, so an index that at() rejects leaves no task queued and no model changed.
    const CrossroadOptionDefinition& option = crossroadModel.options().at(optionIdx);
    // The server is told the option's destination type and id, not its index.
    addTask(ChooseCrossroadOptionTask(crossroadModel.defId(), option));
    // The choice must be stored before confirmLocation(), so that the crossroad is confirmed with
    // its option already set.
    crossroadModel.setSelectedOption(option.destDefId);
    context().mapModel().confirmLocation(crossroadModel.defId(), ObjectType::CROSSROAD);
}

RegenerateShipwrecksCommand::RegenerateShipwrecksCommand() : BaseCommand("RegenerateShipwrecksCommand") {
    addTask(RegenerateShipwrecksTask());
}

RegenerateSocialContractsCommand::RegenerateSocialContractsCommand() : BaseCommand("RegenerateSocialContractsCommand") {
    addTask(RegenerateSocialContractsTask());
}

}  // namespace brinvale
