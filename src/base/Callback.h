#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "base/Error.h"
#include "base/Object.h"

namespace brinvale {

namespace callback {

template <auto Member>
inline constexpr char memberTag = 0;  // one address per method

template <class T>
struct MethodOf;
template <class R, class C, class... A>
struct MethodOf<R (C::*)(A...)> {
    using Parameters = std::tuple<A...>;
};
template <class R, class C, class... A>
struct MethodOf<R (C::*)(A...) const> {
    using Parameters = std::tuple<A...>;
};

std::uint64_t nameTag(std::string_view name);
const Object* nextUnowned();

/// Hands an argument on; an event handler may name the event class that it knows to expect.
template <class To, class From>
To pass(From&& value) {
    using Plain = std::remove_cvref_t<To>;
    if constexpr (std::is_convertible_v<From&&, To>) {
        return std::forward<From>(value);
    } else {
        static_assert(std::is_base_of_v<std::remove_cvref_t<From>, Plain>, "the callback takes another type");
        return dynamic_cast<To>(value);
    }
}

/// Calls the method with as many of the arguments as it takes.
template <auto Member, class T, class... Args, std::size_t... I>
void execute(T* object, [[maybe_unused]] std::tuple<Args...> args, std::index_sequence<I...>) {
    using Taken = typename MethodOf<decltype(Member)>::Parameters;
    (object->*Member)(pass<std::tuple_element_t<I, Taken>>(std::get<I>(std::move(args)))...);
}

template <auto Member, class T>
struct Method;
template <class F>
struct Named;

}  // namespace callback

/// A call that knows whose it is. Two callbacks are equal when they call the same method of the same object (or carry
/// the same name); that is how listeners and triggers are found again. Once its owner has gone or is disposed, it does
/// nothing.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(std::weak_ptr<const Object> owner, const Object* identity, std::uint64_t tag,
             std::function<void(Args...)> call)
        : _owner(std::move(owner)), _identity(identity), _tag(tag), _call(std::move(call)) {}

    bool operator==(const Callback& other) const {
        // An object may come to live where a gone one was; their owners still differ.
        return _identity == other._identity && _tag == other._tag && !_owner.owner_before(other._owner) &&
               !other._owner.owner_before(_owner);
    }
    explicit operator bool() const { return static_cast<bool>(_call); }

    /// Whether a call would still reach somebody.
    bool isAlive() const { return _call && (!hasOwner() || (!_owner.expired() && !_identity->isDisposed())); }

    void operator()(Args... args) const {
        // No object is freed within a turn, so the owner outlives its own call.
        if (isAlive()) _call(std::forward<Args>(args)...);
    }

    /// The object whose call this is; none for a call without an owner.
    const Object* owner() const { return hasOwner() ? _identity : nullptr; }

private:
    static constexpr std::uint64_t UNOWNED = 0;
    bool hasOwner() const { return _tag != UNOWNED; }

    std::weak_ptr<const Object> _owner;
    const Object* _identity = nullptr;
    std::uint64_t _tag = UNOWNED;
    std::function<void(Args...)> _call;
};

namespace callback {

inline std::weak_ptr<const Object> ownerOf(const Object* object) {
    std::weak_ptr<const Object> owner = object->weak_from_this();
    const std::weak_ptr<const Object> none;
    if (!owner.owner_before(none) && !none.owner_before(owner))
        throw Error("A callback was made inside a constructor, or for an object not made with make(): use init()");
    return owner;
}

template <auto Member, class T>
struct Method {
    T* self;

    template <class... Args>
    operator Callback<Args...>() const {
        using Taken = typename MethodOf<decltype(Member)>::Parameters;
        static_assert(std::tuple_size_v<Taken> <= sizeof...(Args), "the method takes more than the notifier gives");
        const auto call = [object = self](Args... args) {
            execute<Member>(object, std::tuple<Args&&...>(std::forward<Args>(args)...),
                            std::make_index_sequence<std::tuple_size_v<Taken>>());
        };
        return Callback<Args...>(ownerOf(self), self, reinterpret_cast<std::uint64_t>(&memberTag<Member>), call);
    }
};

template <class F>
struct Named {
    const Object* self;
    std::uint64_t tag;
    F call;

    template <class... Args>
    operator Callback<Args...>() const {
        std::weak_ptr<const Object> owner;
        if (tag) owner = ownerOf(self);
        if constexpr (std::is_invocable_v<const F&, Args...>)
            return Callback<Args...>(owner, self, tag, call);
        else
            return Callback<Args...>(owner, self, tag, [call = call](Args...) { call(); });
    }
};

}  // namespace callback

/// The callback of a method: `signal.add(on<&Window::close>(this))`. The method may take fewer arguments than it is
/// given.
template <auto Member, class T>
callback::Method<Member, T> on(T* self) {
    return {self};
}

/// The callback of a lambda, known by its owner and a name: `on(this, "retry", [this] { … })`.
template <class F>
callback::Named<F> on(const Object* owner, std::string_view name, F call) {
    return {owner, callback::nameTag(name), std::move(call)};
}

/// A callback that nobody owns, for process-wide code and tests; equal only to its copies.
template <class F>
callback::Named<F> unowned(F call) {
    return {callback::nextUnowned(), 0, std::move(call)};
}

}  // namespace brinvale
