#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "client/game/enum/ObjectType.h"

// What the player gains or spends in one action. ResourcesAndXpChangeCommand books such a record, and the screens let
// it float over the place where it happened.

namespace brinvale {

/// An amount of a material, of sailors or of experience; negative when it is spent.
struct OneResourceChangeData {
    ObjectType objectType;
    std::string defId;  ///< of a material
    std::int32_t amount = 0;
};

struct TwoResourcesChangeData {
    OneResourceChangeData first, second;
};

/// Only ever shown, never booked.
struct ThreeResourceChangeData {
    OneResourceChangeData first, second, third;
};

/// What a ship has brought home, with its captain's shares apart.
struct ShipCargoChangeData {
    ObjectType objectType;  ///< NULL_TYPE when it brings nothing but experience
    std::string defId;
    std::int32_t amount = 0;
    std::int32_t cargoBonus = 0;
    std::int32_t xpForSail = 0;
    std::int32_t xpBonusForSail = 0;
    std::int32_t xpMultiplier = 0;
};

/// Any of them, or no change at all.
using BaseChangeData = std::variant<std::monostate, OneResourceChangeData, TwoResourcesChangeData,
                                    ThreeResourceChangeData, ShipCargoChangeData>;

}  // namespace brinvale
