/*
 * Moves one ship through its states by tweens and timers and keeps its voyage, levels and cargo.
 * Each leg starts by stopping the one before, sets the state, and then runs a tween or timer whose
 * end raises an event or starts the next step. The half-way timer runs beside the legs and
 * outlives their changes. setMapLocation() must come before the sea leg and handleHalfway(), since
 * both reckon from travelTime(), which is 0 without a destination.
 */
#include "client/model/vessels/ShipModel.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/rules/VoyageRules.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/vessels/ShipDock.h"
#include "client/service/localization/Localization.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

// Fast ships take as long as others, on a shorter way, and fade at its far end. Seconds.
constexpr double FAST_LEG_TIME = 10;
// The fade runs from second 8 to 9 and so is over before the leg ends at 10.
constexpr double FAST_FADEOUT_DELAY = 8;
constexpr double FAST_FADEOUT_TIME = 1;

void stopAndDrop(Ref<Tween>& tween) {
    // The handle is emptied before stop() runs, so it never points to a stopped tween.
    if (tween) std::exchange(tween, nullptr)->stop();
}

/// What is over inside its starting call may have started its successor already, whose handle must stay.
void keepIfRunning(Ref<Tween>& handle, Ref<Tween> started) {
    if (started->isRunning()) handle = std::move(started);
}

}  // namespace

void VesselPosition::setX(double x) {
    // A move from 10 to 13 stores 3, and a second call with 13 keeps that 3, so the heading
    // survives a frame without movement.
    if (x != _x) _distanceX = x - _x;
    _x = x;
}

void VesselPosition::setY(double y) {
    if (y != _y) _distanceY = y - _y;
    _y = y;
}

// Without the reset the last step stays, and a ship put at its berth keeps its heading.
void VesselPosition::setPosition(double x, double y, bool resetDistance) {
    _x = x;
    _y = y;
    if (resetDistance) setDistance(0, 0);
}

void VesselPosition::setDistance(double x, double y) {
    _distanceX = x;
    _distanceY = y;
}

ShipModel::ShipModel(Ref<ShipDefinition> definition, std::string objectId, std::int32_t capacityLevel,
                     std::int32_t sailorsLevel, std::string_view sourceType)
    : _definition(std::move(definition)), _objectId(std::move(objectId)), _sourceType(sourceType) {
    // Bought and effective levels start out equal; only setLevel() also fills in capacity and
    // crew.
    setUpgradeLevel(capacityLevel, UpgradeType::CAPACITY);
    setUpgradeLevel(sailorsLevel, UpgradeType::SAILORS);
    setLevel(capacityLevel, UpgradeType::CAPACITY);
    setLevel(sailorsLevel, UpgradeType::SAILORS);
}

bool ShipModel::isOf(std::string_view defId, const std::optional<std::vector<std::string>>& sourceTypes) const {
    // No list admits every source, but an empty list admits none.
    return this->defId() == defId && (!sourceTypes || std::ranges::count(*sourceTypes, _sourceType) > 0);
}

std::int32_t ShipModel::level() const { return _definition->levelOf(_capacityLevel, _sailorsLevel); }

std::int32_t ShipModel::upgradeLevel() const {
    return _definition->levelOf(_capacityUpgradeLevel, _sailorsUpgradeLevel);
}

void ShipModel::setUpgradeLevel(std::int32_t value, UpgradeType type, bool dispatchChanged) {
    // Each test shuts out only the opposite track, so a type that is neither of the two sets both.
    if (type != UpgradeType::SAILORS) _capacityUpgradeLevel = value;
    if (type != UpgradeType::CAPACITY) _sailorsUpgradeLevel = value;
    if (dispatchChanged) dispatch(ShipModelEvent::UPGRADE_LEVEL_CHANGED);
}

void ShipModel::setLevel(std::int32_t level, UpgradeType type, bool dispatchChanged) {
    if (type != UpgradeType::SAILORS) {
        _capacityLevel = level;
        // The value is stored, so it must be refreshed together with the level.
        _capacity = getCapacity(level);
    }
    if (type != UpgradeType::CAPACITY) {
        _sailorsLevel = level;
        _sailors = getSailors(level);
    }
    if (dispatchChanged) dispatch(ShipModelEvent::LEVEL_CHANGED);
}

void ShipModel::setMapLocation(Voyage voyage) {
    _voyage = std::move(voyage);
    // A trade always fills the whole ship, whatever load the voyage came with.
    if (_voyage.mkpOutputDef || _voyage.dealerTradeDef) _voyage.capacityUsed = _capacity;
    // Needs the new voyage in place, as travelTime() reads its destination and level. Sent at 1000
    // with 600 seconds of travel, the ship is due at 1600. This and the two debug values survive
    // setToDefault().
    _arrivalTime = _voyage.sentTimestamp + travelTime();
    _capacityUsedDebug = _voyage.capacityUsed;
    _sailorsUsedDebug = _voyage.sailorsUsed;
}

ObjectType ShipModel::mapLocationType() const { return mapLocation() ? mapLocation()->objectType() : ObjectType(); }

const MapLocationPath* ShipModel::getPath() const { return mapLocation() ? mapLocation()->getPath() : nullptr; }

std::int32_t ShipModel::travelTime() const { return mapLocation() ? mapLocation()->getTravelTime(_voyage.level) : 0; }

bool ShipModel::hasDelivered() const { return halfwayPassed() && VoyageRules::deliversHalfway(mapLocationType()); }

bool ShipModel::canCancel(std::int64_t now) const {
    // A ship sent at 1000 can be called back up to 1029, no longer at 1030.
    return mapLocation() && !hasDelivered() && now < sentTimestamp() + TIME_TO_CANCEL;
}

void ShipModel::setToDefault() {
    _focusType = NONE_FOCUS;
    // Level, half-way flag and contractor id are carried over; the rest, the sending time and
    // trades included, returns to its defaults. Whoever wants the flag cleared must do so
    // separately.
    _voyage = {.destination = nullptr,
               .level = _voyage.level,
               .halfwayPassed = _voyage.halfwayPassed,
               .socialContractorId = _voyage.socialContractorId};
}

void ShipModel::cancel() {
    _cargo = nullptr;
    // setToDefault() would keep the flag, and handleHalfway() would then do nothing on the next
    // voyage.
    _voyage.halfwayPassed = false;
    setToDefault();
    cleanup();
}

void ShipModel::speedup(std::int64_t timestamp) {
    // The sending time is moved back so that the voyage ends now: at 5000 with 600 seconds of
    // travel it becomes 4400. The destination must still be set for this.
    _voyage.sentTimestamp = timestamp - travelTime();
    // Set without HALFWAY_PASSED, and cleanup() stops the timer that would have sent it.
    _voyage.halfwayPassed = true;
    _focusType = NONE_FOCUS;
    cleanup();
}

std::string_view ShipModel::nameOf(State state) {
    // Indexed by State, so the order must match the enum.
    constexpr std::string_view NAMES[] = {"ShipModel.IDLE",       "ShipModel.PENDING",  "ShipModel.TO_DEPOT",
                                          "ShipModel.FROM_DOCKS", "ShipModel.TO_DOCKS", "ShipModel.AT_DOCKS",
                                          "ShipModel.AT_SEA"};
    return NAMES[state];
}

void ShipModel::setState(State state) {
    _state = state;
    dispatch(ShipModelEvent::STATE_CHANGED);
}

void ShipModel::setPending() {
    stopLeg();
    setState(PENDING);
}

void ShipModel::setSailFromDocks(double timePassed) {
    stopLeg();
    log.debug("setSailFromDocks timePassed: {0}", {timePassed});
    setState(FROM_DOCKS);
    setAlpha(1);

    const bool fast = isFast();
    const double seconds = fast ? FAST_LEG_TIME : _definition->departureTime();
    // Without a berth there is no path to follow, so the ship goes straight to sea.
    if (!_dock || timePassed >= seconds) return onSailFromDocksFinished();
    sail(fast ? _dock->shortExit() : _dock->exit(), seconds, timePassed, on<&ShipModel::onSailFromDocksFinished>(this));
    // Started at 0 this passes -8 and waits 8 seconds; started at 8.5 it passes 0.5 and begins
    // half faded.
    if (fast) fade(0, FAST_FADEOUT_TIME, timePassed - FAST_FADEOUT_DELAY);
}

void ShipModel::onSailFromDocksFinished() {
    log.debug("onSailFromDocksFinished");
    setSailOnSea();
}

void ShipModel::setSailOnSea(double timePassed) {
    stopLeg();
    log.debug("setSailOnSea timePassed: {0}", {timePassed});
    setState(AT_SEA);
    if (isOffer()) return;  // it never comes back
    // timePassed counts from the start of the sea leg, so the time spent leaving is taken off too:
    // 600 seconds of travel, 10 of departure and 100 passed leave 490.
    const double seconds = travelTime() - timePassed - _definition->departureTime();
    keepIfRunning(_onSeaTimer, tweens().after(seconds, on<&ShipModel::onSailOnSeaFinished>(this)));
}

void ShipModel::onSailOnSeaFinished() {
    log.debug("onSailOnSeaFinished");
    dispatch(ShipModelEvent::SAILING_ON_SEA_FINISHED);
}

void ShipModel::handleHalfway(double timePassed) {
    // A voyage that is already half way gets no second timer and no second event.
    if (!mapLocation() || halfwayPassed()) return;
    // Whole seconds, cut off: 600 seconds of travel with 100 passed leave 201, and 5 with none
    // passed leave 3 out of 3.5.
    const double timeLeft = std::trunc(travelTime() / 2.0 + 1 - timePassed);
    log.debug("handleHalfway timeLeft: {0}", {timeLeft});
    // A repeated call replaces the timer, so the event can't come twice.
    stopAndDrop(_halfWayTimer);
    keepIfRunning(_halfWayTimer, tweens().after(timeLeft, on<&ShipModel::onHalfwayPassed>(this)));
}

void ShipModel::onHalfwayPassed() {
    // Set before the event, so that listeners asking hasDelivered() get the new answer.
    _voyage.halfwayPassed = true;
    dispatch(ShipModelEvent::HALFWAY_PASSED);
}

void ShipModel::setSailToDocks(double timePassed) {
    stopLeg();
    log.debug("setSailToDocks timePassed: {0}", {timePassed});
    setState(TO_DOCKS);

    const bool fast = isFast();
    const double seconds = fast ? FAST_LEG_TIME : _definition->arrivalTime();
    const bool isOver = !_dock || timePassed >= seconds;
    // A fast ship starts unseen and fades in; one whose leg is already over must appear whole, as
    // no fade will run.
    setAlpha(fast && !isOver ? 0 : 1);
    if (isOver) return onSailToDocksFinished();
    // Of two tweens that end together the older one ends first: the ship is whole when it moors.
    if (fast) fade(1, seconds, timePassed);
    sail(fast ? _dock->shortEntrance() : _dock->entrance(), seconds, timePassed,
         on<&ShipModel::onSailToDocksFinished>(this));
}

void ShipModel::onSailToDocksFinished() {
    log.debug("onSailToDocksFinished");
    setState(AT_DOCKS);
    // Needed when the leg was over at once and no tween brought the ship here. The short entrance
    // ends at the same berth.
    if (_dock) setPosition(_dock->entrance().end.x, _dock->entrance().end.y);
    dispatch(ShipModelEvent::SAILING_TO_DOCKS_FINISHED);
}

void ShipModel::setSailToDepot(bool immediatelly) {
    stopLeg();
    log.debug("setSailToDepot");
    setState(TO_DEPOT);
    // With no duration the ship may be IDLE before this call returns. The alpha stays at 0
    // afterwards, until a leg from or to the docks sets it again.
    keepIfRunning(_fade, tweens().to(tweened<&ShipModel::alpha, &ShipModel::setAlpha>(this), 0,
                                     immediatelly ? 0 : FADEOUT_DELAY, easing::sineInOut,
                                     {.beside = true, .onComplete = on<&ShipModel::onSailingToDepotFinished>(this)}));
}

bool ShipModel::isFast() const { return !isOffer() && context().gameSettings().fastShips(); }

// The ship stops its own tweens, so none needs to be looked for among all those that run.
void ShipModel::sail(const PathLeg& leg, double seconds, double timePassed, const Callback<>& then) {
    // The reset makes isMoving() false until the first step, so no heading is taken from the jump
    // to the start of the leg.
    _position.setPosition(leg.start.x, leg.start.y, true);
    // The tween goes through stepX and stepY because these record the distances that setPosition()
    // would not.
    _tween = tweens().to({{tweened<&ShipModel::isoX, &ShipModel::stepX>(this), leg.x},
                          {tweened<&ShipModel::isoY, &ShipModel::stepY>(this), leg.y}},
                         seconds, easing::sineInOut, {.passed = timePassed, .beside = true, .onComplete = then});
}

void ShipModel::fade(double alpha, double seconds, double timePassed) {
    _fade = tweens().to(tweened<&ShipModel::alpha, &ShipModel::setAlpha>(this), alpha, seconds, easing::linear,
                        {.passed = timePassed, .beside = true});
}

// Leaves the half-way timer running, since that spans several legs; cleanup() stops it as well.
void ShipModel::stopLeg() {
    stopAndDrop(_tween);
    stopAndDrop(_fade);
    stopAndDrop(_onSeaTimer);
}

void ShipModel::cleanup() {
    stopLeg();
    stopAndDrop(_halfWayTimer);
}

double ShipModel::dockingRotation() const { return _dock ? _dock->dockingRotation() : 0; }

bool ShipModel::isMoving() const {
    return (_state == FROM_DOCKS || _state == TO_DOCKS) && (distanceX() != 0 || distanceY() != 0);
}

void ShipModel::setAlpha(double alpha) {
    _alpha = alpha;
    // Called after the value is stored, so the one who draws can read alpha().
    _alphaChangedCallback();
}

bool ShipModel::chargeCaptain() const {
    // False once the destination is gone, so it must be asked before setToDefault().
    return _captain && mapLocation() && mapLocation()->chargeCaptain(*this, *_captain, _voyage.level);
}

void ShipModel::addCargo(Ref<ShipCargoModel> cargo, bool dispatchAdded) {
    _cargo = std::move(cargo);
    if (dispatchAdded) dispatch(ShipModelEvent::CARGO_ADDED);
}

void ShipModel::claimCargo() {
    _cargo = nullptr;
    // Cleared before setToDefault(), which would carry it over to the next voyage. Unlike
    // cancel(), this leaves a running leg alone.
    _voyage.halfwayPassed = false;
    setToDefault();
    // By now cargo() and mapLocation() are null, so listeners can't read the yield from the ship.
    dispatch(ShipModelEvent::CARGO_CLAIMED);
}

std::int32_t ShipModel::notifId() const { return toInt32(parseReal(_objectId)); }

std::string ShipModel::toString() const {
    return localized(nameLoc()) + "; lvl " + toText(level()) + "; next " + toText(upgradeLevel()) + "; id " +
           _objectId + "; state " + std::string(nameOf(_state));
}

void ShipModel::onDispose() {
    // Tweens and timers go first, so none calls back into a ship that is being disposed of.
    cleanup();
    _alphaChangedCallback = nullptr;
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
