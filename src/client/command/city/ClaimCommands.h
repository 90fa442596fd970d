#pragma once

#include "client/command/BaseCommand.h"

// The player takes what the harbour has brought.

namespace brinvale {

class BarrelModel;
class BoatCargoModel;
class BoatModel;
class ShipCargoModel;

/// Takes a ship's crate. Whoever calls books its gain(), and for a wreck or a treasure tells the server.
struct ClaimShipCargoCommand : BaseCommand {
    explicit ClaimShipCargoCommand(const ShipCargoModel* cargo);
};

/// Takes a boat's catch; whoever calls books it. A boat that is still out begins its turns anew.
struct ClaimBoatCargoCommand : BaseCommand {
    explicit ClaimBoatCargoCommand(const BoatCargoModel& cargo);
};

struct SendBoatFishingCommand : BaseCommand {
    explicit SendBoatFishingCommand(const BoatModel& boat);
};

/// Opens a barrel, and books what was in it.
struct ClickBarrelCommand : BaseCommand {
    explicit ClickBarrelCommand(BarrelModel& barrel);
};

}  // namespace brinvale
