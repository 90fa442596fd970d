/*
 * Ties the view ids of the payment windows to the controller classes that run them, from the shop
 * and the packs to the results and notices, by one call on the table it is given.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/payment/PaymentResults.h"
#include "client/ui/control/payment/ProductPurchase.h"
#include "client/ui/control/payment/SpecialPack.h"

namespace brinvale {

void addPaymentWindows(WindowTable& table) {
    table.map<PaymentConfirmation>(UIView::PAYMENT_CONFIRMATION);
    table.map<PaymentDisabled>(UIView::PAYMENT_DISABLED);
    table.map<PaymentProcess>(UIView::PAYMENT_PROCESS);
    table.map<ProductPurchase>(UIView::PRODUCT_PURCHASE);
    table.map<SpecialPack>(UIView::SPECIAL_PACK);
    table.map<SpecialPackPaymentConfirmation>(UIView::SPECIAL_PACK_PAYMENT_CONFIRMATION);
}

}  // namespace brinvale
