#pragma once

#include <cstdint>
#include <string>

#include "client/game/enum/ObjectType.h"
#include "client/game/rules/CaptainBonus.h"

namespace brinvale {

struct DealerTradeDefinition;
struct MarketplaceOutputDefinition;

/// What a ship has brought home, with its captain's shares apart.
struct ShipCargoChangeData {
    ObjectType objectType;  ///< NULL_TYPE when it brings nothing but experience
    std::string defId;
    std::int32_t amount = 0;
    std::int32_t cargoBonus = 0;
    std::int32_t xpForSail = 0;
    std::int32_t xpBonusForSail = 0;
    std::int32_t xpMultiplier = 0;

    // What the player gets.
    std::int32_t totalAmount() const;
    std::int32_t totalXp() const;
};

/// The goods that a ship takes on at its destination; none when left empty.
struct VoyageGoods {
    static VoyageGoods ofSite(std::string materialId, std::int32_t load, std::int32_t materialKoef);
    static VoyageGoods ofMarketplace(const MarketplaceOutputDefinition& output, std::int32_t tradeAmount);
    static VoyageGoods ofDealer(const DealerTradeDefinition& trade, std::int32_t tradeAmount);

    ObjectType type;
    std::string defId;
    std::int32_t load = 0;
    std::int32_t materialKoef = 1;  ///< load for one unit of a ship's capacity
    std::int32_t ratio = 1;         ///< goods for one unit of load
};

/// All that a voyage's yield depends on.
struct VoyageTerms {
    VoyageGoods goods;
    std::int32_t sailors = 0;  ///< that the destination asks for, whoever went
    std::int32_t travelTime = 0;
    std::int32_t capacity = 0;
    std::int32_t slotUsage = 0;
    std::int32_t playerLevel = 0;
    double xpMultiplier = 0;
    CaptainBonus captain;  ///< left empty unless it costs them a charge
};

/// What voyages cost and bring. The server computes the same.
struct VoyageRules {
    static ShipCargoChangeData createCargoData(const VoyageTerms& terms);

    /// The sailors who go where the destination asks for so many.
    static std::int32_t sailorsCost(std::int32_t sailors, const CaptainBonus& captain);

    /// Whether a ship gives or takes something at such a place when it is half way. If so, there is no calling it back
    /// afterwards.
    static bool deliversHalfway(ObjectType destination);

    /// Gems for having the ship home at this server second; 0 when its time is over.
    static std::int32_t speedupCost(std::int64_t sentTimestamp, std::int32_t travelTime, std::int64_t now);
};

}  // namespace brinvale
