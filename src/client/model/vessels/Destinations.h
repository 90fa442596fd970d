#pragma once

#include <cstdint>
#include <optional>

#include "client/model/vessels/Voyage.h"

// Where the nine kinds of places differ for a ship. A ship that is handed in here has a destination.

namespace brinvale {

class ShipCargoModel;
class ShipModel;
class XmlNode;

/// The voyage of a ship's item in the login. None, and a warning, when the place or the trade isn't there.
std::optional<Voyage> restoreVoyage(const XmlNode& item);

/// What the ship will bring home, for the player as they are now.
Ref<ShipCargoModel> createShipCargo(ShipModel& ship);

// What a voyage adds to the progress of its place: sailors, load, or the one ship that a wreck or treasure takes.

/// By what the place wants now.
std::int32_t progressOf(const Voyage& voyage);
/// By what it wanted when the ship left.
std::int32_t progressOfVoyage(const ShipModel& ship);

/// The ship is at the place: what was on the way has arrived.
void deliver(const ShipModel& ship);

}  // namespace brinvale
