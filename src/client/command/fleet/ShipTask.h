#pragma once

#include <string_view>

#include "client/service/connection/task/Task.h"

namespace brinvale {

/// A task about one ship of the fleet.
struct ShipTask : Task {
    ShipTask(const char* action, std::string_view shipId) : Task(action) { set("inst_id", shipId); }
};

}  // namespace brinvale
