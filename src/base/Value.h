#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class ClassTable;

/// A value whose kind is known only at run time: a property that a description sets, an item of a list, a parameter of
/// a log entry. Texts and numbers are equal by value, objects and lists by identity.
class Value {
public:
    using List = std::vector<Value>;

    Value() = default;
    Value(std::nullptr_t) {}
    template <class B>
    requires std::same_as<B, bool> Value(B value) : _value(value) {}
    template <class N>
    requires(std::integral<N> && !std::same_as<N, bool>) Value(N value) {
        if (std::in_range<std::int32_t>(value))
            _value = static_cast<std::int32_t>(value);
        else
            _value = static_cast<double>(value);
    }
    Value(double value) : _value(value) {}
    Value(const char* value) : _value(std::string(value)) {}
    Value(std::string_view value) : _value(std::string(value)) {}
    Value(std::string value) : _value(std::move(value)) {}
    template <class T>
    requires std::is_polymorphic_v<T> Value(const Ref<T>& value) {
        if (const auto object = std::dynamic_pointer_cast<Object>(value)) _value = object;
    }
    Value(List value) : _value(std::make_shared<List>(std::move(value))) {}
    Value(const ClassTable& value) : _value(&value) {}

    bool isNone() const { return std::holds_alternative<std::monostate>(_value); }
    bool isText() const { return std::holds_alternative<std::string>(_value); }
    bool isNumber() const {
        return std::holds_alternative<std::int32_t>(_value) || std::holds_alternative<double>(_value);
    }
    bool isObject() const { return std::holds_alternative<Ref<Object>>(_value); }
    bool isList() const { return std::holds_alternative<std::shared_ptr<List>>(_value); }

    /// Conversions never fail: what has no meaning as the asked kind is false, 0, empty or none.
    bool asBool() const;
    std::int32_t asInt() const;
    double asNumber() const;
    std::string asText() const;
    template <class T>
    Ref<T> asObject() const {
        const auto* object = std::get_if<Ref<Object>>(&_value);
        return object ? std::dynamic_pointer_cast<T>(*object) : nullptr;
    }
    const List& asList() const;

    bool operator==(const Value& other) const;

private:
    std::variant<std::monostate, bool, std::int32_t, double, std::string, Ref<Object>, std::shared_ptr<List>,
                 const ClassTable*>
        _value;
};

/// Lets a plain value travel as an object.
template <class T>
class Boxed : public Object {
public:
    explicit Boxed(T value) : value(std::move(value)) {}
    T value;
};

template <class T>
Value boxed(T value) {
    return make<Boxed<T>>(std::move(value));
}

/// What was boxed, or nullptr.
template <class T>
const T* unboxed(const Value& value) {
    const auto box = value.asObject<Boxed<T>>();
    return box ? &box->value : nullptr;  // the Value still holds the box
}

}  // namespace brinvale
