/*
 * Spins an icon until the payment service reports a confirmation, a cancellation or a failure. All
 * three lead to close(), which first runs the callback that came with the data.
 */
#include "client/ui/control/common/PurchaseLoading.h"

#include "client/config/GameContext.h"
#include "client/service/payment/IPaymentService.h"
#include "client/ui/control/pieces/Motions.h"

namespace brinvale {

void PurchaseLoading::start() {
    ViewController::start();
    for (const std::string_view end : {PaymentServiceEvent::PAYMENT_CONFIRMATION,
                                       PaymentServiceEvent::PAYMENT_CANCELLED, PaymentServiceEvent::PAYMENT_FAILD})
        mapListener(context().paymentService(), end, on<&PurchaseLoading::close>(this));
    spin(_loadingIco, 1);
}

void PurchaseLoading::close() {
    // The member is emptied before the callback runs, so a repeated close() can't run it twice.
    std::exchange(_onClosed, {})();
    ViewController::close();
}

}  // namespace brinvale
