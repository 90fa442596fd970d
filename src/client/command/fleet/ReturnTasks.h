#pragma once

#include <cstdint>

#include "client/service/connection/task/Task.h"

// What the server hears when the player takes the cargo of a ship that has come home. The place comes from the cargo:
// the ship has forgotten it.

namespace brinvale {

class MapLocationModel;
class ShipModel;

/// The ship brings goods: from a site, a marketplace, a dealer, a wreck or a treasure.
struct UnloadShipTask : Task {
    /// The level is the cargo's.
    UnloadShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location);

    /// The player has watched a video for more of it.
    void setReward() { set("watched_video", "1"); }
};

/// The ship has delivered: to a contractor, an outpost, a friend or a global contractor.
struct DockShipTask : Task {
    DockShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location);
};

}  // namespace brinvale
