/*
 * Five guided tasks in the city, offered by cityTasks() under their PersonalTaskType.
 * isStartable() holds a task back until the city is idle and its own conditions are met;
 * executeTrigger() then shows the player where to go, and executeActionTriggered() carries the
 * step out by tapping or pressing for the player. The two tasks that buy a building pass through
 * the shop, and tell their first action from later ones by triggerIdx(). The tasks share no state
 * and look up buildings and windows in the game context.
 */
#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/ui/UIService.h"
#include "client/ui/control/guide/GuideShops.h"
#include "client/ui/control/guide/GuideTasks.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/quests/DailyQuests.h"

namespace brinvale {

namespace {

/// Sends the first boat out.
class StartFishingController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    bool isStartable() override { return isCityIdle(); }

private:
    void executeTrigger() override {
        const auto boats = context().vesselsModel().getBoats();
        // Without a boat there is nothing to lead to, so the task ends here and _boat stays null,
        // which the action below allows for.
        if (boats.empty()) return finish();
        // Kept, so that the tap goes to the same boat that the player was led to.
        _boat = boats.front();
        leadTo(context().cityScreen(), {_boat->isoX(), _boat->isoY()}, *_boat, {260, 260});
    }
    void executeActionTriggered() override {
        if (!_boat) return;
        tapInCity(*_boat);
        finish();
    }

    Ref<BoatModel> _boat;
};

/// Buys the shipyard.
class BuildMainDockController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().buildablesModel(), BuildablesModelEvent::BUILDINGS_ADDED,
                    on<&BuildMainDockController::finishOnceBuilt>(this));
    }
    bool isStartable() override {
        // The shipyard may have been built before the listener was mapped, and no event would tell
        // of it then.
        finishOnceBuilt();
        return !isDone() && isCityIdle();
    }

private:
    static Ref<IBaseControl> btnBuyShipyard() {
        const auto kinds = context().definitions().listOf<BuildingDefinition>(ObjectType::BUILDING);
        const auto shipyard = std::ranges::find(kinds, BuildingType::BIG_WORKSHOP, &BuildingDefinition::buildingType);
        return shipyard == kinds.end() ? nullptr : buyButtonOfBuilding((*shipyard)->defId());
    }

    void finishOnceBuilt() {
        if (context().buildablesModel().bigWorkshopBuilt()) finish();
    }
    void executeTrigger() override {
        // If there is no leading to the sign, the task ends instead of waiting for an action.
        if (!leadToSign(UIView::BIG_WORKSHOP_BUY)) finish();
    }
    void executeActionTriggered() override {
        // The first action has index 0 and needs nothing from here. A later one that finds the
        // shop closed opens it and leaves the task running; the purchase and finish() come with an
        // action that finds the shop open.
        if (triggerIdx() == 0) return;
        if (!isShown(UIView::SHOP_BUILDINGS)) return context().ui().show(UIView::SHOP_BUILDINGS, WindowLayer::WINDOW);
        press(btnBuyShipyard());
        finish();
    }
    void onWindowShown(const UIView& window) override {
        // The button can be framed only once the shop is there, whoever opened it.
        if (window.is(UIView::SHOP_BUILDINGS)) frameButton(btnBuyShipyard());
    }
};

/// Opens the sawmill's menu, which shows the rest by itself.
class RunSawmillProductionController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().buildablesModel(), BuildablesModelEvent::BUILDINGS_STATE_CHANGED,
                    on(this, "state", [this](const Event& event) {
                        // Any start of the sawmill ends the task, also one that the player made
                        // without the guide.
                        if (startsSawmill(event)) finish();
                    }));
    }
    bool isStartable() override {
        // Looked up at each poll, as the sawmill may not stand yet at the first ones.
        _sawmill = findSawmill();
        // The countdown comes last, so only polls that pass all the other tests lower it. From 2,
        // the first such poll leaves 1 and fails, and the second leaves 0 and starts the task. It
        // isn't reset in between, so the two needn't follow one another.
        return _sawmill && isCityIdle() && hasReached(2, 0.2) && canWork(*_sawmill) && --_startDelay <= 0;
    }

private:
    static bool canWork(const BuildingModel& factory) {
        const bool isFree =
            factory.state() == BuildingModel::IDLE || factory.state() == BuildingModel::PRODUCTION_FINISHED;
        // The stock has to cover each input in full. A factory without inputs passes.
        return isFree && std::ranges::all_of(factory.productionInputs(), [](const BuildingProductionInput& input) {
                   return stockOf(input.defId) >= input.amount;
               });
    }
    void executeTrigger() override {
        // The pointing waits for the camera to reach the sawmill.
        tweenCameraToPosition(context().cityScreen(), _sawmill->horizontalCenter(), _sawmill->verticalCenter(), [this] {
            pointAt(_sawmill.get(), {400, 300});
            guide().hideHand();
        });
    }
    void executeActionTriggered() override {
        tapInCity(*_sawmill);
        finish();
    }
    void onWindowShown(const UIView& window) override {
        // The guide's overlay makes way while the building's menu is open, and returns when it
        // closes.
        if (window.is(UIView::BUILDING_INFO)) guide().setOverlayVisible(false);
    }
    void onWindowHidden(const UIView& window) override {
        if (window.is(UIView::BUILDING_INFO)) guide().setOverlayVisible(true);
    }

    Ref<BuildingModel> _sawmill;
    int _startDelay = 2;  // polls
};

/// Buys what the town hall's second level allows.
class NewBuildingAvailableController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override { watchTownHall(); }
    bool isStartable() override {
        // The town hall may not have been there at init(). Once it is found, watchTownHall()
        // returns at once, so the listener is mapped a single time.
        watchTownHall();
        // Past level 2 the task has nothing left to introduce, and ends without having run.
        if (_townhall && _townhall->level() > 2) finish();
        return !isDone() && _townhallUpgraded && isCityIdle();
    }

private:
    static constexpr std::string_view NEW_BUILDING = "5";

    void watchTownHall() {
        if (_townhall) return;
        _townhall = context().buildablesModel().getBuildingByType(BuildingType::TOWN_HALL);
        if (!_townhall) return;
        mapListener(*_townhall, BuildingModelStateEvent::STATE_CHANGED,
                    on<&NewBuildingAvailableController::onStateChanged>(this));
    }
    void onStateChanged(const BuildingModelStateEvent& event) {
        // The flag stays set once the change from UPGRADE_FINISHED to IDLE has been seen. Later
        // changes of state don't clear it, so the task can wait for the city to be idle.
        _townhallUpgraded |=
            event.prevState == BuildingModel::UPGRADE_FINISHED && event.newState == BuildingModel::IDLE;
    }
    void begin() override { pointAtHud("btnBuilding"); }
    void executeTrigger() override { pointAtHud("btnBuilding"); }
    void executeActionTriggered() override {
        // The first action belongs to the button in the HUD. After that the shop is opened if need
        // be, and the purchase waits for an action with the shop on screen.
        if (triggerIdx() == 0) return;
        if (!isShown(UIView::SHOP_BUILDINGS)) return context().ui().show(UIView::SHOP_BUILDINGS, WindowLayer::WINDOW);
        press(buyButtonOfBuilding(NEW_BUILDING));
        finish();
    }
    void onWindowShown(const UIView& window) override {
        if (window.is(UIView::SHOP_BUILDINGS)) frameButton(buyButtonOfBuilding(NEW_BUILDING));
    }

    Ref<BuildingModel> _townhall;
    bool _townhallUpgraded = false;
};

/// Explains the quests, and collects their chest if it is ready.
class CaptainsTasklistController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    // The window has to be open, because begin() uses its controller without a test for null.
    bool isStartable() override { return isCityIdle() && isShown(UIView::DAILY_QUESTS); }
    bool isAbout(const UIView& window) const override { return window.is(UIView::DAILY_QUESTS); }

private:
    static Ref<DailyQuests> quests() { return context().ui().controllerFor<DailyQuests>(UIView::DAILY_QUESTS); }
    static Ref<IBaseControl> btnCollect() { return quests() ? quests()->btnCollect() : nullptr; }

    void begin() override {
        // The light waits until the window's animation has finished, and looks up the controller
        // again at that moment.
        quests()->setOnAnimFinished(on(this, "light", [this] { lightUp(quests().get()); }));
    }
    void executeTrigger() override { frameButton(btnCollect()); }
    void executeActionTriggered() override {
        press(btnCollect());
        finish();
    }
};

}  // namespace

// Recognised by its product, wood, and not by a building type.
Ref<BuildingModel> findSawmill() { return context().buildablesModel().getFactoryByOutputMaterial(Material::WOOD); }

bool startsSawmill(const Event& stateChanged) {
    // The event must be a BuildablesModelEvent, or the cast throws, and must name at least one
    // building. Only the first one is looked at.
    const auto& building = dynamic_cast<const BuildablesModelEvent&>(stateChanged).buildings.front();
    return building->state() == BuildingModel::PRODUCING && building == findSawmill();
}

std::span<const GuideTaskKind> cityTasks() {
    // Static, because the span that is returned points into this array and outlives the call.
    static constexpr GuideTaskKind KINDS[] = {
        guideTask<StartFishingController>(PersonalTaskType::START_FISHING),
        guideTask<BuildMainDockController>(PersonalTaskType::BUILD_MAINDOCK),
        guideTask<RunSawmillProductionController>(PersonalTaskType::RUN_SAWMILL_PRODUCTION),
        guideTask<NewBuildingAvailableController>(PersonalTaskType::NEW_BUILDINGS_AVAILABLE),
        guideTask<CaptainsTasklistController>(PersonalTaskType::CAPTAINS_TASKLIST),
    };
    return KINDS;
}

}  // namespace brinvale
