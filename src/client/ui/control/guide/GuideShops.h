#pragma once

#include <string_view>

#include "base/Object.h"

// The buttons that the guide points at in the rows of the shops. Each is none unless the player can see it.

namespace brinvale {

class IBaseControl;
class ShipModel;

// They buy for materials.
Ref<IBaseControl> buyButtonOfBuilding(std::string_view defId);
/// Without an id, the first that is for sale.
Ref<IBaseControl> buyButtonOfShip(std::string_view defId = {});
/// On the ship's own page.
Ref<IBaseControl> upgradeButtonOfShip(const ShipModel& ship);

}  // namespace brinvale
