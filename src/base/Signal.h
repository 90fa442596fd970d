#pragma once

#include <memory>

#include "base/ListenerList.h"

namespace brinvale {

/// The part of a signal that doesn't depend on its arguments, for whoever keeps a list of signals to leave later.
class AnySignal {
public:
    AnySignal() = default;
    AnySignal(const AnySignal&) = delete;
    AnySignal& operator=(const AnySignal&) = delete;
    virtual ~AnySignal() = default;
    virtual void removeAll() = 0;

    /// Outlives the signal and tells whether it is still there.
    std::weak_ptr<AnySignal> handle() {
        if (!_self) _self = std::shared_ptr<AnySignal>(this, [](AnySignal*) {});
        return _self;
    }

private:
    std::shared_ptr<AnySignal> _self;
};

/// Tells its listeners about something, in the order in which they came. A listener may take fewer values than are
/// given.
template <class... Args>
class UISignal : public AnySignal {
public:
    using Listener = Callback<Args...>;

    virtual void add(const Listener& listener) = 0;
    virtual void addOnce(const Listener& listener) = 0;
    virtual void remove(const Listener& listener) = 0;
    virtual bool has(const Listener& listener) const = 0;
    virtual void dispatch(Args... args) = 0;
};

/// The UI framework's signal. A listener has one place. During a dispatch, one that is added is reached, and one that
/// is removed is still reached.
template <class... Args>
class UIBaseSignal final : public UISignal<Args...> {
public:
    using Listener = Callback<Args...>;

    void add(const Listener& listener) override { registerListener(listener, false); }
    void addOnce(const Listener& listener) override { registerListener(listener, true); }
    void remove(const Listener& listener) override { _listeners.remove(listener); }
    bool has(const Listener& listener) const override { return listener && _listeners.find(listener, true); }
    void removeAll() override { _listeners.clear(); }
    void dispatch(Args... args) override {
        if (!_listeners.isEmpty()) _listeners.call(args...);
    }
    bool isEmpty() const { return _listeners.isEmpty(); }

private:
    void registerListener(const Listener& listener, bool once) {
        if (!listener) return;
        auto* present = _listeners.find(listener, true);
        if (!present) return _listeners.add(listener, once);
        if (present->once != once)
            throw Error("You cannot addOnce() then add() the same listener without removing the relationship first.");
        // Removed and added again while a dispatch goes on: it stays, since it was added last.
        if (!present->spent)
            _listeners.restore(*present);
        else
            _listeners.addForLater(listener, once);  // one call a dispatch
    }

    ListenerList<ListenerPolicy{.onePerListener = true, .callsAdded = true, .callsRemoved = true, .keepsErrors = false},
                 Args...>
        _listeners;
};

using UISignal0 = UIBaseSignal<>;
template <class A>
using UISignal1 = UIBaseSignal<A>;
template <class A, class B>
using UISignal2 = UIBaseSignal<A, B>;
template <class A, class B, class C>
using UISignal3 = UIBaseSignal<A, B, C>;

/// The game's signal. The same callback may stand in it several times. Callbacks added for one dispatch come after the
/// permanent ones. During a dispatch, one that is removed is no longer reached.
template <class... Args>
class BrinvaleSignal final : public UISignal<Args...> {
public:
    using Listener = Callback<Args...>;

    void add(const Listener& listener) override { _permanent.add(listener); }
    void addOnce(const Listener& listener) override { _once.add(listener, true); }
    void remove(const Listener& listener) override {
        _permanent.remove(listener);
        _once.remove(listener);
    }
    bool has(const Listener& listener) const override { return _permanent.find(listener) || _once.find(listener); }
    void removeAll() override {
        _permanent.clear();
        _once.clear();
    }
    void dispatch(Args... args) override {
        _permanent.call(args...);
        if (!_once.isEmpty()) _once.call(args...);
    }

private:
    using List =
        ListenerList<ListenerPolicy{
                         .onePerListener = false, .callsAdded = false, .callsRemoved = false, .keepsErrors = false},
                     Args...>;
    List _permanent;
    List _once;
};

}  // namespace brinvale
