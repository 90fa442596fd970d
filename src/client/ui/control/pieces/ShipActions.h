#pragma once

#include "base/Callback.h"
#include "client/service/screens/IWindows.h"

// What the player can do with a ship in the harbour, in the fleet bar and in the shop.

namespace brinvale {

class ShipCargoModel;
class ShipModel;

/// Books what the voyage has brought, then calls. The chest of a wreck or a treasure opens its window, and is booked
/// when that closes.
void collectCargo(ShipCargoModel& cargo, const Callback<>& onBooked, int chestLayer = WindowLayer::WINDOW);
bool isChest(const ShipCargoModel& cargo);

/// The window with its two tracks for a ship that has them; else its page in the shop.
void openShipUpgrade(ShipModel& ship);

/// Leads the player to the ship: on the map, or at its berth with its menu.
void showShip(ShipModel& ship);

/// The tavern: on the player's own captains when there is one to choose or to dismiss, else on those for hire.
void openTavernFor(ShipModel& ship);
/// The ship shop: on the player's own ships when one of them lies in the depot.
void openShopForAnotherShip();

}  // namespace brinvale
