/*
 * Runs the shared life of a send window. setData() reads the chosen ship and draws the place, then
 * refresh() lets the derived class compute and draw a trip through updateView(), which is kept in
 * _trip. Changes to sailors, captains, the ship's level or the choice of ship lead back to
 * refresh(), in most cases after a check that the place can still be reached. send() acts on the
 * kept _trip, not on a new calculation, so whatever alters the trip must cause a refresh first.
 */
#include "client/ui/control/send/BaseSendShip.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/SendShipTraits.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

namespace {

constexpr double BONUS_TOOLTIP_WIDTH = 500;

// An empty amount hides the whole chip, which is how callers say that this cost does not apply. A
// missing cost stays visible, but disabled and in red.
void showTripCost(IBaseControl& chip, IHaveText& label, const std::string& amount, bool isMissing) {
    chip.setVisible(!amount.empty());
    chip.setEnabled(!isMissing);
    label.setText(amount);
    label.setTextColor(isMissing ? Utils::MISSING_MATERIALS_RED : Utils::SEND_MATERIALS_OK);
}

void forgetTappedPlace() {
    if (auto* map = MapScreenUIControl::current()) map->clearFastLocationModel();
}

}  // namespace

void BaseSendShip::init() {
    bind("lblTitle", _lblTitle);
    bind("lblTime", _lblTime);
    bind("btnSend", _btnSend);
    bind("btnSendDisabled", _btnSendDisabled);
    bind("grpCost", _grpCost);
    bind("lblCostAmount", _lblCostAmount);
    bind("lblSlots", _lblSlots);
    // The optional parts exist only in some views. The helpers that draw them mostly do not check
    // for them, so a derived window may call showLoad(), showMissing() or showFactor() only if its
    // view has the parts they use.
    bindOptional("grpSlots", _grpSlots);
    bindOptional("grpCost2", _grpCost2);
    bindOptional("imgCost2", _imgCost2);
    bindOptional("lblCost2Amount", _lblCost2Amount);
    bindOptional("imgMissing", _imgMissing);
    bindOptional("imgMissing2", _imgMissing2);
    bindOptional("grpBonus", _grpBonus);
    bindOptional("lblBonusAmount", _lblBonusAmount);
    bindOptional("imgPlace", _imgPlace);

    addTrait(make<TraitChooseShipFirst>());
    const auto keys = addTrait(_manner.isClosedByOk ? KeyboardTrait::closing({"btnOk"}) : KeyboardTrait::closing());
    keys->closeSound = _manner.closeSound;
    _opensBuySailors = addTrait(make<OpensBuySailors>());
    // _position stays null for the other windows, and setData() tests it before placing.
    if (_manner.isBesidePlace) _position = addTrait(make<PositionToMapLocation>());
}

void BaseSendShip::start() {
    ViewController::start();
    VesselsModel& vessels = context().vesselsModel();
    mapListener(context().sailorsModel(), SailorsModelEvent::COUNT_UPDATED, on<&BaseSendShip::refresh>(this));
    mapListener(vessels, VesselsModelEvent::CAPTAIN_ASSIGNED, on<&BaseSendShip::onCaptainChanged>(this));
    mapListener(vessels, VesselsModelEvent::CAPTAIN_UNASSIGN, on<&BaseSendShip::onCaptainChanged>(this));
    mapListener(vessels, VesselsModelEvent::SEND_SHIP_CHANGED, on<&BaseSendShip::onSendShipChanged>(this));
    // The disabled send button is no dead end: pressing it leads to the fleet overview to choose a
    // ship.
    mapSignal(_btnSendDisabled->onMouseUp(), on<&BaseSendShip::chooseShip>(this));
    mapButton(_btnSend, on<&BaseSendShip::onBtnSend>(this));
    // BuySailors dispatches this signal from above this window; its argument becomes forceSetSail.
    mapSignal(context().sharedDispatcher().triggerBtnSend, on<&BaseSendShip::send>(this));

    if (const auto tooltip = find<IView>("bonusTooltip"))
        if (const auto text = tooltip->componentsMap()->itemFor<IBaseControl>("mainText"))
            text->setWidth(BONUS_TOOLTIP_WIDTH);
}

void BaseSendShip::close() {
    // When the player only leaves to choose a ship, the map keeps the tapped place; any other
    // closing clears it.
    if (!_isChoosingShip) forgetTappedPlace();
    ViewController::close();
}

void BaseSendShip::closeWith(std::string_view sound) {
    playFx(sound);
    close();
}

void BaseSendShip::setData(const PlaceData&) {
    if (_position) _position->place(location());
    // Must come before refresh(), since means() takes the hold, crew and captain from _ship.
    readChosenShip();
    showSlots();
    playFx(_manner.openSound);
    context().notificationModel().removeNotification(location());
    _placePicture = Thumbnail::into(_imgPlace, Thumbnail::MAP_LOCATION, location().texture());
    _lblTitle->setText(localized(location().nameLoc()));
    showPlace();
    refresh();
}

void BaseSendShip::refresh() {
    if (!started() || !hasData()) return;
    // Set before each drawing because showCaptainUsage() sets a state only when the captain helps,
    // and says nothing otherwise.
    setState("NO_CAPTAIN");
    _trip = updateView();
}

void BaseSendShip::readChosenShip() {
    const auto onLevel = on<&BaseSendShip::followChoice>(this);
    // The listener moves from the old ship to the new one. Without this, a ship that is no longer
    // chosen would still trigger updates here. With no choice, _ship becomes null and nothing is
    // listened to.
    if (_ship) unmapListener(*_ship, ShipModelEvent::LEVEL_CHANGED, onLevel);
    const auto& choice = context().vesselsModel().getSendShipData();
    _ship = choice ? choice->ship : nullptr;
    if (_ship) mapListener(*_ship, ShipModelEvent::LEVEL_CHANGED, onLevel);
}

void BaseSendShip::followChoice() {
    if (!started()) return;
    readChosenShip();
    checkReach();
}

bool BaseSendShip::isOutOfReach() const {
    const auto* map = MapScreenUIControl::current();
    return map && map->locationUnreachable(location());
}

// A new captain, level or ship can change whether the place is in reach. If it is not, the window
// closes and the map handles the place as if it had been clicked; otherwise the window is only
// redrawn.
void BaseSendShip::checkReach() {
    if (!started() || !hasData()) return;
    if (!isOutOfReach()) return refresh();
    close();
    // No null check is needed for the map, because isOutOfReach() is true only when there is one.
    MapScreenUIControl::current()->handleClick(&location());
}

void BaseSendShip::chooseShip() {
    // Set before close(), which reads it to decide whether the map forgets the place.
    _isChoosingShip = true;
    close();
    if (auto* map = MapScreenUIControl::current()) map->showFleetOverview();
}

// With sailors missing and no force, this window stays open under BuySailors, which calls back
// through triggerBtnSend: with false after a purchase, with true to sail short-handed.
void BaseSendShip::send(bool forceSetSail) {
    forgetTappedPlace();
    if (!_trip.canSend()) return;
    if (_manner.clicksOnSend) playFx(FxKey::UI_CLICKED);
    if (_trip.missingSailors > 0 && !forceSetSail)
        return context().ui().show(UIView::BUY_SAILORS, WindowLayer::WINDOW2, BuySailorsData{_trip.missingSailors});
    close();
    // std::exchange hands the trip to castOff() and leaves a default one in _trip, so the trip
    // just sent is not kept.
    castOff(*_ship, std::exchange(_trip, {}));
}

// Without a ship or a captain, their parts keep the defaults of TripMeans, while sailors and stock
// are still filled in. The rules can thus be asked before a ship is chosen.
TripMeans BaseSendShip::means(std::string_view materialId) const {
    TripMeans means{.sailors = context().sailorsModel().sailorsCount(), .stock = stockOf(materialId)};
    if (_ship) means.ship = {_ship->capacity(), _ship->sailors()};
    if (_ship && _ship->captain()) means.captain = _ship->captain()->bonus();
    return means;
}

TripGoal BaseSendShip::goal() const {
    return {location().goalProgress(), location().progress(), location().progressOnTheWay()};
}

TripStorage BaseSendShip::storage() {
    // Goods still on the way or in production count along with those held: 20 on the way, 50 held
    // and 10 in production give 80 against the capacity.
    return {context().gameValue().storageCapacity(), context().vesselsModel().countCommoditiesOnTheWay() +
                                                         context().materialModel().getPlayerCommoditiesTotal() +
                                                         context().buildablesModel().commoditesCountInProduction()};
}

void BaseSendShip::showSlots() {
    // The slots appear only if the view has a group for them and the place has more than one.
    setState(_grpSlots && location().slots() > 1 ? "SHOW_SLOTS" : "HIDE_SLOTS");
    _lblSlots->setText(toText(location().slots()));
}

void BaseSendShip::showCrew(const std::string& amount, bool isMissing) {
    showTripCost(*_grpCost, *_lblCostAmount, amount, isMissing);
}

void BaseSendShip::showLoad(std::string_view materialId, const std::string& amount, bool isMissing) {
    showTripCost(*_grpCost2, *_lblCost2Amount, amount, isMissing);
    _imgCost2->setSkin(amount.empty() ? nullptr : materialIcon(materialId));
}

void BaseSendShip::showMissing(const Trip& trip, std::string_view materialId) {
    const bool lacksBoth = trip.state == Trip::NO_SAILORS_OR_MATERIAL;
    // The first icon is the material only when nothing else is missing. If both are missing, the
    // sailor comes first and the material moves to the second icon, which is hidden in the other
    // cases.
    _imgMissing->setSkin(trip.state == Trip::NO_MATERIAL ? materialIcon(materialId) : uiPicture("sailor"));
    _imgMissing2->setSkin(lacksBoth ? materialIcon(materialId) : nullptr);
    _imgMissing2->setVisible(lacksBoth);
    // Sailors are offered here only when they are the sole shortage; a trip that also lacks
    // material leaves the offer as it was.
    if (trip.state == Trip::NO_SAILORS) offerSailors(trip.missingSailors);
}

void BaseSendShip::offerSailors(int missing) { _opensBuySailors->setMissingSailors(missing); }

void BaseSendShip::showCaptainUsage(double available) {
    const CaptainModel* captain = _ship ? _ship->captain() : nullptr;
    // The place decides whether the bonus is of use for this ship and the available amount. If
    // not, the "NO_CAPTAIN" from refresh() stands.
    if (!captain || !location().isCaptainUsable(*_ship, *captain, available)) return;
    const std::string& bonus = captain->bonusType();
    // Bonuses to hold or material profit mark the load, and bonuses to crew or sailors mark the
    // crew. Other bonus types set no state.
    if (bonus == CaptainDefinition::CAPACITY_FLAT || bonus == CaptainDefinition::MATERIAL_PROFIT_PCT)
        setState("CAPTAIN");
    if (bonus == CaptainDefinition::CREW_FLAT || bonus == CaptainDefinition::SAILORS_FLAT) setState("CAPTAIN_CREW");
}

void BaseSendShip::showFactor(std::int32_t koef) {
    _grpBonus->setVisible(koef > 1);
    fillText(_lblBonusAmount, {koef});
}

void BaseSendShip::showTravelTime(std::int32_t level) {
    _lblTime->setText(Utils::createTimeString(0, location().getTravelTime(level)));
}

}  // namespace brinvale
