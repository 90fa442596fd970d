#pragma once

#include <cstdint>
#include <string_view>

#include "client/command/BaseCommand.h"

namespace brinvale {

class CaptainDefinition;
class CaptainModel;
class ShipModel;

/// Hires one of the tavern's offer, with the bonus of the level at which that was drawn.
struct BuyCaptainCommand : BaseCommand {
    BuyCaptainCommand(const CaptainDefinition& captain, std::string_view priceId, std::int32_t priceAmount);
};

/// Lets a captain go; the player gets nothing for it.
struct SellCaptainCommand : BaseCommand {
    explicit SellCaptainCommand(const CaptainModel& captain);
};

/// With `isSwitch` the ship's present captain makes room, which the server knows without being told.
struct AssignCaptainCommand : BaseCommand {
    AssignCaptainCommand(const CaptainModel& captain, const ShipModel& ship, bool isSwitch);
};

struct RemoveCaptainCommand : BaseCommand {
    explicit RemoveCaptainCommand(const ShipModel& ship);
};

/// Tells the server whom the tavern offers now.
struct SaveCaptainRotationCommand : BaseCommand {
    SaveCaptainRotationCommand();
};

/// The experience that the server has given for captains that it took away.
struct CaptainMigrationCommand : BaseCommand {
    explicit CaptainMigrationCommand(std::int32_t xp);
};

}  // namespace brinvale
