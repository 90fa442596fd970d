/*
 * Converts and compares values by trying the variant's alternatives in turn. Numeric truth, text
 * and equality go through asNumber(), so the two number kinds behave alike.
 */
#include "base/Value.h"

#include "base/ClassTable.h"
#include "base/Numbers.h"

namespace brinvale {

bool Value::asBool() const {
    if (const auto* flag = std::get_if<bool>(&_value)) return *flag;
    // Not-a-number differs from itself, so the second test makes it false.
    if (isNumber()) return asNumber() != 0 && asNumber() == asNumber();
    // Only emptiness counts: the texts "false" and "0" are true.
    if (const auto* text = std::get_if<std::string>(&_value)) return !text->empty();
    return !isNone();
}

std::int32_t Value::asInt() const {
    if (const auto* number = std::get_if<std::int32_t>(&_value)) return *number;
    return toInt32(asNumber());
}

double Value::asNumber() const {
    if (const auto* number = std::get_if<double>(&_value)) return *number;
    if (const auto* number = std::get_if<std::int32_t>(&_value)) return *number;
    if (const auto* flag = std::get_if<bool>(&_value)) return *flag ? 1 : 0;
    if (const auto* text = std::get_if<std::string>(&_value)) return parseReal(*text);
    return 0;
}

std::string Value::asText() const {
    if (const auto* text = std::get_if<std::string>(&_value)) return *text;
    if (const auto* flag = std::get_if<bool>(&_value)) return *flag ? "true" : "false";
    if (isNumber()) return toText(asNumber());
    if (const auto* object = std::get_if<Ref<Object>>(&_value)) return "[" + (*object)->type().name() + "]";
    if (const auto* table = std::get_if<const ClassTable*>(&_value)) return (*table)->name();
    if (isList()) {
        std::string text;
        // Nested lists flatten: true and a list of two false give "true,false,false".
        for (const Value& item : asList()) text += (text.empty() ? "" : ",") + item.asText();
        return text;
    }
    return "null";
}

const Value::List& Value::asList() const {
    // One empty list serves every value that isn't a list, so the returned reference stays valid.
    static const List none;
    const auto* list = std::get_if<std::shared_ptr<List>>(&_value);
    return list ? **list : none;
}

bool Value::operator==(const Value& other) const {
    // Integer 1 equals real 1.0 here; the variant's own comparison would tell them apart by kind,
    // as it does true and 1.
    if (isNumber() && other.isNumber()) return asNumber() == other.asNumber();
    return _value == other._value;
}

}  // namespace brinvale
