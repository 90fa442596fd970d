/*
 * Keeps one listener list per event type and hands an event to the list of its own type.
 */
#include "base/EventDispatcher.h"

#include "base/Uncaught.h"

namespace brinvale {

void EventDispatcher::addEventListener(std::string_view type, const Listener& listener) {
    if (listener) _listeners[std::string(type)].add(listener);
}

void EventDispatcher::removeEventListener(std::string_view type, const Listener& listener) {
    if (auto* listeners = _listeners.find(type)) listeners->remove(listener);
}

bool EventDispatcher::hasEventListener(std::string_view type) const {
    auto* listeners = _listeners.find(type);
    return listeners && !listeners->isEmpty();
}

void EventDispatcher::dispatchEvent(Event& event) {
    auto* listeners = _listeners.find(event.type);
    if (!listeners || listeners->isEmpty()) return;
    event.target = this;
    // Holds the dispatcher until the call returns: a listener may let go of its last other holder
    // while the list is still being walked.
    const Ref<EventDispatcher> self = refOf(this);
    listeners->call(event);
}

void EventDispatcher::removeEventListeners() {
    // Empties the lists but leaves them in the map, since a dispatch may be walking one.
    for (auto& [type, listeners] : _listeners) listeners.clear();
}

}  // namespace brinvale
