/*
 * Runs the HUD over city and map: it ties buttons to windows and screens, keeps the badge counts,
 * and tells what hangs over the world how far the bars cover it. init() binds the view's parts and
 * adds the traits that run the rest; start() registers this HUD, listens to the models and sets
 * timed triggers, which stop() takes back. Model events lead to refresh methods that read the
 * models afresh instead of adding up changes. Screen changes and the building menu go through
 * setState() and then ask the lighthouse and the special pack to look again.
 */
#include "client/ui/control/hud/MainHUDControl.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/rules/map/VoyageActions.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/payment/IPaymentService.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/hud/HarbourControls.h"
#include "client/ui/control/hud/HudPieces.h"
#include "client/ui/control/hud/MaterialHUDControl.h"
#include "client/ui/control/hud/OfferControls.h"
#include "client/ui/control/hud/ProgressControls.h"
#include "client/ui/control/hud/SettingsHUDControl.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/shop/ShopData.h"
#include "client/ui/control/tavern/TavernData.h"
#include "platform/Orientation.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

// The root's width up to which the view stays NARROW: 1880 is still narrow, 1881 is WIDE. An
// iPhone X doesn't come to this test.
constexpr double WIDEST_NARROW_HUD = 1880;
// A bubble may touch a bar. One that lies this much deeper under it is gone.
constexpr double TOUCH_DEPTH = 8, FADE_DEPTH = 12;
// Also the period of the trigger that runs findBars(), so opacityBelow() may answer from a list
// about this old. A shorter time follows the buttons more closely but walks the view's tree more
// often.
constexpr double BARS_STAND_FOR = 0.25;  // seconds; then buttons and badges may have come or gone

// Both must hold: a place that is pending but hidden adds nothing to the map's badge.
bool waitsInSight(const Ref<MapLocationModel>& place) { return place->confirmationPending() && !place->isHidden(); }

/// Plates and buttons. Mere pictures, such as the rays behind a button, belong to what they lie on.
void gatherBars(const IBaseControl& control, std::vector<UIRectangle>& bars) {
    // An invisible group ends the walk here, so its children don't count even if they are marked
    // visible themselves.
    if (!control.visible()) return;
    const auto* skinned = dynamic_cast<const IHaveSkin*>(&control);
    // A skinned plate stands for all that lies on it: its rectangle goes in and its children
    // aren't visited. Images and controls without a skin go on to the walk over children below, so
    // a plain group adds no rectangle of its own.
    if (skinned && skinned->skin() && !dynamic_cast<const Image*>(&control)) {
        const UIPoint corner = control.localToGlobal({});
        return bars.push_back({corner.x, corner.y, control.width(), control.height()});
    }
    if (const auto* group = dynamic_cast<const ICanHaveChildren*>(&control))
        for (int i = 0; i < group->numChildren(); ++i) gatherBars(*group->getChildAt(i), bars);
}

}  // namespace

// The context is asked only once it exists. The cast also gives nullptr when the registered IHud
// is of another class.
MainHUDControl* MainHUDControl::current() {
    return GameContext::exists() ? dynamic_cast<MainHUDControl*>(context().hud()) : nullptr;
}

// Must run before the screen and special box methods, which use _lighthouse and _lostTreasure
// without a check. Controls bound as optional may be absent from a view, so start() tests _btnTest
// and _lblTest before it touches them.
void MainHUDControl::init() {
    bind("btnBuilding", _btnBuilding);
    bind("btnShip", _btnShip);
    bind("grpShip", _grpShip);
    bind("btnCaptains", _btnCaptains);
    bind("grpCaptains", _grpCaptains);
    bind("btnAchievements", _btnAchievements);
    bind("btnFriends", _btnFriends);
    bind("btnMap", _btnMap);
    bind("btnHome", _btnHome);
    bind("btnFleet", _btnFleet);
    bind("btnShop", _btnShop);
    bind("imgAlertShop", _imgAlertShop);
    bind("imgLightShop", _imgLightShop);
    bind("grpFree", _grpFree);
    bindOptional("btnCancel", _btnCancel);
    bindOptional("btnTest", _btnTest);
    bindOptional("lblTest", _lblTest);
    bindBadge("AlertBuilding", _alertBuilding);
    bindBadge("AlertShip", _alertShip);
    bindBadge("InfoShip", _infoShip);
    bindBadge("AlertTavern", _alertTavern);
    bindBadge("InfoTavern", _infoTavern);
    bindBadge("AlertAchievements", _alertAchievements);
    bindBadge("AlertShipwreck", _alertMap);
    bindBadge("Info", _infoMap);

    addTrait(make<MaterialHUDControl>());
    addTrait(make<SettingsHUDControl>());
    addTrait(make<GiftHUDControl>());
    addTrait(make<SummerSaleHUDControl>());
    tokenUpgradeShipTrait = addTrait(make<ShipTokenUpgradeControl>());
    addTrait(make<LevelHUDControl>());
    addTrait(make<QuestHUDControl>());
    _lighthouse = addTrait(make<LighthouseHUDControl>(*this));
    _lostTreasure = addTrait(make<LostTreasureHUDControl>());
}

// A badge is a group and a label that share the end of their names: AlertShip finds grpAlertShip
// and lblAlertShip. Such a name need not match the field: _alertMap is bound to AlertShipwreck,
// yet it counts the alerts of all voyage kinds.
void MainHUDControl::bindBadge(const std::string& name, Badge& badge) {
    bind("grp" + name, badge.group);
    bind("lbl" + name, badge.label);
}

void MainHUDControl::start() {
    BaseViewController::start();
    // From here on others can reach this HUD through the context, which current() relies on.
    GameContext::setValue(refOf(this));
    const GameContext& run = context();
    mapListener(run.notificationModel(), NotificationModelEvent::UPDATE, on<&MainHUDControl::refreshBadges>(this));
    mapListener(run.buildablesModel(), BuildablesModelEvent::BUILDINGS_ADDED,
                on<&MainHUDControl::refreshBuildingButtons>(this));
    for (const std::string_view type : {UIServiceEvent::SHOW_VIEW, UIServiceEvent::HIDE_VIEW})
        mapListener(run.ui(), type, on<&MainHUDControl::onWindowCameOrWent>(this));
    mapSignal(view()->root()->onResized(), on<&MainHUDControl::chooseLayout>(this));
    run.synchronizedTime().addTrigger(on<&MainHUDControl::findBars>(this), BARS_STAND_FOR, true);
    // A phone that is turned upside down keeps its size.
    if (run.appService().isIPhoneX())
        run.synchronizedTime().addTrigger(on<&MainHUDControl::chooseLayout>(this), 1, true);
    listenToMap();
    mapButtons();

    spin(_imgLightShop, SHINE_SECONDS);
    if (_btnTest) _btnTest->setVisible(false);
    if (_lblTest) _lblTest->setVisible(false);
    // The listeners report only later changes, so buttons, badges and layout are brought up to
    // date once by hand.
    refreshBuildingButtons();
    chooseLayout();

    // Without payments _specialPack stays null, hence the checks before its use. A player with xp
    // gets the trait at once; one with none waits for the end of the opening zoom and one second
    // more.
    if (run.sessionData().disablePayments()) return;
    if (run.playerModel().xp() > 0) return addSpecialPack();
    // A new player first sees the city.
    mapSignal(run.sharedDispatcher().startZoomFinished, on(this, "zoomed", [this] {
                  context().synchronizedTime().addTrigger(on<&MainHUDControl::addSpecialPack>(this), 1);
              }));
}

// The triggers sit in the context's clock, not in this object, so they are taken back here. No
// test asks which were set: the layout trigger exists only on an iPhone X, the special pack's only
// for a new player.
void MainHUDControl::stop() {
    context().synchronizedTime().removeTrigger(on<&MainHUDControl::findBars>(this));
    context().synchronizedTime().removeTrigger(on<&MainHUDControl::chooseLayout>(this));
    context().synchronizedTime().removeTrigger(on<&MainHUDControl::addSpecialPack>(this));
    BaseViewController::stop();
    // Another HUD may have registered itself by now; without the test this would remove that one.
    if (context().hud() == this) GameContext::remove<IHud>();
}

// A repeated zoom signal can lead here again, so an existing trait is kept. Once the pack's window
// opens, by itself or by its button, showBox goes false and openSpecialBoxOnce() no longer opens
// the lost treasure's window.
void MainHUDControl::addSpecialPack() {
    if (_specialPack) return;
    _specialPack = addTrait(make<SpecialPackHUDControl>(on(this, "packOpened", [this] { showBox = false; })));
}

// Buttons

void MainHUDControl::mapButtons() {
    const auto map = [this](const Ref<IHaveInteraction>& button, auto action) {
        mapButton(button, on(this, "pressed", action));
    };
    map(_btnBuilding, [] { context().ui().show(UIView::SHOP_BUILDINGS, WindowLayer::WINDOW); });
    map(_btnShip, [] { context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, ShopShipsConfig{}); });
    map(_btnCaptains, [] { context().ui().show(UIView::TAVERN, WindowLayer::WINDOW, TavernData{}); });
    map(_btnAchievements, [] { context().ui().show(UIView::ACHIEVEMENTS_MENU, WindowLayer::WINDOW); });
    map(_btnFriends, [] {
        UIService& ui = context().ui();
        // A second press while the list is open does nothing, so lists don't pile up.
        if (!ui.isAnyShown(UIView::FRIENDS_LIST)) ui.show(UIView::FRIENDS_LIST, WindowLayer::WINDOW);
    });
    map(_btnMap, [] { context().sharedDispatcher().goToMap.dispatch(nullptr); });
    map(_btnHome, [] { context().sharedDispatcher().goToCity.dispatch(); });
    map(_btnFleet, [] {
        // The overview belongs to the map screen; without one the press does nothing.
        if (auto* chart = MapScreenUIControl::current()) chart->showFleetOverview();
    });
    mapButton(_btnShop, on<&MainHUDControl::visitShop>(this));
    mapButton(_btnCancel, on<&MainHUDControl::cancelPlacement>(this));
}

void MainHUDControl::visitShop() {
    context().paymentService().buyGemsWindow();
    _imgAlertShop->setVisible(false);
}

// The corner is turned into global coordinates, the same that gatherBars() uses, so this area and
// the bars can be compared.
UIRectangle MainHUDControl::freeArea() const {
    const UIPoint corner = _grpFree->localToGlobal({});
    return {corner.x, corner.y, _grpFree->width(), _grpFree->height()};
}

void MainHUDControl::findBars() {
    const IBaseControl& root = *view()->root();
    // Built from nothing on each run, so bars that went away leave no rectangle behind. Until the
    // first run the list is empty and opacityBelow() answers 1.
    _bars.clear();
    gatherBars(root, _bars);
    // The fleet bar's height comes from the map screen, so the bar is added by hand as a strip
    // along the bottom edge. With a root 1000 high and a bar of 120 it starts at y = 880.
    if (const auto* map = MapScreenUIControl::current(); map && map->fleetBarHeight() > 0)
        _bars.push_back({0, root.height() - map->fleetBarHeight(), root.width(), map->fleetBarHeight()});
}

double MainHUDControl::opacityBelow(const UIRectangle& area) const {
    // For each bar the smallest of four overlaps tells how deep the area lies under it; if they
    // are apart, one is negative and the starting 0 wins. The deepest overlap decides. An area
    // that ends at x = 200 and a bar that starts at x = 186 overlap by 14, if the other three are
    // larger: (14 - 8) / 12 = 0.5, so the opacity is 0.5. Up to 8 it is 1, from 20 on it is 0.
    double depth = 0;
    for (const UIRectangle& bar : _bars)
        depth = std::max(depth, std::min({area.right() - bar.x, bar.right() - area.x, area.bottom() - bar.y,
                                          bar.bottom() - area.y}));
    return 1 - std::clamp((depth - TOUCH_DEPTH) / FADE_DEPTH, 0.0, 1.0);
}

// Placement belongs to the city screen; without one there is just the click.
void MainHUDControl::cancelPlacement() {
    playFx(FxKey::UI_CLICKED);
    if (auto* city = CityScreenUIControl::current()) city->cancelBuildingPlacement();
}

// States

void MainHUDControl::goToCity() {
    // The flag is set before the state and the refreshes, so that whoever asks isMapActive()
    // meanwhile hears of the new screen. The buttons are refreshed after setState(), which gives
    // the models the last word on whether the ship and captain buttons show.
    _isMapActive = false;
    setState("CITY");
    refreshBuildingButtons();
    onScreenChanged();
}

void MainHUDControl::goToMap() {
    _isMapActive = true;
    setState("MAP");
    onScreenChanged();
}

// The special pack depends on the screen, as its check() lets the offer show only while the city
// is rendered and nothing is being built there.
void MainHUDControl::onScreenChanged() {
    _lighthouse->refresh();
    if (_specialPack) _specialPack->check();
}

void MainHUDControl::onWindowCameOrWent(const UIServiceEvent& event) {
    if (!event.id.is(UIView::BUILDING_MENU)) return;
    // Asked of the UI service instead of read from the event, so the flag stays true if one
    // building menu closes while another is still open.
    _isPlacementStarted = context().ui().isAnyShown(UIView::BUILDING_MENU);
    setState(_isPlacementStarted ? "PLACEMENT_STARTED" : "PLACEMENT_FINISHED");
    if (_specialPack) _specialPack->checkSoon();
    if (_isPlacementStarted) return;
    _lighthouse->refresh();
    refreshBuildingButtons();
}

// Runs at the start, on each resize and, on an iPhone X, once a second, so it often sets the state
// that already holds.
void MainHUDControl::chooseLayout() {
    if (context().appService().isIPhoneX())
        setState(isScreenRotatedRight() ? "IPHONE_X_RIGHT" : "IPHONE_X_LEFT");
    else
        setState(view()->root()->width() > WIDEST_NARROW_HUD ? "WIDE" : "NARROW");
}

// The special box

void MainHUDControl::showSpecialBox() { _lostTreasure->setShown(true); }
void MainHUDControl::hideSpecialBox() { _lostTreasure->setShown(false); }
void MainHUDControl::markSpecialBox(std::string_view state) { _lostTreasure->mark(state); }

void MainHUDControl::openSpecialBoxOnce() {
    // The flag is cleared before the window opens, so a second call does nothing, even one made
    // during open().
    if (std::exchange(showBox, false)) _lostTreasure->open();
}

// Marking the pack as shown keeps SpecialPackHUDControl::check() from opening its window by itself
// later, and showBox does the same for the lost treasure. Both come before the hiding, so a check
// set off by the closing windows finds them done. Without a current pack there is nothing to mark.
void MainHUDControl::dismissGreetings() {
    showBox = false;
    if (const auto pack = context().specialPack().current()) context().specialPack().markShown(pack->defId());
    context().ui().hideAll(UIView::SPECIAL_PACK);
    context().ui().hideAll(UIView::LOST_TREASURE);
}

// Badges

void MainHUDControl::Badge::show(std::int64_t count) const {
    group->setVisible(count > 0);
    label->setText(std::to_string(count));
}

/// The shipyard and the tavern bring their buttons. Each is hidden with its group, which leaves no gap in the row.
void MainHUDControl::refreshBuildingButtons() {
    const BuildablesModel& city = context().buildablesModel();
    _btnShip->setVisible(city.bigWorkshopBuilt());
    _grpShip->setVisible(city.bigWorkshopBuilt());
    _btnCaptains->setVisible(city.tavernBuilt());
    _grpCaptains->setVisible(city.tavernBuilt());
    // Must come last, because the badges depend on which buttons are visible now.
    refreshBadges();
}

void MainHUDControl::refreshBadges() {
    const NotificationModel& badges = context().notificationModel();
    // A hidden button counts 0, which hides its badge too, so no badge is left standing without
    // its button.
    const auto count = [&](const Ref<IBaseControl>& button, NotificationType type, ObjectType kind) {
        return button->visible() ? badges.countNotifications(type, kind) : 0;
    };
    _alertBuilding.show(count(_btnBuilding, NotificationType::ALERT, ObjectType::BUILDING));
    _alertShip.show(count(_btnShip, NotificationType::ALERT, ObjectType::SHIP));
    _infoShip.show(count(_btnShip, NotificationType::INFO, ObjectType::SHIP));
    _alertTavern.show(count(_btnCaptains, NotificationType::ALERT, ObjectType::CAPTAIN));
    _infoTavern.show(count(_btnCaptains, NotificationType::INFO, ObjectType::CAPTAIN));
    _alertAchievements.show(count(_btnAchievements, NotificationType::INFO, ObjectType::ACHIEVEMENT));

    // The map's button sums the alerts of the voyage kinds: 2, 0 and 1 make 3.
    std::int64_t newPlaces = 0;
    for (const auto& voyage : VoyageActions::all()) newPlaces += count(_btnMap, NotificationType::ALERT, voyage.kind);
    _alertMap.show(newPlaces);
    refreshMapInfo();
}

// The badge draws on five models, and a change in one leads to a full recount through the same
// callback. A new source in refreshMapInfo() needs its listener here, or the badge goes stale.
void MainHUDControl::listenToMap() {
    const GameContext& run = context();
    const auto refresh = on<&MainHUDControl::refreshMapInfo>(this);
    mapListener(run.outpostsModel(), OutpostsModelEvent::OUTPOST_UPDATED, refresh);
    mapListener(run.socialContracts(), SocialContractsModelEvent::CONTRACTOR_UPDATED, refresh);
    mapListener(run.contractorsModel(), ContractorsModelEvent::CONTRACT_UPDATED, refresh);
    mapListener(run.mapModel(), MapModelEvent::LOCATIONS_UPDATED, refresh);
    mapListener(run.mapModel(), MapModelEvent::LOCATIONS_CONFIRMED, refresh);
    using Global = GlobalContractorsModelEvent;
    for (const std::string_view type : {Global::MILESTONE_UPDATED, Global::MILESTONE_CONFIRMED,
                                        Global::OBJECTIVE_UPDATED, Global::OBJECTIVE_CONFIRMED})
        mapListener(run.globalContractorsModel(), type, refresh);
}

/// How many places wait for the player's confirmation.
void MainHUDControl::refreshMapInfo() {
    using std::ranges::count_if;
    // Unlike the counts in refreshBadges(), this doesn't ask whether the map's button is visible.
    // Global contractors that are done drop out even when pending. With 1 from the map model, two
    // pending contractors of which one is hidden, and one pending outpost, it shows 1 + 1 + 1 = 3.
    const GameContext& run = context();
    _infoMap.show(run.mapModel().getConfirmationCount() +
                  count_if(run.contractorsModel().getContractors(), waitsInSight) +
                  count_if(run.outpostsModel().getOutposts(), waitsInSight) +
                  count_if(run.socialContracts().getContractors(), waitsInSight) +
                  count_if(run.globalContractorsModel().getContractors(),
                           [](const auto& place) { return waitsInSight(place) && !place->done(); }));
}

}  // namespace brinvale
