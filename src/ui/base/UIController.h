#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "base/EventDispatcher.h"
#include "ui/base/Behaviours.h"
#include "ui/base/ComponentsMapper.h"
#include "ui/base/IView.h"

namespace brinvale {

/// Drives one view, such as a row of a list. It is created with its view, then started and stopped any number of times
/// as the row comes and goes. What it listens to ends by itself: listeners that were mapped while it was started end
/// with the stop, those from before with the view.
///
/// Its owner calls setView, setCreated, create; then setStarted(true), start; stop, setStarted(false); and at the end
/// destroy, setDisposed.
class UIController : public Object {
public:
    // For subclasses; nothing here.
    virtual void create() {}
    virtual void start() {}
    virtual void stop() {}
    virtual void destroy() {}

    /// Fills the fields that were listed with bind().
    virtual void setView(const Ref<IView>& view);
    virtual void setData(const Value& data);
    void setCreated();
    void setStarted(bool started);
    void setDisposed();

    const Ref<IView>& view() const { return _view; }
    const Value& data() const { return _data; }
    bool isCreated() const { return _isCreated; }
    bool isStarted() const { return _isStarted; }
    /// Where the view's root is; nothing without a view.
    std::optional<UIRectangle> viewBounds() const;

    /// A controller that goes through the same life with the same view and data.
    Ref<UIController> addTrait(const Ref<UIController>& trait);
    /// Ends the trait's life here; none when it isn't one.
    Ref<UIController> removeTrait(const Ref<UIController>& trait);

    template <class... Args>
    void mapSignal(UISignal<Args...>& signal, const std::type_identity_t<Callback<Args...>>& listener) {
        if (Mappings* phase = currentPhase()) phase->add(signal, listener);
    }
    template <class... Args>
    void unmapSignal(UISignal<Args...>& signal, const std::type_identity_t<Callback<Args...>>& listener) {
        if (Mappings* phase = currentPhase()) phase->remove(signal, listener);
    }
    /// Nothing for no button.
    void mapButton(const Ref<IHaveInteraction>& button, const Callback<>& listener) {
        if (button) mapSignal(button->onTriggered(), listener);
    }
    /// One listener for each event type of a dispatcher.
    void mapListener(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener) {
        if (Mappings* phase = currentPhase()) phase->add(dispatcher, type, listener);
    }
    void unmapListener(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener) {
        if (Mappings* phase = currentPhase()) phase->remove(dispatcher, type, listener);
    }

protected:
    /// List the fields for the view's components, best in the constructor.
    template <class T>
    void bind(std::string id, Component<T>& field) {
        _components.bind(std::move(id), field);
    }
    template <class T>
    void bindOptional(std::string id, Component<T>& field) {
        _components.bindOptional(std::move(id), field);
    }

    void onDispose() override;

private:
    struct Mapping {
        virtual ~Mapping() = default;
        virtual void end() = 0;
    };

    template <class... Args>
    struct SignalMapping : Mapping {
        SignalMapping(UISignal<Args...>& signal, const Callback<Args...>& listener)
            : alive(signal.handle()), signal(&signal), listener(listener) {}
        bool is(const UISignal<Args...>& other, const Callback<Args...>& call) const {
            return !alive.expired() && signal == &other && listener == call;
        }
        void end() override {
            if (!alive.expired()) signal->remove(listener);
        }
        std::weak_ptr<AnySignal> alive;
        UISignal<Args...>* signal;
        Callback<Args...> listener;
    };

    struct EventMapping : Mapping {
        EventMapping(EventDispatcher& dispatcher, std::string_view type, EventDispatcher::Listener listener)
            : dispatcher(weakOf(&dispatcher)), type(type), listener(std::move(listener)) {}
        void end() override {
            if (const auto held = dispatcher.lock()) held->removeEventListener(type, listener);
        }
        Weak<EventDispatcher> dispatcher;
        std::string type;
        EventDispatcher::Listener listener;
    };

    /// What was mapped in one phase.
    class Mappings {
    public:
        template <class... Args>
        void add(UISignal<Args...>& signal, const Callback<Args...>& listener) {
            if (find(signal, listener) != _list.end()) return;
            _list.push_back(std::make_unique<SignalMapping<Args...>>(signal, listener));
            signal.add(listener);
        }
        template <class... Args>
        void remove(UISignal<Args...>& signal, const Callback<Args...>& listener) {
            signal.remove(listener);
            if (const auto found = find(signal, listener); found != _list.end()) _list.erase(found);
        }
        void add(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);
        void remove(EventDispatcher& dispatcher, std::string_view type, const EventDispatcher::Listener& listener);
        void end();

    private:
        using List = std::vector<std::unique_ptr<Mapping>>;

        template <class... Args>
        List::iterator find(const UISignal<Args...>& signal, const Callback<Args...>& listener) {
            return std::ranges::find_if(_list, [&](const auto& mapping) {
                const auto* other = dynamic_cast<const SignalMapping<Args...>*>(mapping.get());
                return other && other->is(signal, listener);
            });
        }
        List::iterator find(const EventDispatcher& dispatcher, std::string_view type);

        List _list;
    };

    Mappings* currentPhase() { return _isStarted ? &_whileStarted : _isCreated ? &_whileCreated : nullptr; }

    Ref<IView> _view;
    Value _data;
    bool _isCreated = false;
    bool _isStarted = false;
    std::vector<Ref<UIController>> _traits;
    ComponentsMapper _components;
    Mappings _whileCreated, _whileStarted;
};

}  // namespace brinvale
