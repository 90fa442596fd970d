#pragma once

#include <cstdint>
#include <string>

#include "base/Object.h"

namespace brinvale {

class MapLocationModel;
struct DealerTradeDefinition;
struct MarketplaceOutputDefinition;

/// Where a ship is sent, and with what.
struct Voyage {
    Ref<MapLocationModel> destination;
    /// What the destination was at when the ship left: a site's level, a contractor's quest, a global objective.
    std::int32_t level = 0;
    std::int64_t sentTimestamp = 0;  ///< server second
    bool halfwayPassed = false;

    std::int32_t capacityUsed = 0;  ///< on a trade the ship counts as full, whatever stands here
    std::int32_t sailorsUsed = 0;

    // At a marketplace or a dealer: the trade, which belongs to the destination's definition, and what is paid in.
    const MarketplaceOutputDefinition* mkpOutputDef = nullptr;
    const DealerTradeDefinition* dealerTradeDef = nullptr;
    std::int32_t tradeAmount = 0;

    std::string socialContractorId{};  ///< the friend's contract
};

}  // namespace brinvale
