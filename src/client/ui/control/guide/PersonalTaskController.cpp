/*
 * Carries a guide task from its first speech to its end. start() wires the guide's buttons and the
 * window events, and each press of the speech button moves to the next entry, which is either
 * words to show or a trigger that hands over to executeTrigger(). The pointing methods glide the
 * camera if need be and end in the guide's showOverlay(). A missing target or a dead end leads to
 * finish(), which disposes of the controller, so code that goes on after such a call has to check
 * isRunning() first.
 */
#include "client/ui/control/guide/PersonalTaskController.h"

#include <cmath>

#include "base/Text.h"
#include "client/command/player/AppCommands.h"
#include "client/config/GameContext.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipDock.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/UIService.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "ui/UIFactory.h"
#include "ui/base/OnShow.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIHitZone.h"

namespace brinvale {

namespace {

constexpr double GUIDE_GLIDE_SECONDS = 0.8;
constexpr double NEAR_ENOUGH = 250;   // UI units from the middle of the stage
// With a poll each tenth of a second this is about half a second.
constexpr int DEAD_END_PATIENCE = 5;  // polls; a step may take a few turns to find its target

// Such an entry holds no words: it marks the place where the player has to act. Upper or lower
// case makes no difference.
bool isTrigger(const PersonalTaskSpeechDefinition& speech) { return lowerCase(speech.loca) == "trigger"; }

bool isCameraGliding() { return BaseScreen::currentScreen() && BaseScreen::currentScreen()->isTweening(); }

}  // namespace

// Its life

void PersonalTaskController::start(const Ref<PersonalGuide>& uiController) {
    _uiController = uiController;
    mapButton(guide().btnSpeech, on<&PersonalTaskController::onBtnSpeech>(this));
    mapButton(guide().btnAction, on<&PersonalTaskController::onBtnAction>(this));
    mapListener(context().ui(), UIServiceEvent::SHOW_VIEW, on<&PersonalTaskController::onShowView>(this));
    mapListener(context().ui(), UIServiceEvent::HIDE_VIEW, on(this, "hidden", [this](const Event& event) {
                    onWindowHidden(dynamic_cast<const UIServiceEvent&>(event).id);
                }));
    CityScreenUIControl::current()->hideContextMenu();  // her words would lie on it
    // A task without any speech is done at once, before begin() is reached.
    if (!_task->getSpeech(0)) return finish();
    setSpeech();
    // Reported at the start already, so a task broken off midway has been reported too. finish()
    // calls it again, but _taskSent keeps it from being sent twice.
    sentTask();
    begin();
}

void PersonalTaskController::onShowView(const UIServiceEvent& event) {
    // Put off to the next frame, by when the window may have closed again, hence the second look.
    // The id is cloned because the event need not last that long.
    soon([this, kind = event.id.clone()] {
        if (isShown(kind)) onWindowShown(kind);
    });
}

void PersonalTaskController::setSpeech() { guide().setSpeech(*_task->getSpeech(_speechIdx), _replace); }

void PersonalTaskController::onBtnSpeech() {
    if (!isRunning() || isCameraGliding()) return;
    // The index moves on before the entry is read. With words, a trigger and words again, the
    // first press runs the trigger, and the next call shows the last words.
    const PersonalTaskSpeechDefinition* speech = _task->getSpeech(++_speechIdx);
    if (!speech) return finish();
    if (isTrigger(*speech)) {
        guide().setSpeechVisible(false);
        guide().setGuideVisible(false);
        ++_triggerIdx;
        return executeTrigger();
    }
    guide().setSpeechVisible(true);
    guide().setGuideVisible(true);
    // No target here: the hole of the step before gives way to the light veil.
    guide().showOverlay();
    setSpeech();
}

/// Who presses what she speaks of has heard enough.
void PersonalTaskController::onBtnAction() {
    if (isSpeaking()) onBtnSpeech();
    // Everything is asked afresh, since onBtnSpeech() may have ended the task or begun a trigger.
    // In the second case the same press also counts as the action.
    if (isRunning() && !isSpeaking() && !isCameraGliding()) executeActionTriggered();
}

void PersonalTaskController::proceed(bool isInterrupted) {
    guide().setAside(isInterrupted);
    // Polls during an interruption do not count towards a dead end, as the guide is hidden and
    // offers no button then.
    if (!isInterrupted) avoidDeadEnd();
}

void PersonalTaskController::avoidDeadEnd() {
    // The overlay takes the player's input, so with no button on offer there would be no way on.
    // One poll that finds a button, a gliding camera or a waiting step sets the count back to
    // zero.
    const bool isDeadEnd = guide().isOverlayVisible() && !guide().offeredButton() && !isCameraGliding() && !isWaiting();
    _pollsInDeadEnd = isDeadEnd ? _pollsInDeadEnd + 1 : 0;
    if (_pollsInDeadEnd >= DEAD_END_PATIENCE) finish();
}

Ref<IBaseControl> PersonalTaskController::awaitedButton() const {
    return isRunning() && !isCameraGliding() && !isWaiting() ? guide().offeredButton() : nullptr;
}

void PersonalTaskController::sentTask() {
    if (!std::exchange(_taskSent, true)) context().communicationStack().addTask(FinishPersonalGuideTask(_task->id()));
}

void PersonalTaskController::finish() {
    sentTask();
    // The mark outlives this controller: PersonalGuideController::init() makes none for a task
    // that is done.
    _task->done = true;
    dispose();
}

void PersonalTaskController::onDispose() {
    stop();
    // Disposal may come when the game itself is going down, so the context is tested and the
    // screens are looked up. Both are unlocked, as the task may have glided over either.
    if (!GameContext::exists()) return;
    if (auto* city = context().find<CityScreen>()) city->setCameraLock(false);
    if (auto* map = context().find<MapScreen>()) map->setCameraLock(false);
    // A task that was never started has no view to close.
    if (_uiController) guide().fadeOutAndClose(true);
}

void PersonalTaskController::soon(const std::function<void()>& step) {
    context().synchronizedTime().nextFrame(on(this, "soon", step));
}

// When it may start

bool PersonalTaskController::isCityIdle() {
    const CityScreen& city = context().cityScreen();
    return city.isRendered() && !city.isArriving() && !city.isTweening() &&
           context().ui().countShownViews(WindowLayer::PERSONAL_GUIDE) == 0;
}

bool PersonalTaskController::isChoosingDestination() {
    return context().mapScreen().isRendered() && context().vesselsModel().getSendShipData();
}

bool PersonalTaskController::isShown(const UIView& window) { return context().ui().isAnyShown(window); }

bool PersonalTaskController::hasReached(int level, double share) {
    const PlayerModel& player = context().playerModel();
    // For level 3 and a share of one half, any player of level 4 passes, while one of level 3 must
    // have half of the points for the next.
    return player.level() > level || (player.level() == level && player.xp() / player.xpNext() >= share);
}

// Pointing

void PersonalTaskController::tweenCameraToPosition(BaseScreen& screen, double posX, double posY,
                                                   const std::function<void()>& then) {
    if (!isRunning()) return;
    const Callback<> onComplete = then ? Callback<>(on(this, "arrived", then)) : nullptr;
    const double distance = std::hypot(posX - screen.cameraX(), posY - screen.cameraY());
    // The distance is turned from world to UI units: 200 at zoom 1 and device scale 1 is near
    // enough, so the follow-up runs at once, but at zoom 2 it is 400 and the camera glides.
    if (distance * screen.cameraZoom() / context().uiFactory().framework().deviceScale() <= NEAR_ENOUGH)
        return onComplete();
    screen.stopInertia();
    // The lock of an earlier glide comes off for the new one and goes back on once that is under
    // way. It outlasts the arrival, until the next glide or onDispose().
    screen.setCameraLock(false);
    screen.tweenCameraToPosition(posX, posY, GUIDE_GLIDE_SECONDS, easing::quadInOut, onComplete);
    screen.setCameraLock(true);
}

void PersonalTaskController::pointAt(const Object* target, HoleSize size) {
    if (!target) return finish();
    // No fade here, so the hand begins to tap at once.
    guide().showOverlay(size.width, size.height, target, 0);
}

void PersonalTaskController::leadTo(BaseScreen& screen, const Point& iso, const Object& target, HoleSize size) {
    tweenCameraToPosition(screen, iso.x, iso.y,
                          [this, weak = weakOf(&target), size] { pointAt(weak.lock().get(), size); });
}

void PersonalTaskController::leadTo(const BuildingModel& building, HoleSize size) {
    leadTo(context().cityScreen(), {building.horizontalCenter(), building.verticalCenter()}, building, size);
}

bool PersonalTaskController::leadToSign(const UIView& sign) {
    CityScreenUIControl::current()->hideContextMenu();  // signs step aside for a menu
    const auto window = context().ui().controllerFor(sign);
    if (!window) return false;
    CityScreen& city = context().cityScreen();
    const double scale = context().uiFactory().framework().deviceScale();
    const UIRectangle box = *window->viewBounds();
    // The bounds are in UI units, so they are multiplied by the device scale before the city turns
    // them into a place in the world.
    leadTo(city, city.getIsoPosition(box.x * scale, box.y * scale), *window, SMALL_HOLE);
    return true;
}

void PersonalTaskController::moveToShip(const ShipModel* ship) {
    if (!ship || !ship->dock() || ship->state() != ShipModel::AT_DOCKS) return finish();
    const Vector2D berth = ship->dock()->entrance().end;
    tweenCameraToPosition(context().cityScreen(), berth.x, berth.y);
    // Does not wait for the glide: the hole follows the ship on each frame while the camera moves.
    pointAt(ship, SHIP_HOLE);
}

void PersonalTaskController::pointAtButton(const Ref<IBaseControl>& button, HoleSize size, double fade) {
    if (finishesWithout(button)) return;
    guide().showOverlay(size.width, size.height, dynamic_cast<const Object*>(button.get()), fade);
}

void PersonalTaskController::pointAtHud(std::string_view id) {
    pointAtButton(controlOf(UIView::MAIN_HUD, id), {}, PersonalGuide::FADE_IN_SECONDS);
}

void PersonalTaskController::frameButton(const Ref<IBaseControl>& button, double fade) {
    pointAtButton(button, {}, fade);
    // The frame has to come after the overlay, which resets it, and not at all if the missing
    // button has just ended the task.
    if (isRunning()) guide().showScale9Center();
}

void PersonalTaskController::lightUp(const Object* target) {
    guide().showOverlay(0, 0, target);
    // Must follow showOverlay(), which brings the hand back.
    guide().hideHand();
}

// Acting for the player

Ref<IBaseControl> PersonalTaskController::controlOf(const UIView& window, std::string_view id) {
    const auto controller = context().ui().controllerFor(window);
    return controller ? controller->view()->componentsMap()->itemFor<IBaseControl>(id) : nullptr;
}

// Ends the task unless the button exists, is enabled and is on show. It also returns true for a
// task that was done before, so callers can simply stop on true.
bool PersonalTaskController::finishesWithout(const Ref<IBaseControl>& button) {
    if (!button || button->isDisposed() || !button->enabled() || !isOnShow(*button)) finish();
    return isDone();
}

bool PersonalTaskController::press(const Ref<IBaseControl>& button) {
    if (finishesWithout(button)) return false;
    // The control must be a UIControl; the cast of a reference throws otherwise.
    dynamic_cast<UIControl&>(*button).interaction().fakeTriggered();
    return true;
}

void PersonalTaskController::tapInCity(IInteractable& thing) { CityScreenUIControl::current()->handleUp(&thing); }

}  // namespace brinvale
