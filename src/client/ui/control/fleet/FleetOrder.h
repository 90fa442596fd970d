#pragma once

#include <cstdint>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class ShipModel;

/// Seconds until it is back; less than 0 for a ship that is.
std::int64_t getTimeRemaining(const ShipModel& ship, std::int64_t now);
/// It leaves the harbour, or is at sea.
bool isUnderWay(const ShipModel& ship);
/// The last second in which the list keeps it on top is the first in which it can't be called back.
bool wasSentRecently(const ShipModel& ship, std::int64_t now);

enum class FleetOrder { BAR, LIST };

/// Ships that are ready come first, then those with cargo, the arriving, the waiting and those at sea, the next to come
/// home first. The list puts the ships that were sent recently before all of them.
void sortShips(std::vector<Ref<ShipModel>>& ships, FleetOrder order, std::int64_t now);

}  // namespace brinvale
