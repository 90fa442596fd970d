/*
 * Runs one card of the fleet bar, from taking over an item to carrying out its buttons. setData()
 * moves the listeners from the old ship to the new one through follow() and then draws; later
 * events of the ship redraw its trip or its stats, while signals of the shared FleetContext drive
 * selection, captain, width and ticking. create() has to come first because it makes the displays,
 * and setContext() before setData(), which reads the fleet. While a slide to the depot runs, the
 * ship's buttons are dead, and a card that is given another item meanwhile cuts the slide short.
 */
#include "client/ui/control/fleet/FleetRenderer2.h"

#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/enum/SourceType.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetContext.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/fleet/FleetPieces.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

namespace {

constexpr double DEPOT_SLIDE_SECONDS = 0.3;

/// It is in service, at a berth or waiting for one, and has no cargo.
bool liesReady(const ShipModel& ship) { return ship.isActive() && !ship.cargo(); }

/// It may have been sent while its card was sliding.
void putIntoDepot(const ShipModel& ship) {
    if (liesReady(ship)) SendShipToDepotCommand(ship, true);
}

}  // namespace

FleetRenderer2::FleetRenderer2() {
    bind("btnFocus", _btnFocus);
    bind("btnSail", _btnSail);
    bind("btnCancel", _btnCancel);
    bind("btnSpeedUp", _btnSpeedUp);
    bind("btnCollect", _btnCollect);
    bind("btnCaptain", _btnCaptain);
    bind("btnDepot", _btnDepot);
    bind("btnUpgrade", _btnUpgrade);
    bind("btnAddShip", _btnAddShip);
    bind("btnView", _btnView);
    bind("grpCard", _grpCard);
    bind("imgShip", _imgShip);
    bind("imgBox", _imgBox);
}

void FleetRenderer2::create() {
    _displays.emplace(*view());
    // The actions below use _ship without a test, and this wrapper is what allows it: they run
    // only with a ship and without a slide. It also keeps a second press on the depot button from
    // starting another slide. The button for adding a ship goes around it, since its card has no
    // ship.
    const auto map = [this](const Ref<IHaveInteraction>& button, const auto& action) {
        mapButton(button, on(this, "press", [this, action] {
                      if (_ship && !_slide) action();
                  }));
    };
    map(_btnFocus, [this] { focus(); });
    map(_btnSail, [this] { sail(); });
    map(_btnCancel, [this] { callBack(*_ship); });
    map(_btnSpeedUp, [this] { speedUpShip(*_ship); });
    map(_btnCollect, [this] { collect(); });
    map(_btnCaptain, [this] { chooseCaptain(); });
    map(_btnDepot, [this] { slideToDepot(); });
    map(_btnUpgrade, [this] { playFx(FxKey::UI_CLICKED), openShipUpgrade(*_ship); });
    map(_btnView, [this] { viewOffer(); });
    mapButton(_btnAddShip, on(this, "add", [] { FleetContext::addShip(); }));
}

void FleetRenderer2::setContext(const Value& context) {
    BaseListController::setContext(context);
    _fleet = context.asObject<FleetContext>();
    mapSignal(_fleet->onSelected, on<&FleetRenderer2::updateSelection>(this));
    mapSignal(_fleet->onTick, on<&FleetRenderer2::tick>(this));
    mapSignal(_fleet->onCaptain, on(this, "captain", [this] { _displays->captain.update(_ship.get()); }));
    mapSignal(_fleet->onWidthChange, on<&FleetRenderer2::updateWidth>(this));
}

void FleetRenderer2::setData(const Value& item) {
    BaseListController::setData(item);
    const auto ship = item.asObject<ShipModel>();
    // The test for null matters: a fresh card has no ship either, and the card for adding one
    // would be taken for unchanged and never drawn.
    if (ship && ship == _ship) return;
    follow(ship);
    // A slide that follow() has just stopped leaves the card partly lowered.
    _grpCard->setY(0);
    // An empty item lets go of the old ship and changes nothing else. An item that is neither
    // empty nor a ship is the card for adding one.
    if (item.isNone()) return;

    _displays->trip.reset();
    _displays->captain.update(ship.get());
    if (ship) {
        showShip();
    } else {
        view()->setCurrentState("ADD_SHIP");
        FactSheet(*view()).text("btnAddShip", _fleet->slotsText());
    }
    updateSelection();
    updateWidth();
}

void FleetRenderer2::destroy() {
    // The ship's listeners go before the displays that they write to.
    follow(nullptr);
    _displays.reset();
}

// Takes the card from its present ship to another, or to none with null. The listeners are removed
// while _ship still names the old ship, so the assignment has to stay behind both loops.
void FleetRenderer2::follow(Ref<ShipModel> ship) {
    // The list is giving out its items, and must not be changed now.
    if (const auto slide = std::exchange(_slide, nullptr)) {
        slide->stop();
        // The player's order outlives the slide: the ship still goes to the depot, one frame
        // later, if it lies ready then. Without a clock the order is dropped.
        if (auto* clock = serviceOfRun<SynchronizedTime>())
            clock->nextFrame(on(_ship.get(), "depot", [leaving = _ship.get()] { putIntoDepot(*leaving); }));
    }
    const auto listen = [&](std::string_view type, const EventDispatcher::Listener& listener) {
        if (_ship) unmapListener(*_ship, type, listener);
        // A ship with an offer gets no listeners; its display is kept up by tick().
        if (ship && !ship->isOffer()) mapListener(*ship, type, listener);
    };
    using namespace ShipModelEvent;
    for (const auto type : {STATE_CHANGED, HALFWAY_PASSED, CARGO_CLAIMED})
        listen(type, on<&FleetRenderer2::updateTrip>(this));
    for (const auto type : {LEVEL_CHANGED, UPGRADE_LEVEL_CHANGED}) listen(type, on<&FleetRenderer2::updateStats>(this));
    _ship = std::move(ship);
    // Cards are used again, and showShip() sets a chest for some ships only, so an old one would
    // otherwise stay.
    _picture = _chest = nullptr;
}

void FleetRenderer2::showShip() {
    _picture = Thumbnail::into(_imgShip, Thumbnail::SHIP, _ship->textureShop());
    if (_ship->sourceType() == SourceType::ITEMS_OFFER)
        _chest = Thumbnail::into(_imgBox, Thumbnail::UI, "chest_05_closed");
    updateStats();
    // An offer has no trip to show, so it skips the FLEET_DATA state and updateTrip().
    if (_ship->isOffer()) return _displays->offer.update(*_ship);
    view()->setCurrentState("FLEET_DATA");
    updateTrip();
}

void FleetRenderer2::updateTrip() {
    if (!_ship) return;  // the bar has heard of the same change first, and has taken the ship from this card
    // A selected ship that has reached the docks gives up both the focus on the map and the
    // selection in the bar. The two are kept apart, and have to be cleared together.
    if (_ship->state() == ShipModel::AT_DOCKS && _ship == _fleet->selected()) {
        context().vesselsModel().setFocusOnShip();
        _fleet->setSelected(nullptr);
    }
    _displays->trip.updateState(*_ship);
}

void FleetRenderer2::updateStats() {
    if (_ship) _displays->stats.update(*_ship);
}

void FleetRenderer2::updateSelection() {
    // Without the test for a ship, the card for adding one would look selected whenever no ship
    // is, as null equals null.
    view()->setCurrentState(_ship && _ship == _fleet->selected() ? "SELECTED" : "NOT_SELECTED");
}

void FleetRenderer2::updateWidth() {
    // Either reason is enough for the wide form. The card's own ship plays no part, so the cards
    // of one fleet agree on their width.
    view()->setCurrentState(_fleet->showCaptainBar() || _fleet->isAnyCancelable() ? "WIDE" : "NARROW");
}

void FleetRenderer2::tick() {
    if (_ship) _ship->isOffer() ? _displays->offer.tick(*_ship) : _displays->trip.tick(*_ship);
}

// The buttons

void FleetRenderer2::focus() {
    playFx(FxKey::FLEET_OVERVIEW_CLICK);
    // An offer, or a ship with cargo that isn't under way, gets no further than the sound.
    if (_ship->isOffer() || (_ship->cargo() && !isUnderWay(*_ship))) return;
    // The copy holds the ship even if the changes below take it from this card.
    const Ref<ShipModel> ship = _ship;
    // A second press on the selected ship undoes the first. Otherwise the ship must be under way
    // to be selected; one that lies idle is left alone.
    if (ship == _fleet->selected()) {
        context().vesselsModel().setFocusOnShip();
        _fleet->setSelected(nullptr);
    } else if (isUnderWay(*ship)) {
        context().vesselsModel().setFocusOnShip(ship->objectId());
        _fleet->setSelected(ship);
    }
}

void FleetRenderer2::sail() {
    playFx(FxKey::UI_CLICKED);
    // The message to the window is empty, so the choice of ship has to be in the model before it
    // is sent.
    context().vesselsModel().setSendShipData(_ship.get());
    tellWindow({});
}

void FleetRenderer2::collect() {
    // Held here because its gain is still needed when the booking calls back, and the ship may
    // have no cargo by then.
    const Ref<ShipCargoModel> cargo = refOf(_ship->cargo());
    if (!cargo) return;
    playFx(FxKey::UI_CLICKED);
    collectCargo(*cargo, on(this, "booked", [this, cargo] {
        showGainOver(*_btnCollect, cargo->gain(), WindowLayer::LAST_WORLD_LAYER);
    }));
}

void FleetRenderer2::chooseCaptain() {
    if (!liesReady(*_ship)) return;
    playFx(FxKey::UI_CLICKED);
    openTavernFor(*_ship);
}

void FleetRenderer2::slideToDepot() {
    playFx(FxKey::UI_CLICKED);
    VesselsModel& vessels = context().vesselsModel();
    // A ship on its way to the depot must not remain the one chosen for sending.
    if (const auto& choice = vessels.getSendShipData(); choice && choice->ship == _ship) vessels.setSendShipData();
    // The card sinks by its own height: at a height of 180, y goes from 0 to 180. The ship is sent
    // by toDepot() at the end, and until then _slide being set blocks the buttons.
    _slide = tweens().to(tweened<&UIControl::y, &UIControl::setY>(&*_grpCard), _grpCard->height(), DEPOT_SLIDE_SECONDS,
                         easing::sineInOut, {.onComplete = on<&FleetRenderer2::toDepot>(this)});
}

void FleetRenderer2::toDepot() {
    // Cleared before the ship is sent, so that follow(), if the list refills this card, doesn't
    // take the finished slide for a running one and give the order twice.
    _slide = nullptr;
    _grpCard->setY(0);
    putIntoDepot(*_ship);
}

/// The bar and its cards close on the way.
void FleetRenderer2::viewOffer() {
    // destroy() clears _ship, so the calls after the change to the city need their own hold on the
    // ship.
    const Ref<ShipModel> ship = _ship;
    context().sharedDispatcher().goToCity.dispatch();
    context().cityView()->tweenCameraToPosition(ship->isoX(), ship->isoY(), 0);
    context().cityView()->handleUp(*ship);
}

}  // namespace brinvale
