/*
 * Reads JSON text into a tree of Json values, looks things up in it and writes it out again. The
 * parser calls JsonBuilder for each piece it meets, and the builder keeps a stack of the lists and
 * objects still open, so no second tree is made in between. Lookups give references and answer
 * with the shared NONE or an empty list when something is missing, so they can be chained without
 * checks. Writing goes down the tree recursively and passes texts and names through jsonText.
 */
#include "platform/Json.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "base/Error.h"
#include "base/Numbers.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

/// Builds the tree while the text is read.
class JsonBuilder {
public:
    using number_integer_t = nlohmann::json::number_integer_t;
    using number_unsigned_t = nlohmann::json::number_unsigned_t;
    using number_float_t = nlohmann::json::number_float_t;
    using string_t = nlohmann::json::string_t;
    using binary_t = nlohmann::json::binary_t;

    explicit JsonBuilder(std::string_view name) : _name(name) {}

    bool null() { return add(nullptr); }
    bool boolean(bool value) { return add(value); }
    // Numbers are kept as double, so whole numbers beyond 2^53 may be rounded.
    bool number_integer(number_integer_t value) { return add(static_cast<double>(value)); }
    bool number_unsigned(number_unsigned_t value) { return add(static_cast<double>(value)); }
    bool number_float(number_float_t value, const string_t&) { return add(value); }
    bool string(string_t& value) { return add(std::move(value)); }
    bool binary(binary_t&) { return false; }
    bool start_object(std::size_t) { return open(Json::Members()); }
    bool key(string_t& value) {
        // Waits here until its value is complete, which for a list or an object is when that one
        // closes.
        _open.back().key = std::move(value);
        return true;
    }
    bool end_object() { return close(); }
    bool start_array(std::size_t) { return open(Json::List()); }
    bool end_array() { return close(); }
    // Throws instead of returning false, so parseJson needn't look at the parser's result.
    bool parse_error(std::size_t position, const std::string&, const nlohmann::json::exception&) {
        throw Error(_name + " is not JSON: it can't be read at byte " + std::to_string(position));
    }

    Json result;

private:
    struct Level {
        Json value;
        std::string key;
    };

    // Puts a finished value where it belongs: into the innermost open list or object, or into
    // result when none is open.
    bool add(Json value) {
        if (_open.empty())
            result = std::move(value);
        else if (_open.back().value.isList())
            _open.back().value.push(std::move(value));
        else
            _open.back().value.append(std::move(_open.back().key), std::move(value));
        return true;
    }
    bool open(Json value) {
        // Checked before the level is added, so at most JSON_DEPTH levels are open, which also
        // bounds the recursion when a parsed tree is written.
        if (_open.size() >= limits::JSON_DEPTH) throw Error(_name + " is nested too deeply");
        _open.push_back({std::move(value), ""});
        return true;
    }
    // The level is taken off before its value is added, so that it lands in its parent. In
    // {"a":[1]} the list closes with 1 in it and is appended to the object under "a"; then the
    // object closes and becomes the result.
    bool close() {
        Json value = std::move(_open.back().value);
        _open.pop_back();
        return add(std::move(value));
    }

    std::string _name;
    std::vector<Level> _open;
};

// Stands for "not there". Its address tells it from a null that is really in the text, so has("a")
// is true for {"a":null}.
const Json NONE;

/// Bytes of the UTF-8 character at the beginning; 0 when there is none.
std::size_t characterLength(std::string_view text) {
    // Past the end this gives 0, which is no following byte, so a character that is cut off counts
    // as broken.
    const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
    const int lead = byte(0);
    if (lead < 0x80) return 1;
    const std::size_t length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    // Keeps the lead byte's share of the code, 5, 4 or 3 bits for 2, 3 or 4 bytes. C3 A9 gives 3
    // from the lead, then 3 * 64 + 0x29 = 0xE9.
    std::uint32_t code = static_cast<std::uint32_t>(lead) & (0x7Fu >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return 0;
        code = code << 6 | (static_cast<std::uint32_t>(byte(i)) & 0x3F);
    }
    // The smallest code that needs so many bytes, by length. C0 80 would give 0, which is below
    // 0x80 and so is refused as a longer spelling of a shorter character.
    constexpr std::uint32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isHalf = code >= 0xD800 && code < 0xE000;  // of a pair in another encoding
    return lead < 0xC0 || code < SMALLEST[length] || code > 0x10FFFF || isHalf ? 0 : length;
}

}  // namespace

Json parseJson(std::string_view text, std::string_view name) {
    if (text.size() > limits::JSON_BYTES) throw Error(std::string(name) + " is too large");
    JsonBuilder builder{name};
    nlohmann::json::sax_parse(text.begin(), text.end(), &builder);
    return std::move(builder.result);
}

// NaN, 0, false, null and the empty text are false; a list or an object is true even when empty.
Json::operator bool() const {
    if (const auto* value = std::get_if<bool>(&_value)) return *value;
    if (const auto* value = std::get_if<double>(&_value)) return *value != 0 && !std::isnan(*value);
    if (const auto* value = std::get_if<std::string>(&_value)) return !value->empty();
    return !isNull();
}

// true counts as 1 and false as 0. A text isn't converted: "5" gives the other value.
double Json::asNumber(double otherwise) const {
    if (const auto* value = std::get_if<double>(&_value)) return *value;
    if (const auto* value = std::get_if<bool>(&_value)) return *value;
    return otherwise;
}

std::int32_t Json::asInt(std::int32_t otherwise) const { return toInt32(asNumber(otherwise)); }

std::string Json::asText() const {
    if (const auto* value = std::get_if<std::string>(&_value)) return *value;
    if (const auto* value = std::get_if<double>(&_value)) return toText(*value);
    if (const auto* value = std::get_if<bool>(&_value)) return *value ? "true" : "false";
    return "";
}

const Json::List& Json::items() const {
    // Lives as long as the program, so a reference to it can be returned for a value of another
    // kind.
    static const List none;
    const auto* value = std::get_if<List>(&_value);
    return value ? *value : none;
}

const Json::Members& Json::members() const {
    static const Members none;
    const auto* value = std::get_if<Members>(&_value);
    return value ? *value : none;
}

const Json& Json::operator[](std::string_view name) const {
    const Members& all = members();
    // Searched from the end, so of several members with one name the last counts: {"a":1,"a":2}
    // gives 2.
    const auto found = std::find_if(all.rbegin(), all.rend(), [&](const auto& member) { return member.first == name; });
    return found == all.rend() ? NONE : found->second;
}

// A negative index or one past the end gives NONE, as does a value that is no list.
const Json& Json::operator[](int index) const {
    return index >= 0 && std::cmp_less(index, items().size()) ? items()[static_cast<std::size_t>(index)] : NONE;
}

bool Json::has(std::string_view name) const { return &(*this)[name] != &NONE; }

// A value that isn't an object loses its content and becomes one. A known name keeps its place in
// the order.
Json& Json::set(std::string_view name, Json value) {
    if (!isObject()) _value = Members();
    if (has(name))
        const_cast<Json&>((*this)[name]) = std::move(value);
    else
        append(std::string(name), std::move(value));
    return *this;
}

// Needs an object already, or std::get throws. It doesn't look for the name, so a repeated one is
// kept twice and written twice.
void Json::append(std::string name, Json value) {
    std::get<Members>(_value).emplace_back(std::move(name), std::move(value));
}

void Json::push(Json value) {
    if (!isList()) _value = List();
    std::get<List>(_value).push_back(std::move(value));
}

std::string Json::write() const {
    std::string out;
    write(out);
    return out;
}

void Json::write(std::string& out) const {
    if (isText()) {
        out += jsonText(std::get<std::string>(_value));
    } else if (isList()) {
        char before = '[';
        for (const Json& item : items()) {
            // The first item gets the bracket and later ones a comma. An empty list never comes
            // here, so both brackets are added below.
            out += std::exchange(before, ',');
            item.write(out);
        }
        out += items().empty() ? "[]" : "]";
    } else if (isObject()) {
        char before = '{';
        for (const auto& [name, value] : members()) {
            out += std::exchange(before, ',');
            out += jsonText(name) + ':';
            value.write(out);
        }
        // JSON has no NaN or infinity, so such numbers are written as null.
        out += members().empty() ? "{}" : "}";
    } else if (isNull() || (isNumber() && !std::isfinite(std::get<double>(_value)))) {
        out += "null";
    } else {
        out += asText();
    }
}

Json tryParseJson(std::string_view text) {
    try {
        return parseJson(text, "a text");
    } catch (const Error&) {
        // A text that can't be read gives the same as the text "null".
        return {};
    }
}

std::string jsonText(std::string_view text) {
    std::string out = "\"";
    while (!text.empty()) {
        const std::size_t length = characterLength(text);
        const std::string_view character = text.substr(0, std::max<std::size_t>(length, 1));
        text.remove_prefix(character.size());
        const char c = character[0];
        if (length == 0)
            out += "\\ufffd";  // a broken character would make the whole text unreadable
        else if (c == '"' || c == '\\')
            (out += '\\') += c;
        else if (c == '\n')
            out += "\\n";
        else if (c == '\r')
            out += "\\r";
        else if (c == '\t')
            out += "\\t";
        else if (c >= 0 && c < ' ')
            (out += "\\u00") += {"0123456789abcdef"[c >> 4], "0123456789abcdef"[c & 15]};
        else
            out += character;
    }
    return out + '"';
}

}  // namespace brinvale
