#include "client/service/connection/SaveGuard.h"

#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

void SaveGuard::leave(const Callback<>& then) {
    const bool wasWaiting = isWaiting();
    _then = then;
    auto* stack = context().find<CommunicationStack>();
    // A stack that has stopped has the error screen in front of it.
    if (_hasTold || !stack || stack->isDisposed()) return letGo();
    if (!wasWaiting) stack->finish(on<&SaveGuard::onFinished>(this));
}

void SaveGuard::onFinished(bool everythingConfirmed) {
    IWindows* windows = GameContext::exists() ? context().windows() : nullptr;
    // Before there are windows, the player can't have done anything.
    if (everythingConfirmed || !windows) return letGo();
    _hasTold = true;
    CommunicationStack& stack = context().communicationStack();
    if (stack.isDisposed()) return;  // the server has refused, and the error screen says so
    if (!windows->isAnyShown(UIView::CONNECTION_INFO)) windows->show(UIView::CONNECTION_INFO, WindowLayer::WINDOW);
    stack.onStackEmpty(on<&SaveGuard::letGo>(this));
}

}  // namespace brinvale
