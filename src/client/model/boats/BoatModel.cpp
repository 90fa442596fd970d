/*
 * Turns a start time into a boat's place on its voyage and keeps it sailing from there.
 * setForSail() finds the turn and the leg; then the end of each leg starts the next, through
 * onAtFishingSpot() and onAtDockingSpot(), until no turns are left and the boat is idle.
 */
#include "client/model/boats/BoatModel.h"

#include <algorithm>

#include "client/game/definition/fleet/PathDefinitions.h"
#include "tween/Tweens.h"

namespace brinvale {

BoatDock::BoatDock(const BoatPathDefinition& path)
    : _dockRotation(path.dockRotation()), _spotRotation(path.spotRotation()) {
    const BezierPath& way = path.path().value();
    // With a dockIndex() of 2 and 7 segments the ways are leg(0, 3) and leg(3, 7), so both meet at
    // the fishing spot.
    const int spot = path.dockIndex() + 1;
    _pathTo = way.leg(0, spot);
    _pathFrom = way.leg(spot, way.segmentCount());
}

BoatModel::BoatModel(Ref<BoatDefinition> definition, std::int32_t level, Ref<BoatDock> dock, std::string objectId)
    : _definition(std::move(definition)),
      _level(&_definition->nearestLevel(level)),
      _dock(std::move(dock)),
      _objectId(std::move(objectId)) {}

bool BoatModel::isBelow(std::int32_t boatLevel) const { return level() < _definition->nearestLevel(boatLevel).levelId; }

void BoatModel::setLevel(std::int32_t value) {
    _level = &_definition->nearestLevel(value);
    dispatchEvent(BoatModelEvent(BoatModelEvent::LEVEL_UP));
}

void BoatModel::setState(State state) {
    _state = state;
    dispatchEvent(BoatModelEvent(BoatModelEvent::STATE_CHANGED));
}

void BoatModel::setForSail(std::int64_t timenow, std::int64_t startTime) {
    _startTime = startTime;
    setAtDocks();
    setState(FISHING);

    const std::int64_t passed = std::max<std::int64_t>(timenow - startTime, 0);
    // With a turnTime() of 100, 3 turns and 250 seconds passed, 2 turns are done, 1 is left and
    // the boat is 50 seconds into it.
    _turnsLeft = turnsCount() - static_cast<std::int32_t>(passed / turnTime());
    const auto intoTurn = static_cast<double>(passed % turnTime());
    if (intoTurn < ONE_WAY_TIME) return sailOut(intoTurn);
    place(_dock->pathTo().end);
    sailHome(intoTurn - ONE_WAY_TIME);
}

void BoatModel::sailOut(double timePassed) {
    _heading = Heading::OUT;
    sail(_dock->pathTo(), timePassed, on<&BoatModel::onAtFishingSpot>(this));
}

/// For a boat that has been at the spot so long. It fishes for what the two ways leave of the turn.
void BoatModel::sailHome(double timePassed) {
    _heading = Heading::HOME;
    const double wait = _level->turnLength() - 2 * ONE_WAY_TIME;
    // Negative while the boat still fishes: with a wait of 60, 10 seconds at the spot give -50,
    // and 70 give 10 seconds of sailing.
    sail(_dock->pathFrom(), timePassed - wait, on<&BoatModel::onAtDockingSpot>(this));
}

void BoatModel::sail(const PathLeg& leg, double timePassed, const Callback<>& then) {
    // Two tweens would otherwise pull at the same coordinates.
    if (_leg) _leg->stop();
    _leg = tweens().to({{tweened<&BoatModel::isoX, &BoatModel::setIsoX>(this), leg.x},
                        {tweened<&BoatModel::isoY, &BoatModel::setIsoY>(this), leg.y}},
                       ONE_WAY_TIME, easing::quadInOut, {.passed = timePassed, .beside = true, .onComplete = then});
}

void BoatModel::onAtFishingSpot() {
    place(_dock->pathTo().end);
    sailHome(0);
    dispatchEvent(BoatModelEvent(BoatModelEvent::AT_FISHING_SPOT));
}

void BoatModel::onAtDockingSpot() {
    place(_dock->pathFrom().end);
    if (--_turnsLeft > 0)
        sailOut(0);
    else
        setState(IDLE);
    dispatchEvent(BoatModelEvent(BoatModelEvent::AT_DOCKING_SPOT));
}

// std::exchange hands back the old value, so _lastIso stays one step behind.
void BoatModel::setIsoX(double x) { _lastIso.x = std::exchange(_iso.x, x); }

void BoatModel::setIsoY(double y) { _lastIso.y = std::exchange(_iso.y, y); }

void BoatModel::onDispose() {
    // The tween's callbacks point to this boat.
    if (_leg) _leg->stop();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
