/*
 * Tells the player how many gems are missing and reports to tracking how the window ends.
 * setData() takes a timestamp as the id of this opening, and visitShop() passes the same id on to
 * the gem shop.
 */
#include "client/ui/control/common/OutOfGems.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/service/app/IAppService.h"
#include "client/service/app/TrackingService.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/IPaymentService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"

namespace brinvale {

void OutOfGems::init() {
    bind("lblText", _lblText);
    bind("lblAmount", _lblAmount);
    bind("btnVisitShop", _btnVisitShop);
    // Closing by the trait goes through leave() instead of plain close(), so that it is tracked.
    addTrait(KeyboardTrait::closing()->setCloseMethod(on<&OutOfGems::leave>(this)));
}

void OutOfGems::start() {
    ViewController::start();
    mapButton(_btnVisitShop, on<&OutOfGems::visitShop>(this));
}

void OutOfGems::setData(const OutOfGemsData& data) {
    // Must be set before the report below, which sends it along with the shortfall and the origin.
    _popUpId = context().synchronizedTime().timestamp();
    context().appService().tracking().intermediaryScreenHandle(TrackingService::OPENED, data.shortfall, data.origin,
                                                               _popUpId);
    _lblText->setText(localized("INSC005", {data.shortfall}));
    _lblAmount->setText(toText(data.shortfall));
}

// Calls close() directly and not leave(), so a visit to the shop is reported as SHOP and not as
// CLOSED too.
void OutOfGems::visitShop() {
    context().paymentService().buyGemsWindow(toInt32(static_cast<double>(_popUpId)));
    context().appService().tracking().intermediaryScreenHandle(TrackingService::SHOP);
    close();
}

void OutOfGems::leave() {
    context().appService().tracking().intermediaryScreenHandle(TrackingService::CLOSED);
    close();
}

}  // namespace brinvale
