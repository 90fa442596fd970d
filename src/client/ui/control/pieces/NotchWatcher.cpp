#include "client/ui/control/pieces/NotchWatcher.h"

#include "client/config/GameContext.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "platform/Orientation.h"
#include "ui/base/IView.h"

namespace brinvale {

void NotchWatcher::init() {
    if (!context().appService().isIPhoneX()) return;
    look();
    // A phone that is turned upside down keeps its size, so nothing tells of it.
    context().synchronizedTime().addTrigger(on<&NotchWatcher::look>(this), 1, true);
}

void NotchWatcher::look() {
    if (const auto view = _view.lock())
        view->setCurrentState(isScreenRotatedRight() ? "IPHONE_X_RIGHT" : "IPHONE_X_LEFT");
}

}  // namespace brinvale
