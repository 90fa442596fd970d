#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "base/Callback.h"
#include "base/Error.h"
#include "base/Turn.h"
#include "base/Uncaught.h"

namespace brinvale {

/// A result that comes later: a value or an error, once. Whoever waits for it hears in a later turn, in the order in
/// which they asked, never inside the call that settled it.
template <class T>
class Promise {
public:
    /// Hears the value.
    Promise& then(Callback<const T&> callback) {
        return wait([callback](const State& state) {
            if (state.value) callback(*state.value);
        });
    }
    /// Hears the error.
    Promise& failed(Callback<const Error&> callback) {
        return wait([callback](const State& state) {
            if (state.error) callback(*state.error);
        });
    }
    /// Hears the end, whatever the outcome.
    Promise& always(Callback<> callback) {
        return wait([callback](const State&) { callback(); });
    }

    bool isSettled() const { return _state && _state->isSettled(); }

    /// Fails the promise at once. The work behind it goes on, unheard.
    void cancel() {
        if (_state) _state->settle(std::nullopt, std::make_shared<Error>("Cancelled"));
    }

private:
    template <class U>
    friend class Deferred;

    struct State : std::enable_shared_from_this<State> {
        std::optional<T> value;
        std::shared_ptr<const Error> error;
        std::vector<std::function<void(const State&)>> waiting;

        bool isSettled() const { return value || error; }
        void settle(std::optional<T> result, std::shared_ptr<const Error> failure) {
            if (isSettled()) return;
            value = std::move(result);
            error = std::move(failure);
            if (!waiting.empty()) tellLater();
        }
        void tellLater() {
            Turn::later([self = this->shared_from_this()] {
                auto listeners = std::move(self->waiting);
                self->waiting.clear();
                for (auto& listener : listeners) guarded([&] { listener(*self); });
            });
        }
    };

    explicit Promise(std::shared_ptr<State> state) : _state(std::move(state)) {}

    Promise& wait(std::function<void(const State&)> listener) {
        _state->waiting.push_back(std::move(listener));
        if (_state->isSettled() && _state->waiting.size() == 1) _state->tellLater();
        return *this;
    }

    std::shared_ptr<State> _state;
};

/// The side that settles a promise. Only the first outcome counts.
template <class T>
class Deferred {
public:
    Promise<T> promise() const { return Promise<T>(_state); }
    bool isSettled() const { return _state->isSettled(); }

    void resolve(T value) { _state->settle(std::move(value), nullptr); }

    /// Keeps the error's own class for whoever asks.
    template <class E>
    requires std::derived_from<E, Error>
    void reject(E error) { _state->settle(std::nullopt, std::make_shared<E>(std::move(error))); }

private:
    std::shared_ptr<typename Promise<T>::State> _state = std::make_shared<typename Promise<T>::State>();
};

}  // namespace brinvale
