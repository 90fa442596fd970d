#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"

// What the small common windows are opened with.

namespace brinvale {

struct PurchaseLoadingData {
    Callback<> onClosed;  ///< closes the window that began the purchase
};

struct TextHintData {
    std::vector<std::string> keys;  ///< one of them is shown, by chance
};

struct SupportDialogData {
    std::string address;  ///< of the help desk
};

}  // namespace brinvale
