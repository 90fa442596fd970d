#pragma once

// What the player can do with a ship both in the harbour and in the fleet bar.

namespace brinvale {

class ShipCargoModel;
class ShipModel;

/// Books what the voyage has brought. The chest of a wreck or a treasure opens its window, and is booked there.
void collectCargo(ShipCargoModel& cargo);

/// The window with its two tracks for a ship that has them; else its page in the shop.
void openShipUpgrade(ShipModel& ship);

}  // namespace brinvale
