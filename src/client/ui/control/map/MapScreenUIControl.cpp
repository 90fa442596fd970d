/*
 * Turns presses on the map into windows for its places, and keeps the HUD's notes on the chosen
 * ship up to date. A press is remembered on the way down and becomes a tap if it is released over
 * the same thing before the camera moves; the tap then picks a window by the state of the place.
 * The place and window of the last tap are kept so that the next tap, a hidden place or stop() can
 * close them. Places are held weakly, because their models may drop them at any time.
 */
#include "client/ui/control/map/MapScreenUIControl.h"

#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/map/MapScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetOverview2.h"
#include "client/ui/control/map/MapData.h"
#include "client/ui/control/map/MapOverlays.h"
#include "client/ui/control/map/PlaceViews.h"
#include "client/ui/control/map/ShipFit.h"
#include "client/ui/control/send/SendData.h"
#include "engine/display/Stage.h"

namespace brinvale {

namespace {

// Inclusive: at level 15 the hint is still shown, at 16 no longer.
constexpr int LAST_LEVEL_WITH_MAP_HINT = 15;
constexpr double SECONDS_UNTIL_CITY_IS_BACK = 0.3;

SendShipHintData hintForChoice() { return {shipChosenToSend() ? "MUI002" : "MUI004"}; }

}  // namespace

MapScreenUIControl* MapScreenUIControl::current() {
    // Gives null when there is no run or it has no map, so callers outside the map have to expect
    // that. The cast is unchecked and relies on map() holding this class.
    const auto* controls = serviceOfRun<GameContextControl>();
    return controls ? static_cast<MapScreenUIControl*>(controls->map()) : nullptr;
}

MapScreenUIControl::MapScreenUIControl(MapScreen& map) : BaseScreenControl(Kind::MAP, map), _map(map) {}

void MapScreenUIControl::init() {
    BaseScreenControl::init();
    _overlays = make<MapOverlays>();
    _map.setControl(this);
    // Once the player goes to the city, openFastLocationModel() has no place left to return to.
    context().sharedDispatcher().goToCity.add(on<&MapScreenUIControl::clearFastLocationModel>(this));
}

void MapScreenUIControl::start() {
    BaseScreenControl::start();
    UIService& ui = context().ui();
    updateSendShipInfo();
    _overlays->start();
    if (context().gameSettings().mapEditor) {
        ui.showAt(UIView::FOG_INFO, WindowLayer::ALWAYS_ON, {}, FogInfoData{context().outpostsModel().getFog()});
        ui.show(UIView::MAP_EDITOR, WindowLayer::MAIN_HUD);
    }
    // updateSendShipInfo() ran before this window was opened, so the hint is given its present
    // text here.
    if (context().playerModel().level() <= LAST_LEVEL_WITH_MAP_HINT)
        ui.show(UIView::SELECT_DESTINATION_HINT, WindowLayer::MAIN_HUD, hintForChoice());

    mapListener(context().vesselsModel(), VesselsModelEvent::SEND_SHIP_CHANGED,
                on<&MapScreenUIControl::updateSendShipInfo>(this));
    // One handler serves the four models, as it looks at the last tapped place and not at what the
    // event lists.
    const auto hidden = on<&MapScreenUIControl::onPlacesHidden>(this);
    mapListener(context().mapModel(), MapModelEvent::LOCATIONS_HIDDEN, hidden);
    mapListener(context().outpostsModel(), OutpostsModelEvent::HIDDED_OUTPOSTS, hidden);
    mapListener(context().contractorsModel(), ContractorsModelEvent::CONTRACTORS_HIDED, hidden);
    mapListener(context().globalContractorsModel(), GlobalContractorsModelEvent::CONTRACTORS_HIDED, hidden);
    // Just the press is followed all the time. Release and camera are listened to from a press
    // until its end.
    mapSignal(context().nativeStage().onDown(), on<&MapScreenUIControl::onMouseDown>(this));
}

void MapScreenUIControl::stop() {
    // A control that wasn't started has nothing open, and the windows may be gone already; in both
    // cases the overlays and the base still stop.
    if (IWindows* windows = started() ? context().windows() : nullptr) {
        closeTapWindow();
        // The memory is emptied before out() is called, and a place that has expired in the
        // meantime is passed over.
        if (const auto place = std::exchange(_lastLocationModel, {}).lock()) place->out();
        for (const UIView* id : {&UIView::SEND_SHIP_INFO, &UIView::SELECT_DESTINATION_HINT, &UIView::MAP_EDITOR})
            windows->hideAll(*id);
    }
    _overlays->stop();
    BaseScreenControl::stop();
}

// The pointer

void MapScreenUIControl::onMouseDown(const MouseInput& pointer) {
    // A press on the UI above the map isn't meant for the map, so no release is awaited.
    if (context().ui().hitTest(pointer.x, pointer.y)) return;
    // Held weakly, as the place can be removed while the finger is still down.
    _mouseDown = weakOf(getInteractableAt(pointer));
    _map.stopInertia();  // the glide of an earlier drag would end this press
    mapSignal(_map.onCameraUpdate(), on<&MapScreenUIControl::endPress>(this));
    mapSignal(context().nativeStage().onUp(), on<&MapScreenUIControl::onMouseUp>(this));
}

/// A press that moves the camera ends with that, and never becomes a tap.
void MapScreenUIControl::endPress() {
    closeTapWindow();
    unmapSignal(_map.onCameraUpdate(), on<&MapScreenUIControl::endPress>(this));
    unmapSignal(context().nativeStage().onUp(), on<&MapScreenUIControl::onMouseUp>(this));
}

void MapScreenUIControl::onMouseUp(const MouseInput& pointer) {
    // Besides ending the listening, this closes the window of the last tap. So a second tap on the
    // same place opens its window anew.
    endPress();
    if (context().ui().hitTest(pointer.x, pointer.y)) return;
    IInteractable* released = getInteractableAt(pointer);
    // Sliding from one place to another, or losing the pressed one, counts as a tap on nothing,
    // which leaves the last place.
    handleClick(released == _mouseDown.lock().get() ? released : nullptr);
}

IInteractable* MapScreenUIControl::getInteractableAt(const MouseInput& pointer) const {
    const Stage& stage = context().nativeStage();
    // Positions on the right and lower edge still count as inside.
    const bool isOutside = pointer.x < 0 || pointer.y < 0 || pointer.x > stage.width() || pointer.y > stage.height();
    return isOutside ? nullptr : _map.getInteractable(pointer.x, pointer.y);
}

// Taps

void MapScreenUIControl::handleClick(IInteractable* tapped) {
    // A different target, or none, ends the last place: its window closes and it gets out(). For
    // the same place the tap is dropped while its window is shown, and otherwise goes on to open
    // it again. A release has closed that window beforehand, so the early return is for callers
    // that come without a press.
    if (const auto last = _lastLocationModel.lock(); !last || last.get() != tapped) {
        closeTapWindow();
        if (last) last->out();
    } else if (isPlaceOpen()) {
        return;
    }

    if (auto* place = dynamic_cast<MapLocationModel*>(tapped)) return handleLocation(*place);
    const GameSettingsModel& settings = context().gameSettings();
    // Clouds react just in the map editor with fog editing on, where a tap toggles them.
    if (auto* cloud = dynamic_cast<FogModel*>(tapped); cloud && settings.mapEditor && settings.fogEdit)
        cloud->setVisible(!cloud->visible());
}

// The order of the checks decides what the player sees. A locked place does nothing. One that the
// ship can't reach says so even if it is refreshing as well, unless its confirmation is pending.
// After that comes the wait for the refresh, and at last the window of its kind.
void MapScreenUIControl::handleLocation(MapLocationModel& place) {
    if (place.isLocked()) return;
    if (locationUnreachable(place) && !place.confirmationPending())
        return openFor(place, UIView::DESTINATION_UNABLE_TO_VISIT, WindowLayer::LAST_WORLD_LAYER);
    if (place.isRefreshing()) return openFor(place, UIView::DESTINATION_REFRESHING, WindowLayer::LAST_WORLD_LAYER);

    const PlaceViews& views = PlaceViews::of(place.objectType());
    if (views.window) {
        // Its counterpart out() is called when another target is tapped or the control stops.
        place.over();
        openFor(place, *views.window, views.layer);
    } else if (place.objectType() == ObjectType::MAP_EDITOR_LOCATION && context().gameSettings().locationRemove) {
        context().mapModel().removeLocation(place.uniqueId(), place.objectType());
    }
}

bool MapScreenUIControl::isPlaceOpen() const { return _lastSendShipUI && context().ui().isAnyShown(*_lastSendShipUI); }

void MapScreenUIControl::openFor(MapLocationModel& place, const UIView& id, int layer) {
    _lastSendShipUI = &id;
    // Two memories with different lives: the first serves closing and comparing taps, the second
    // waits for openFastLocationModel() and is cleared by it or by going to the city.
    _lastLocationModel = _fastSendLocationModel = weakOf(&place);
    const auto window = context().ui().showView(id, layer, {}, &place);
    // The window is opened without data and gets it here, provided that one was returned and is
    // shown by now.
    if (window && context().ui().isShown(window->id())) window->passData(boxed(PlaceData{refOf(&place)}));
}

void MapScreenUIControl::closeTapWindow() {
    // Emptied before the hiding, so a call that comes back in from there finds nothing left to
    // close.
    if (const UIView* id = std::exchange(_lastSendShipUI, nullptr)) context().ui().hideAll(*id);
}

/// A window goes with its place when their event ends. That of a finished work stays below its last chest.
void MapScreenUIControl::onPlacesHidden() {
    const auto place = _lastLocationModel.lock();
    // The event may be about other places, so the last tapped one is asked itself.
    if (!place || !place->isHidden()) return;
    if (place->objectType() != ObjectType::GLOBAL_CONTRACTOR || !place->done()) handleClick(nullptr);
}

void MapScreenUIControl::openFastLocationModel() {
    const auto place = _fastSendLocationModel.lock();
    // A place that is gone or hidden is treated as a tap on nothing, which still closes what was
    // open.
    handleClick(place && place->isShown() ? place.get() : nullptr);
    // Has to come last: opening the window stores the place again through openFor(), and clearing
    // it earlier would leave that behind.
    clearFastLocationModel();
}

// The chosen ship

bool MapScreenUIControl::locationUnreachable(const MapLocationModel& where) const {
    const ShipModel* ship = shipChosenToSend();
    // With no ship chosen nothing is out of reach, so the place's own window can open. Outposts
    // are exempt from the fit, and so are social contractors whose work is done.
    if (!ship || where.objectType() == ObjectType::OUTPOST) return false;
    if (where.objectType() == ObjectType::SOCIAL_CONTRACTOR && where.done()) return false;
    return !ShipFit(*ship, where).canGo();
}

void MapScreenUIControl::updateSendShipInfo() {
    UIService& ui = context().ui();
    ui.update(UIView::SELECT_DESTINATION_HINT, hintForChoice());
    const SendShipInfoData chosen{refOf(shipChosenToSend())};
    if (!chosen.ship) return ui.hideAll(UIView::SEND_SHIP_INFO);
    // update() tells whether a window took the new ship; a new one is shown just when none did, so
    // changing ships doesn't stack them.
    if (!ui.update(UIView::SEND_SHIP_INFO, chosen)) ui.show(UIView::SEND_SHIP_INFO, WindowLayer::MAIN_HUD, chosen);
}

void MapScreenUIControl::sailShip(const BaseChangeData& cost) {
    const auto choice = context().vesselsModel().getSendShipData();
    // A ship that wasn't chosen from the city has no reason to lead back there: the choice is
    // cleared and the map stays.
    if (!choice || !choice->isFromCity) return context().vesselsModel().setSendShipData();

    // Ship and cost are copied into the callback, because it runs after the 0.3 s and can't rely
    // on the choice or the argument still being there.
    const auto showCost = [ship = choice->ship, cost] { context().cityView()->showResourceAndXpChange(*ship, cost); };
    // The monostate stands for no cost, so nothing is scheduled; the way to the city is the same.
    if (!std::holds_alternative<std::monostate>(cost))
        context().synchronizedTime().addTrigger(on(this, "cost", showCost), SECONDS_UNTIL_CITY_IS_BACK);
    context().sharedDispatcher().goToCity.dispatch();
}

void MapScreenUIControl::setFleetBarHeight(double height) {
    // The new height is stored before the signal goes out, so listeners that read it get the new
    // one. Setting the same height again tells no one.
    if (std::exchange(_fleetBarHeight, height) != height) onFleetBar.dispatch();
}

void MapScreenUIControl::showFleetOverview() {
    const UIView& id = UIView::withId(context().playerModel().fleetID());
    // An existing overview is brought back by its own show(). Without such a controller the window
    // is opened, unless one with this id is already shown.
    if (const auto bar = context().ui().controllerFor<FleetOverview2>(id)) return bar->show();
    if (!context().ui().isAnyShown(id)) context().ui().show(id, WindowLayer::LAST_WORLD_LAYER);
}

}  // namespace brinvale
