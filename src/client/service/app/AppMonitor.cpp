/*
 * Measures absences with the platform's clock, from deactivation to activation, and passes both
 * events on.
 */
#include "client/service/app/AppMonitor.h"

#include "base/Log.h"
#include "platform/Platform.h"

namespace brinvale {

void AppMonitor::init() {
    _activity->onActivated.add(on<&AppMonitor::onActivate>(this));
    _activity->onDeactivated.add(on<&AppMonitor::onDeactivate>(this));
}

void AppMonitor::onDeactivate() {
    log.info("Deactivate.");
    _awaySince = platform().clock().millis();
    deactivate.dispatch();
}

void AppMonitor::onActivate() {
    log.info("Activate.");
    // Worked out before the dispatch, since listeners read it there. An activation without a
    // deactivation before it counts as 0.
    _absence = _awaySince ? platform().clock().millis() - *_awaySince : 0;
    _awaySince.reset();
    activate.dispatch();
}

}  // namespace brinvale
