#pragma once

#include <cstdint>

#include "client/command/BaseCommand.h"

namespace brinvale {

class ShipModel;

struct ConfirmMuseumTask : Task {
    explicit ConfirmMuseumTask(std::int32_t turns) : Task("confirm_museum") { set("turns", turns); }
};

/// The player takes the museum's coins.
struct ClaimMuseumProductionCommand : BaseCommand {
    explicit ClaimMuseumProductionCommand(bool startNextCycle);
};

/// Gives a ship of the fleet to the museum, for good.
struct StoreShipInMuseumCommand : BaseCommand {
    explicit StoreShipInMuseumCommand(ShipModel& ship);
};

}  // namespace brinvale
