#pragma once

#include <cstdint>

#include "client/service/connection/task/Task.h"

namespace brinvale {

class MapLocationModel;
class ShipModel;

/// What the server hears when the player takes the cargo of a ship that has come home.
struct UnloadShipTask : Task {
    /// The level and the place are the cargo's: the ship has forgotten where it was.
    UnloadShipTask(const ShipModel& ship, std::int32_t playerLevel, const MapLocationModel& location);

    /// The player has watched a video for more of it.
    void setReward() { set("watched_video", "1"); }
};

}  // namespace brinvale
