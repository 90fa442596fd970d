/*
 * Checks the stock of gems, then either calls the purchase at once or opens a question whose
 * answer checks again and calls it.
 */
#include "client/ui/control/pieces/GemPayment.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/ui/UIService.h"
#include "client/ui/control/common/GemPaymentConfirmation.h"
#include "client/ui/control/common/OutOfGems.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

namespace {

bool hasGemsOrIsTold(int price, const std::string& origin) {
    // Rounded up, so that a price of 10 with 7.5 in stock asks for 3 gems and not for 2.
    const int shortfall = toInt32(std::ceil(price - stockOf(Material::GEM)));
    if (shortfall > 0) context().ui().show(UIView::OUT_OF_GEMS, WindowLayer::POPUP, OutOfGemsData{shortfall, origin});
    return shortfall <= 0;
}

}  // namespace

bool payWithGems(int price, std::string_view origin, const Callback<>& purchase) {
    if (!hasGemsOrIsTold(price, std::string(origin))) return false;
    if (!context().gameSettings().gemConfirmation()) return purchase(), true;

    const auto pay = [price, origin = std::string(origin), purchase, owner = refOf(purchase.owner())] {
        if (hasGemsOrIsTold(price, origin)) purchase();
    };
    context().ui().show(UIView::GEM_PAYMENT_CONFIRMATION, WindowLayer::ALERT, GemPaymentData{price, unowned(pay)});
    // True means here only that the question is open; the player may still decline, so callers
    // must do their work in the purchase.
    return true;
}

}  // namespace brinvale
