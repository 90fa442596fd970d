#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "client/game/enum/ObjectType.h"
#include "client/game/rules/VoyageRules.h"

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

/// Any of them, or no change at all.
using BaseChangeData = std::variant<std::monostate, OneResourceChangeData, TwoResourcesChangeData,
                                    ThreeResourceChangeData, ShipCargoChangeData>;

}  // namespace brinvale
