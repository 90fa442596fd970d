/*
 * Sends one ship to fetch the chest of a wreck or a treasure. The shared class draws the closed
 * chest and its place, and turns the trip from TripRules into a view state, a crew cost and an
 * offer of sailors. The two concrete windows add the command that sends the ship and the model
 * events that close the window once its place is gone.
 */
#include "client/ui/control/send/ChestSendShip.h"

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/config/GameContext.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale {

namespace {

// Being on the way is tested first, then the missing ship. Whatever else prevents sending is shown
// as "BUY_SAILORS", so a new trip state would end up there too unless it is handled above.
const char* chestTripState(const Trip& trip) {
    if (trip.state == Trip::ON_THE_WAY) return "PROGRESS_ON_THE_WAY";
    if (trip.state == Trip::NO_SHIP) return "MISSING_SHIP";
    return trip.canSend() ? "default" : "BUY_SAILORS";
}

}  // namespace

ChestSendShip::ChestSendShip(std::string chestId, std::string placeId)
    : BaseSendShip({.openSound = FxKey::CHEST_DESTINATION_OPEN,
                    .isBesidePlace = true,
                    .isClosedByOk = true,
                    .clicksOnSend = true}) {
    // The ids differ between the two windows, so they are bound here; the parts common to both are
    // bound by BaseSendShip::init().
    bind(std::move(chestId), _imgChest);
    bind(std::move(placeId), _imgIsland);
}

void ChestSendShip::showPlace() {
    // The closed picture is found by its suffix: a uiTexture() of "chest" loads "chest_closed".
    _chest = Thumbnail::into(_imgChest, Thumbnail::UI, locationAs<WreckAndTreasureModel>().uiTexture() + "_closed");
    _island = Thumbnail::into(_imgIsland, Thumbnail::MAP_LOCATION, location().texture());
    showTravelTime();
}

Trip ChestSendShip::updateView() {
    // means() gets no material id, since a chest trip costs only crew.
    const Trip trip = TripRules::toChest(means(), location().sailors(), location().isFinalProgressOnTheWay());
    setState(chestTripState(trip));
    showCrew(toText(trip.sailors), trip.lacksSailors());
    if (trip.lacksSailors()) offerSailors(trip.missingSailors);
    if (trip.canSend()) showCaptainUsage();
    return trip;
}

void ShipwreckSendShip::start() {
    ChestSendShip::start();
    MapModel& map = context().mapModel();
    mapListener(map, MapModelEvent::LOCATIONS_UPDATED, on<&ShipwreckSendShip::onUpdated>(this));
    mapListener(map, MapModelEvent::LOCATIONS_HIDDEN, on<&ShipwreckSendShip::onGone>(this));
    mapListener(map, MapModelEvent::LOCATIONS_REMOVED, on<&ShipwreckSendShip::onGone>(this));
}

void ShipwreckSendShip::castOff(ShipModel& ship, const Trip& trip) {
    SendShipWreckCommand(ship, locationAs<ShipwreckModel>(), trip.sailors);
}

void ShipwreckSendShip::onUpdated(const MapModelEvent& event) {
    // The events carry lists of places that may not include this one, so each handler first looks
    // for its own location.
    if (isAmong(event.locations)) refresh();
}

void ShipwreckSendShip::onGone(const MapModelEvent& event) {
    if (isAmong(event.locations)) close();
}

void ShiptreasureSendShip::start() {
    ChestSendShip::start();
    mapListener(context().outpostsModel(), OutpostsModelEvent::HIDDED_SHIPTREASURES,
                on<&ShiptreasureSendShip::onHidden>(this));
}

// Replaces the offer made by the base method, which sets one only when the trip lacks sailors,
// with the trip's count in every state, even zero.
Trip ShiptreasureSendShip::updateView() {
    const Trip trip = ChestSendShip::updateView();
    // Here the server hears of a shortage even before a ship is chosen.
    offerSailors(trip.missingSailors);
    return trip;
}

void ShiptreasureSendShip::castOff(ShipModel& ship, const Trip& trip) {
    SendShiptreasureCommand(ship, locationAs<ShiptreasureModel>(), trip.sailors);
}

void ShiptreasureSendShip::onHidden(const OutpostsModelEvent& event) {
    if (isAmong(event.shiptreasures)) close();
}

}  // namespace brinvale
