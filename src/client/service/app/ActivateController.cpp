/*
 * Turns the window's activation events into a flag and two signals. Without a window nothing is
 * attached, and the flag keeps its initial true.
 */
#include "client/service/app/ActivateController.h"

#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

void ActivateController::init() {
    Window* window = platform().window();
    if (!window) return;
    window->onActivate.add(on<&ActivateController::activate>(this));
    window->onDeactivate.add(on<&ActivateController::deactivate>(this));
}

void ActivateController::activate() {
    // The flag changes before the signal goes out, so listeners that ask isActive get the new
    // state.
    _isActive = true;
    onActivated.dispatch();
}

void ActivateController::deactivate() {
    _isActive = false;
    onDeactivated.dispatch();
}

void ActivateController::onDispose() {
    Window* window = platform().window();
    if (!window) return;
    window->onActivate.remove(on<&ActivateController::activate>(this));
    window->onDeactivate.remove(on<&ActivateController::deactivate>(this));
}

}  // namespace brinvale
