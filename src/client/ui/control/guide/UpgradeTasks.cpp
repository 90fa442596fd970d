/*
 * Guides the player through the upgrade of four buildings to their second level, each task being a
 * controller with an UpgradeLesson of conditions and sizes. While a task waits, isStartable finds
 * and watches its building and holds back until player, city and building are ready. Once it runs,
 * each triggered action opens the building's menu, points at its button or presses it. The
 * building's state events, not the presses, tell that the work has begun. Subclasses change the
 * opening and what follows the start or the hurrying of the work, and upgradeTasks pairs them with
 * their lessons.
 */
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/guide/GuideTasks.h"

namespace brinvale {

namespace {

// What differs between the lessons. Controllers keep a reference to theirs, so a lesson must
// outlive them.
struct UpgradeLesson {
    Ref<BuildingModel> (*findBuilding)();
    int level;       // of the player,
    double share;    // with so much of its experience
    int startDelay;  // polls
    bool waitsForMaterials;
    int holeWidth, holeHeight;
};

// Taking the type as a template argument gives each building type its own plain function, which is
// what findBuilding can hold. The argument must be a constant with static storage.
template <const std::string_view& type>
Ref<BuildingModel> findBuildingOfType() {
    return context().buildablesModel().getBuildingByType(type);
}

constexpr UpgradeLesson SAWMILL_LESSON{findSawmill, 3, 0.5, 3, true, 400, 300};
constexpr UpgradeLesson PIER_LESSON{findBuildingOfType<BuildingType::SMALL_WORKSHOP>, 2, 0.3, 3, true, 600, 400};
constexpr UpgradeLesson SHIPYARD_LESSON{findBuildingOfType<BuildingType::BIG_WORKSHOP>, 3, 0.5, 3, true, 800, 400};
// The one lesson that does not wait for materials. It can start while the upgrade cannot be paid,
// and onWindowHidden then ends it if the window is closed without an upgrade.
constexpr UpgradeLesson TOWN_HALL_LESSON{findBuildingOfType<BuildingType::TOWN_HALL>, 4, 0, 5, false, 600, 400};

/// Leads to a building's second level: the building, its menu, the upgrade window, which the player uses alone; then
/// the building again, and the button that hurries the work.
class UpgradeWalkthrough : public PersonalTaskController {
public:
    UpgradeWalkthrough(Ref<PersonalTask> task, const UpgradeLesson& lesson)
        : PersonalTaskController(std::move(task)), _lesson(lesson), _startDelay(lesson.startDelay) {}

    // The building is looked up again on each poll until there is one, and from then on its state
    // is listened to. One that is already past level 1 ends the task before it has started.
    bool isStartable() override {
        if (!_building) watchBuilding();
        if (!_building) return false;
        if (_building->level() > 1) return finish(), false;
        const std::string_view state = _building->state();
        // With PRODUCTION_FINISHED the first tap may merely collect the goods, which openMenu
        // allows for.
        const bool isFree = state == BuildingModel::IDLE || state == BuildingModel::PRODUCTION_FINISHED;
        if (!isCityIdle() || !hasReached(_lesson.level, _lesson.share) || !isFree) return false;
        // Only polls that pass the checks above count, and a failed check does not reset the
        // count. From 3 it falls to 2 and 1, which refuse, and the third such poll reaches 0 and
        // goes on.
        if (_startDelay > 0 && --_startDelay > 0) return false;
        return !_lesson.waitsForMaterials || canPay();
    }

protected:
    /// The work has begun.
    virtual void onUpgrading() {
        guide().setGuideVisible(false);
        pointAtBuilding();
    }
    /// The player has pressed the button that hurries it.
    virtual void onHurried() { finish(); }

    BuildingModel& building() const { return *_building; }
    void leadToBuilding() { leadTo(*_building, hole()); }
    void pointAtBuilding() { pointAt(_building.get(), hole()); }

    void executeTrigger() override { leadToBuilding(); }
    // Both halves of the lesson take this path: it ends at btnUpgrade before the work and at
    // btnSpeedup once it is under way. If the player has closed the menu in between, it is opened
    // again first.
    void executeActionTriggered() override {
        if (!isMenuOpen()) return openMenu();
        if (!_isPointingAtMenu) return pointAtMenu();
        // Cleared before the press, so that the next action points at the menu afresh. Otherwise
        // it could press btnSpeedup before the player has been shown it.
        _isPointingAtMenu = false;
        if (!_isUpgrading) {
            pointAtBuilding();  // for when the window is closed unused
            press(controlOf(UIView::BUILDING_MENU, "btnUpgrade"));
            return;
        }
        // The press may bring UPGRADE_FINISHED before it returns. The flag keeps onStateChanged
        // from ending the task at that moment, so that onHurried decides what comes next.
        _isHurrying = true;
        const bool isHurried = press(controlOf(UIView::BUILDING_MENU, "btnSpeedup"));
        _isHurrying = false;
        if (isHurried) onHurried();
    }
    void onWindowShown(const UIView& window) override {
        if (window.is(UIView::BUILDING_UPGRADE)) guide().setOverlayVisible(false);
    }
    void onWindowHidden(const UIView& window) override {
        if (!window.is(UIView::BUILDING_UPGRADE)) return;
        // Closed without an upgrade: whoever can still pay is led back to the building, for anyone
        // else the task ends.
        if (!_isUpgrading && !canPay()) return finish();
        guide().setOverlayVisible(true);
    }

private:
    HoleSize hole() const { return {_lesson.holeWidth, _lesson.holeHeight}; }
    bool isMenuOpen() const { return context().ui().viewHasTarget(UIView::BUILDING_MENU, _building.get()); }
    // Also false when there is no offer for the building at all.
    bool canPay() const {
        const auto offer = DTOUtil::getUpgradeBuildingDTO(*_building);
        return offer && mayUpgrade(*offer, false);
    }

    void watchBuilding() {
        _building = _lesson.findBuilding();
        if (!_building) return;
        mapListener(*_building, BuildingModelStateEvent::STATE_CHANGED, on<&UpgradeWalkthrough::onStateChanged>(this));
    }
    // Work that finishes without the guide's own press ends the task, even one that has not
    // started yet. The beginning of work counts once, and only while the task runs.
    void onStateChanged(const BuildingModelStateEvent& event) {
        if (event.newState == BuildingModel::UPGRADE_FINISHED && !_isHurrying) return finish();
        if (event.newState != BuildingModel::UPGRADING || !isRunning() || _isUpgrading) return;
        _isUpgrading = true;
        onUpgrading();
    }

    void openMenu() {
        // Kept to tell two failed taps apart. If the state has changed, the tap collected goods
        // and the building is pointed at for another; if not, the tap did nothing and the task
        // gives up.
        const std::string_view before = _building->state();
        tapInCity(*_building);
        // A tap that has collected goods may do no more than that.
        if (!isMenuOpen()) return _building->state() == before ? finish() : pointAtBuilding();
        if (const auto hand = controlOf(UIView::BUILDING_HAND, "grpRoot")) hand->setVisible(false);
        pointAtMenu();
    }
    void pointAtMenu() {
        _isPointingAtMenu = true;
        if (_isUpgrading)
            frameButton(controlOf(UIView::BUILDING_MENU, "btnSpeedup"), 0);
        else
            pointAtButton(controlOf(UIView::BUILDING_MENU, "btnUpgrade"));
    }

    const UpgradeLesson& _lesson;
    int _startDelay;
    Ref<BuildingModel> _building;
    bool _isUpgrading = false, _isPointingAtMenu = false, _isHurrying = false;
};

/// Ends as the work begins.
class UpgradeSawmillController : public UpgradeWalkthrough {
public:
    using UpgradeWalkthrough::UpgradeWalkthrough;

private:
    void onUpgrading() override { finish(); }
};

/// Shows the town hall with its first words already.
class UpgradeTownHallController : public UpgradeWalkthrough {
public:
    using UpgradeWalkthrough::UpgradeWalkthrough;

private:
    void begin() override {
        guide().showOverlay();
        leadToBuilding();
    }
};

/// Goes on to the quests.
class UpgradeBigworkshopController : public UpgradeWalkthrough {
public:
    using UpgradeWalkthrough::UpgradeWalkthrough;

private:
    // Does not finish as the base does: the next action has to press the quest button first.
    void onHurried() override {
        _isHurried = true;
        pointAtHud("btnQuest");
    }
    void executeActionTriggered() override {
        if (!_isHurried) return UpgradeWalkthrough::executeActionTriggered();
        press(controlOf(UIView::MAIN_HUD, "btnQuest"));
        finish();
    }

    bool _isHurried = false;
};

/// Goes on to a boat for the new berth, and to the first ship: at its berth, or on its way home from a wreck.
class UpgradeSmallworkshopController : public UpgradeWalkthrough {
public:
    using UpgradeWalkthrough::UpgradeWalkthrough;

private:
    // Decides what an action does, while triggerIdx decides where the guide leads. It moves from
    // BUILDING to BOAT to SHIP and never back.
    enum Step { BUILDING, BOAT, SHIP };
    static constexpr std::string_view FIRST_SHIP = "1";
    static constexpr double EDGE_OF_HARBOUR = 300;  // a ship is seen from here on

    static Ref<IBaseControl> btnBuyBoat() { return controlOf(UIView::SHOP_BOAT_DETAILS, "btnBuy"); }

    void begin() override {
        if (const auto sleeper = context().ui().controllerFor(UIView::BOAT_IDLE_INFO))
            sleeper->addTrait(make<ToggleVisibilityOnUI>(std::vector{UIView::PERSONAL_GUIDE}));
        guide().showOverlay();
    }
    void onUpgrading() override {
        guide().showOverlay();
        // This runs inside the building's state event, so the speech is put off until later.
        soon([this] { onBtnSpeech(); });
    }
    void onHurried() override {
        _step = BOAT;
        onBtnSpeech();
    }
    // Index 1 leads to the building, 2 points at it, 3 leads to the dock's sign and 4 looks for
    // the ship. Any other index ends the task, as does a sign that cannot be led to.
    void executeTrigger() override {
        if (triggerIdx() == 1) return leadToBuilding();
        if (triggerIdx() == 2) return pointAtBuilding();
        if (triggerIdx() == 4) return findShip();
        if (triggerIdx() != 3 || !leadToSign(UIView::BOAT_DOCK_INFO)) finish();
    }
    void executeActionTriggered() override {
        if (_step == BUILDING) return UpgradeWalkthrough::executeActionTriggered();
        if (_step == BOAT) return buyBoat();
        // Actions do nothing while the ship is still on its way.
        if (isWaiting()) return;
        if (_ship) tapInCity(*_ship);
        finish();
    }
    void onWindowShown(const UIView& window) override {
        UpgradeWalkthrough::onWindowShown(window);
        if (window.is(UIView::SHOP_BOAT_DETAILS)) frameButton(btnBuyBoat(), 0);
    }

    // Takes two presses, the sign's button and then the one in the boat's details. If the second
    // fails, the step stays BOAT and the next action tries again.
    void buyBoat() {
        if (!isShown(UIView::SHOP_BOAT_DETAILS)) return void(press(controlOf(UIView::BOAT_DOCK_INFO, "btnBuy")));
        if (!press(btnBuyBoat())) return;
        _step = SHIP;
        onBtnSpeech();
    }

    /// One that has brought a wreck's crate goes before the first.
    void findShip() {
        const VesselsModel& fleet = context().vesselsModel();
        _ship = fleet.getShipByDefId(FIRST_SHIP);
        // The loop does not stop at a match, so of several such crates the last one's ship is
        // taken. Crates without a ship are passed over.
        for (const auto& crate : fleet.getShipCargo())
            if (crate->ship() && crate->modelName() == "shipwreckCrate") _ship = refOf(crate->ship());
        if (!isWaiting()) return moveToShip(_ship.get());
        guide().showOverlay();
        context().synchronizedTime().addTicker(on<&UpgradeSmallworkshopController::followShip>(this));
    }
    bool isWaiting() const override {
        return _ship && _ship->mapLocationType() == ObjectType::SHIPWRECK && _ship->state() != ShipModel::AT_DOCKS &&
               _ship->state() != ShipModel::PENDING;
    }
    // Runs on each tick until the ship is in, and leaves the camera alone until it sails for the
    // docks. It is pointed at once both coordinates are past the edge: not at 450 and 300, but at
    // 450 and 301.
    void followShip() {
        if (!isWaiting()) {
            context().synchronizedTime().removeTicker(on<&UpgradeSmallworkshopController::followShip>(this));
            return moveToShip(_ship.get());
        }
        if (_ship->state() != ShipModel::TO_DOCKS) return;
        BaseScreen& city = context().cityScreen();
        // Lifted for this one move and set again at once, which holds the view on the ship between
        // ticks.
        city.setCameraLock(false);
        city.tweenCameraToPosition(_ship->isoX(), _ship->isoY(), 0, easing::linear);
        city.setCameraLock(true);
        if (_ship->isoX() <= EDGE_OF_HARBOUR || _ship->isoY() <= EDGE_OF_HARBOUR) return;
        pointAt(_ship.get(), SHIP_HOLE);
        guide().hideHand();
    }
    void onDispose() override {
        // The task may be disposed of while it still follows a ship, or when the context or its
        // clock is already gone, so both are checked before the ticker is removed.
        if (auto* clock = GameContext::exists() ? context().find<SynchronizedTime>() : nullptr)
            clock->removeTicker(on<&UpgradeSmallworkshopController::followShip>(this));
        UpgradeWalkthrough::onDispose();
    }

    Step _step = BUILDING;
    Ref<ShipModel> _ship;
};

}  // namespace

std::span<const GuideTaskKind> upgradeTasks() {
    // Static, because the returned span only points into it.
    static constexpr GuideTaskKind KINDS[] = {
        guideTask<UpgradeSawmillController, SAWMILL_LESSON>(PersonalTaskType::UPGRADE_SAWMILL),
        guideTask<UpgradeSmallworkshopController, PIER_LESSON>(PersonalTaskType::UPGRADE_SMALL_WORKSHOP),
        guideTask<UpgradeBigworkshopController, SHIPYARD_LESSON>(PersonalTaskType::UPGRADE_BIG_WORKSHOP),
        guideTask<UpgradeTownHallController, TOWN_HALL_LESSON>(PersonalTaskType::UPGRADE_TOWN_HALL),
    };
    return KINDS;
}

}  // namespace brinvale
