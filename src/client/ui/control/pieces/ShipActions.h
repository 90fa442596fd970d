#pragma once

#include <cstdint>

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

/// A ship's card shows its buttons in turn in one place. The second press of a double click isn't meant for the next.
class DoublePress {
public:
    /// Asked once at each press.
    bool isSecond();

private:
    static constexpr int MILLIS = 400;
    std::int64_t _last = -MILLIS;
};

/// The window with its two tracks for a ship that has them; else its page in the shop.
void openShipUpgrade(ShipModel& ship);

/// Leads the player to the ship: on the map, or at its berth with its menu.
void showShip(ShipModel& ship);

/// The tavern: on the player's own captains when there is one to choose or to dismiss, else on those for hire.
void openTavernFor(ShipModel& ship);
/// The ship shop: on the player's own ships when one of them lies in the depot.
void openShopForAnotherShip();

}  // namespace brinvale
