#pragma once

#include "client/command/BaseCommand.h"

namespace brinvale {

struct HeartbeatTask : Task {
    HeartbeatTask() : Task("heartbeat") {}
};

/// Tells the server that the player is still there, and has heard of whatever was ARRIVING.
struct HeartbeatCommand : BaseCommand {
    HeartbeatCommand() : BaseCommand("HeartbeatCommand") { addTask(HeartbeatTask()); }
};

}  // namespace brinvale
