/*
 * Cuts a path into the legs to and from a berth and hands berths to ships. Arrivals and departures
 * use separate weak slots, so one ship may leave while another comes in. Ships that find no berth
 * go to PENDING, and checkPendingShips calls them in later through the same callIn.
 */
#include "client/model/vessels/ShipDock.h"

#include <algorithm>

#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

ShipDock::ShipDock(const ShipPathDefinition& path, std::string_view offerType)
    : _dockingRotation(path.dockingRotation()), _offerType(offerType) {
    const BezierPath& way = path.path().value();
    // With dockIndex 2 the berth is 3: the entrance is leg(0, 3), the short one leg(2, 3), and the
    // short exit leg(3, 5).
    const int berth = path.dockIndex() + 1;
    _entrance = way.leg(0, berth);
    _shortEntrance = way.leg(berth - 1, berth);
    _exit = way.leg(berth, way.segmentCount());
    _shortExit = way.leg(berth, berth + 2);
}

void ShipDock::setArrivingShip(ShipModel* ship) { _arrivingShip = weakOf(ship); }

void ShipDock::setDepartingShip(ShipModel* ship) { _departingShip = weakOf(ship); }

bool ShipDock::accepts(const ShipModel& ship) const { return _offerType.empty() || _offerType == ship.sourceType(); }

void ShipDock::callIn(ShipModel& ship, double timePassed) {
    // The berth must be taken and known to the ship first, because the leg may end inside
    // setSailToDocks().
    setArrivingShip(&ship);
    ship.setDock(refOf(this));
    ship.setSailToDocks(timePassed);
}

void ShipDock::tryToAssignArrivalDock(ShipModel& ship, Pool dockPool, double timePassed) {
    const auto free =
        std::ranges::find_if(dockPool, [&](const auto& dock) { return dock->accepts(ship) && !dock->arrivingShip(); });
    if (free != dockPool.end())
        (*free)->callIn(ship, timePassed);
    else if (ship.state() != ShipModel::PENDING)
        ship.setPending();
}

bool ShipDock::tryToAssignDepartureDock(ShipModel& ship, Pool dockPool, double timePassed) {
    // Only the departing slot counts; neither a moored ship nor the offer type bars a berth.
    const auto free = std::ranges::find(dockPool, nullptr, &ShipDock::departingShip);
    if (free == dockPool.end()) return false;
    (*free)->setDepartingShip(&ship);
    ship.setDock(*free);
    ship.setSailFromDocks(timePassed);
    return true;
}

void ShipDock::checkPendingShips(ShipDock& dock, std::span<const Ref<ShipModel>> shipsPool) {
    // The order of the pool decides who goes first. That the berth is free isn't checked here.
    const auto waiting = std::ranges::find_if(
        shipsPool, [&](const auto& ship) { return ship->state() == ShipModel::PENDING && dock.accepts(*ship); });
    if (waiting != shipsPool.end()) dock.callIn(**waiting, 0);
}

}  // namespace brinvale
