#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "base/Callback.h"

namespace brinvale {

/// A number of an object that a tween moves. Two are the same property when they have the same object and the same
/// setter (or name); that is how a tween that replaces another finds it.
struct TweenProperty {
    std::weak_ptr<const Object> owner;
    const Object* object;
    std::uint64_t tag;
    std::function<double()> get;
    std::function<void(double)> set;

    bool operator==(const TweenProperty& other) const { return object == other.object && tag == other.tag; }
    /// A disposed object isn't moved any more.
    bool isAlive() const { return !owner.expired() && !object->isDisposed(); }
};

/// `tweened<&ShipModel::alpha, &ShipModel::setAlpha>(ship)`
template <auto Getter, auto Setter, class T>
TweenProperty tweened(T* object) {
    return {callback::ownerOf(object), object, reinterpret_cast<std::uint64_t>(&callback::memberTag<Setter>),
            [object] { return static_cast<double>((object->*Getter)()); },
            [object](double value) { (object->*Setter)(value); }};
}

/// A number that has no getter and setter of its own: `tweened(this, "hop", _hop)`. It must be a part of the object.
inline TweenProperty tweened(const Object* owner, std::string_view name, double& number) {
    return {callback::ownerOf(owner), owner, callback::nameTag(name), [&number] { return number; },
            [&number](double value) { number = value; }};
}

/// A property that the object's class table offers by this name; an Error when it offers none that can be read and set.
TweenProperty tweened(Object* object, std::string_view name);

}  // namespace brinvale
