/*
 * Tells what a ship would sell here, taking the factor from its marketplace output, or 0 when it
 * has none.
 */
#include "client/model/map/MarketplaceModel.h"

#include "client/model/vessels/ShipModel.h"

namespace brinvale {

Errand MarketplaceModel::errandOf(const ShipModel& ship, std::int32_t) const {
    const MarketplaceOutputDefinition* output = ship.mkpOutputDef();
    return {Errand::SELL, sailors(), output ? output->inputKoef : 0};
}

}  // namespace brinvale
