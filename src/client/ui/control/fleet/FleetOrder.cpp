/*
 * Tells from a ship's state and sending time where it is in its voyage, and sorts ships by one
 * composite key built from these answers.
 */
#include "client/ui/control/fleet/FleetOrder.h"

#include <algorithm>
#include <tuple>

#include "base/Numbers.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

namespace {

int rankInFleet(const ShipModel& ship) {
    if (ship.state() == ShipModel::AT_DOCKS) return ship.cargo() ? 1 : 0;
    if (ship.state() == ShipModel::TO_DOCKS) return 2;
    return ship.state() == ShipModel::PENDING ? 3 : 4;
}

}  // namespace

// With a travel time of 600, sent at 1000, a ship has 400 left at 1200.
std::int64_t getTimeRemaining(const ShipModel& ship, std::int64_t now) {
    return ship.travelTime() - (now - ship.sentTimestamp());
}

bool isUnderWay(const ShipModel& ship) {
    return ship.state() == ShipModel::FROM_DOCKS || ship.state() == ShipModel::AT_SEA;
}

bool wasSentRecently(const ShipModel& ship, std::int64_t now) {
    return now - ship.sentTimestamp() <= ShipModel::TIME_TO_CANCEL;
}

void sortShips(std::vector<Ref<ShipModel>>& ships, FleetOrder order, std::int64_t now) {
    // Keys compare from left to right, smaller first; false comes before true, hence the negated
    // isOnTop.
    std::ranges::stable_sort(ships, {}, [&](const Ref<ShipModel>& ship) {
        const bool isOnTop = order == FleetOrder::LIST && wasSentRecently(*ship, now);
        // A ship that is mooring this very moment hasn't forgotten its voyage yet.
        const std::int64_t remaining = ship->state() == ShipModel::AT_DOCKS ? 0 : getTimeRemaining(*ship, now);
        // Recent ships go by sending time, the earliest first. Later ties put the higher defId
        // number first, then the lower objectId.
        return std::tuple(!isOnTop, isOnTop ? ship->sentTimestamp() : 0, rankInFleet(*ship), remaining,
                          -std::int64_t{parseLeadingInt(ship->defId())}, parseLeadingInt(ship->objectId()));
    });
}

}  // namespace brinvale
