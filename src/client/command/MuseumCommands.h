#pragma once

#include <cstdint>

#include "client/command/BaseCommand.h"

namespace brinvale {

struct ConfirmMuseumTask : Task {
    explicit ConfirmMuseumTask(std::int32_t turns) : Task("confirm_museum") { set("turns", turns); }
};

/// The player takes the museum's coins.
struct ClaimMuseumProductionCommand : BaseCommand {
    explicit ClaimMuseumProductionCommand(bool startNextCycle);
};

}  // namespace brinvale
