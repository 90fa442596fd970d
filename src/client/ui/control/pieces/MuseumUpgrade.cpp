/*
 * Writes an upgrade into a view as three pairs, the present value and the difference to the next
 * level. With 5 places now and 7 after, the chip gets a gain of 2; a difference of 0 hides its
 * label.
 */
#include "client/ui/control/pieces/MuseumUpgrade.h"

#include "client/model/shop/UpgradeDTOs.h"
#include "client/ui/control/pieces/FactSheet.h"

namespace brinvale {

void showMuseumUpgrade(IView& view, const UpgradeMuseumDTO& upgrade) {
    const FactSheet sheet(view);
    const std::int32_t places = upgrade.newSlots - upgrade.currentSlots;
    const std::int32_t coins = upgrade.newProfit - upgrade.currentProfit;
    sheet.number("lblLimitNumber", upgrade.currentSlots);
    sheet.gain("lblLimitLevelNumber", places, places != 0);
    sheet.number("lblProfitNumber", upgrade.currentProfit);
    sheet.gain("lblProfitLevelNumber", coins, coins != 0);
    sheet.time("lblProfitDurationNumber", upgrade.currentTime);
    sheet.timeChange("lblProfitDurationNumberAdd", upgrade.newTime - upgrade.currentTime);
}

}  // namespace brinvale
