/*
 * Runs the ship shop as a small state machine over three lists: offers, the player's ships, and
 * the detail pages of those ships. Tabs, rows, the back button and the opening data all lead to
 * enter, which records the state, fills the list that belongs to it and empties the others.
 * _myShips is shared by the ship list and the detail pages, so an index in one is an index in the
 * other. start must run before the data arrives, since enter uses the toggle group made there.
 * Model events then refresh only what the current state shows, besides the berth numbers and
 * badges.
 */
#include "client/ui/control/shop/ShopShips.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/settings/ContentSettings.h"
#include "client/model/GameValue.h"
#include "client/model/events/EventsModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/MaterialToolbar.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/pieces/CardRow.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/KeepPlaces.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/pieces/NotchWatcher.h"
#include "client/ui/control/shop/ShopMyShipDetail.h"
#include "client/ui/control/shop/ShopMyShipRenderer.h"
#include "client/ui/control/shop/ShopRules.h"
#include "client/ui/control/shop/ShopShipRenderer.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ScrollerSlider.h"

namespace brinvale {

namespace {

// Each offer is boxed by itself because ShopShipRenderer unboxes a ShipDTO from its item.
Value::List cardsOfOffers(const std::vector<ShipDTO>& offers) {
    Value::List cards;
    for (const ShipDTO& offer : offers) cards.push_back(boxed(offer));
    return cards;
}

}  // namespace

void ShopShips::init() {
    for (Tab& tab : _tabs) {
        // The badge ids differ by kind: the tab "MyShips" binds grpInfoMyShips and lblInfoMyShips,
        // the tab "Event" grpAlertEvent and lblAlertEvent.
        const std::string badge = (tab.state == ShopShipsState::MY_SHIPS ? "Info" : "Alert") + tab.name;
        bind("grp" + tab.name, tab.group);
        bind("btn" + tab.name, tab.button);
        bind("grp" + badge, tab.badge);
        bind("lbl" + badge, tab.count);
    }
    bind("lblTitle", _lblTitle);
    bind("lblAmount", _lblAmount);
    bind("lblShips", _lblShips);
    bind("lblEmptyMyShips", _lblEmptyMyShips);
    bind("grpFestival", _grpFestival);
    bind("lstShopShips", _lstShopShips);
    bind("lstMyShips", _lstMyShips);
    bind("lstShopShipsDetails", _lstShopShipsDetails);
    bindOptional("sldShopShips", _sldShopShips);
    bind("btnBack", _btnBack);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    addTrait(make<MaterialToolbar>());
    _pageButtons = addTrait(make<PageButtons>());
}

void ShopShips::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    _notch = make<NotchWatcher>(view());

    _toggleGroup = make<ToggleGroup>();
    // The toggles are added in the order of _tabs, so that a toggle's index is also its TabIndex;
    // enter and onTabChosen both count on it.
    for (const Tab& tab : _tabs) _toggleGroup->addToggle(tab.button);
    mapSignal(_toggleGroup->onSelectedIndexChanged(), on<&ShopShips::onTabChosen>(this));
    mapButton(_btnBack, on<&ShopShips::onBack>(this));

    for (const auto& list : {_lstShopShips, _lstMyShips, _lstShopShipsDetails})
        mapRows(*list, on<&ShopShips::onRowSignal>(this));

    mapListener(context().notificationModel(), NotificationModelEvent::UPDATE, on<&ShopShips::setNotifications>(this));
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShopShips::onMaterialUpdate>(this));
    for (const auto event : {VesselsModelEvent::SHIP_STATE_CHANGED, VesselsModelEvent::SHIP_ADDED})
        mapListener(context().vesselsModel(), event, on<&ShopShips::onFleetChanged>(this));
    updateSlotUsage();
}

void ShopShips::close() {
    hideGains();
    ViewController::close();
}

void ShopShips::setData(const ShopShipsConfig& config) {
    // Must come first: the visibility of the event tab, its title and its offers all depend on
    // _activeEvent.
    setActiveEvent();
    _tabs[EVENT_TAB].group->setVisible(_activeEvent != nullptr);
    _tabs[NEW_TAB].group->setVisible(context().contentSettings().newInShop());
    // A ship given in the data wins over the state, which is then ignored.
    config.details ? openDetails(config.details) : enter(config.state);
}

void ShopShips::setActiveEvent() {
    const auto events = context().eventsModel().getActiveEvents();
    // An active event without ships on offer is passed over, so the event tab appears only when it
    // has something to list.
    const auto selling = std::ranges::find_if(
        events, [](const Ref<EventModel>& event) { return !DTOUtil::getShipDTO(event->defId()).empty(); });
    _activeEvent = selling == events.end() ? nullptr : *selling;
}

// The lists

void ShopShips::enter(std::string_view state, std::optional<int> page) {
    using namespace ShopShipsState;
    // Also stops recursion: _state is set before the toggle group is moved below, so a signal from
    // that move finds the state already entered. _state is a view, so the characters behind the
    // argument must outlive it.
    if (state == _state) return;
    // An empty previous state means the window is just opening, and then no click is heard.
    const bool isOpening = std::exchange(_state, state).empty();
    // The three tabs with offers share one view state; the ship list and the detail page have
    // their own.
    setState(std::string(state == MY_SHIPS || state == MY_SHIP_DETAIL ? state : SHIPS));
    // The detail page has no tab of its own and keeps the one of the player's ships selected.
    const auto tab = std::ranges::find(_tabs, state == MY_SHIP_DETAIL ? MY_SHIPS : state, &Tab::state);
    if (!isOpening && state != MY_SHIP_DETAIL) playFx(FxKey::UI_CLICKED);
    _toggleGroup->setIndex(static_cast<int>(tab - _tabs.begin()));
    _lblTitle->setText(localized(state == EVENT_SHIPS && _activeEvent ? _activeEvent->nameLoc()
                                 : state == NEW_SHIPS                 ? "KTSS025"
                                                                      : "KTSS002"));

    // Cards that leave the screen learn of it, and take along what rises from them; a page ends its motions.
    hideGains();
    for (ListControl* list : {&*_lstShopShips, &*_lstMyShips, &*_lstShopShipsDetails})
        if (list != &currentList()) list->setDataProvider(nullptr);
    // Hidden for every state at first; showMyShips brings it back when the fleet list is empty.
    _lblEmptyMyShips->setVisible(false);
    // Has to be settled before listOffers, which passes this visibility on to fitCards.
    _grpFestival->setVisible(state == EVENT_SHIPS && offers().size() == 1);
    // The detail list pages through _myShips as it stands, so the caller must have filled it, and
    // the page is the ship's index in it.
    if (state == MY_SHIP_DETAIL) {
        _lstShopShipsDetails->updateListNew(rowOf<ShopMyShipDetail>, "shopMyShipDetail");
        _lstShopShipsDetails->updateProviderPage(ListProvider::of(_myShips), page.value_or(0));
    } else {
        state == MY_SHIPS ? listMyShips(page) : listOffers(page);
        if (_sldShopShips) _sldShopShips->setControlList(refOf(&currentList()));
    }
    setNotifications();
    _pageButtons->follow(refOf(&currentList()));
}

// Any state other than the two named ones gets the offers of the event, and without an event an
// empty list.
std::vector<ShipDTO> ShopShips::offers() const {
    if (_state == ShopShipsState::NEW_SHIPS) return DTOUtil::getNewShipDTO();
    if (_state == ShopShipsState::SHIPS) return DTOUtil::getShipDTO();
    return _activeEvent ? DTOUtil::getShipDTO(_activeEvent->defId()) : std::vector<ShipDTO>();
}

void ShopShips::listOffers(std::optional<int> page) {
    const std::vector<ShipDTO> listed = offers();
    ListControl& list = _lstShopShips->updateListNew(rowOf<ShopShipRenderer>, "shopShipRenderer");
    fitCards(list, static_cast<int>(listed.size()), _grpFestival->visible());
    list.updateProviderPage(
        make<ListProvider>(cardsOfOffers(listed)),
        page.value_or(getPageForPlayerLevel(listed, context().playerModel().level(), list.itemsPerPage())));
}

void ShopShips::listMyShips(std::optional<int> page) {
    sortMyShips();
    const ListControl& list = _lstMyShips->updateListNew(rowOf<ShopMyShipRenderer>, "shopMyShipRenderer");
    showMyShips(page.value_or(getPageWithNonActiveShip(_myShips, list.itemsPerPage())));
}

void ShopShips::showMyShips(int page) {
    fitCards(*_lstMyShips, static_cast<int>(_myShips.size()));
    _lstMyShips->updateProviderPage(ListProvider::of(_myShips), page);
    _lblEmptyMyShips->setVisible(_myShips.empty());
}

// Fetches the fleet anew, sorts it, and then hands keepPlaces the order the player saw before.
// onTabChosen clears _myShips on the way to a tab with offers, so that an old order is not carried
// over from there.
void ShopShips::sortMyShips() {
    const auto seen = std::exchange(_myShips, context().vesselsModel().getShips(false, data().slotUsage));
    std::ranges::stable_sort(_myShips, sortByMyShips);
    keepPlaces(_myShips, seen);
}

ListControl& ShopShips::currentList() const {
    if (_state == ShopShipsState::MY_SHIP_DETAIL) return *_lstShopShipsDetails;
    return _state == ShopShipsState::MY_SHIPS ? *_lstMyShips : *_lstShopShips;
}

// A ship's page

void ShopShips::openDetails(const Ref<ShipModel>& ship) {
    // The flag and the hidden button shut off paging and the way back, and the wheel and dragging
    // are disabled because they would turn pages too.
    _canPageDetails = false;
    _btnBack->setVisible(false);
    _lstShopShipsDetails->setMouseWheelEnabled(false);
    _lstShopShipsDetails->setDragEnabled(false);
    _myShips = {ship};
    // Forgetting the state lets enter run even when a detail page is already open; otherwise it
    // would return early and keep the former ship.
    _state = {};
    enter(ShopShipsState::MY_SHIP_DETAIL);
}

template <class Test>
void ShopShips::showDetails(Test isTheShip) {
    // Sorting comes before the search, since the index found here is used as the page of the very
    // list that enter shows. When several ships match, the first in that order is opened.
    sortMyShips();
    const auto ship = std::ranges::find_if(_myShips, isTheShip);
    if (ship == _myShips.end()) return enter(ShopShipsState::MY_SHIPS, 0);  // it stands in the museum
    enter(ShopShipsState::MY_SHIP_DETAIL, static_cast<int>(ship - _myShips.begin()));
}

void ShopShips::turnDetails(int step) {
    playFx(FxKey::UI_CLICKED);
    turnPage(*_lstShopShipsDetails, step);
}

// Around the lists

void ShopShips::setNotifications() {
    // Alerts for events and new content are part of the total for ships, so they are taken off the
    // general tab and each is counted once: 7 alerts with 2 of events and 1 of new content leave
    // 4.
    const NotificationModel& badges = context().notificationModel();
    const auto show = [this](TabIndex tab, std::int64_t count) {
        _tabs[tab].count->setText(toText(count));
        _tabs[tab].badge->setVisible(count > 0);
    };
    const std::int64_t ofEvents = badges.countEventNotifications(NotificationType::ALERT, ObjectType::SHIP);
    const std::int64_t ofNewContent = badges.countContentNotifications(NotificationType::ALERT, ObjectType::SHIP);
    show(MY_SHIPS_TAB, badges.countNotifications(NotificationType::INFO, ObjectType::SHIP));
    show(SHIPS_TAB, badges.countNotifications(NotificationType::ALERT, ObjectType::SHIP) - ofEvents - ofNewContent);
    show(EVENT_TAB, ofEvents);
    show(NEW_TAB, ofNewContent);
}

void ShopShips::updateSlotUsage() {
    const std::int32_t used = context().vesselsModel().getSlotUsage(), slots = context().gameValue().shipSlots();
    _lblAmount->setText(localized("KTSS003", {used, slots}));
    _lblShips->setText(toText(context().vesselsModel().totalShips()));
    // The tooltip is looked up on each update and skipped when the view has none.
    if (const auto tooltip = find<IView>("tooltipAnchor")) {
        const FactSheet sheet(*tooltip);
        sheet.text("lblShipsInUse", localized("KTSS019", {used}));
        sheet.text("lblPortCapacity", localized("KTSS018", {slots}));
    }
}

// What the player does, and what comes of it

void ShopShips::onTabChosen(int index) {
    // Moving the toggle to the player's ships is part of opening a detail page; without the second
    // test that signal would lead straight back to the list.
    if (index < 0 || (index == MY_SHIPS_TAB && _state == ShopShipsState::MY_SHIP_DETAIL)) return;
    if (index != MY_SHIPS_TAB) _myShips.clear();
    // No page means that listOffers picks one by the player's level. The player's ships and the
    // new ships open at page 0 instead.
    enter(_tabs[index].state, index == SHIPS_TAB || index == EVENT_TAB ? std::nullopt : std::optional(0));
}

// An offer leads to the first owned ship of the same kind, a card of the player's to exactly that
// ship. A signal from any other row, such as a detail page, closes the window.
void ShopShips::onRowSignal(const Value& row) {
    if (const auto offer = row.asObject<ShopShipRenderer>())
        return showDetails([defId = offer->itemDTO()->defId](const auto& ship) { return ship->defId() == defId; });
    if (const auto owned = row.asObject<ShopMyShipRenderer>())
        return showDetails([chosen = owned->ship()](const auto& ship) { return ship == chosen; });
    close();
}

void ShopShips::onBack() {
    if (_state != ShopShipsState::MY_SHIP_DETAIL) return;
    // The detail page number is the ship's index, so dividing it finds the list page with its
    // card: ship 7 with 3 cards a page returns to page 2.
    enter(ShopShipsState::MY_SHIPS, _lstShopShipsDetails->page() / _lstMyShips->itemsPerPage());
}

void ShopShips::onFleetChanged() {
    updateSlotUsage();
    // A detail page is left alone here, as a new order would change which ship stands at its
    // index.
    if (_state != ShopShipsState::MY_SHIPS) return;
    sortMyShips();
    showMyShips();
}

void ShopShips::onMaterialUpdate() {
    // enter takes the provider from lists that are not shown, so its presence means that offers
    // are on the screen. New boxes make the cards judge their prices again.
    if (_lstShopShips->dataProvider()) _lstShopShips->setDataProvider(make<ListProvider>(cardsOfOffers(offers())));
}

}  // namespace brinvale
