/*
 * Turns presses on the city into taps, drags of a building and context menus. onPress() remembers
 * what lies under the finger, endPress() undoes what the press set up, and onRelease() decides
 * whether it was a tap; handleUp() then sends each kind of object to its own method. At most one
 * context menu is kept, and closing a building's menu settles its placement. For that reason the
 * order of closing menus and ending placements matters throughout.
 */
#include "client/ui/control/city/CityScreenUIControl.h"

#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/ClaimCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/model/GameValue.h"
#include "client/model/barrel/BarrelModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/lost_treasures/LostTreasureModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/building/BuildingData.h"
#include "client/ui/control/city/BuildingBuilder.h"
#include "client/ui/control/city/BuildingMenuMobile.h"
#include "client/ui/control/city/CityBubbles.h"
#include "client/ui/control/common/TextHint.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "client/ui/control/offers/OffersData.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "client/ui/control/ship/ShipData.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

// Shared by the pan that uncovers a menu and the gentle pan to a ship.
constexpr double MENU_PAN_SECONDS = 0.4;
/// The tap that sends a boat out often comes twice.
constexpr int FISHERMAN_PATIENCE_SECONDS = 2;

UIStage& stageOfCity() { return context().uiFactory().framework().stage(); }

void hintAt(const IInteractable& thing, TextHintData hint) {
    context().ui().showAt(UIView::TEXT_HINT, WindowLayer::WORLD, thing.bounds(), std::move(hint));
}

}  // namespace

CityScreenUIControl::CityScreenUIControl(CityScreen& screen) : BaseScreenControl(Kind::CITY, screen), _city(screen) {}

CityScreenUIControl* CityScreenUIControl::current() {
    const auto* controls = serviceOfRun<GameContextControl>();
    // nullptr both when there are no controls and when the city's control is of another type, so
    // callers must check.
    return controls ? dynamic_cast<CityScreenUIControl*>(controls->city()) : nullptr;
}

void CityScreenUIControl::init() {
    BaseScreenControl::init();
    _city.setControl(this);
}

void CityScreenUIControl::start() {
    BaseScreenControl::start();
    // If the window is missing or of another type the builder stays nullptr, which the placement
    // methods below allow for.
    _builder = std::dynamic_pointer_cast<BuildingBuilder>(
        context().ui().showView(UIView::BUILDING_BUILDER, WindowLayer::ALWAYS_ON, Rect{0, 0, 10, 10}));
    _bubbles = make<CityBubbles>();
    // A collected boat cargo takes the same way as a tap on the boat.
    mapSignal(context().sharedDispatcher().boatCargoCollect,
              on(this, "boat", [this](BoatModel& boat) { handleUp(&boat); }));
    mapSignal(stageOfCity().pressed, on<&CityScreenUIControl::onPress>(this));
}

void CityScreenUIControl::stop() {
    // The member is emptied before stop() runs, so nothing that is called meanwhile can find
    // bubbles that are half gone.
    if (_bubbles) std::exchange(_bubbles, nullptr)->stop();
    _builder = nullptr;
    _contextMenu.reset();
    _pressed.reset();
    BaseScreenControl::stop();
}

// From presses to taps

IInteractable* CityScreenUIControl::getInteractableAt(double x, double y) const {
    const UIStage& stage = stageOfCity();
    // The edges belong to the stage: at a width of 1280, x = 1280 still asks the city and 1281
    // doesn't.
    return x < 0 || y < 0 || x > stage.width() || y > stage.height() ? nullptr : _city.getInteractable(x, y);
}

void CityScreenUIControl::onPress(double x, double y) {
    // What lies under a window belongs to that window.
    if (context().ui().hitTest(x, y)) return;
    endPress();  // its release may have been lost with the focus
    IInteractable* const thing = getInteractableAt(x, y);
    // Held weakly, as the object may leave the city before the finger is lifted. It then matches
    // nothing in onRelease().
    _pressed = weakOf(thing);
    if (thing) _city.endArrival();  // or the flight would take it from under the hand
    if (isBuilding()) _builder->onMouseDown(thing, {x, y});
    // From here on a camera update ends the press, which is how a swipe is told from a tap. The
    // glide of an earlier swipe is stopped first, or it would end this press too. With a locked
    // camera no such handler is set.
    if (!_city.cameraLock()) {
        _city.stopInertia();
        mapSignal(_city.onCameraUpdate(), on<&CityScreenUIControl::endPress>(this));
    }
    mapSignal(stageOfCity().released, on<&CityScreenUIControl::onRelease>(this));
    // The menu steps aside when its own building is pressed and can be carried. endPress() brings
    // it back.
    if (const auto menu = buildingMenu(); menu && menu->building() == thing && menu->building()->isOnGrid())
        menu->hide();
}

/// However a press ends, the building is let go and its menu is back. One that moves the city is no tap.
void CityScreenUIControl::endPress() {
    // onPress() calls this too, when there may be nothing to undo, so each step has to bear that.
    unmapSignal(_city.onCameraUpdate(), on<&CityScreenUIControl::endPress>(this));
    unmapSignal(stageOfCity().released, on<&CityScreenUIControl::onRelease>(this));
    if (_builder) _builder->onMouseUp();
    if (const auto menu = buildingMenu()) menu->show();
}

void CityScreenUIControl::onRelease(double x, double y) {
    // Asked before endPress(), which shows the menu again: it could then lie under the finger and
    // be taken for the window that was hit.
    const bool isOnWindow = context().ui().hitTest(x, y);
    endPress();
    IInteractable* const thing = getInteractableAt(x, y);
    // While a building is being placed, a release is about that placement and not a tap. Closing
    // the menu settles a building that was moved; one that wasn't has nothing to settle, so its
    // placement is cancelled.
    if (const auto menu = isBuilding() ? buildingMenu() : nullptr) {
        // A new building waits for its buttons, which may lie under a bar by now. Any other stays where it is put, as
        // its menu closes.
        if (isOnWindow || thing == building() || building()->isNew())
            tweenCameraToShowContextMenu(menu);
        else
            _builder->wasMoved() ? hideContextMenu() : cancelBuildingPlacement();
    } else if (!isOnWindow && (!thing || thing == _pressed.lock().get())) {
        // A tap needs the press and the release on the same object. A release on nothing counts as
        // a tap on the water, whatever was pressed.
        handleUp(thing);
    }
}

// Taps

void CityScreenUIControl::handleUp(IInteractable* target) {
    // Also reached by signal and by the tap methods below, so it checks for itself that the
    // control is running.
    if (!started()) return;
    if (!target) {
        _city.tryWaterClick();
        return hideContextMenu();
    }
    // Sent before anything is done about the tap. A ship that passes its cargo on to this method
    // causes a second dispatch, for the cargo.
    context().sharedDispatcher().interactableClicked.dispatch(*target);

    if (auto* building = dynamic_cast<BuildingModel*>(target)) return tapBuilding(*building);
    if (auto* ship = dynamic_cast<ShipModel*>(target)) return tapShip(*ship);
    if (auto* cargo = dynamic_cast<ShipCargoModel*>(target)) return tapShipCargo(*cargo);
    if (auto* boat = dynamic_cast<BoatModel*>(target)) return tapBoat(*boat);
    if (auto* cargo = dynamic_cast<BoatCargoModel*>(target)) return tapBoatCargo(*cargo);
    if (auto* chest = dynamic_cast<ItemsOfferCargoModel*>(target))
        return context().ui().show(UIView::ITEMS_OFFER_MOBILE, WindowLayer::WINDOW, OfferChestData{refOf(chest)});
    if (auto* treasure = dynamic_cast<LostTreasureModel*>(target))
        return context().ui().show(UIView::LOST_TREASURE, WindowLayer::WINDOW, LostTreasureData{refOf(treasure)});
    if (auto* barrel = dynamic_cast<BarrelModel*>(target)) {
        playFx(barrel->definition().sound());
        ClickBarrelCommand{*barrel};
        return;
    }
    // Objects without an action of their own behave like empty ground and close the menu.
    hideContextMenu();
}

/// What waited in it has been taken by now, by its bubble.
void CityScreenUIControl::tapBuilding(BuildingModel& building) {
    if (building.state() == BuildingModel::UPGRADE_FINISHED) return;
    // Up to BUILDING_MENU_LEVEL, that level included, a finished building still opens its menu.
    // Above it the tap does nothing more. A museum opens its menu at any level.
    if (building.state() == BuildingModel::PRODUCTION_FINISHED && building.buildingType() != BuildingType::MUSEUM &&
        context().playerModel().level() > GameValue::BUILDING_MENU_LEVEL)
        return;
    // Waiting rewards go before the menu; a lighthouse without them is treated like the other
    // buildings.
    if (building.buildingType() == BuildingType::LIGHTHOUSE)
        if (auto rewards = context().socialContracts().getRewards(); !rewards.empty())
            return context().ui().show(UIView::TRADE_REPORT, WindowLayer::WINDOW, TradeReportData{std::move(rewards)});

    const auto menu = showContextMenu(building);
    // Opening the menu has closed the previous one and settled its placement, so isBuilding() now
    // speaks of the present. Off the grid there is nothing to move, and the builder would take the
    // place as final.
    if (building.isOnGrid() && !isBuilding()) startBuildingPlacement(building);
    tweenCameraToShowContextMenu(menu);
}

void CityScreenUIControl::tapShip(ShipModel& ship) {
    if (ship.isOffer()) return tapOfferShip(ship);
    if (ship.state() == ShipModel::TO_DOCKS) return hintAt(ship, TextHint::FRUSTRATED_CAPTAIN);
    if (ship.state() == ShipModel::FROM_DOCKS) return hintAt(ship, TextHint::SHIP_SAILING_AWAY);
    if (ship.state() != ShipModel::AT_DOCKS) return;
    // One tap both collects what the ship brought and opens its menu.
    if (const auto cargo = context().vesselsModel().getShipCargoByObjectId(ship.objectId())) handleUp(cargo.get());
    openShipMenu(ship);
}

void CityScreenUIControl::tapOfferShip(ShipModel& ship) {
    // An offer ship can't be used on its way, and unlike the player's own ships it gives no hint.
    if (ship.state() != ShipModel::AT_DOCKS) return;
    if (ship.sourceType() == SourceType::MERCHANT_OFFER || ship.sourceType() == SourceType::VINTAGE_OFFER)
        return context().ui().show(UIView::SHIPS_OFFER, WindowLayer::WINDOW, OfferShipData{refOf(&ship)});
    if (ship.sourceType() != SourceType::ITEMS_OFFER) return;
    // With this kind of offer the chest is what opens the window, so the tap is passed on to it.
    if (const auto chest = context().offersModel().getCargoByObjectId(ship.objectId())) handleUp(chest.get());
}

void CityScreenUIControl::tapShipCargo(ShipCargoModel& cargo) {
    // Levels that were bought while it was away take effect once it is empty, and its menu shows them rise.
    if (ShipModel* ship = cargo.ship(); ship && ship->level() < ship->upgradeLevel()) openShipMenu(*ship);
    // The gain is shown after the booking. By then the cargo may have left the model, so the
    // handler holds a reference of its own.
    collectCargo(cargo, on(this, "booked", [this, cargo = refOf(&cargo)] {
                     showResourceAndXpChange(*cargo, cargo->gain(), {0.5, 1}, {0.5, -2});
                 }));
}

void CityScreenUIControl::openShipMenu(ShipModel& ship) {
    // showContextMenu() gives nullptr if this menu is open already. The pan is then skipped, but
    // the ship still reports that it was selected.
    tweenCameraToShowContextMenu(showContextMenu(ship));
    ship.dispatchSelected();
}

void CityScreenUIControl::showShip(ShipModel& ship, bool gently) {
    // The menu may start a pan of its own, so the pan to the ship comes after it. A ship with
    // cargo gets no menu here, as the cargo has to be collected first.
    if (ship.state() == ShipModel::AT_DOCKS && !ship.cargo()) openShipMenu(ship);
    _city.tweenCameraToPosition(ship.isoX(), ship.isoY(), gently ? MENU_PAN_SECONDS : 0);
}

void CityScreenUIControl::tapBoat(BoatModel& boat) {
    if (const auto cargo = context().vesselsModel().getBoatCargoByObjectId(boat.objectId())) {
        // Has to be set before handleUp(), which claims the cargo at once.
        cargo->setClaimedBy(BoatCargoModel::CLAIMED_BY_BOAT);
        handleUp(cargo.get());
    } else if (boat.isIdle()) {
        SendBoatFishingCommand{boat};
    } else if (context().synchronizedTime().timestamp() - boat.startTime() >= FISHERMAN_PATIENCE_SECONDS) {
        // Sent out at 100, the boat stays silent at a tap at 101 and complains from 102 on.
        hintAt(boat, TextHint::FRUSTRATED_FISHERMAN);
    }
}

void CityScreenUIControl::tapBoatCargo(BoatCargoModel& cargo) {
    // Read from the cargo before the claim, which may change it.
    const OneResourceChangeData gain{ObjectType::MATERIAL, std::string(Material::FISH), cargo.collected()};
    playFx(FxKey::BOAT_CARGO_CLICK);
    ClaimBoatCargoCommand{cargo};
    ResourcesAndXpChangeCommand{gain};
    showResourceAndXpChange(cargo, gain);
    // Asked after the claim, since that can set the boat free. One tap thus empties it and sends
    // it out again.
    if (cargo.boat().isIdle()) SendBoatFishingCommand{cargo.boat()};
}

// Menus

Ref<BaseViewController> CityScreenUIControl::showContextMenu(BuildingModel& building) {
    return openMenu(UIView::BUILDING_MENU, building, building.bounds(), boxed(BuildingWindowData{refOf(&building)}));
}

Ref<BaseViewController> CityScreenUIControl::showContextMenu(ShipModel& ship) {
    return openMenu(UIView::SHIP_CONTEXT_MENU, ship, ship.bounds(), boxed(ShipWindowData{refOf(&ship)}));
}

Ref<BaseViewController> CityScreenUIControl::openMenu(const UIView& id, Object& target, const Rect& bounds,
                                                      const Value& data) {
    UIService& ui = context().ui();
    // A second tap on the same object leaves its menu as it is. Callers get nullptr then, and
    // tweenCameraToShowContextMenu() accepts that.
    if (!started() || ui.viewHasTarget(id, &target)) return nullptr;
    // Closed before the new one opens, so that the placement which hangs on the old menu is
    // settled first.
    hideContextMenu();
    const auto menu = ui.showView(id, WindowLayer::ALWAYS_ON, bounds, &target);
    // The window may have been refused or closed again while it was being shown.
    if (!menu || !ui.isShown(menu->id())) return nullptr;
    _contextMenu = menu;
    menu->passData(data);
    return menu;
}

void CityScreenUIControl::hideContextMenu() {
    // The member is cleared before the menu is hidden, so a call that comes back here on the way
    // finds nothing to close. A menu that is gone already does no harm, as the reference is weak.
    if (const auto menu = std::exchange(_contextMenu, {}).lock()) context().ui().hide(menu->id());
}

Ref<BuildingMenuMobile> CityScreenUIControl::buildingMenu() const {
    const auto menu = context().ui().controllerFor<BuildingMenuMobile>(UIView::BUILDING_MENU);
    // A menu without its building is treated as none, so callers may use building() unchecked.
    return menu && menu->building() ? menu : nullptr;
}

/// Moves the city until the menu lies where no bar and no edge of the screen cuts it off.
void CityScreenUIControl::tweenCameraToShowContextMenu(const Ref<BaseViewController>& menu) {
    const auto box = menu ? menu->viewBounds() : std::nullopt;
    const auto hud = context().ui().controllerFor<MainHUDControl>(UIView::MAIN_HUD);
    if (!box || !hud) return;
    // How far a span sticks out of the free one, with its sign. In 0 to 1000, a menu from 900 to
    // 1100 gives 100 and one from -50 to 150 gives -50. One from 0 to 1200 is too long to fit and
    // is centred, which gives 100.
    const auto beyond = [](double from, double to, double start, double end) {
        if (to - from > end - start) return (from + to - start - end) / 2;
        return std::max(to - end, 0.0) + std::min(from - start, 0.0);
    };
    const UIRectangle free = hud->freeArea();
    // From the UI's units to the world's, the inverse of the scale in the building menu. At a
    // device scale of 2 and a zoom of 1, 100 units on the screen move the camera by 200.
    const double scale = context().uiFactory().framework().deviceScale() / _city.cameraZoom();
    const double dx = scale * beyond(box->x, box->right(), free.x, free.right());
    const double dy = scale * beyond(box->y, box->bottom(), free.y, free.bottom());
    if (dx != 0 || dy != 0) _city.tweenCameraToPosition(_city.cameraX() + dx, _city.cameraY() + dy, MENU_PAN_SECONDS);
}

void CityScreenUIControl::showTooltipOverBuilding(BuildingModel& building) {
    UIService& ui = context().ui();
    if (!started() || ui.viewHasTarget(UIView::TOOLTIP_BUILDING, &building)) return;
    // One building at a time has a tooltip, so any other goes first.
    ui.hideAll(UIView::TOOLTIP_BUILDING);
    ui.showAt(UIView::TOOLTIP_BUILDING, WindowLayer::WORLD, building.bounds(), BuildingWindowData{refOf(&building)},
              &building);
}

void CityScreenUIControl::hideTooltipOverBuilding(const BuildingModel& building) {
    context().ui().hideOnTarget(UIView::TOOLTIP_BUILDING, &building);
}

// Gains

void CityScreenUIControl::showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) {
    showResourceAndXpChange(over, change, {0.5, 1}, {0.5, 0});
}

void CityScreenUIControl::showResourceAndXpChange(IInteractable& over, const BaseChangeData& change,
                                                  const Point& viewOffset, const Point& targetOffset) {
    if (!started()) return;
    // The offsets are set on a copy, so the shared id keeps its own for everyone else.
    UIView id = UIView::RESOURCE_AND_XP_CHANGE.clone();
    id.viewRelative(viewOffset.x, viewOffset.y).targetRelative(targetOffset.x, targetOffset.y);
    context().ui().showAt(id, WindowLayer::ALWAYS_ON, over.bounds(), change, dynamic_cast<Object*>(&over));
}

// Placing

BuildingModel* CityScreenUIControl::building() const { return _builder ? _builder->building() : nullptr; }

void CityScreenUIControl::startBuildingPlacement(BuildingModel& building) {
    if (_builder) _builder->startPlacement(building);
}

void CityScreenUIControl::finishBuildingPlacement() {
    // Has to come before the menu closes: its leave() would otherwise settle the placement, and a
    // new building that isn't paid would go.
    if (_builder) _builder->finishPlacement();
    hideContextMenu();
}

void CityScreenUIControl::cancelBuildingPlacement() {
    // First here too, or leave() would let a moved building stay in its new place instead of
    // putting it back.
    if (_builder) _builder->cancelPlacement();
    hideContextMenu();
}

}  // namespace brinvale
