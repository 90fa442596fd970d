#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "client/model/vessels/ShipModel.h"

// What the shops decide: who may buy what, in which order ships stand, and on which page a list opens. A verdict is the
// name of a view's state.

namespace brinvale {

struct BuildingDTO;
struct ShipDTO;

/// Whether a thing can be bought, and where something other than its price stands in the way, the words for that.
struct Availability {
    std::string state;
    std::string reason{};
};
Availability availabilityOf(const BuildingDTO& building);
Availability availabilityOf(const ShipDTO& ship, bool missingMaterials);

/// "1/3" says something only about a building that can be built now, or never again.
bool showsCount(const BuildingDTO& building);
/// A ship with both prices is sold for its materials.
bool isForGemsOnly(const ShipDTO& ship);

/// Those in service first, then the best hold for each berth, then the greater crew. Twins keep their order.
bool sortByMyShips(const Ref<ShipModel>& a, const Ref<ShipModel>& b);
/// Whether the ships in service leave room for this one.
bool hasBerthsFor(const ShipDefinition& ship);
/// What can be done with a ship from its card. It `fits` when there are berths for it.
const char* ownedShipState(ShipModel::State state, bool hasCargo, bool fits);

/// The page of the offer that stands before the first one above the player's level; without such a one, the last.
int getPageForPlayerLevel(std::span<const ShipDTO> offers, std::int32_t playerLevel, int perPage);
/// The page of the first ship in the depot; without one, the last.
int getPageWithNonActiveShip(std::span<const Ref<ShipModel>> ships, int perPage);

}  // namespace brinvale
