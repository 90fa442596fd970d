/*
 * Runs the fleet bar: takes its items from a shared FleetContext, lays them out as cards and
 * passes the focused ship on as the selection. Ship events rebuild the cards, while a sort request
 * does so only if the items differ. Hiding keeps the context and the listeners for the next show;
 * closing disposes of the context, after which show does nothing.
 */
#include "client/ui/control/fleet/FleetOverview2.h"

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/map/MapScreen.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetContext.h"
#include "client/ui/control/fleet/FleetRenderer2.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/CardRow.h"
#include "client/ui/control/pieces/NotchWatcher.h"
#include "ui/UIFactory.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void FleetOverview2::init() {
    FleetView::init();
    bind("btnAddShip", _btnAddShip);
    // The same control is bound twice, once to be clicked and once to carry the slots text.
    bind("btnAddShip", _slots);
    bindOptional("lblShips", _lblShips);
}

void FleetOverview2::startOnMap() {
    _fleet = make<FleetContext>();
    _lstShips->setRendererContext(_fleet);
    _lstShips->setControlClass(rowOf<FleetRenderer2>);

    mapRows(*_lstShips, on<&FleetOverview2::quickSend>(this));
    mapButton(_btnClose, on(this, "hide", [this] { playFx(FxKey::UI_CLOSE), hide(); }));
    mapButton(_btnAddShip, on(this, "add", [] { FleetContext::addShip(); }));
    VesselsModel& vessels = context().vesselsModel();
    mapListener(vessels, VesselsModelEvent::SHIP_FOCUSED, on<&FleetOverview2::onShipFocused>(this));
    for (const auto type : {VesselsModelEvent::SHIP_STATE_CHANGED, VesselsModelEvent::SHIP_REMOVED,
                            VesselsModelEvent::SHIP_LEVEL_CHANGED})
        mapListener(vessels, type, on<&FleetOverview2::updateList>(this));
    mapSignal(_fleet->onSortNeeded, on<&FleetOverview2::sortList>(this));
    mapSignal(_fleet->onWidthChange, on<&FleetOverview2::updateWidth>(this));
    mapSignal(context().uiFactory().framework().stage().resized, on<&FleetOverview2::fitStage>(this));
    _notch = make<NotchWatcher>(view());

    fitStage();
    context().ui().animateBottomOpenSlide(id());
    show();
}

void FleetOverview2::close() {
    // Emptying the field first means that a second close skips this part.
    if (const auto fleet = std::exchange(_fleet, nullptr)) {
        tellMap(false);
        fleet->dispose();
    }
    FleetView::close();
}

void FleetOverview2::show() {
    if (!_fleet) return;
    // With no items seen, newItems has no places to keep and can order the cards afresh.
    if (!_grpRoot->visible()) _items.clear();  // nobody has seen how they have changed since
    updateList();
    _grpRoot->setVisible(true);
    tellMap(true);
}

void FleetOverview2::hide() {
    _grpRoot->setVisible(false);
    context().vesselsModel().setFocusOnShip();
    // onShipFocused ignores an event without ships, so the selection has to be cleared here.
    _fleet->setSelected(nullptr);
    tellMap(false);
}

void FleetOverview2::tellMap(bool isShown) const {
    if (auto* map = MapScreen::getInstance()) map->hideShips(isShown);
    // A hidden bar reports a height of 0, which gives its space back.
    if (auto* control = MapScreenUIControl::current()) control->setFleetBarHeight(isShown ? _lstShips->height() : 0);
    if (auto* hud = MainHUDControl::current()) hud->makeRoomForFleetBar(isShown);
}

void FleetOverview2::updateList() { showItems(_fleet->newItems(_items)); }

void FleetOverview2::sortList() {
    // Passing the current items keeps their places, and if nothing changed the cards aren't built
    // again.
    if (auto items = _fleet->newItems(_items); items != _items) showItems(std::move(items));
}

void FleetOverview2::showItems(Value::List items) {
    _items = std::move(items);
    // Counts all cards, with the offer and EMPTY among them; the ships label below counts only
    // active ships. Those figures date from the newItems call that made these items, so it must
    // come first.
    fitCards(*_lstShips, static_cast<int>(_items.size()));
    _lstShips->setDataProvider(make<ListProvider>(_items));
    updateWidth();
    _slots->setText(_fleet->slotsText());
    fillText(_lblCapacity, {Utils::formatNumber(totalCapacity(_fleet->activeShips()))});
    fillText(_lblShips, {static_cast<int>(_fleet->activeShips().size())});
}

void FleetOverview2::updateWidth() {
    setState(_fleet->showCaptainBar() ? "CAPTAINS_ON" : "CAPTAINS_OFF");
    setState(_fleet->isAnyCancelable() ? "CANCELABLE_ON" : "CANCELABLE_OFF");
}

void FleetOverview2::fitStage() {
    const UIFramework& framework = context().uiFactory().framework();
    // Turns stage pixels into view units: 2400 at a scale of 2 gives 1200.
    _grpRoot->setWidth(framework.stageWidth() / framework.deviceScale());
}

void FleetOverview2::onShipFocused(const VesselsModelEvent& event) {
    if (event.ships.empty()) return;
    bringIntoView(event.ships.front());
    _fleet->setSelected(event.ships.front());
}

void FleetOverview2::quickSend() {
    if (auto* map = MapScreenUIControl::current()) map->openFastLocationModel();
    // The bar hides even when there is no map control to open the window.
    hide();
}

}  // namespace brinvale
