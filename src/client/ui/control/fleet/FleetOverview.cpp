/*
 * Shows the ships in service as a sorted list whose height follows their number, and draws a row
 * for each. The list listens to the fleet as a whole and replaces its rows only when the order
 * changes. Each row listens to its own ship for cargo and state, and to the clock for times and
 * buttons. A change of focus reaches the rows through one signal that the list hands them.
 */
#include "client/ui/control/fleet/FleetOverview.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/MarketplaceDefinition.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/UIFactory.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

/// Of a ship that fetches or trades: what it has paid in on its way out, and what it has got on its way home.
FleetLoad tradedLoad(const ShipModel& ship, const MapLocationModel& place, bool isHalfwayPassed) {
    // Without a place on the ship, the trade can't be looked up there, so the cargo's own gain is
    // shown.
    if (!ship.mapLocation())
        return {ship.cargo()->outputType(), ship.cargo()->outputId(), 1.0 * ship.cargo()->gain().totalAmount()};
    const double paid = ship.tradeAmount();
    // For 100 paid at a ratio of 0.5, the row shows 100 of the input on the way out and 50 of the
    // output on the way home.
    if (const auto* exchange = ship.mkpOutputDef())
        return isHalfwayPassed ? FleetLoad{exchange->outputType, exchange->outputId, paid * exchange->ratio}
                               : FleetLoad{ObjectType::MATERIAL, exchange->inputId, paid};
    if (const auto* trade = ship.dealerTradeDef())
        return isHalfwayPassed
                   ? FleetLoad{trade->outputType, trade->outputId, 1.0 * trade->unitsFor(ship.tradeAmount())}
                   : FleetLoad{ObjectType::MATERIAL, trade->inputId, paid};
    // With neither kind of trade, the ship fetches the place's own material, and both legs show
    // the same load.
    return {ObjectType::MATERIAL, place.materialId(), 1.0 * ship.capacityUsed()};
}

std::string_view markOfPlace(const MapLocationModel* place) {
    const std::string kind = destinationState(place);
    // An empty name means no mark, as for a DESTINATION.
    if (kind == "SOCIAL") return isContractOfRandomFriend(place) ? "36x26-hands-icon" : "36x26-hands-yellow-icon";
    if (kind == "GLOBAL") return "39x39-global-contract-icon";
    return kind == "OUTPOST" ? "66x30-binoculars-icon" : "";
}

}  // namespace

void FleetOverview::init() {
    FleetView::init();
    // Not each view has this group, so updateShipsCount takes its height as 0 when it is absent.
    bindOptional("grpCapacity", _grpCapacity);
}

void FleetOverview::startOnMap() {
    // Must be read before updateShipsCount changes the list's height, or the limit would shrink
    // along with the list.
    _describedListHeight = _lstShips->height();
    _lstShips->setControlSignal(_focusChanged);
    _lstShips->setControlClass(rowOf<FleetRenderer>);
    _lstShips->setDataProvider(make<ListProvider>());

    mapButton(_btnClose, on(this, "close", [this] { playFx(FxKey::UI_CLOSE), close(); }));
    VesselsModel& vessels = context().vesselsModel();
    mapListener(vessels, VesselsModelEvent::SHIP_FOCUSED, on<&FleetOverview::onShipFocused>(this));
    for (const auto type : {VesselsModelEvent::SHIP_STATE_CHANGED, VesselsModelEvent::SHIP_ACTIVATED})
        mapListener(vessels, type, on<&FleetOverview::sortList>(this));
    mapSignal(context().uiFactory().framework().stage().resized, on<&FleetOverview::updateShipsCount>(this));

    context().ui().animateRightOpenSlide(id());
    sortList();
    // Needed even after sortList, which returns early when the fleet is empty and so never sets
    // the height.
    updateShipsCount();
}

/// Again each second, for as long as a ship is on top for having just left.
void FleetOverview::sortList() {
    if (!started()) return;
    SynchronizedTime& clock = context().synchronizedTime();
    auto ships = context().vesselsModel().getShips(true);
    sortShips(ships, FleetOrder::LIST, clock.timestamp());
    const auto again = on<&FleetOverview::sortList>(this);
    // Sorting puts recently sent ships on top, so the first one tells whether there are any. Once
    // it is no longer recent, the trigger goes and the list rests until the next event.
    if (!ships.empty() && wasSentRecently(*ships.front(), clock.timestamp()))
        clock.addTrigger(again, 1, true);
    else
        clock.removeTrigger(again);

    // An unchanged order keeps the rows, which follow their ships by themselves.
    if (ships == _ships) return;
    _ships = std::move(ships);
    _lstShips->setDataProvider(ListProvider::of(_ships));
    updateShipsCount();
}

void FleetOverview::updateShipsCount() {
    const UIFramework& framework = context().uiFactory().framework();
    // The height of one row: a page of 600 with 5 items gives 120.
    const double pitch = _lstShips->pageSize() / _lstShips->itemsPerPage();
    const double top = _lstShips->y(), strip = _grpCapacity ? _grpCapacity->height() : 0;
    const double stage = framework.stageHeight() / framework.deviceScale();
    const double room = (appConfig().CANVAS ? _describedListHeight : stage - strip) - top - strip;
    // Four rows of 120 need 480; with room for only 400 the list gets 400.
    _lstShips->setHeight(std::min(pitch * std::ssize(_ships), room));
    _grpRoot->setHeight(top + _lstShips->height() + strip);
    fillText(_lblCapacity, {totalCapacity(_ships)});
}

void FleetOverview::onShipFocused(const VesselsModelEvent& event) {
    // Comes before the test for a ship, because rows must also drop their highlight when the focus
    // is lost.
    _focusChanged->dispatch({});
    const Ref<ShipModel> ship = event.ships.empty() ? nullptr : event.ships.front();
    if (ship) bringIntoView(ship);
    if (appConfig().APP) setState(ship && speedUpPrice(*ship) > 0 ? "SPEED_UP_ON" : "SPEED_UP_OFF");
}

FleetRenderer::FleetRenderer() {
    bind("imgShip", _imgShip);
    bind("lblName", _lblName);
    bind("grpStars", _grpStars);
    bind("grpTime", _grpTime);
    bind("lblTime", _lblTime);
    bind("lblAmount", _lblAmount);
    bind("imgMaterial", _imgMaterial);
    bind("grpMark", _grpMark);
    bind("imgInfoIcon", _imgInfoIcon);
    bind("grpSelected", _grpSelected);
    bind("btnFocus", _btnFocus);
    bind("grpCancel", _grpCancel);
    bind("btnCancel", _btnCancel);
    bind("lblCancelTime", _lblCancelTime);
    bind("grpSpeedUp", _grpSpeedUp);
    bind("btnSpeedUp", _btnSpeedUp);
    bind("lblSpeedUp", _lblSpeedUp);
}

void FleetRenderer::create() {
    mapButton(_btnFocus, on<&FleetRenderer::focus>(this));
    // The ship is looked up at the click, so one mapping serves each ship that the row shows in
    // turn.
    mapButton(_btnCancel, on(this, "cancel", [this] { callBack(*_ship); }));
    mapButton(_btnSpeedUp, on(this, "speedUp", [this] { speedUpShip(*_ship); }));
}

void FleetRenderer::setSignal(const Ref<ListSignal>& signal) {
    BaseListController::setSignal(signal);
    // Lets a row show or lose its highlight at once instead of at the next second.
    mapSignal(*signal, on<&FleetRenderer::updateTimes>(this));
}

void FleetRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    // Runs before the null test, so that a row without a ship still lets go of the one it had.
    follow(item.asObject<ShipModel>());
    if (!_ship) return;
    _picture = Thumbnail::into(_imgShip, Thumbnail::SHIP, _ship->textureShop());
    _lblName->setText(localized(_ship->nameLoc()));
    showShipStars(*_grpStars, *_ship);
    update();
}

// Leaves the old ship's events before it joins the new one's, so the same ship twice still means
// one listener. Null only lets go; the clock trigger is then removed by updateTimes when it next
// runs.
void FleetRenderer::follow(Ref<ShipModel> ship) {
    const auto update = on<&FleetRenderer::update>(this);
    for (const auto type : {ShipModelEvent::STATE_CHANGED, ShipModelEvent::HALFWAY_PASSED}) {
        if (_ship) unmapListener(*_ship, type, update);
        if (ship) mapListener(*ship, type, update);
    }
    _ship = std::move(ship);
    _picture = _portrait = nullptr;
    if (_ship) context().synchronizedTime().addTrigger(on<&FleetRenderer::updateTimes>(this), 1, true);
}

void FleetRenderer::update() {
    updateCargo();
    updateTimes();
}

void FleetRenderer::updateCargo() {
    const MapLocationModel* place = _ship->cargo() ? _ship->cargo()->mapLocation() : nullptr;
    const std::string kind = destinationState(place);
    // A ship without a place counts as being on its way home.
    const bool isHalfwayPassed = !_ship->mapLocation() || _ship->halfwayPassed();
    // DESTINATION and SHIPWRECK have one state for both legs. Other kinds switch, for example from
    // SOCIAL to FROM_SOCIAL at halfway.
    const bool hasTwoLegs = kind != "DESTINATION" && kind != "SHIPWRECK";
    if (_ship->state() == ShipModel::PENDING)
        view()->setCurrentState("PENDING_" + kind);
    else if (!place || !isUnderWay(*_ship))
        view()->setCurrentState("AT_DOCKS_" + kind);
    else
        view()->setCurrentState(hasTwoLegs && isHalfwayPassed ? "FROM_" + kind : kind);

    // Also called with null, to clear the mark of an earlier voyage.
    showMark(place);
    if (place) return showLoad(*place, isHalfwayPassed);
    _lblAmount->setText(toText(_ship->capacity()));
}

void FleetRenderer::showLoad(const MapLocationModel& place, bool isHalfwayPassed) {
    const std::string kind = destinationState(&place);
    if (kind == "SHIPWRECK") return _lblAmount->setText("?"), _imgMaterial->setSkin(uiPicture("60x49-chest-icon"));

    FleetLoad load =
        kind == "DESTINATION" ? tradedLoad(*_ship, place, isHalfwayPassed) : FleetLoad::deliveredBy(*_ship, place);
    // A ship that has delivered tells what it could take next; the view has the icon for that.
    const int crew = _ship->sailors() + (_ship->captain() ? _ship->captain()->crewFlat() : 0);
    // An OUTPOST counts people: 20 sailors and a captain worth 5 give 25. Other kinds show the
    // capacity.
    if (isHalfwayPassed && kind != "DESTINATION") load.amount = kind == "OUTPOST" ? crew : _ship->capacity();
    _lblAmount->setText(toText(toInt32(load.amount)));
    if (const auto icon = rewardIcon(load.type, load.defId)) _imgMaterial->setSkin(icon);
}

void FleetRenderer::showMark(const MapLocationModel* place) {
    const auto* contractor = dynamic_cast<const ContractorModel*>(place);
    const std::string_view mark = markOfPlace(place);
    // A contractor counts as a mark even without an icon, as the portrait takes its place in the
    // same image.
    _hasMark = contractor || !mark.empty();
    _portrait = nullptr;
    _imgInfoIcon->setSkin(mark.empty() ? nullptr : uiPicture(mark));
    if (contractor) _portrait = Thumbnail::into(_imgInfoIcon, Thumbnail::CONTRACTOR, contractor->picture());
}

void FleetRenderer::updateTimes() {
    SynchronizedTime& clock = context().synchronizedTime();
    if (!_ship) return clock.removeTrigger(on<&FleetRenderer::updateTimes>(this));
    const std::int64_t remaining = getTimeRemaining(*_ship, clock.timestamp());
    const bool isCancelable = canCallBack(*_ship);
    _grpSelected->setVisible(_ship->isFocusedIn());
    // Hidden at 0, so that a late arrival never shows a time below zero.
    _grpTime->setVisible(isUnderWay(*_ship) && remaining > 0);
    _lblTime->setText(Utils::createTimeString(0, remaining));
    _grpSpeedUp->setVisible(_ship->isFocusedIn() && speedUpPrice(*_ship) > 0);
    _lblSpeedUp->setText(speedUpText(*_ship));
    _grpCancel->setVisible(isCancelable);
    // The mark gives way to the cancel button and returns when calling back is no longer possible.
    _grpMark->setVisible(_hasMark && !isCancelable);
    _lblCancelTime->setText(
        Utils::createTimeString(clock.timestamp(), _ship->sentTimestamp() + ShipModel::TIME_TO_CANCEL));
}

void FleetRenderer::focus() {
    playFx(FxKey::FLEET_OVERVIEW_CLICK);
    // A ship under way is focused on the map; for any other, the player is taken to the docks in
    // the city.
    if (isUnderWay(*_ship)) return context().vesselsModel().setFocusOnShip(_ship->objectId());
    if (auto* city = CityScreen::getInstance()) city->setCameraOnDocks();
    context().sharedDispatcher().goToCity.dispatch();
}

}  // namespace brinvale
