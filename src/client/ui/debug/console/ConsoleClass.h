#pragma once

#include <optional>
#include <set>
#include <tuple>

#include "base/ClassTable.h"

namespace brinvale {

/// What the testers' console may do with the objects of one class: a class table, and the methods that can be called.
/// Nothing else of them can be reached.
struct ConsoleClass {
    struct Method {
        std::vector<std::string> parameters;  ///< their types
        std::string result;
        bool onlyLooks = false;  ///< it changes nothing, so it may be called while a line is still being written
        std::function<Value(Object*, const Value::List&)> call;

        /// "testMaterialSet(String, Int):Void"
        std::string signature(const std::string& name) const { return name + "(" + parameterList() + "):" + result; }
        std::string parameterList() const;
    };

    template <class T>
    class Builder;

    /// Every class that the console knows.
    static const std::vector<ConsoleClass>& all();
    /// nullptr for a value that is no object of one of them.
    static const ConsoleClass* of(const Value& value);

    ClassTable table;
    std::function<bool(const Object&)> holds;
    std::set<std::string, std::less<>> variables{};  ///< those of the table's properties that are plain fields
    OrderedMap<std::string, Method> methods{};
    /// The full name of a class that a line may name. What its table makes carries the static members.
    std::string path{};
    std::optional<Method> constructor{};
};

template <class T>
class ConsoleClass::Builder {
public:
    explicit Builder(std::string name) : _table(ClassTable::of<T>(std::move(name), Object::classTable())) {}

    /// A public field.
    template <auto Field>
    Builder& variable(const std::string& name, std::string type) {
        _variables.insert(name);
        return property(
            name, std::move(type), Field, +[](T& object, const Value& value) {
                object.*Field = property::FromValue<std::remove_cvref_t<decltype(object.*Field)>>::get(value);
            });
    }
    template <class Getter, class Setter>
    Builder& property(std::string name, std::string type, Getter getter, Setter setter) {
        _table.property(std::move(name), std::move(type), getter, setter);
        return *this;
    }
    template <class Getter>
    Builder& readOnly(std::string name, std::string type, Getter getter) {
        _table.readOnly(std::move(name), std::move(type), getter);
        return *this;
    }

    /// A method that does something: `.command<std::string, int>("testMaterialSet", &DebugLayer::testMaterialSet)`.
    template <class... Parameters, class Function>
    Builder& command(const std::string& name, Function function, std::string result = "Void") {
        _methods.set(name, methodOf<Parameters...>(function, std::move(result), false));
        return *this;
    }
    /// One that only answers.
    template <class... Parameters, class Function>
    Builder& query(const std::string& name, Function function, std::string result) {
        _methods.set(name, methodOf<Parameters...>(function, std::move(result), true));
        return *this;
    }

    /// Lets a line name the class. Its members are its static ones.
    Builder& statics(std::string path) {
        _path = std::move(path);
        _table.creatable();
        return *this;
    }
    /// Lets a line make one.
    template <class... Parameters, class Function>
    Builder& constructor(std::string path, Function function) {
        _path = std::move(path);
        _constructor = Method{{typeOf<Parameters>()...}, _path, true, [function](Object*, const Value::List& given) {
                                  return Value(std::apply(function, unpack<Parameters...>(given)));
                              }};
        return *this;
    }

    operator ConsoleClass() {
        const auto holds = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
        return {_table, holds, _variables, _methods, _path, _constructor};
    }

private:
    template <class P>
    static std::string typeOf() {
        return std::is_same_v<P, bool> ? "Bool"
               : std::is_integral_v<P> ? "Int"
               : std::is_scalar_v<P>   ? "Float"
                                       : "String";
    }
    template <class... Parameters>
    static std::tuple<Parameters...> unpack(const Value::List& given) {
        return [&]<std::size_t... I>(std::index_sequence<I...>) {
            return std::tuple<Parameters...>(property::FromValue<Parameters>::get(given.at(I))...);
        }
        (std::index_sequence_for<Parameters...>());
    }
    template <class... Parameters, class Function>
    static Method methodOf(Function function, std::string result, bool onlyLooks) {
        const auto call = [function](Object* object, const Value::List& given) -> Value {
            const auto arguments = std::tuple_cat(std::tie(static_cast<T&>(*object)), unpack<Parameters...>(given));
            if constexpr (std::is_void_v<decltype(std::apply(function, arguments))>)
                return std::apply(function, arguments), Value();
            else
                return property::toValue(std::apply(function, arguments));
        };
        return {{typeOf<Parameters>()...}, std::move(result), onlyLooks, call};
    }

    ClassTable::Builder<T> _table;
    std::set<std::string, std::less<>> _variables;
    OrderedMap<std::string, Method> _methods;
    std::string _path;
    std::optional<Method> _constructor;
};

}  // namespace brinvale
