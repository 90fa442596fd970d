/*
 * Works out what a voyage brings and costs. The VoyageGoods builders put sites, marketplaces and
 * dealers into one form, which createCargoData combines with ship, crew and captain into cargo and
 * experience. Each is split into the ship's own part and the captain's, and the totals join them
 * again.
 */
#include "client/game/rules/VoyageRules.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/map/VoyageActions.h"

namespace brinvale {

// Added in reals, so that two large parts can't overflow.
std::int32_t ShipCargoChangeData::totalAmount() const { return toInt32(static_cast<double>(amount) + cargoBonus); }

// The multiplier applies to both parts: 10 and a bonus of 3, times 2, make 26. A negative result
// counts as 0.
std::int32_t ShipCargoChangeData::totalXp() const {
    return std::max(0, toInt32((static_cast<double>(xpForSail) + xpBonusForSail) * xpMultiplier));
}

VoyageGoods VoyageGoods::ofSite(std::string materialId, std::int32_t load, std::int32_t materialKoef) {
    return {ObjectType::MATERIAL, std::move(materialId), load, materialKoef};
}

VoyageGoods VoyageGoods::ofMarketplace(const MarketplaceOutputDefinition& output, std::int32_t tradeAmount) {
    return {output.outputType, output.outputId, tradeAmount, output.inputKoef, output.ratio};
}

VoyageGoods VoyageGoods::ofDealer(const DealerTradeDefinition& trade, std::int32_t tradeAmount) {
    return {trade.outputType, trade.outputId, trade.unitsFor(tradeAmount)};
}

ShipCargoChangeData VoyageRules::createCargoData(const VoyageTerms& terms) {
    const VoyageGoods& goods = terms.goods;
    // Whatever goes beyond a full hold is the captain's doing.
    const bool carriesMore = terms.captain.type == CaptainDefinition::CAPACITY_FLAT ||
                             terms.captain.type == CaptainDefinition::MATERIAL_PROFIT_PCT;
    // With a capacity of 100, a koef of 2, a load of 250 and a ratio of 1, such a captain's ship
    // carries 200 of its own and 50 as bonus. For other captains the whole load is its own and the
    // bonus is 0.
    const double own = carriesMore ? static_cast<double>(terms.capacity) * goods.materialKoef : goods.load;
    const double xp =
        BussinessEquation::calculateXPFor(terms.sailors, terms.capacity, terms.travelTime, terms.playerLevel);
    // The experience bonus is the difference of two rounded values, so that both parts add up to
    // the rounded total: 10.2 with a factor of 1.25 gives 11 and 2, together 13.
    return {.objectType = goods.type,
            .defId = goods.defId,
            .amount = toInt32(own * goods.ratio),
            .cargoBonus = toInt32((goods.load - own) * goods.ratio),
            .xpForSail = toInt32(std::ceil(xp)),
            .xpBonusForSail = toInt32(std::ceil(terms.captain.xpProfitPct() * xp) - std::ceil(xp)),
            .xpMultiplier = toInt32(terms.slotUsage * terms.xpMultiplier)};
}

std::int32_t VoyageRules::sailorsCost(std::int32_t sailors, const CaptainBonus& captain) {
    // A captain who brings more sailors than needed makes the crew free, not negative: 5 sailors
    // less his 8 cost 0.
    return toInt32(std::max(0.0, static_cast<double>(sailors) - captain.sailorsFlat()));
}

bool VoyageRules::deliversHalfway(ObjectType destination) {
    const VoyageActions* actions = VoyageActions::find(destination);
    // A destination without registered actions counts as not delivering halfway.
    return actions && actions->halfway;
}

std::int32_t VoyageRules::speedupCost(std::int64_t sentTimestamp, std::int32_t travelTime, std::int64_t now) {
    // Sent at 1000 for 600 seconds, a ship has 150 left at 1450, and 0 once it has arrived. The
    // upper limit makes the narrowing below lossless when now lies far before the departure.
    const std::int64_t remaining = std::clamp<std::int64_t>(travelTime - (now - sentTimestamp), 0, INT32_MAX);
    return BussinessEquation::getShipSpeedupCost(static_cast<std::int32_t>(remaining));
}

}  // namespace brinvale
