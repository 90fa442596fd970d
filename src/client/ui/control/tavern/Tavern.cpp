/*
 * Runs the tavern, where captains are offered, listed and chosen for a ship, and the question
 * asked before one is sold. _state decides what is listed, and redraw rebuilds the window from it;
 * tabs, filters and model events change the state or simply call redraw. Hiring for a ship is a
 * chain of events: the added captain is assigned at once, and the assignment closes the window.
 * Badges are recounted after each redraw and may turn the list to the first captain with news.
 */
#include "client/ui/control/tavern/Tavern.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/SourceType.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/pieces/CardRow.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/tavern/TavernRenderer.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

// In the order in which start adds the tab buttons, since a toggle's index is looked up here.
// Choosing a captain for a ship is a state without a tab.
constexpr std::array TAVERN_TABS{TavernState::CAPTAINS, TavernState::MY_CAPTAINS, TavernState::EVENT_CAPTAINS};

struct CaptainsFilter {
    const char* button;
    std::string_view bonusType;
};
// The position links three things: the button bound in init, the toggle added in start and the
// bonus type that listOwnCaptains filters by. A new filter needs room in _filterButtons as well.
constexpr CaptainsFilter CAPTAINS_FILTERS[] = {
    {"btnAll", ""},
    {"btnFlat", CaptainDefinition::CAPACITY_FLAT},
    {"btnCrew", CaptainDefinition::CREW_FLAT},
    {"btnMaterial", CaptainDefinition::MATERIAL_PROFIT_PCT},
    {"btnXp", CaptainDefinition::XP_PROFIT_PCT},
};

}  // namespace

void Tavern::init() {
    bind("lblTitle", _lblTitle);
    bind("lstCaptains", _lstCaptains);
    bind("grpNoCaptains", _grpNoCaptains);
    bind("btnCaptains", _btnCaptains);
    bind("btnMyCaptains", _btnMyCaptains);
    bind("btnEvent", _btnEvent);
    for (std::size_t i = 0; i < _filterButtons.size(); ++i) bind(CAPTAINS_FILTERS[i].button, _filterButtons[i]);
    bind("grpFestival", _grpFestival);
    bind("imgShip", _imgShip);
    bind("lblShipName", _lblShipName);
    bind("lblTax", _lblTax);
    bind("lblCapacity", _lblCapacity);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("grpCountdownRibbon", _grpCountdownRibbon);
    bind("lblCountdownText", _lblCountdownText);
    bind("lblCountdownValue", _lblCountdownValue);
    bind("grpAlertCaptains", _grpAlertCaptains);
    bind("lblAlertCount", _lblAlertCount);
    bind("grpAlertEvent", _grpAlertEvent);
    bind("lblAlertEvent", _lblAlertEvent);
    bind("grpInfoCaptains", _grpInfoCaptains);
    bind("lblInfoCount", _lblInfoCount);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    _pageButtons = addTrait(make<PageButtons>());
}

void Tavern::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);

    mapRows(*_lstCaptains, on<&Tavern::leave>(this));
    _lstCaptains->setControlClass(rowOf<TavernRenderer>);

    _tabs = make<ToggleGroup>();
    for (const auto& tab : {_btnCaptains.ref(), _btnMyCaptains.ref(), _btnEvent.ref()}) _tabs->addToggle(tab);
    _filters = make<ToggleGroup>();
    for (const auto& button : _filterButtons) _filters->addToggle(button);
    // Chosen before the signal is mapped, so that opening the window neither clicks nor redraws.
    _filters->setIndex(0);
    mapSignal(_tabs->onSelectedIndexChanged(), on<&Tavern::onSelectedTabChanged>(this));
    mapSignal(_filters->onSelectedIndexChanged(), on<&Tavern::onSelectedFilterChanged>(this));

    VesselsModel& fleet = context().vesselsModel();
    mapListener(fleet, VesselsModelEvent::CAPTAIN_ADDED, on<&Tavern::onCaptainAdded>(this));
    mapListener(fleet, VesselsModelEvent::CAPTAIN_ASSIGNED, on<&Tavern::leave>(this));
    mapListener(fleet, VesselsModelEvent::CAPTAIN_CONSUMED, on<&Tavern::redraw>(this));
    mapListener(fleet, VesselsModelEvent::CAPTAIN_SOLD, on<&Tavern::redraw>(this));
    mapListener(fleet, VesselsModelEvent::ROTATED_CAPTAINS_UPDATE, on<&Tavern::onRotation>(this));
    // New event captains matter only while their tab is open; the others keep their list and page.
    mapListener(fleet, VesselsModelEvent::EVENT_CAPTAINS_UPDATE, on(this, "event", [this] {
                    if (_state == TavernState::EVENT_CAPTAINS) redraw();
                }));
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, on<&Tavern::redrawOffers>(this));
    for (const auto event : {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED})
        mapListener(context().eventsModel(), event, on<&Tavern::redrawOffers>(this));
    mapListener(context().notificationModel(), NotificationModelEvent::UPDATE, on<&Tavern::updateNotifications>(this));

    _lblCountdownText->setText(localized("KTCP027"));
    updateTime();
}

// The countdown and the picture are let go with the view whose components they were given.
void Tavern::stop() {
    ViewController::stop();
    _countdown = nullptr;
    _shipPicture = nullptr;
}

void Tavern::setData(const TavernData& data) {
    _state = data.state;
    // The ship is drawn only here, as redraw does not touch its labels.
    if (data.ship) showShip(*data.ship);
    redraw();
}

void Tavern::onSelectedTabChanged(int index) {
    // redraw moves the toggle to match _state, and the signal from that must not start another
    // redraw. A negative index means that no tab is selected.
    if (index < 0 || TAVERN_TABS[index] == _state) return;
    playFx(FxKey::UI_CLICKED);
    _state = TAVERN_TABS[index];
    redraw();
}

void Tavern::onSelectedFilterChanged() {
    playFx(FxKey::UI_CLICKED);
    redraw();
}

// Among the player's own captains the list is drawn anew. Among the offers a captain from the shop
// goes straight to the ship the tavern was opened for; without a ship, or with a captain from
// another source, only the badges change. The event must carry at least one captain.
void Tavern::onCaptainAdded(const VesselsModelEvent& event) {
    if (!isOffering()) return redraw();
    const Ref<ShipModel> ship = data().ship;
    if (!ship || event.captains.front()->sourceType() != SourceType::SHOP) return updateNotifications();
    // The last argument tells whether the ship already has a captain. The assignment comes back as
    // CAPTAIN_ASSIGNED, which closes the window.
    AssignCaptainCommand(*event.captains.front(), *ship, ship->captain() != nullptr);
}

void Tavern::onRotation() {
    // The model has a new rotation time now, so the countdown is replaced whichever tab is open.
    updateTime();
    if (_state == TavernState::CAPTAINS) redraw();
}

void Tavern::leave() {
    playFx(FxKey::UI_CLOSE);
    close();
}

void Tavern::redraw() {
    // The listeners are mapped in start, so an event can arrive before the data does.
    if (!hasData()) return;
    const VesselsModel& fleet = context().vesselsModel();
    // An event may end under the player's eyes.
    if (_state == TavernState::EVENT_CAPTAINS && !fleet.captainEvent()) _state = TavernState::CAPTAINS;

    setState(isOffering() ? "default" : _state == TavernState::MY_CAPTAINS ? "MY_CAPTAINS" : "CHOOSE");
    // While a captain is being chosen, _state is not among the tabs and the toggle stays where it
    // is.
    if (const auto tab = std::ranges::find(TAVERN_TABS, _state); tab != TAVERN_TABS.end())
        _tabs->setIndex(static_cast<int>(tab - TAVERN_TABS.begin()));
    // Read after setState, because the event tab shall not show in a view state that hides the tab
    // of the regular offers.
    _btnEvent->setVisible(fleet.totalEventCaptains() > 0 && _btnCaptains->visible());
    _grpCountdownRibbon->setVisible(_state == TavernState::CAPTAINS);

    // Comes before the lists are filled, since listOffers passes this visibility on to fitCards.
    _grpFestival->setVisible(_state == TavernState::EVENT_CAPTAINS && fleet.eventCaptains().size() == 1);
    isOffering() ? listOffers() : listOwnCaptains();
    // Can be true only for offers, because listOwnCaptains adds a row whenever it would end up
    // with none.
    _grpNoCaptains->setVisible(_lstCaptains->dataProvider()->length() == 0);
    _pageButtons->follow(_lstCaptains);
    // With the old counts forgotten, any count above zero looks new to updateNotifications, so a
    // redrawn list opens at its first badge.
    _badgeCounts.clear();
    updateNotifications();
}

void Tavern::redrawOffers() {
    if (isOffering()) redraw();
}

void Tavern::listOffers() {
    const VesselsModel& fleet = context().vesselsModel();
    const bool ofEvent = _state == TavernState::EVENT_CAPTAINS;
    // The event is there when its tab is listed, as redraw has just switched to the regular offers
    // if it was not.
    _lblTitle->setText(localized(ofEvent ? fleet.captainEvent()->nameLoc() : "KTCP006"));
    // The old rows go before the context changes, so that they are not left with the context of
    // another tab.
    _lstCaptains->setDataProvider(nullptr);
    // The context points to the fleet's own collections of sold-out captains instead of copying
    // them, so they must stay in place while the list uses it.
    _lstCaptains->setRendererContext(boxed(TavernContextData{
        .state = _state,
        .cptPreviousDefIds = ofEvent ? &fleet.cptSoldOutEventDefIds() : &fleet.cptSoldOutRotatedDefIds()}));
    const auto& captains = ofEvent ? fleet.eventCaptains() : fleet.rotatedCaptains();
    fitCards(*_lstCaptains, static_cast<int>(captains.size()), _grpFestival->visible());
    _lstCaptains->updateProviderPage(ListProvider::of(captains), 0);
}

void Tavern::listOwnCaptains() {
    // The ship counts only while choosing; on the tab of the player's captains the list stays
    // complete even if the tavern was opened for a ship.
    const Ref<ShipModel> ship = _state == TavernState::CHOOSE_CAPTAIN ? data().ship : nullptr;
    Captains captains =
        filterCaptains(context().vesselsModel().getMyCaptains(), CAPTAINS_FILTERS[_filters->index()].bonusType);
    if (ship) captains = getUsableCaptains(std::move(captains), ship->objectId());
    Value::List rows(captains.begin(), captains.end());
    // The player's own list always ends with this row. When choosing for a ship it appears only if
    // no captain is left after the filter and the check for use: 3 captains give 4 rows on the tab
    // but 3 when choosing.
    if (!ship || rows.empty()) rows.push_back(TavernRenderer::MORE_CAPTAINS);

    _lblTitle->setText(localized(ship ? "KTCP022" : "KTCP007"));
    _lstCaptains->setRendererContext(boxed(TavernContextData{.state = _state, .ship = ship}));
    fitCards(*_lstCaptains, static_cast<int>(rows.size()));
    _lstCaptains->updateProviderPage(make<ListProvider>(std::move(rows)), 0);
    _lstCaptains->updateData(true);  // a row may have kept its captain
}

void Tavern::showShip(const ShipModel& ship) {
    _lblShipName->setText(localized(ship.nameLoc()));
    _lblCapacity->setText(toText(ship.capacity()));
    _lblTax->setText(toText(ship.sailors()));
    _lblSlotUsage->setText(toText(ship.slotUsage()));
    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
}

void Tavern::updateTime() {
    // The callback is empty, since nothing happens here at zero: the next captains are announced
    // by the model and arrive through onRotation.
    _countdown = make<Countdown>(_lblCountdownValue, context().vesselsModel().nextRotationTime(), Callback<>(),
                                 Countdown::Style::COLONS);
}

void Tavern::updateNotifications() {
    const NotificationModel& badges = context().notificationModel();
    const auto& event = context().vesselsModel().captainEvent();
    // The alerts of the current event are part of all captain alerts and are taken off the regular
    // tab below: 5 alerts with 2 of the event show as 2 and 3.
    const int ofEvent =
        event ? badges.countEventNotifications(NotificationType::ALERT, ObjectType::CAPTAIN, event->defId()) : 0;
    const int offered = badges.countNotifications(NotificationType::ALERT, ObjectType::CAPTAIN);
    const int owned = badges.countNotifications(NotificationType::INFO, ObjectType::CAPTAIN);

    const auto show = [&](std::string_view state, int count, IBaseControl& tab, IBaseControl& badge, IHaveText& label) {
        // A hidden tab shows no badge, which is why redraw settles the tabs before it calls for
        // the badges.
        badge.setVisible(tab.visible() && count > 0);
        label.setText(toText(count));
        // News of another tab, such as of the captain who was just hired, turns no page.
        if (std::exchange(_badgeCounts[state], count) != count && count > 0 && state == _state) turnToFirstBadge();
    };
    show(TavernState::EVENT_CAPTAINS, ofEvent, *_btnEvent, *_grpAlertEvent, *_lblAlertEvent);
    show(TavernState::CAPTAINS, offered - ofEvent, *_btnCaptains, *_grpAlertCaptains, *_lblAlertCount);
    show(TavernState::MY_CAPTAINS, owned, *_btnMyCaptains, *_grpInfoCaptains, *_lblInfoCount);
}

// Walks through the rows in order and stops at the first captain with news. Rows that are no
// INotification are passed over. With 3 cards a page, row 7 is on page 2, and the page is set only
// if it is not open already.
void Tavern::turnToFirstBadge() {
    const auto rows = _lstCaptains->dataProvider();
    for (int index = 0; rows && index < rows->length(); ++index) {
        const auto captain = rows->getItemAt(index).asObject<INotification>();
        if (!captain || !context().notificationModel().hasNotification(*captain)) continue;
        if (const int page = index / _lstCaptains->itemsPerPage(); page != _lstCaptains->page())
            _lstCaptains->setPage(page);
        return;
    }
}

void SellCaptain::init() {
    bind("lblCaptainName", _lblCaptainName);
    bind("imgCaptain", _imgCaptain);
    bind("btnSell", _btnSell);
    addTrait(KeyboardTrait::closing({"btnNo"}));
}

void SellCaptain::start() {
    ViewController::start();
    mapButton(_btnSell, on<&SellCaptain::onBtnSell>(this));
}

void SellCaptain::setData(const SellCaptainData& data) {
    _lblCaptainName->setText(localized(data.captain->nameLoc()));
    // The thumbnail is kept in a member, as in Tavern::showShip, so that it lasts as long as the
    // question shows it.
    _portrait = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, data.captain->texture());
}

void SellCaptain::onBtnSell() {
    // The server may have taken the captain away while the question was open.
    if (context().vesselsModel().getCaptain(data().captain->objectId())) SellCaptainCommand{*data().captain};
    // Closes whether or not a sale was ordered, so a captain who is gone leaves no question
    // behind.
    close();
}

}  // namespace brinvale
