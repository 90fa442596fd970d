/*
 * Ties the ids of the common windows to the classes that run them. Opening by id depends on this
 * table, so a new common window needs its header included above and a line of its own below.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/common/BuyMoreSailors.h"
#include "client/ui/control/common/CaptainMigration.h"
#include "client/ui/control/common/ConnectionInfo.h"
#include "client/ui/control/common/ErrorScreenControl.h"
#include "client/ui/control/common/GemPaymentConfirmation.h"
#include "client/ui/control/common/OutOfGems.h"
#include "client/ui/control/common/PurchaseLoading.h"
#include "client/ui/control/common/RateBox.h"
#include "client/ui/control/common/SupportDialog.h"
#include "client/ui/control/common/TextHint.h"

namespace brinvale {

// Fills the caller's table and keeps nothing itself. Each id is paired with one class here, and
// the order of the lines carries no meaning.
void addCommonWindows(WindowTable& table) {
    table.map<BuyMoreSailors>(UIView::BUY_MORE_SAILORS);
    table.map<CaptainMigration>(UIView::CAPTAIN_MIGRATION);
    table.map<ConnectionInfo>(UIView::CONNECTION_INFO);
    table.map<ErrorScreenControl>(UIView::ERROR_SCREEN);
    table.map<GemPaymentConfirmation>(UIView::GEM_PAYMENT_CONFIRMATION);
    table.map<OutOfGems>(UIView::OUT_OF_GEMS);
    table.map<PurchaseLoading>(UIView::PURCHASE_LOADING);
    table.map<RateBox>(UIView::RATE);
    table.map<SupportDialog>(UIView::SUPPORT_DIALOG);
    table.map<TextHint>(UIView::TEXT_HINT);
}

}  // namespace brinvale
