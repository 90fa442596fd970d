#pragma once

#include <cstdint>

#include "client/command/BaseCommand.h"

// What happens to a ship that is under way.

namespace brinvale {

class ShipCargoModel;
class ShipModel;

/// Calls a ship back and gives back what the send took. Once the place has the load, nothing happens.
struct CancelShipCommand : BaseCommand {
    explicit CancelShipCommand(ShipModel& ship);
};

/// Brings a ship home at once. It delivers first if it hasn't yet; the server knows that without being told.
struct SpeedupShipCommand : BaseCommand {
    SpeedupShipCommand(ShipModel& ship, std::int32_t gemsAmount);
};

/// Half way a ship delivers or loads, unless its place only trades.
struct HalfwayCommand : BaseCommand {
    explicit HalfwayCommand(const ShipModel& ship);
};

/// The player opens the chest that a ship has brought. The multiplier counts only after a video. The voyage's own
/// experience is the caller's to book, as for any cargo.
class UnloadWreckAndTreasureCommand : public BaseCommand {
public:
    UnloadWreckAndTreasureCommand() : BaseCommand("UnloadWreckAndTreasureCommand") {}

    void unloadWreck(ShipCargoModel& cargo, bool isRewarded, double rewardMultiplier) const;
    void unloadTreasure(ShipCargoModel& cargo, bool isRewarded, double rewardMultiplier) const;

private:
    void unload(ShipCargoModel& cargo, bool isRewarded, double rewardMultiplier) const;
};

}  // namespace brinvale
