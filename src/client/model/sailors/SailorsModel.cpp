/*
 * Keeps the number of waiting sailors and lets it grow with time. Building events maintain the
 * list of houses, from which updateProduction() sums the hourly rate and the capacity; the timed
 * update() turns elapsed milliseconds into whole sailors. Both report through events, as does
 * addSailors(), whose event is marked as not born.
 */
#include "client/model/sailors/SailorsModel.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double HOUR = 3'600'000;

/// The server's time may jump; sailors come by the machine's.
double millis() { return static_cast<double>(platform().clock().millis()); }

}  // namespace

void SailorsModel::start(std::int32_t sailors) {
    _count = sailors;
    // Set before the trigger is added, so that the first update counts from now and not from 0.
    _lastUpdate = millis();
    BuildablesModel& city = context().buildablesModel();
    _buildings = city.getBuildings();
    updateProduction();
    city.addEventListener(BuildablesModelEvent::BUILDINGS_ADDED, on<&SailorsModel::onBuilt>(this));
    city.addEventListener(BuildablesModelEvent::BUILDINGS_UPGRADED, on<&SailorsModel::onBuilt>(this));
    city.addEventListener(BuildablesModelEvent::BUILDINGS_REMOVED, on<&SailorsModel::onRemoved>(this));
    context().synchronizedTime().addTrigger(on<&SailorsModel::update>(this), 1, true);
}

// Also serves upgrades: a building already in the list isn't added twice, but its new values enter
// the sums.
void SailorsModel::onBuilt(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings)
        if (std::ranges::find(_buildings, building) == _buildings.end()) _buildings.push_back(building);
    updateProduction();
}

void SailorsModel::onRemoved(const BuildablesModelEvent& event) {
    for (const auto& building : event.buildings) std::erase(_buildings, building);
    updateProduction();
}

void SailorsModel::updateProduction() {
    double regen = 0, capacity = 0;
    for (const auto& building : _buildings) {
        regen += building->sailorsRegen();
        capacity += building->sailorsCapacity();
    }
    // Listeners hear only of real changes.
    if (regen == _regen && capacity == _capacity) return;
    _regen = regen;
    _capacity = capacity;
    dispatchEvent(SailorsModelEvent(SailorsModelEvent::PRODUCTION_UPDATED));
}

void SailorsModel::update() {
    // A house that is still being placed shows what it will give, but nobody moves in: the server doesn't know it yet.
    double regen = _regen, capacity = _capacity;
    if (!_buildings.empty() && _buildings.back()->isNew()) {
        regen -= _buildings.back()->sailorsRegen();
        capacity -= _buildings.back()->sailorsCapacity();
    }

    const double now = millis();
    if (_count >= capacity) {
        _lastUpdate = now;  // a full house builds up no credit
        return;
    }
    const double timePerSailor = HOUR / regen;
    // At a rate of 0 the time per sailor is infinite, so this returns as well.
    if (!(now - _lastUpdate > timePerSailor)) return;
    const double born = std::floor((now - _lastUpdate) / timePerSailor);
    // Moves on only by the time used up, so the remainder isn't lost. At 120 an hour a sailor
    // takes 30,000 ms; after 70,000 ms two are born and 10,000 ms carry over.
    _lastUpdate += born * timePerSailor;
    _count = std::min(_count + born, capacity);
    dispatchEvent(SailorsModelEvent(SailorsModelEvent::COUNT_UPDATED));
}

// Doesn't cap at the capacity; update() then adds nobody until the count falls below it.
void SailorsModel::addSailors(double sailors) {
    if (sailors == 0) return;
    _count += sailors;
    dispatchEvent(SailorsModelEvent(SailorsModelEvent::COUNT_UPDATED, false));
}

}  // namespace brinvale
