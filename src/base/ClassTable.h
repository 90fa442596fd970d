#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "base/Value.h"

namespace brinvale {

namespace property {

template <class T>
Value toValue(const T& value) {
    if constexpr (std::is_enum_v<T>)
        return Value(static_cast<int>(value));
    else if constexpr (requires { typename T::value_type; } && !std::is_convertible_v<T, Value>)
        return Value(Value::List(value.begin(), value.end()));
    else
        return Value(value);
}

template <class T>
struct FromValue {
    static T get(const Value& value) {
        if constexpr (std::is_same_v<T, Value>)
            return value;
        else if constexpr (std::is_same_v<T, bool>)
            return value.asBool();
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(value.asNumber());
        else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            return static_cast<T>(value.asInt());
        else if constexpr (std::is_same_v<T, std::string>)
            return value.isNone() ? std::string() : value.asText();
        else
            return T(value.asList());
    }
};
template <class T>
struct FromValue<std::shared_ptr<T>> {
    static Ref<T> get(const Value& value) { return value.asObject<T>(); }
};
template <class T>
requires(!std::is_same_v<T, Value>) struct FromValue<std::vector<T>> {
    static std::vector<T> get(const Value& value) {
        std::vector<T> items;
        for (const Value& item : value.asList()) items.push_back(FromValue<T>::get(item));
        return items;
    }
};

}  // namespace property

/// What a class offers by name: its properties with their types, and how to make one. It stands beside the code that it
/// describes and serves view descriptions, states, tweens, component binding and the tester console alike.
class ClassTable {
public:
    struct Property {
        std::string type;
        std::function<Value(const Object&)> get;         ///< empty for one that can only be set
        std::function<void(Object&, const Value&)> set;  ///< empty for one that can only be read
    };
    using Maker = std::function<Ref<Object>(Object* context)>;

    template <class T>
    class Builder;

    /// The table of T: everything that the parent's has, and what is added to it in the same expression.
    template <class T>
    static Builder<T> of(std::string name, const ClassTable& parent) {
        return Builder<T>(ClassTable(std::move(name), &parent));
    }
    static ClassTable root(std::string name) { return ClassTable(std::move(name), nullptr); }

    const std::string& name() const { return _name; }
    const ClassTable* parent() const { return _parent; }
    bool isA(const ClassTable& other) const;

    /// All properties, the parent's first. A class may offer one again in its own way.
    const OrderedMap<std::string, Property>& properties() const { return _properties; }
    const Property* property(std::string_view name) const { return _properties.find(name); }

    /// Makes an object of the class. Classes of the UI are given their framework or factory as context. None when the
    /// class can't be made by name.
    Ref<Object> make(Object* context = nullptr) const { return _maker ? _maker(context) : nullptr; }
    bool canMake() const { return static_cast<bool>(_maker); }

private:
    ClassTable(std::string name, const ClassTable* parent);

    std::string _name;
    const ClassTable* _parent;
    OrderedMap<std::string, Property> _properties;
    Maker _maker;
};

/// Adds properties to the table of T: `.property("value", "Float", &T::value, &T::setValue)`.
template <class T>
class ClassTable::Builder {
public:
    explicit Builder(ClassTable table) : _table(std::move(table)) {}

    template <class Getter, class Setter>
    Builder& property(std::string name, std::string type, Getter getter, Setter setter) {
        _table._properties.set(name, {std::move(type), reader(getter), writer(setter)});
        return *this;
    }
    template <class Getter>
    Builder& readOnly(std::string name, std::string type, Getter getter) {
        _table._properties.set(name, {std::move(type), reader(getter), nullptr});
        return *this;
    }
    template <class Setter>
    Builder& writeOnly(std::string name, std::string type, Setter setter) {
        _table._properties.set(name, {std::move(type), nullptr, writer(setter)});
        return *this;
    }

    /// Lists a signal with the properties; listeners can't be set by name.
    Builder& signal(std::string name, std::string type) {
        _table._properties.set(name, {std::move(type), nullptr, nullptr});
        return *this;
    }

    /// Lets the class be made by name.
    Builder& creatable() {
        return creatable([](Object*) { return brinvale::make<T>(); });
    }
    Builder& creatable(Maker maker) {
        _table._maker = std::move(maker);
        return *this;
    }

    operator ClassTable() { return std::move(_table); }

private:
    template <class Getter>
    static auto reader(Getter getter) {
        return [getter](const Object& object) -> Value {
            // Getters that make their value on first use aren't const.
            return property::toValue(std::invoke(getter, const_cast<T&>(static_cast<const T&>(object))));
        };
    }
    template <class R, class C, class A>
    static auto writer(R (C::*setter)(A)) {
        return [setter](Object& object, const Value& value) {
            (static_cast<T&>(object).*setter)(property::FromValue<std::remove_cvref_t<A>>::get(value));
        };
    }
    static auto writer(void (*setter)(T&, const Value&)) {
        return [setter](Object& object, const Value& value) { setter(static_cast<T&>(object), value); };
    }

    ClassTable _table;
};

}  // namespace brinvale
