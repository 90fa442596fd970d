/*
 * Works out a ship's barter errand from its trade, with an amount of 0 without one.
 */
#include "client/model/map/DealerModel.h"

#include "client/model/vessels/ShipModel.h"

namespace brinvale {

Errand DealerModel::errandOf(const ShipModel& ship, std::int32_t) const {
    const DealerTradeDefinition* trade = ship.dealerTradeDef();
    return {Errand::BARTER, sailors(), trade ? trade->inputAmount : 0};
}

}  // namespace brinvale
