/*
 * Plans a trip before it is sent: its state, the sailors it costs or lacks, and the load shared
 * between ship and captain. Each TripRules method checks its obstacles in a fixed order and
 * returns at the first, so that order decides which one the player is told of. What remains goes
 * through fillHold() and heldAgainstStock(), or through tripWithCrew() where sailors are the
 * cargo. MilestoneTrack turns progress towards goals into a position and a percentage.
 */
#include "client/game/rules/map/TripRules.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/game/rules/VoyageRules.h"

namespace brinvale {

namespace {

// Rounds up, so part of a sailor counts as a whole one: 10 wanted with 7.5 at hand leaves 3
// missing.
std::int32_t sailorsShortOf(double wanted, const TripMeans& means) {
    return toInt32(std::ceil(std::max(wanted - means.sailors, 0.0)));
}

Trip tripForSailors(std::int32_t sailors, const TripMeans& means) {
    Trip trip{.sailors = VoyageRules::sailorsCost(sailors, means.captain)};
    trip.missingSailors = sailorsShortOf(trip.sailors, means);
    return trip;
}

Trip heldBack(Trip trip, Trip::State why) {
    trip.state = why;
    return trip;
}

Trip heldAgainstStock(Trip trip, bool hasMaterial = true) {
    // Missing sailors are looked at first, and a lack of material then only changes which of the
    // two states is given.
    if (trip.missingSailors > 0) return heldBack(trip, hasMaterial ? Trip::NO_SAILORS : Trip::NO_SAILORS_OR_MATERIAL);
    trip.state = hasMaterial ? Trip::READY : Trip::NO_MATERIAL;
    return trip;
}

/// The captain's share is only what they add below the limit.
void fillHold(Trip& trip, double byShip, double byCaptain, double limit) {
    limit = std::max(limit, 0.0);
    // A ship's 100 and a captain's 30 under a limit of 120 give 100 and 20. Subtracting from the
    // cut total keeps both parts adding up to it.
    trip.capacityUsed = toInt32(std::min(byShip, limit));
    trip.capacityUsedBonus = toInt32(std::min(byShip + byCaptain, limit)) - trip.capacityUsed;
}

void fillHold(Trip& trip, const TripMeans& means, double koef, double limit) {
    fillHold(trip, means.ship->capacity * koef, means.captain.capacityFlat() * koef, limit);
}

Trip tripWithCrew(const TripMeans& means, double koef, double wanted) {
    // The clamp needs a carry of at least 0, so callers rule out a goal with nothing left first.
    // If 12 can be carried and 8 are at hand, 8 sail, 4 are missing, and the trip is still ready.
    const double carry = std::min((means.ship->sailors + means.captain.crewFlat()) * koef, wanted);
    const std::int32_t sailors = toInt32(std::clamp(means.sailors, 0.0, carry));
    return {.state = sailors > 0 ? Trip::READY : Trip::NO_SAILORS,
            .sailors = sailors,
            .missingSailors = sailorsShortOf(carry, means)};
}

/// From the milestone before the next to the next, from 0 to 1.
double shareOfMilestone(const MilestoneTrack& track, std::size_t next) {
    const double from = next > 0 ? track.goals[next - 1] : 0, to = track.goals[next];
    // With goals of 100 and 300, a progress of 150 gives 0.25. Two equal goals give 1 instead of a
    // division by zero.
    return to > from ? (std::clamp<double>(track.progress, from, to) - from) / (to - from) : 1;
}

std::size_t nextMilestone(const MilestoneTrack& track) {
    // Stays on the last goal once all are confirmed. The goals mustn't be empty, or the
    // subtraction would wrap.
    return std::min<std::size_t>(std::max(track.confirmed, 0), track.goals.size() - 1);
}

}  // namespace

Trip TripRules::toContract(const TripMeans& means, const Errand& errand, const TripGoal& goal) {
    const bool isForCrew = errand.kind == Errand::CREW;
    // The sailors are worked out before the checks, so a trip that is held back still shows its
    // cost. For a crew errand they are the cargo and no cost.
    Trip trip = isForCrew ? Trip() : tripForSailors(errand.sailors, means);
    if (goal.progress >= goal.amount) return heldBack(trip, Trip::COMPLETE);
    if (goal.left() <= 0) return heldBack(trip, Trip::ON_THE_WAY);
    if (!means.ship) return heldBack(trip, Trip::NO_SHIP);
    if (isForCrew) return tripWithCrew(means, errand.koef, goal.left());

    // Neither more than the stock nor more than the goal still lacks is loaded.
    fillHold(trip, means, errand.koef, std::min(means.stock, goal.left()));
    return heldAgainstStock(trip, trip.load() > 0);
}

Trip TripRules::toOutpost(const TripMeans& means, const TripGoal& goal, bool hasLevel) {
    if (goal.progress >= goal.amount) return {Trip::COMPLETE};
    if (goal.left() <= 0) return {Trip::ON_THE_WAY};
    if (!hasLevel) return {Trip::LOCKED};
    if (!means.ship) return {Trip::NO_SHIP};
    // Who has no sailors at all is offered them as if none were on the way.
    return tripWithCrew(means, 1, means.sailors >= 1 ? goal.left() : goal.left() + goal.onTheWay);
}

Trip TripRules::toSite(const TripMeans& means, const Site& site) {
    Trip trip = tripForSailors(site.errand.sailors, means);
    if (site.isComplete) return heldBack(trip, Trip::COMPLETE);
    if (site.goal && site.goal->left() <= 0) return heldBack(trip, Trip::ON_THE_WAY);
    if (!means.ship) return heldBack(trip, Trip::NO_SHIP);
    if (site.storage && site.storage->capacity <= 0) return heldBack(trip, Trip::NO_STORAGE);
    if (site.storage && site.storage->taken >= site.storage->capacity) return heldBack(trip, Trip::STORAGE_FULL);

    const double koef = site.errand.koef, byShip = means.ship->capacity * koef;
    double byCaptain = means.captain.capacityFlat() * koef;
    // The percentage applies to the captain's flat share as well: 100 by ship, 20 flat and 0.25
    // give 30 more, so the captain adds 50.
    byCaptain += std::ceil(means.captain.materialsProfitPct(site.materialId) * (byShip + byCaptain));
    // Without a goal the limit is the whole load, so nothing is cut.
    fillHold(trip, byShip, byCaptain, site.goal ? site.goal->left() : byShip + byCaptain);
    return heldAgainstStock(trip);
}

Trip TripRules::toChest(const TripMeans& means, std::int32_t sailors, bool isShipOnTheWay) {
    const Trip trip = tripForSailors(sailors, means);
    if (isShipOnTheWay) return heldBack(trip, Trip::ON_THE_WAY);
    return means.ship ? heldAgainstStock(trip) : heldBack(trip, Trip::NO_SHIP);
}

Trip TripRules::toMarketplace(const TripMeans& means, const Errand& errand) {
    Trip trip = tripForSailors(errand.sailors, means);
    if (!means.ship) return heldBack(trip, Trip::NO_SHIP);
    fillHold(trip, means, errand.koef, means.stock);
    return heldAgainstStock(trip, trip.load() > 0);
}

Trip TripRules::toDealer(const TripMeans& means, const Errand& errand, const TripStorage& storage,
                         bool isInputCommodity) {
    Trip trip = tripForSailors(errand.sailors, means);
    if (!means.ship) return heldBack(trip, Trip::NO_SHIP);
    // Only whole units can be traded: a stock of 17 at koef 5 limits the load to 15. A koef of 0
    // leaves the hold empty and avoids the division.
    if (errand.koef > 0) fillHold(trip, means, errand.koef, std::floor(means.stock / errand.koef) * errand.koef);
    // An input that is a commodity makes room as it leaves: with 100 of 100 taken, a load of 15
    // leaves 85, and the storage isn't full.
    const double taken = storage.taken - (isInputCommodity ? trip.load() : 0);
    return taken >= storage.capacity ? heldBack(trip, Trip::STORAGE_FULL) : heldAgainstStock(trip, trip.load() > 0);
}

double MilestoneTrack::length(std::size_t milestones) {
    // Markers count from 1 here, and milestones beyond the table share its last marker.
    return milestones > 0 ? MARKERS[std::min(milestones, std::size(MARKERS)) - 1] : 0;
}

double MilestoneTrack::position() const {
    constexpr double LEAST = 5;
    if (goals.empty()) return LEAST;
    const std::size_t next = nextMilestone(*this);
    // Moves evenly between the markers on either side of the current stretch, but never below the
    // least length.
    return std::max(std::lerp(length(next), length(next + 1), shareOfMilestone(*this, next)), LEAST);
}

std::int32_t MilestoneTrack::percent() const {
    // The fraction is cut, and even no progress shows as 1.
    return goals.empty() ? 1 : std::max(toInt32(shareOfMilestone(*this, nextMilestone(*this)) * 100), 1);
}

}  // namespace brinvale
