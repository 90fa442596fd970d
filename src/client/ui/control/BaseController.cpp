/*
 * Keeps a record of what a controller listens to, so that stop() can take it all off again.
 * Signals and dispatchers are held weakly and checked before use, since they may go before the
 * controller does. Unmapping early drops the record too.
 */
#include "client/ui/control/BaseController.h"

#include <algorithm>

#include "base/ClassTable.h"
#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogTag.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

namespace {

bool isDeveloperWatching() {
    const auto* session = serviceOfRun<SessionData>();
    return appConfig().DEV || (session && (session->isDebug() || session->isTester()));
}

}  // namespace

bool BaseController::MappedEvent::is(const EventDispatcher& other, std::string_view otherType) const {
    // A dispatcher that is gone locks to null and matches nothing, even if a new one has its old
    // address.
    return type == otherType && dispatcher.lock().get() == &other;
}

void BaseController::stop() {
    // The list is emptied before the loop, so a removal that maps or unmaps something can't upset
    // the iteration, and a second stop() finds nothing.
    for (const MappedEvent& mapped : std::exchange(_events, {}))
        if (const auto dispatcher = mapped.dispatcher.lock())
            dispatcher->removeEventListener(mapped.type, mapped.listener);
    // leave() holds a plain reference to the signal, so it must not run once that has expired.
    for (const MappedSignal& mapped : std::exchange(_signals, {}))
        if (!mapped.signal.expired()) mapped.leave();
}

void BaseController::mapButton(const Ref<IHaveInteraction>& button, const Callback<>& listener) {
    if (button) mapSignal(button->onTriggered(), listener);
}

void BaseController::forget(const AnySignal& signal, const std::function<bool(const std::any&)>& isListener) {
    const auto found = std::ranges::find_if(_signals, [&](const MappedSignal& mapped) {
        // The signal is compared first: isListener casts to this signal's callback type, and
        // std::any_cast throws on another.
        return mapped.signal.lock().get() == &signal && isListener(mapped.listener);
    });
    if (found != _signals.end()) _signals.erase(found);
}

void BaseController::mapListener(EventDispatcher& dispatcher, std::string_view type,
                                 const EventDispatcher::Listener& listener) {
    // Only dispatcher and type count here, so even a different listener is refused.
    if (std::ranges::none_of(_events, [&](const MappedEvent& mapped) { return mapped.is(dispatcher, type); })) {
        dispatcher.addEventListener(type, listener);
        _events.push_back({weakOf(&dispatcher), std::string(type), listener});
    } else if (isDeveloperWatching()) {
        const Error cause("Listener refused");
        log.infoVerbose("Already listening for {0} on {1}.", {type, dispatcher.type().name()}, {LogTag::CLIENT},
                        &cause);
    }
}

void BaseController::unmapListener(EventDispatcher& dispatcher, std::string_view type,
                                   const EventDispatcher::Listener& listener) {
    dispatcher.removeEventListener(type, listener);
    std::erase_if(_events, [&](const MappedEvent& mapped) { return mapped.is(dispatcher, type); });
}

}  // namespace brinvale
