/*
 * Leads the player through buying, upgrading and sending ships, one task to a class. A task learns
 * what it needs from model events or from what isStartable() looks up, and once started it moves
 * along two paths: executeTrigger() points at the next thing, and executeActionTriggered() passes
 * the tap on and decides what follows. VoyageTask keeps the ship, the place and the window that
 * sends the one to the other, so that a tap, a window opening and a window closing all work on the
 * same state. ShipPurchaseTask adds a purchase, after which the ship's coming into service, not
 * the tap, brings the next speech.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipDock.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/guide/GuideShops.h"
#include "client/ui/control/guide/GuideTasks.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/shop/ShopData.h"
#include "client/ui/control/shop/ShopRules.h"
#include "ui/base/OnShow.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

namespace {

// Ids are compared as numbers: of "9" and "10" this picks "9", where comparing the strings would
// pick "10". An empty list gives null.
template <class Model>
Ref<Model> withLowestId(const std::vector<Ref<Model>>& models) {
    const auto lowest =
        std::ranges::min_element(models, {}, [](const auto& model) { return parseLeadingInt(model->defId()); });
    return lowest == models.end() ? nullptr : *lowest;
}

/// Those that the player sees and may send sailors to.
std::vector<Ref<OutpostModel>> openOutposts() {
    // auto makes a copy, so the erasing below leaves the model's own list alone.
    auto outposts = context().outpostsModel().getOutposts();
    std::erase_if(outposts, [](const auto& outpost) {
        // An outpost of level 12 stays in the list for a player at level 12 and drops out for one
        // at level 11.
        return outpost->done() || outpost->isHidden() || outpost->playerLevel() > context().playerModel().level();
    });
    return outposts;
}

/// The steps that the tasks about ships share. Most take two taps, one that opens a window and one in it; they tell
/// whether this was the second.
class VoyageTask : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

protected:
    // The menu of another ship doesn't count, so no step presses a button there by mistake.
    bool isShipMenuOpen() const { return context().ui().viewHasTarget(UIView::SHIP_CONTEXT_MENU, _ship.get()); }
    void pointAtShipMenu(std::string_view buttonId) {
        isShipMenuOpen() ? pointAtButton(controlOf(UIView::SHIP_CONTEXT_MENU, buttonId)) : finish();
    }
    // True once the button in the menu has been pressed. False on the first tap, which opens the
    // menu and moves the hole to the button, and also when the task has finished for want of a
    // ship, a menu or a button to press.
    bool useShipMenu(std::string_view buttonId) {
        if (!_ship) return finish(), false;
        if (isShipMenuOpen()) return press(controlOf(UIView::SHIP_CONTEXT_MENU, buttonId));
        tapInCity(*_ship);
        // Looks for the menu straight after the tap; if the tap hasn't opened it by now, the task
        // finishes.
        pointAtShipMenu(buttonId);
        return false;
    }

    /// The window is the one that sends a ship to that kind of place. It is open already when the player has chosen the
    /// place before the ship.
    void leadToPlace(Ref<MapLocationModel> place, const UIView& window, HoleSize size = SMALL_HOLE) {
        if (!place || place->isHidden()) return finish();
        // Kept in members because the camera's callback, the taps and the window handlers need
        // them after this call has returned.
        _place = std::move(place), _sendWindow = &window, _placeHole = size;
        guide().showOverlay();
        tweenCameraToPosition(context().mapScreen(), _place->isoX(), _place->isoY(), [this] {
            // Decided when the camera has arrived, so a window that has opened or closed on the
            // way is taken into account.
            isShown(*_sendWindow) ? frameButton(controlOf(*_sendWindow, "btnSend")) : pointAt(_place.get(), _placeHole);
        });
    }
    void tapPlace() { MapScreenUIControl::current()->handleClick(_place.get()); }
    // True once the ship has been told to go. The first tap opens the window and gives false;
    // onWindowShown() then frames the button for the second.
    bool sendShip() {
        if (!_place) return false;
        // _sendWindow is cleared before the press. Otherwise the window closing after the send
        // would look to onWindowHidden() as if the player had backed out, and the hole would
        // return to the place.
        if (isShown(*_sendWindow)) return press(controlOf(*std::exchange(_sendWindow, &UIView::NULL_VIEW), "btnSend"));
        tapPlace();
        if (!isShown(*_sendWindow)) finish();  // the ship can't go there
        return false;
    }

    void onWindowShown(const UIView& window) override {
        if (!window.is(*_sendWindow)) return;
        guide().setGuideVisible(false);
        frameButton(controlOf(window, "btnSend"));
    }
    // A player who closes the window without sending is taken back to the first tap, on the place
    // itself.
    void onWindowHidden(const UIView& window) override {
        if (window.is(*_sendWindow)) pointAt(_place.get(), _placeHole);
    }

    // Set by the derived task from an event; null until then. The steps that use the ship's menu
    // finish the task without it.
    Ref<ShipModel> _ship;

private:
    Ref<MapLocationModel> _place;
    const UIView* _sendWindow = &UIView::NULL_VIEW;  // until a ship has been sent from it
    HoleSize _placeHole;
};

/// The same with a ship that is bought on the way. Its coming into service brings the next speech.
class ShipPurchaseTask : public VoyageTask {
public:
    /// Without an id, any ship that is sold for materials will do.
    explicit ShipPurchaseTask(Ref<PersonalTask> task, std::string_view shipDefId = {})
        : VoyageTask(std::move(task)), _shipDefId(shipDefId) {}

protected:
    // Has to be called before the purchase, since buyShip() judges its success by the ship that
    // this listener stores.
    void awaitShip() {
        mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_ACTIVATED,
                    on<&ShipPurchaseTask::onShipActivated>(this));
    }
    /// Its bubble shows only while a slot is free. Whoever has sent a ship that was chosen on the map is still there.
    void leadToShipyard() {
        // The sign hangs over the city, so the city has to be on screen before leadToSign() looks
        // for it.
        if (!context().cityScreen().isRendered()) context().sharedDispatcher().goToCity.dispatch();
        // The order matters: the button is dereferenced only after leadToSign() has found its
        // window.
        if (!leadToSign(UIView::BIG_WORKSHOP_INFO) || !isOnShow(*controlOf(UIView::BIG_WORKSHOP_INFO, "btnOpen")))
            finish();
    }
    // The first tap opens the shop and gives false; onWindowShown() frames the button for the
    // second. True means that the button was pressed, even if no ship came of it and the task has
    // just finished, so a caller should do no more with it than note its step.
    bool buyShip() {
        if (!isShown(UIView::SHOP_SHIPS))
            return context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, ShopShipsConfig{}), false;
        if (!press(buyButtonOfShip(_shipDefId))) return false;
        context().ui().hideAll(UIView::SHOP_SHIPS);
        // The press has to bring SHIP_ACTIVATED before it returns, because _ship is checked right
        // here.
        if (!_ship) finish();  // it has found no slot
        return true;
    }

    // The shop is handled here; other windows go on to VoyageTask, which still has to frame the
    // send button.
    void onWindowShown(const UIView& window) override {
        if (!window.is(UIView::SHOP_SHIPS)) return VoyageTask::onWindowShown(window);
        frameButton(buyButtonOfShip(_shipDefId));
    }

private:
    void onShipActivated(const VesselsModelEvent& event) {
        // Stored before the start as well, so that isStartable() can see it. The guide may be
        // touched only while the task runs, hence the check that follows.
        _ship = event.ships.front();
        if (!isRunning()) return;
        guide().showOverlay();
        soon([this] { onBtnSpeech(); });  // when it has its berth
    }

    // A view, so the id must outlive the task. A string literal does.
    const std::string_view _shipDefId;
};

/// Buys a ship and takes it to the map.
class BuyFirstShipController : public ShipPurchaseTask {
public:
    explicit BuyFirstShipController(Ref<PersonalTask> task) : ShipPurchaseTask(std::move(task), "536") {}

    // Listens from the beginning, not from the start: a ship that comes into service earlier shows
    // that the lesson isn't needed.
    void init() override { awaitShip(); }
    bool isStartable() override {
        // Comes before the check of the city, so that the task can finish even while the city is
        // busy.
        if (_ship) return finish(), false;
        return isCityIdle() && context().buildablesModel().bigWorkshopBuilt();
    }

private:
    // The first trigger leads to the shipyard, later ones to the ship that has meanwhile come into
    // service.
    void executeTrigger() override { triggerIdx() == 1 ? leadToShipyard() : moveToShip(_ship.get()); }
    void executeActionTriggered() override {
        // The result isn't needed, as onShipActivated() leads on to the next speech.
        if (!_ship) return void(buyShip());
        // Between the purchase and the second trigger _ship is set while triggerIdx() is still 1;
        // a tap in that gap does nothing.
        if (triggerIdx() > 1 && useShipMenu("btnSail")) finish();
    }
};

/// Sends the chosen ship for wood, buys another, and sends that one for the first treasure.
class SendFirstShipController : public ShipPurchaseTask {
public:
    using ShipPurchaseTask::ShipPurchaseTask;

    bool isStartable() override { return isChoosingDestination(); }
    bool isAbout(const UIView& window) const override {
        // The same window serves other places too, so its target has to be the forest.
        return window.is(UIView::UPGRADEABLE_SEND_SHIP) && context().ui().viewHasTarget(window, forest().get());
    }

private:
    // Triggers alone can't tell the taps apart: SAIL_SECOND and SEND_SECOND both happen under the
    // third trigger, as the map follows the ship's menu with no speech between.
    enum Step { SEND_FIRST, BUY_SECOND, SAIL_SECOND, SEND_SECOND };

    static Ref<MapLocationModel> forest() { return context().mapModel().getLocation("1", ObjectType::UPGRADEABLE); }

    void begin() override {
        // Listens from here on, so that a ship that came into service before the start isn't taken
        // for the second one.
        awaitShip();
        guide().showOverlay();
    }
    void executeTrigger() override {
        if (triggerIdx() > 1) return triggerIdx() == 2 ? leadToShipyard() : moveToShip(_ship.get());
        leadToPlace(forest(), UIView::UPGRADEABLE_SEND_SHIP);
    }
    void executeActionTriggered() override {
        switch (_step) {
            case SEND_FIRST:
                if (!sendShip()) return;
                // Set before onBtnSpeech(), which may lead to the next trigger and so to the next
                // tap.
                _step = BUY_SECOND;
                guide().showOverlay();
                return onBtnSpeech();
            case BUY_SECOND:
                // onShipActivated() puts the next speech off to a later turn, so the step has
                // changed by the time the third trigger is reached.
                if (buyShip()) _step = SAIL_SECOND;
                return;
            case SAIL_SECOND:
                if (!useShipMenu("btnSail")) return;
                _step = SEND_SECOND;
                return leadToPlace(context().outpostsModel().getShiptreasure("100"), UIView::SHIPTREASURE_SEND_SHIP);
            case SEND_SECOND:
                if (sendShip()) finish();
        }
    }

    Step _step = SEND_FIRST;
};

/// Upgrades the ship that was unloaded last, twice, and sends it for stone, with a word before each. Whoever sends a
/// ship first needs no help.
class SendSecondShipController : public VoyageTask {
public:
    using VoyageTask::VoyageTask;

    void init() override {
        VesselsModel& fleet = context().vesselsModel();
        mapListener(fleet, VesselsModelEvent::SHIP_CARGO_CLAIMED, on<&SendSecondShipController::onClaimed>(this));
        // A ship sent before the first unloading doesn't count, as _ship is still null. While the
        // task runs, its own send raises this event too; the SEND step finishes the task then.
        mapListener(fleet, VesselsModelEvent::SHIP_SENT_TO_LOCATION, on(this, "sent", [this] {
                        if (_ship && !isRunning()) finish();
                    }));
    }
    bool isStartable() override { return _ship && _ship->state() == ShipModel::AT_DOCKS && isCityIdle(); }

private:
    enum Step { OPEN_SHOP, UPGRADE, SAIL, SEND };
    static constexpr int UPGRADES = 2;

    void onClaimed(const VesselsModelEvent& event) {
        // Each unloading replaces the ship until the start. After that it stays, so that all the
        // steps deal with the same one.
        if (!isRunning()) _ship = refOf(event.shipCargo.front()->ship());
    }
    void begin() override {
        guide().showOverlay();
        if (const ShipDock* dock = _ship->dock())
            tweenCameraToPosition(context().cityScreen(), dock->entrance().end.x, dock->entrance().end.y);
    }
    void executeTrigger() override {
        // The trigger is reached once for the upgrade and once for the voyage. If the ship's menu
        // is already open, the hole goes straight to the button and the tap on the ship is
        // skipped.
        const std::string_view wanted = _step == SAIL ? "btnSail" : "btnUpgrade";
        isShipMenuOpen() ? pointAtShipMenu(wanted) : pointAt(_ship.get(), SHIP_HOLE);
    }
    void executeActionTriggered() override {
        switch (_step) {
            case OPEN_SHOP:
                if (!useShipMenu("btnUpgrade")) return;
                // The goal is fixed once, from the level at this moment: a ship at level 1 is to
                // reach 3.
                _step = UPGRADE, _levelWanted = _ship->upgradeLevel() + UPGRADES;
                if (!isShown(UIView::SHOP_SHIPS)) finish();  // it is upgraded for tokens
                return;
            case UPGRADE:
                return upgrade();
            case SAIL:
                if (!useShipMenu("btnSail")) return;
                _step = SEND;
                return leadToPlace(context().mapModel().getLocation("2", ObjectType::UPGRADEABLE),
                                   UIView::UPGRADEABLE_SEND_SHIP);
            case SEND:
                if (sendShip()) finish();
        }
    }
    // One level for each tap. From 1 to 3, the first press leaves the ship at 2 and the button is
    // framed again without a fade; the second reaches 3 and leads on.
    void upgrade() {
        if (!press(upgradeButtonOfShip(*_ship))) return;
        if (_ship->upgradeLevel() < _levelWanted) return frameButton(upgradeButtonOfShip(*_ship), 0);
        // Has to precede onBtnSpeech(), because executeTrigger() chooses between the two menu
        // buttons by it.
        _step = SAIL;
        context().ui().hideAll(UIView::SHOP_SHIPS);
        onBtnSpeech();
    }
    void onWindowShown(const UIView& window) override {
        if (!window.is(UIView::SHOP_SHIPS)) return VoyageTask::onWindowShown(window);
        frameButton(upgradeButtonOfShip(*_ship));
    }

    Step _step = OPEN_SHOP;
    int _levelWanted = 0;
};

/// Sends the chosen ship to an outpost that has no sailors yet.
class OutpostUnlockedController : public VoyageTask {
public:
    using VoyageTask::VoyageTask;

    bool isStartable() override {
        if (!isChoosingDestination()) return false;
        // Kept from the last check, so that the trigger leads to the very outpost that let the
        // task start.
        _unlockedOutpost = untouchedOutpost();
        return _unlockedOutpost != nullptr;
    }
    bool isAbout(const UIView& window) const override {
        // Looks the outpost up afresh, as this can be asked before isStartable() has stored one.
        return window.is(UIView::OUTPOST_SEND_SHIP) && context().ui().viewHasTarget(window, untouchedOutpost().get());
    }

private:
    static Ref<OutpostModel> untouchedOutpost() {
        auto outposts = openOutposts();
        std::erase_if(outposts, [](const auto& outpost) { return outpost->progress() > 0; });
        return withLowestId(outposts);
    }
    void executeTrigger() override { leadToPlace(_unlockedOutpost, UIView::OUTPOST_SEND_SHIP, SHIP_HOLE); }
    void executeActionTriggered() override {
        if (sendShip()) finish();
    }

    Ref<OutpostModel> _unlockedOutpost;
};

/// Shows where the first ship that was sent to the depot has gone, once there is a berth for her again.
class FirstShipDockedController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_STATE_CHANGED,
                    on<&FirstShipDockedController::onShipStateChanged>(this));
    }
    bool isStartable() override {
        if (!_ship) return false;
        // A ship that is active again has been found without help, so there is nothing left to
        // show.
        if (_ship->isActive()) return finish(), false;
        return hasBerthsFor(_ship->definition()) && isCityIdle();
    }

private:
    void onShipStateChanged(const VesselsModelEvent& event) {
        const auto& ship = event.ships.front();
        // The first ship to leave for the depot is kept; later ones are ignored.
        if (_ship || ship->state() != ShipModel::TO_DEPOT) return;
        _ship = ship;
        setReplace({localized(ship->nameLoc())});
    }
    void executeTrigger() override { pointAtHud("btnShip"); }
    void executeActionTriggered() override {
        // Opens the shop directly at the player's own ships instead of pressing the button in the
        // hole.
        context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, ShopShipsConfig{ShopShipsState::MY_SHIPS});
        finish();
    }

    Ref<ShipModel> _ship;
};

/// Presents the event's ship, the window in which it is upgraded for tokens, and an outpost on the way to them.
class ShipTokenUpgradeController : public VoyageTask {
public:
    using VoyageTask::VoyageTask;

    void init() override {
        mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_ADDED,
                    on<&ShipTokenUpgradeController::onShipAdded>(this));
    }
    bool isStartable() override { return _ship && isCityIdle(); }

private:
    void onShipAdded(const VesselsModelEvent& added) {
        const auto event = withLowestId(context().eventsModel().getActiveEvents());
        // The first ship that fits is kept, and without an active event none is taken.
        if (_ship || !event || added.ships.empty()) return;
        const ShipDefinition& kind = added.ships.front()->definition();
        if (kind.separatedUpgrade() && kind.eventId() == event->defId()) _ship = added.ships.front();
    }

    // Null when the bubble has no components or none with this id; the callers then leave that
    // part out.
    template <class Control>
    Ref<Control> inBubble(std::string_view id) const {
        const auto components = guide().nvSpeech->componentsMap();
        return components ? components->itemFor<Control>(id) : nullptr;
    }
    void showFigure(std::string_view id, int figure) const {
        if (const auto label = inBubble<IHaveText>(id)) label->setText(toText(figure));
    }
    void showToken(std::string_view id, ShipLevelDefinition::Type track) const {
        const auto image = inBubble<Image>(id);
        // A track whose first level is free begins to cost with its second.
        for (const int level : {1, 2})
            if (const PriceDefinition* price = _ship->getPrice(level, track);
                image && price && !price->materialPrice.empty())
                return image->setSkin(materialIcon(price->materialPrice.front().defId));
    }
    // The old picture is let go first, then the base sets the speech, and only then are the
    // figures filled into its bubble. Speeches after the second get nothing extra.
    void setSpeech() override {
        _shipPicture = nullptr;
        VoyageTask::setSpeech();
        if (speechIdx() == 0) {
            showFigure("lblCapacity", _ship->getCapacity(1));
            showFigure("lblTax", _ship->getSailors(1));
            showFigure("lblSlot", _ship->slotUsage());
            _shipPicture = Thumbnail::into(inBubble<Image>("imgShip"), Thumbnail::SHIP, _ship->textureShop());
        } else if (speechIdx() == 1) {
            showToken("imgCapacityToken", ShipLevelDefinition::CAPACITY);
            showToken("imgSailorsToken", ShipLevelDefinition::SAILORS);
        }
    }

    /// The event's own, while that is open.
    Ref<OutpostModel> outpostForTokens() const {
        // The event's outpost wins even over one with a lower id; if it is closed or out of reach,
        // the lowest id among the open ones is taken.
        const auto outposts = openOutposts();
        const auto own = std::ranges::find(outposts, _ship->definition().eventId(), &OutpostModel::eventId);
        return own != outposts.end() ? *own : withLowestId(outposts);
    }

    void executeTrigger() override {
        if (triggerIdx() == 1) return pointAtHud("grpPersonalGuide");
        // Looked up before the map is opened, so that a player with nowhere to go stays where they
        // are.
        const auto outpost = outpostForTokens();
        if (!outpost) return finish();
        // No ship is sent here, so there is no window to wait for and NULL_VIEW stands in its
        // place.
        if (press(controlOf(UIView::MAIN_HUD, "btnMap"))) leadToPlace(outpost, UIView::NULL_VIEW, SHIP_HOLE);
    }
    void executeActionTriggered() override {
        if (triggerIdx() > 1) return tapPlace(), finish();
        // The hole lies on a group of the HUD, but the press goes to the button named here.
        if (press(controlOf(UIView::MAIN_HUD, "btnShipTokenUpgrade"))) guide().showOverlay();
    }
    void onWindowShown(const UIView& window) override {
        // The overlay takes all input, so it has to go while the player uses this window. Closing
        // the window brings it back along with the next speech.
        if (window.is(UIView::SHIP_TOKEN_UPGRADE_MENU)) guide().setOverlayVisible(false);
    }
    void onWindowHidden(const UIView& window) override {
        if (!window.is(UIView::SHIP_TOKEN_UPGRADE_MENU)) return;
        guide().setOverlayVisible(true);
        onBtnSpeech();
    }

    Ref<Thumbnail> _shipPicture;
};

}  // namespace

std::span<const GuideTaskKind> shipTasks() {
    // Static, because the returned span points at the table and doesn't own it.
    static constexpr GuideTaskKind KINDS[] = {
        guideTask<BuyFirstShipController>(PersonalTaskType::BUY_FIRST_SHIP),
        guideTask<SendFirstShipController>(PersonalTaskType::SEND_FIRST_SHIP),
        guideTask<SendSecondShipController>(PersonalTaskType::SEND_SECOND_SHIP),
        guideTask<OutpostUnlockedController>(PersonalTaskType::OUTPOST_UNLOCKED),
        guideTask<FirstShipDockedController>(PersonalTaskType::FIRST_SHIP_DOCKED),
        guideTask<ShipTokenUpgradeController>(PersonalTaskType::SHIP_TOKEN_UPGRADE),
    };
    return KINDS;
}

}  // namespace brinvale
