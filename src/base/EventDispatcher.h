#pragma once

#include <string>
#include <string_view>

#include "base/ListenerList.h"
#include "base/OrderedMap.h"

namespace brinvale {

class EventDispatcher;

/// What a dispatcher tells. Event classes derive from it and add what their listeners need to know; their type texts
/// read "PlayerModelEvent.LEVEL_CHANGED".
struct Event {
    explicit Event(std::string_view type) : type(type) {}
    virtual ~Event() = default;

    std::string type;
    EventDispatcher* target = nullptr;  ///< who dispatched it
};

/// Calls the listeners of an event's type, in order of registration. A listener added or removed during a dispatch
/// counts from the next one; the error of one listener goes to the uncaught-error handler, and the others still hear.
class EventDispatcher : public Object {
public:
    using Listener = Callback<const Event&>;

    virtual void addEventListener(std::string_view type, const Listener& listener);
    virtual void removeEventListener(std::string_view type, const Listener& listener);
    bool hasEventListener(std::string_view type) const;

    void dispatchEvent(Event& event);
    void dispatchEvent(Event&& event) { dispatchEvent(event); }

    /// Dispatches an event that has nothing to tell but its type.
    void dispatch(std::string_view type) { dispatchEvent(Event(type)); }

    /// Takes away every listener.
    void removeEventListeners();

private:
    using Listeners =
        ListenerList<ListenerPolicy{
                         .onePerListener = true, .callsAdded = false, .callsRemoved = true, .keepsErrors = true},
                     const Event&>;
    OrderedMap<std::string, Listeners> _listeners;
};

}  // namespace brinvale
