#include "client/service/app/AppMonitor.h"

#include "base/Log.h"
#include "platform/Platform.h"
#include "platform/Window.h"

namespace brinvale {

void AppMonitor::init() {
    Window* window = platform().window();
    if (!window) return;
    window->onActivate.add(on<&AppMonitor::onActivate>(this));
    window->onDeactivate.add(on<&AppMonitor::onDeactivate>(this));
}

void AppMonitor::onDeactivate() {
    log.info("Deactivate.");
    _awaySince = platform().clock().millis();
    deactivate.dispatch();
}

void AppMonitor::onActivate() {
    log.info("Activate.");
    _absence = _awaySince ? platform().clock().millis() - *_awaySince : 0;
    _awaySince.reset();
    activate.dispatch();
}

void AppMonitor::onDispose() {
    Window* window = platform().window();
    if (!window) return;
    window->onActivate.remove(on<&AppMonitor::onActivate>(this));
    window->onDeactivate.remove(on<&AppMonitor::onDeactivate>(this));
}

}  // namespace brinvale
