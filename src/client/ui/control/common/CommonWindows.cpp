#include "client/ui/WindowTable.h"
#include "client/ui/control/common/ConnectionInfo.h"
#include "client/ui/control/common/ErrorScreenControl.h"
#include "client/ui/control/common/GemPaymentConfirmation.h"
#include "client/ui/control/common/OutOfGems.h"

namespace brinvale {

void addCommonWindows(WindowTable& table) {
    table.map<ConnectionInfo>(UIView::CONNECTION_INFO);
    table.map<ErrorScreenControl>(UIView::ERROR_SCREEN);
    table.map<GemPaymentConfirmation>(UIView::GEM_PAYMENT_CONFIRMATION);
    table.map<OutOfGems>(UIView::OUT_OF_GEMS);
}

}  // namespace brinvale
