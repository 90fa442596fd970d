#pragma once

#include <string>
#include <vector>

#include "base/EventDispatcher.h"

namespace brinvale {

/// The listeners that one owner has on several dispatchers, to be taken back together.
class EventMap {
public:
    EventMap() = default;
    EventMap(const EventMap&) = delete;
    EventMap& operator=(const EventMap&) = delete;
    ~EventMap() { clear(); }

    /// Listens; the same listener for the same type of the same dispatcher counts once.
    void map(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);
    void unmap(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);
    void clear();

private:
    struct Mapping {
        Weak<EventDispatcher> dispatcher;
        std::string type;
        EventDispatcher::Listener listener;
    };
    std::vector<Mapping>::iterator find(EventDispatcher& dispatcher, std::string_view type,
                                        const EventDispatcher::Listener& listener);

    std::vector<Mapping> _mappings;
};

}  // namespace brinvale
