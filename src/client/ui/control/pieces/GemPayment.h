#pragma once

#include <string_view>

#include "base/Callback.h"

namespace brinvale {

/// The one way to spend gems. A player who has too few is told so, and led to the shop; the origin says to tracking
/// where that happened. One who wants to be asked is asked, and the stock is looked at again after the answer. Only
/// then the purchase is called, which takes the gems.
///
/// The purchase's owner is kept for as long as the question is open: it is called even when its window has closed.
/// False when the gems were too few.
bool payWithGems(int price, std::string_view origin, const Callback<>& purchase);

}  // namespace brinvale
