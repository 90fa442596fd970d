/*
 * Records which listener was added to which dispatcher, so an owner can take them all back with
 * one clear(). Dispatchers are held weakly, so a mapping doesn't keep one alive.
 */
#include "client/dispatcher/EventMap.h"

#include <algorithm>

namespace brinvale {

void EventMap::map(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener) {
    // Mapping the same three values again changes nothing, so one unmap() is enough.
    if (find(dispatcher, type, listener) != _mappings.end()) return;
    _mappings.push_back({weakOf(&dispatcher), std::string(type), listener});
    dispatcher.addEventListener(type, listener);
}

void EventMap::unmap(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener) {
    const auto mapping = find(dispatcher, type, listener);
    if (mapping == _mappings.end()) return;
    _mappings.erase(mapping);
    dispatcher.removeEventListener(type, listener);
}

void EventMap::clear() {
    while (!_mappings.empty()) {
        // The entry leaves the list before its listener is removed, newest first; a dispatcher
        // that is gone is skipped.
        const Mapping mapping = std::move(_mappings.back());
        _mappings.pop_back();
        if (const auto dispatcher = mapping.dispatcher.lock())
            dispatcher->removeEventListener(mapping.type, mapping.listener);
    }
}

std::vector<EventMap::Mapping>::iterator EventMap::find(EventDispatcher& dispatcher, std::string_view type,
                                                        const EventDispatcher::Listener& listener) {
    return std::ranges::find_if(_mappings, [&](const Mapping& mapping) {
        // A dead dispatcher locks to null, so its old entry can't match a new one at the same
        // address.
        return mapping.type == type && mapping.listener == listener && mapping.dispatcher.lock().get() == &dispatcher;
    });
}

}  // namespace brinvale
