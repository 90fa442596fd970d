/*
 * Sends ships to fetch material from a site that has levels. updateView() hands TripRules the
 * means, the errand and those limits that apply to the site, then draws state, level, crew and
 * load from the resulting trip. The material's pictures and text are set once for the place.
 * confirm() closes the window and settles a site that waits for confirmation.
 */
#include "client/ui/control/send/UpgradeableSendShip.h"

#include "base/Numbers.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

namespace {

// A full storage and one that isn't built yet are told apart, since each asks something else of
// the player. States without a case show BUY_SAILORS unless the trip can be sent.
const char* siteState(const Trip& trip) {
    switch (trip.state) {
        case Trip::COMPLETE:
            return "COMPLETE";
        case Trip::ON_THE_WAY:
            return "PROGRESS_ON_THE_WAY";
        case Trip::STORAGE_FULL:
            return "STORAGE_FULL";
        case Trip::NO_STORAGE:
            return "BUILD_STORAGE";
        case Trip::NO_SHIP:
            return "MISSING_SHIP";
        default:
            return trip.canSend() ? "default" : "BUY_SAILORS";
    }
}

}  // namespace

void UpgradeableSendShip::init() {
    BaseSendShip::init();
    bind("lblLevel", _lblLevel);
    bind("lblRemainingAmount", _lblRemainingAmount);
    bind("lblProfit", _lblProfit);
    bind("lblCapacity", _lblCapacity);
    bind("lblFlavourText", _lblFlavourText);
    bind("lblProgress", _lblProgress);
    bind("lblXp", _lblXp);
    bind("imgDestination", _imgDestination);
    bind("imgProfit", _imgProfit);
    bind("btnConfirm", _btnConfirm);
    bindOptional("imgBigProfit", _imgBigProfit);
}

void UpgradeableSendShip::start() {
    BaseSendShip::start();
    mapButton(_btnConfirm, on<&UpgradeableSendShip::confirm>(this));
    mapListener(context().mapModel(), MapModelEvent::LOCATIONS_UPDATED,
                on<&UpgradeableSendShip::onLocationsUpdated>(this));
}

UpgradeableModel& UpgradeableSendShip::site() const { return locationAs<UpgradeableModel>(); }

void UpgradeableSendShip::showPlace() {
    playFx(FxKey::UI_OPEN);
    const std::string material = site().materialId();
    // The big picture is optional in the skin, hence the test.
    for (const auto& image : {_imgDestination, _imgProfit, _imgBigProfit})
        if (image) image->setSkin(materialIcon(material));
    _lblFlavourText->setText(localized("DST040", {materialName(material)}));
}

Trip UpgradeableSendShip::updateView() {
    const UpgradeableModel& place = site();
    const std::string material = place.materialId();
    const TripMeans has = means();
    const TripStorage store = storage();
    // An empty optional means that the limit doesn't apply: an unlimited site has no goal, and one
    // that gives no commodity has no storage to fill. A pending confirmation is what makes the
    // site count as complete.
    const Trip trip = TripRules::toSite(has, {.errand = {Errand::FETCH, place.sailors(), place.materialKoef()},
                                              .materialId = material,
                                              .goal = place.isUnlimited() ? std::nullopt : std::optional(goal()),
                                              .storage = place.givesCommodity() ? std::optional(store) : std::nullopt,
                                              .isComplete = place.confirmationPending()});
    // showLevel() sets two more states after this one. They describe different sides of the site,
    // and the window relies on them standing side by side.
    setState(siteState(trip));
    showLevel();
    showCrew(toText(trip.sailors), trip.lacksSailors());
    _lblProfit->setText("+" + Utils::formatNumber(trip.load()));
    // Without a ship the label keeps its last text.
    if (has.ship) _lblCapacity->setText(toText(has.ship->capacity));
    // The progress label is filled in this one state, with what is stored and what the storage
    // holds.
    if (trip.state == Trip::STORAGE_FULL)
        fillText(_lblProgress, {Utils::formatNumber(store.taken), Utils::formatNumber(store.capacity)});
    if (trip.isLoaded()) offerSailors(trip.missingSailors);
    if (trip.canSend()) showCaptainUsage();
    return trip;
}

// Called at each redraw, not once for the place, because level, factor, XP and travel time can
// change while the window is open.
void UpgradeableSendShip::showLevel() {
    const UpgradeableModel& place = site();
    setState(place.isUnlimited() ? "UNLIMITED" : "LIMITED");
    // Both conditions are needed: a depletable site at level 5 of 5 is DEPLETED, while at level 4,
    // or if it isn't depletable, it is not.
    setState(place.level() == place.maxLevel() && place.depletable() ? "DEPLETED" : "NOT_DEPLETED");
    _lblLevel->setText(toText(place.level()));
    showFactor(place.materialKoef());
    // What is left can fall below zero when more was fetched than the goal asked for; -20 is shown
    // as 0.
    _lblRemainingAmount->setText(place.isUnlimited() ? localized("DST037")
                                                     : Utils::formatNumber(std::max(goal().left(), 0.0)));
    _lblXp->setText(Utils::formatNumber(place.getXp(toInt32(context().playerModel().xpNext()))));
    showTravelTime(place.level());
}

void UpgradeableSendShip::castOff(ShipModel& ship, const Trip& trip) {
    UpgradeableSendShipCommand(ship, site(), trip.load(), trip.sailors);
}

// The site is read after closeWith(), so closing must leave the location in place. Without a
// pending confirmation the window just closes.
void UpgradeableSendShip::confirm() {
    closeWith(FxKey::UI_CLICKED);
    if (site().confirmationPending()) UpgradeableConfirmCommand{site()};
}

// The event covers the whole map, so a redraw follows only if this window's place is among the
// changed locations.
void UpgradeableSendShip::onLocationsUpdated(const MapModelEvent& event) {
    if (isAmong(event.locations)) refresh();
}

}  // namespace brinvale
