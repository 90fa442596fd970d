#pragma once

#include <cstdint>
#include <string_view>

#include "client/command/BaseCommand.h"

// What the player does with buildings and ground. Beginners hurry and upgrade for no gems; ground costs everyone.

namespace brinvale {

class BuildingModel;
struct BuildareaDTO;
struct BuildingProductionDefinition;
struct UpgradeBuildingDTO;

/// Pays for the building that the player has found a place for, and gives it its id.
struct NewBuildingPlacementCommand : BaseCommand {
    explicit NewBuildingPlacementCommand(BuildingModel& building);
};

/// The building stands on its new tile already.
struct MoveBuildingPlacementCommand : BaseCommand {
    explicit MoveBuildingPlacementCommand(const BuildingModel& building);
};

struct BuildingUpgradeStartCommand : BaseCommand {
    BuildingUpgradeStartCommand(BuildingModel& building, const UpgradeBuildingDTO& offer, bool forGems);
};

/// The player takes over the level that was built.
struct BuildingUpgradeCommand : BaseCommand {
    explicit BuildingUpgradeCommand(BuildingModel& building);
};

/// Ends an upgrade now, and takes over its level.
struct BuildingUpgradeSpeedUpCommand : BaseCommand {
    BuildingUpgradeSpeedUpCommand(BuildingModel& building, std::int32_t currentCost);
};

struct StartBuildingProductionCommand : BaseCommand {
    StartBuildingProductionCommand(BuildingModel& building, const BuildingProductionDefinition& recipe);
};

/// Ends a production now, and takes its goods.
struct BuildingProductionSpeedUpCommand : BaseCommand {
    BuildingProductionSpeedUpCommand(BuildingModel& building, std::int32_t currentCost);
};

/// The player takes the goods that wait.
struct FinishBuildingProductionCommand : BaseCommand {
    explicit FinishBuildingProductionCommand(BuildingModel& building);
};

struct BuyBuildareaCommand : BaseCommand {
    BuyBuildareaCommand(const BuildareaDTO& offer, bool forGems);
};

}  // namespace brinvale
