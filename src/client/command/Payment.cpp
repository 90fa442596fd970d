/*
 * Charges one stock with either the gem price or the material price; whether the stock suffices
 * isn't checked here.
 */
#include "client/command/Payment.h"

#include "client/config/GameContext.h"
#include "client/model/material/MaterialModel.h"

namespace brinvale {

void payEither(bool forGems, std::int32_t gemPrice, std::span<const PriceData> materialPrice) {
    MaterialModel& stock = context().materialModel();
    forGems ? stock.substractGems(gemPrice) : stock.substractMaterials(materialPrice);
}

}  // namespace brinvale
