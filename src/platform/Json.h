#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace brinvale {

/// A JSON value. Members keep their order. What is absent or of another kind reads as none, false, 0 or "".
class Json {
public:
    using List = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    Json() = default;
    Json(std::nullptr_t) {}
    template <class N>
    requires std::integral<N> Json(N value) {
        if constexpr (std::same_as<N, bool>)
            _value = value;
        else
            _value = static_cast<double>(value);
    }
    Json(double value) : _value(value) {}
    Json(const char* value) : _value(std::string(value)) {}
    Json(std::string_view value) : _value(std::string(value)) {}
    Json(std::string value) : _value(std::move(value)) {}
    Json(List value) : _value(std::move(value)) {}
    Json(Members value) : _value(std::move(value)) {}

    bool isNull() const { return std::holds_alternative<std::monostate>(_value); }
    bool isNumber() const { return std::holds_alternative<double>(_value); }
    bool isText() const { return std::holds_alternative<std::string>(_value); }
    bool isList() const { return std::holds_alternative<List>(_value); }
    bool isObject() const { return std::holds_alternative<Members>(_value); }

    /// True, a number other than 0, a text that isn't empty, a list or an object.
    explicit operator bool() const;
    double asNumber(double otherwise = 0) const;
    std::int32_t asInt(std::int32_t otherwise = 0) const;
    /// Numbers and truths as their text.
    std::string asText() const;

    const List& items() const;
    const Members& members() const;

    /// The last member of that name, or a null.
    const Json& operator[](std::string_view name) const;
    const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    const Json& operator[](int index) const;
    bool has(std::string_view name) const;

    /// Sets a member and becomes an object if it wasn't one.
    Json& set(std::string_view name, Json value);
    /// Adds an item and becomes a list if it wasn't one.
    void push(Json value);
    /// Adds a member to an object without looking for one of that name.
    void append(std::string name, Json value);

    /// Compact; not-a-number and infinity are written as null.
    std::string write() const;

private:
    void write(std::string& out) const;

    std::variant<std::monostate, bool, double, std::string, List, Members> _value;
};

/// Throws an error that names the text when it isn't JSON, or larger or deeper than the limits.
Json parseJson(std::string_view text, std::string_view name);

/// The same where it doesn't matter what is wrong: a null then.
Json tryParseJson(std::string_view text);

/// The text in quotes, for whoever writes JSON by hand.
std::string jsonText(std::string_view text);

}  // namespace brinvale
