/*
 * Implements what the kinds of places share: position, progress, captain charges, refresh and
 * highlight. Kinds override errand(), errandOf() and the progress getters, and the shared methods
 * here build on those. The position is stored as a centre, from which the edges are derived.
 * init() must run before the position is read, since the constructor leaves it at 0.
 */
#include "client/model/map/MapLocationModel.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/definition/map/MapLocationPath.h"
#include "client/game/rules/map/PlaceRules.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/vessels/ShipModel.h"

namespace brinvale {

MapLocationModel::MapLocationModel(Ref<MapLocationDefinition> definition)
    : MapLocationModel(std::move(definition), Crate()) {}

MapLocationModel::MapLocationModel(Ref<MapLocationDefinition> definition, Crate crate)
    : _definition(std::move(definition)), _crate(std::move(crate)) {}

void MapLocationModel::init() { updatePosition(_definition->getMapX(), _definition->getMapY()); }

std::string MapLocationModel::toString() const {
    return "MapLocation model " + std::string(objectType().toString()) + "(id " + uniqueId() + ")";
}

Errand::Kind MapLocationModel::errandKindOf(const ShipModel& ship) const {
    return errandOf(ship, ship.mapLocationLevel()).kind;
}

bool MapLocationModel::chargeCaptain(const ShipModel& ship, const CaptainModel& captain,
                                     std::int32_t targetLevel) const {
    const Errand errand = errandOf(ship, targetLevel);
    // A trading ship is measured by the amount it trades, any other by the capacity it uses.
    const bool isTrade = errand.kind == Errand::BARTER || errand.kind == Errand::SELL;
    return errand.chargesCaptain(captain.bonusType(), {ship.capacity(), ship.sailors()},
                                 isTrade ? ship.tradeAmount() : ship.capacityUsed(), ship.sailorsUsed());
}

bool MapLocationModel::isCaptainUsable(const ShipModel& ship, const CaptainModel& captain, double value) const {
    return errand().isCaptainUsable(captain.bonusType(), {ship.capacity(), ship.sailors()}, wanted(value));
}

Errand MapLocationModel::errandOf(const ShipModel&, std::int32_t) const { return errand(); }

// With a goal of 100, progress of 60 and 30 on the way, 10 remain, so of 25 available 10 are
// wanted.
double MapLocationModel::wanted(double available) const { return std::min(available, remaining()); }

void MapLocationModel::updateProgress(std::int32_t) {}

void MapLocationModel::addProgressOnTheWay(std::int32_t amount) {
    // The sum is formed as a double and then saturated, so large amounts can't overflow the 32-bit
    // counter.
    _progressOnTheWay = saturated(static_cast<double>(_progressOnTheWay) + amount);
}

void MapLocationModel::refresh(bool speedup) {
    // Clearing the time ends isRefreshing(), which needs a value above 0.
    _confirmTime = 0;
    _refreshSpeedup = speedup;
}

std::int32_t MapLocationModel::left() const { return toInt32(_isoX - isoWidth() / 2.0); }

std::int32_t MapLocationModel::right() const { return toInt32(_isoX + isoWidth() / 2.0); }

std::int32_t MapLocationModel::top() const { return toInt32(_isoY - isoHeight() / 2.0); }

std::int32_t MapLocationModel::bottom() const { return toInt32(_isoY + isoHeight() / 2.0); }

Rect MapLocationModel::bounds() const {
    return {_isoX, _isoY, static_cast<double>(isoWidth()), static_cast<double>(isoHeight())};
}

void MapLocationModel::updatePosition(double posX, double posY) {
    // A corner at 100 with a width of 40 gives the centre 120; left() then answers 100 and right()
    // 140.
    _isoX = posX + isoWidth() / 2.0;
    _isoY = posY + isoHeight() / 2.0;
}

std::span<const Vector2D> MapLocationModel::points() const {
    const MapLocationPath* path = getPath();
    return path ? path->points() : std::span<const Vector2D>();
}

void MapLocationModel::showPathForLocation(std::string_view id, ObjectType type) {
    setDrawPath(id.empty() || (type == objectType() && id == uniqueId()));
}

void MapLocationModel::over() {
    // The flag changes before the event goes out, so a listener that calls over() again doesn't
    // cause a second one.
    if (!std::exchange(_isOver, true)) dispatch(MapLocationModelEvent::MOUSE_OVER);
}

void MapLocationModel::out() {
    if (std::exchange(_isOver, false)) dispatch(MapLocationModelEvent::MOUSE_OUT);
}

std::int32_t MapLocationModel::notifId() const { return toInt32(parseReal(uniqueId())); }

}  // namespace brinvale
