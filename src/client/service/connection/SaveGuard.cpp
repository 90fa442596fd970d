#include "client/service/connection/SaveGuard.h"

#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

void SaveGuard::leave(const Callback<>& then) {
    _then = then;
    auto* stack = context().find<CommunicationStack>();
    // A stack that has stopped has the error screen in front of it.
    if (!stack || stack->isDisposed()) return letGo();
    if (!std::exchange(_isWaiting, true)) stack->finish(on<&SaveGuard::onFinished>(this));
}

void SaveGuard::onFinished(bool everythingConfirmed) {
    _isWaiting = false;
    IWindows* windows = GameContext::exists() ? context().windows() : nullptr;
    // Before there are windows, the player can't have done anything.
    if (everythingConfirmed || !windows || std::exchange(_hasTold, true)) return letGo();
    CommunicationStack& stack = context().communicationStack();
    if (stack.isDisposed()) return;  // the server has refused, and the error screen says so
    if (!windows->isAnyShown(UIView::CONNECTION_INFO))
        windows->show(UIView::CONNECTION_INFO, WindowLayer::CONNECTION_LOST);
    stack.onStackEmpty(on<&SaveGuard::letGo>(this));
}

}  // namespace brinvale
