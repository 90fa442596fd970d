/*
 * Lets the guide speak about something that has just happened or is on screen, without passing any
 * tap on. Where the occasion is an event, a listener set up in init() notes it in a flag, and
 * isStartable() reads the flag later, when the task may begin. The other tasks keep no flag and
 * look at the current state each time they are asked. Some replace begin() to move the camera or
 * to light up a window, and the triggers are left to the base class, which finishes the task
 * there.
 */
#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/WreckAndTreasureModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/screens/ICityView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/guide/GuideTasks.h"

// Each of these ends at its first trigger.

namespace brinvale {

namespace {

// Doesn't wait for the city to be idle, unlike the tasks about catches and sent ships below: the
// flag alone lets it start.
class FishingStartedController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().vesselsModel(), BoatModelEvent::STARTED_FISHING,
                    on(this, "fishing", [this] { _hasStarted = true; }));
    }
    bool isStartable() override { return _hasStarted; }

private:
    bool _hasStarted = false;
};

/// After the player has tapped a catch itself, not its boat.
class ClaimFishController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().vesselsModel(), VesselsModelEvent::BOAT_CARGO_CLAIMED,
                    on<&ClaimFishController::onClaimed>(this));
    }
    bool isStartable() override { return _isClaimedByPlayer && isCityIdle(); }

private:
    void onClaimed(const VesselsModelEvent& event) {
        // Assigned, so the latest claim decides. If the player taps a catch while the city is busy
        // and another is then claimed in a different way, the flag is false again and the task
        // goes on waiting.
        _isClaimedByPlayer = event.boatCargo.front()->claimedBy() == BoatCargoModel::CLAIMED_BY_PLAYER;
    }

    bool _isClaimedByPlayer = false;
};

class FirstShipSentController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_SENT_TO_LOCATION,
                    on(this, "sent", [this] { _shipSentToLocation = true; }));
    }
    // The event can come while the map is on screen; the flag holds it until the city is there and
    // at rest.
    bool isStartable() override { return _shipSentToLocation && isCityIdle(); }

private:
    bool _shipSentToLocation = false;
};

class SawmillProductionStartedController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        // Or-ed into the flag, since this event also reports other changes: a later one that
        // starts no sawmill must not wipe out the one that did.
        mapListener(context().buildablesModel(), BuildablesModelEvent::BUILDINGS_STATE_CHANGED,
                    on(this, "state", [this](const Event& event) { _startedSawmill |= startsSawmill(event); }));
    }
    bool isStartable() override { return _startedSawmill; }

private:
    void begin() override {
        guide().showOverlay();
        // Without a sawmill the camera stays where it is and the speech begins all the same.
        if (const auto sawmill = findSawmill())
            tweenCameraToPosition(context().cityScreen(), sawmill->horizontalCenter(), sawmill->verticalCenter());
    }

    bool _startedSawmill = false;
};

class Christmas2018EventController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    // Asks the model instead of listening, so an event that was already active before the task was
    // set up counts too.
    bool isStartable() override { return isCityIdle() && context().eventsModel().isActive(WINTER_EVENT); }

private:
    static constexpr std::string_view WINTER_EVENT = "33";
};

/// Why the chosen ship can't go there.
class ShipCrewController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    bool isStartable() override { return isChoosingDestination() && isShown(UIView::DESTINATION_UNABLE_TO_VISIT); }
    // Without this the window would hold the task back, although isStartable() requires it to be
    // open.
    bool isAbout(const UIView& window) const override { return window.is(UIView::DESTINATION_UNABLE_TO_VISIT); }

private:
    void begin() override {
        // The control is known by its interface, so it takes a cast to reach the Object to be lit.
        // If there is no such control, the cast gives null.
        lightUp(dynamic_cast<Object*>(controlOf(UIView::DESTINATION_UNABLE_TO_VISIT, "grpPersonalGuide").get()));
    }
};

/// About the first gems that a treasure holds.
class ClaimedFirstShiptreasureController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    void init() override {
        // onWindowShown() is called only while the task runs, so the chest that is to start it
        // needs a listener of its own.
        context().ui().addEventListener(UIServiceEvent::SHOW_VIEW,
                                        on<&ClaimedFirstShiptreasureController::onAnyWindow>(this));
    }
    bool isStartable() override { return _gemShipTreasureCargoOpened; }
    bool isAbout(const UIView& window) const override { return window.is(UIView::SHIPTREASURE_CARGO); }

private:
    void onAnyWindow(const UIServiceEvent& event) {
        // Put off to a later turn, as the chest is reached through the window's controller.
        if (event.id.is(UIView::SHIPTREASURE_CARGO)) soon([this] { lookIntoChest(); });
    }
    void lookIntoChest() {
        const auto chest = context().ui().controllerFor<IWreckAndTreasureModel>(UIView::SHIPTREASURE_CARGO);
        // Decided anew for each chest: one with wood and gems sets the flag, a later one with wood
        // alone clears it. A window that has gone by now gives no chest and clears it too.
        _gemShipTreasureCargoOpened =
            chest && std::ranges::any_of(chest->rewards(), [](const auto& reward) {
                return reward->objectType() == ObjectType::MATERIAL && reward->defId() == Material::GEM;
            });
    }
    void begin() override { lightUp(context().ui().controllerFor(UIView::SHIPTREASURE_CARGO).get()); }
    void onWindowHidden(const UIView& window) override {
        // When the player closes the chest in the middle of the speech, there is nothing left to
        // light up and the plain overlay takes over.
        if (window.is(UIView::SHIPTREASURE_CARGO)) guide().showOverlay();
    }

    bool _gemShipTreasureCargoOpened = false;
};

class WarehouseOpenedController : public PersonalTaskController {
public:
    using PersonalTaskController::PersonalTaskController;

    // Both are needed: the storage has to be open, and the city has to be the screen behind it.
    bool isStartable() override { return context().cityView()->isRendered() && isShown(UIView::STORAGE); }
    bool isAbout(const UIView& window) const override { return window.is(UIView::STORAGE); }

private:
    // Takes the place of the plain overlay, so that the storage stays visible while she speaks of
    // it.
    void begin() override { lightUp(context().ui().controllerFor(UIView::STORAGE).get()); }
};

}  // namespace

std::span<const GuideTaskKind> talkTasks() {
    // Has to outlive the call, since the span handed out merely refers to it.
    static constexpr GuideTaskKind KINDS[] = {
        guideTask<FishingStartedController>(PersonalTaskType::FISHING_STARTED),
        guideTask<ClaimFishController>(PersonalTaskType::CLAIM_FISH),
        guideTask<FirstShipSentController>(PersonalTaskType::FIRST_SHIP_SENT),
        guideTask<SawmillProductionStartedController>(PersonalTaskType::SAWMILL_PRODUCTION_STARTED),
        guideTask<Christmas2018EventController>(PersonalTaskType::CHRISTMAS_2018),
        guideTask<ShipCrewController>(PersonalTaskType::SHIP_CREW),
        guideTask<ClaimedFirstShiptreasureController>(PersonalTaskType::CLAIMED_FIRST_SHIPTREASURE),
        guideTask<WarehouseOpenedController>(PersonalTaskType::WAREHOUSE_OPENED),
    };
    return KINDS;
}

}  // namespace brinvale
