#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "base/EventDispatcher.h"
#include "base/Signal.h"

namespace brinvale {

class IHaveInteraction;

/// The base of the controllers of windows and screens. What one listens to through it ends with its stop().
class BaseController : public Object {
public:
    virtual void stop();

protected:
    template <class... Args>
    void mapSignal(UISignal<Args...>& signal, const std::type_identity_t<Callback<Args...>>& listener) {
        signal.add(listener);
        _signals.push_back({signal.handle(), listener, [&signal, listener] { signal.remove(listener); }});
    }
    template <class... Args>
    void unmapSignal(UISignal<Args...>& signal, const std::type_identity_t<Callback<Args...>>& listener) {
        signal.remove(listener);
        forget(signal, [&](const std::any& mapped) { return std::any_cast<Callback<Args...>>(mapped) == listener; });
    }
    /// Nothing for no button.
    void mapButton(const Ref<IHaveInteraction>& button, const Callback<>& listener);

    /// One listener for each event type of a dispatcher; a second is refused.
    void mapListener(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);
    void unmapListener(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);

private:
    struct MappedSignal {
        std::weak_ptr<AnySignal> signal;
        std::any listener;
        std::function<void()> leave;
    };
    struct MappedEvent {
        Weak<EventDispatcher> dispatcher;
        std::string type;
        EventDispatcher::Listener listener;

        bool is(const EventDispatcher& other, std::string_view otherType) const;
    };

    void forget(const AnySignal& signal, const std::function<bool(const std::any&)>& isListener);

    std::vector<MappedSignal> _signals;
    std::vector<MappedEvent> _events;
};

}  // namespace brinvale
