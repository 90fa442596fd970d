#pragma once

#include "client/service/screens/IWindows.h"

// What the player can do with a ship in the harbour, in the fleet bar and in the shop.

namespace brinvale {

class IBaseControl;
class ShipCargoModel;
class ShipModel;

/// Books what the voyage has brought. The chest of a wreck or a treasure opens its window, and is booked there.
void collectCargo(ShipCargoModel& cargo, int chestLayer = WindowLayer::WINDOW);
bool isChest(const ShipCargoModel& cargo);
/// Lets what the voyage has brought rise from the button that took it.
void showGainOver(const IBaseControl& button, const ShipCargoModel& cargo, int layer);

/// The window with its two tracks for a ship that has them; else its page in the shop.
void openShipUpgrade(ShipModel& ship);

}  // namespace brinvale
