/*
 * Decides which guide task runs and when. init() makes a controller for each task that is not done
 * and sets up a timer that calls checkControllers(). Each poll either lets the active task
 * proceed, clears away one that is done, or looks for the first that fits the window in front and
 * may start. startTask() opens the guide's view and hands it over; from then on the task drives
 * the view, and the polls only tell it whether a popup has come between.
 */
#include "client/ui/control/guide/PersonalGuideController.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/guide/GuideTasks.h"

namespace brinvale {

namespace {

constexpr double GUIDE_POLL_SECONDS = 0.1;

/// The one that the player has before him. The fleet's bar counts, unless it is hidden.
const UIView* windowInFront() {
    // Later entries win, so the last fitting window in the order of shownViews() is the one in
    // front. With none the result is null, and a task for any window may start.
    const UIView* front = nullptr;
    for (const UIService::Shown& window : context().ui().shownViews())
        if (window.layer >= WindowLayer::LAST_WORLD_LAYER && window.layer != WindowLayer::PERSONAL_GUIDE &&
            window.view->root()->visible())
            front = window.id;
    return front;
}

Ref<PersonalTaskController> controllerOfTask(const Ref<PersonalTask>& task) {
    for (const auto& kinds : {talkTasks(), cityTasks(), upgradeTasks(), shipTasks()})
        for (const GuideTaskKind& kind : kinds)
            if (kind.type == task->taskType()) return kind.makeController(task);
    log.warn("init: Unknown task type {0}", {task->taskType()});
    return nullptr;
}

}  // namespace

void PersonalGuideController::init() {
    const auto& tasks = context().personalGuideModel()->tasks();
    if (!tasks) return;
    for (const auto& task : *tasks)
        if (auto controller = task->done ? nullptr : controllerOfTask(task)) _controllers.push_back(controller);
    // Nothing to guide, so no timer is set up.
    if (_controllers.empty()) return;
    context().synchronizedTime().addTrigger(on<&PersonalGuideController::checkControllers>(this), GUIDE_POLL_SECONDS,
                                            true);
}

void PersonalGuideController::onDispose() {
    // The list is emptied before the first dispose(), so nothing called from there finds it half
    // cleared.
    for (const auto& controller : std::exchange(_controllers, {})) controller->dispose();
    _active = nullptr;
}

const PersonalTaskController* PersonalGuideController::activeTask() const {
    return _active && !_active->isDone() ? _active.get() : nullptr;
}

void PersonalGuideController::checkControllers() {
    const bool isInterrupted = context().ui().countShownViews(WindowLayer::POPUP, WindowLayer::CONNECTION_LOST) > 0;
    if (_active) {
        if (!_active->isDone()) return _active->proceed(isInterrupted);
        // A finished task takes up this whole poll; the next one can start at the following poll
        // at the earliest.
        _active = nullptr;
        return;
    }
    if (isInterrupted || context().cityView()->isBuilding()) return;
    std::erase_if(_controllers, [](const auto& controller) { return controller->isDone(); });
    const UIView* const window = windowInFront();
    // isStartable() is asked only after the window fits. The order of the list decides between
    // several that are ready.
    for (const auto& controller : _controllers)
        if ((!window || controller->isAbout(*window)) && controller->isStartable()) return startTask(controller);
}

void PersonalGuideController::startTask(const Ref<PersonalTaskController>& task) {
    const auto view = std::dynamic_pointer_cast<PersonalGuide>(
        context().ui().showView(UIView::PERSONAL_GUIDE, WindowLayer::PERSONAL_GUIDE, Rect{0, 0, 100, 100}));
    if (!view) {
        log.warn("There is no view {0}: the guide stays away", {UIView::PERSONAL_GUIDE.modelName()});
        // Without the view no task could run, so the polling ends altogether.
        return context().synchronizedTime().removeTrigger(on<&PersonalGuideController::checkControllers>(this));
    }
    // Set before the start, because a task without a speech is done before start() returns; the
    // next poll then clears it.
    _active = task;
    task->start(view);
}

}  // namespace brinvale
