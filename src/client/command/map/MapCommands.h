#pragma once

#include <cstdint>
#include <string_view>

#include "client/command/BaseCommand.h"

namespace brinvale {

class CrossroadModel;
class UpgradeableModel;

/// A site has begun anew by itself.
struct ResetRefreshDestinationTask : Task {
    explicit ResetRefreshDestinationTask(std::string_view destId) : Task("reset_refresh_destination") {
        set("type", "upgradeable").set("dest_id", destId);
    }
};

/// The player pays for a site to begin anew now. Beginners pay, too.
struct SpeedupRefreshDestinationCommand : BaseCommand {
    SpeedupRefreshDestinationCommand(std::int32_t currentCost, UpgradeableModel& upgradeable);
};

/// Options are counted from 0.
struct ChooseCrossroadOptionCommand : BaseCommand {
    ChooseCrossroadOptionCommand(CrossroadModel& crossroadModel, std::int32_t optionIdx);
};

/// Asks the server for new wrecks; they come with a reply.
struct RegenerateShipwrecksCommand : BaseCommand {
    RegenerateShipwrecksCommand();
};

/// The same for social contracts.
struct RegenerateSocialContractsCommand : BaseCommand {
    RegenerateSocialContractsCommand();
};

}  // namespace brinvale
