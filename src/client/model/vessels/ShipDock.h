#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "base/Object.h"
#include "client/game/utils/BezierPath.h"

namespace brinvale {

class ShipModel;
class ShipPathDefinition;

/// A berth, with the ways to it and from it. The fleet has one pool of berths and the offers have another. The
/// functions here hand berths out; the pool's owner frees them as its ships move on.
class ShipDock : public Object {
public:
    using Pool = std::span<const Ref<ShipDock>>;

    /// The definition must have a path(). With an offer type the berth is only for ships of that SourceType.
    explicit ShipDock(const ShipPathDefinition& path, std::string_view offerType = {});

    const PathLeg& entrance() const { return _entrance; }
    const PathLeg& exit() const { return _exit; }
    // For players who want fast ships: only the segments next to the berth.
    const PathLeg& shortEntrance() const { return _shortEntrance; }
    const PathLeg& shortExit() const { return _shortExit; }
    std::int32_t dockingRotation() const { return _dockingRotation; }
    const std::string& offerType() const { return _offerType; }

    /// The ship that sails in or lies here; nullptr when the berth is free.
    ShipModel* arrivingShip() const { return _arrivingShip.lock().get(); }
    void setArrivingShip(ShipModel* ship);
    /// The ship that sails out. The next one needn't wait for it.
    ShipModel* departingShip() const { return _departingShip.lock().get(); }
    void setDepartingShip(ShipModel* ship);

    /// Lets the ship sail into the first free berth that takes it, or wait.
    static void tryToAssignArrivalDock(ShipModel& ship, Pool dockPool, double timePassed = 0);
    /// Lets it sail out of the first berth that nobody is leaving. False, and nothing happens, when there is none.
    static bool tryToAssignDepartureDock(ShipModel& ship, Pool dockPool, double timePassed = 0);
    /// Gives a berth that was just freed to the first of the ships that waits for such a one.
    static void checkPendingShips(ShipDock& dock, std::span<const Ref<ShipModel>> shipsPool);

private:
    bool accepts(const ShipModel& ship) const;
    void callIn(ShipModel& ship, double timePassed);

    PathLeg _entrance, _shortEntrance, _exit, _shortExit;
    std::int32_t _dockingRotation;
    std::string _offerType;
    Weak<ShipModel> _arrivingShip, _departingShip;
};

}  // namespace brinvale
