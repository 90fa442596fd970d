/*
 * Starts and stops a screen's controller as the current screen changes: each onSceneChanged brings
 * the current screen, which is compared by address with the controller's own.
 */
#include "client/ui/control/BaseScreenControl.h"

#include "client/config/GameContext.h"
#include "client/ui/UIService.h"

namespace brinvale {

void BaseScreenControl::init() {
    context().ui().registerScreen(_screen);
    // Added directly and not through mapSignal(), because stop() would end the subscription and
    // the controller could not start again when its screen returns.
    context().ui().onSceneChanged.add(on<&BaseScreenControl::screenStartUpdate>(this));
    context().control().setValue(refOf(this));
}

void BaseScreenControl::screenStartUpdate(IWorldScreen& current) { &current == &_screen ? start() : stop(); }

void BaseScreenControl::stop() {
    _started = false;
    BaseController::stop();
}

void BaseScreenControl::onDispose() {
    stop();
    BaseController::onDispose();
}

void GameContextControl::setValue(const Ref<BaseScreenControl>& control) {
    (control->kind() == BaseScreenControl::Kind::CITY ? _city : _map) = control;
}

void GameContextControl::stop() {
    if (_city) _city->stop();
    if (_map) _map->stop();
}

void GameContextControl::onDispose() {
    if (_city) _city->dispose();
    if (_map) _map->dispose();
    Object::onDispose();
}

}  // namespace brinvale
