#pragma once

#include <cstdint>
#include <string_view>

#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// What a place wants of a ship, as far as that decides whether a captain's bonus counts.
struct Errand {
    enum Kind {
        NONE,     ///< no ship sails there
        FETCH,    ///< load at a site
        DELIVER,  ///< bring a material
        CREW,     ///< bring sailors, who stay
        SALVAGE,  ///< a wreck or a treasure
        BARTER,   ///< a dealer
        SELL,     ///< a marketplace
    };

    /// What a ship can take without a captain.
    struct Ship {
        std::int32_t capacity = 0;
        std::int32_t sailors = 0;
    };

    /// Of a contract that asks for sailors or for a material.
    static Errand delivery(ObjectType objective, std::int32_t sailors, std::int32_t koef) {
        return {objective == ObjectType::SAILOR ? CREW : DELIVER, sailors, koef};
    }

    /// Whether a voyage with this load (the amount traded, at dealers and marketplaces) and crew uses the bonus, and so
    /// costs the captain a charge.
    bool chargesCaptain(std::string_view bonusType, Ship ship, std::int32_t load, std::int32_t crew) const;
    /// Whether the bonus would help when so much is to be carried.
    bool isCaptainUsable(std::string_view bonusType, Ship ship, double wanted) const;

    Kind kind = NONE;
    std::int32_t sailors = 0;  ///< what the voyage costs
    std::int32_t koef = 1;     ///< load for one unit of capacity; at a dealer the input of one unit
};

}  // namespace brinvale
