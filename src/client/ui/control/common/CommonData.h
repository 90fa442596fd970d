#pragma once

#include <string>

#include "base/Callback.h"

// What the small common windows are opened with.

namespace brinvale {

struct PurchaseLoadingData {
    Callback<> onClosed;  ///< closes the window that began the purchase
};

struct SupportDialogData {
    std::string address;  ///< of the help desk
};

}  // namespace brinvale
