/*
 * Sends sailors to an outpost until its crew is complete. The fixed texts are set once for the
 * place, while updateView() works out the trip anew from the means, the goal and the player's
 * level and draws state, progress and crew from it. The last step is discover(), which closes the
 * window and confirms the outpost.
 */
#include "client/ui/control/send/OutpostSendShip.h"

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

namespace {

// LOCKED comes from a player level that is too low. States without a case are settled by
// canSend(), and what can't be sent shows as BUY_SAILORS.
const char* outpostState(const Trip& trip) {
    switch (trip.state) {
        case Trip::COMPLETE:
            return "OUTPOST_COMPLETE";
        case Trip::ON_THE_WAY:
            return "PROGRESS_ON_THE_WAY";
        case Trip::LOCKED:
            return "PLAYER_LEVEL";
        case Trip::NO_SHIP:
            return "INFO";
        default:
            return trip.canSend() ? "default" : "BUY_SAILORS";
    }
}

}  // namespace

void OutpostSendShip::init() {
    BaseSendShip::init();
    bind("lblFlavour", _lblFlavour);
    bind("lblProgressValue", _lblProgressValue);
    bind("lblDeliver", _lblDeliver);
    bind("lblDeliverValue", _lblDeliverValue);
    bind("lblXp", _lblXp);
    bind("lblMissingLevel", _lblMissingLevel);
    bind("btnDiscover", _btnDiscover);
}

void OutpostSendShip::start() {
    BaseSendShip::start();
    mapButton(_btnDiscover, on<&OutpostSendShip::discover>(this));
    // An update of the outposts redraws the trip but not the texts of showPlace().
    mapListener(context().outpostsModel(), OutpostsModelEvent::OUTPOST_UPDATED, on<&OutpostSendShip::refresh>(this));
}

OutpostModel& OutpostSendShip::outpost() const { return locationAs<OutpostModel>(); }

void OutpostSendShip::showPlace() {
    _lblTitle->setText(localized(outpost().titleLoc()));
    _lblFlavour->setText(localized(outpost().flavourLoc()));
    _lblMissingLevel->setText(localized("DST089", {outpost().playerLevel()}));
    fillText(_lblXp, {outpost().getXp()});
    showTravelTime();
}

Trip OutpostSendShip::updateView() {
    const TripMeans has = means();
    const TripGoal crew = goal();
    // The required level itself is enough: at a requirement of 5, a player of level 5 may send.
    const Trip trip = TripRules::toOutpost(has, crew, context().playerModel().level() >= outpost().playerLevel());
    setState(outpostState(trip));
    // With 20 wanted and 8 left, this shows 12/20.
    _lblProgressValue->setText(toText(crew.amount - crew.left()) + "/" + toText(crew.amount));
    _lblDeliver->setText(localized(trip.isLoaded() ? "DST011" : "DST031"));
    // A loaded trip shows what it would add, such as +6; otherwise the label tells how many are
    // already on the way.
    _lblDeliverValue->setText(trip.isLoaded() ? "+" + toText(trip.sailors) : toText(crew.onTheWay));
    showCrew(trip.isLoaded() ? toText(trip.sailors) : "", trip.lacksSailors());
    if (trip.lacksSailors()) offerSailors(trip.missingSailors);
    // The sailors are the cargo here, so their number is passed where a goods trip would pass its
    // stock.
    if (trip.isLoaded()) showCaptainUsage(has.sailors);
    return trip;
}

void OutpostSendShip::castOff(ShipModel& ship, const Trip& trip) {
    OutpostSendShipCommand(ship, outpost(), trip.sailors);
}

void OutpostSendShip::discover() {
    closeWith(FxKey::OUTPOST_DISCOVER);
    // The window closes in either case, but the command is given only while a confirmation is
    // pending. The outpost is read after closing, so closeWith() must leave the location in place.
    if (outpost().confirmationPending()) OutpostConfirmCommand{outpost()};
}

}  // namespace brinvale
