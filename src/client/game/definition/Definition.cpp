/*
 * Turns the texts of an item's child elements into numbers, points, bounds, kinds and lists, and
 * keeps the id, kind and name that definitions share. Derived kinds call the base initBy and then
 * these static readers for their own fields. Plain short numbers take a quick path through
 * fewDigits, while signs, fractions and long numbers fall back to parseReal. Compound texts are
 * cut from the front by take, piece after piece, so the order of the calls is the order of the
 * values.
 */
#include "client/game/definition/Definition.h"

#include <cxxabi.h>

#include <limits>

#include "base/Numbers.h"
#include "base/Time.h"
#include "client/game/utils/Texts.h"

namespace brinvale {

namespace {

/// What a text says when it is nothing but a few digits. Most numbers are, and need no general reader. The text ends
/// there or with a zero.
std::optional<std::int32_t> fewDigits(const char* text, const char* end = nullptr) {
    std::int32_t value = 0;
    // The tenth round can only find the end, so at most nine digits are accepted and 999999999,
    // the largest result, fits 32 bits. "-5", "1.5" and ten digits leave the loop without a
    // result; an empty text is 0.
    for (int i = 0; i < 10; ++i, ++text) {
        // The end is compared before the character is read, because a piece cut from a longer text
        // has no zero behind it. Without an end pointer, only the zero stops the loop.
        if (text == end || *text == '\0') return value;
        if (*text < '0' || *text > '9' || i == 9) break;
        value = value * 10 + (*text - '0');
    }
    return std::nullopt;
}

std::int32_t integer(std::string_view text) {
    const auto digits = fewDigits(text.data(), text.data() + text.size());
    return digits ? *digits : toInt32(parseReal(text));
}

/// Takes what stands before the separator, and the separator itself, off the front of a text.
std::string_view take(std::string_view& text, char separator) {
    // Without a separator the whole text is the piece and nothing remains, so further calls give
    // empty pieces. "4,7" gives "4" and leaves "7".
    const auto end = std::min(text.find(separator), text.size());
    const std::string_view piece = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return piece;
}

/// The pieces of "a,b,c" as numbers. Those that are missing are 0; the last takes all that is left.
template <std::size_t COUNT>
std::array<double, COUNT> numbers(std::string_view text) {
    std::array<double, COUNT> values;
    for (std::size_t i = 0; i + 1 < COUNT; ++i) values[i] = parseReal(take(text, ','));
    values.back() = parseReal(text);
    return values;
}

std::string shortNameOf(const Definition& definition) {
    int status = 0;
    // The demangler allocates its result with malloc, hence std::free as the deleter.
    const std::unique_ptr<char, void (*)(void*)> full(
        abi::__cxa_demangle(typeid(definition).name(), nullptr, nullptr, &status), std::free);
    if (!full) return "Definition";
    const std::string_view name(full.get());
    // Keeps what follows the last colon of a qualified name. Without a colon, rfind gives npos,
    // and adding 1 wraps to 0, which keeps the whole name.
    return std::string(name.substr(name.rfind(':') + 1));
}

}  // namespace

void Definition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    _defId = defId;
    _objectType = objectType;
    _name = getValueString(item, "name");
}

std::string Definition::toString() const { return "[" + shortNameOf(*this) + " id:" + _defId + " name:" + _name + "]"; }

double Definition::getValueNumber(const Item& item, FieldName field) {
    const char* const text = item.contentOf(field);
    const auto digits = fewDigits(text);
    return digits ? *digits : parseReal(text);
}

std::int32_t Definition::getValueInt(const Item& item, FieldName field) {
    const char* const text = item.contentOf(field);
    const auto digits = fewDigits(text);
    return digits ? *digits : toInt32(parseReal(text));
}

// Present-day times in seconds have ten digits, so they go through parseReal; a double holds whole
// numbers of that size exactly.
std::int64_t Definition::getValueTime(const Item& item, FieldName field) { return toTime(getValueNumber(item, field)); }

std::uint32_t Definition::getValueUint(const Item& item, FieldName field) {
    return toUint32(parseReal(item.textOf(field)));
}

std::string Definition::getValueString(const Item& item, FieldName field) { return std::string(item.textOf(field)); }

bool Definition::getValueBoolean(const Item& item, FieldName field) {
    constexpr std::string_view YES = "true";
    const std::string_view text = item.textOf(field);
    // The comparison also checks the length, so "tru" and "trues" are false. Setting bit 0x20
    // turns an ASCII capital into its small letter.
    return text == "1" || std::equal(text.begin(), text.end(), YES.begin(), YES.end(),
                                     [](char c, char expected) { return (c | 0x20) == expected; });
}

ObjectType Definition::getValueType(const Item& item, FieldName field) {
    return ObjectType::from(item.textOf(field)).value_or(ObjectType::NULL_TYPE);
}

glm::vec3 Definition::getValueVector3D(const Item& item, FieldName field) {
    const auto [x, y, z] = numbers<3>(item.textOf(field));
    return {x, y, z};
}

Vector2D Definition::getVector2D(const Item& item, FieldName field) {
    constexpr double NONE = std::numeric_limits<double>::quiet_NaN();
    const std::string_view text = item.textOf(field);
    // A lone "5" is therefore no point at all, rather than (5, 0).
    if (text.find(',') == std::string_view::npos) return {NONE, NONE};
    const auto [x, y] = numbers<2>(text);
    return {x, y};
}

BuildingBounds Definition::getBuildingBounds(const Item& item, FieldName field) {
    std::string_view text = item.textOf(field);
    BuildingBounds bounds;
    // The list of pointers fixes the order in which the text is consumed. "1,2" gives left 1 and
    // right 2, with top and bottom 0.
    for (std::int32_t* side : {&bounds.left, &bounds.right, &bounds.top}) *side = integer(take(text, ','));
    bounds.bottom = integer(text);
    return bounds;
}

std::vector<Vector2D> Definition::getVector2Array(const Item& item, FieldName field) {
    std::string_view text = item.textOf(field);
    if (text.ends_with(';')) text.remove_suffix(1);  // it closes the last point
    return pointsIn(text);
}

std::vector<Vector2D> Definition::pointsIn(std::string_view text) {
    // One more point than there are semicolons, which is as many pieces as take will hand out:
    // "1,2;;3" becomes (1, 2), (0, 0) and (3, 0).
    std::vector<Vector2D> points(std::ranges::count(text, ';') + 1);
    for (Vector2D& point : points) {
        std::string_view pair = take(text, ';');
        point.x = integer(take(pair, ','));
        point.y = integer(pair);
    }
    return points;
}

std::optional<std::vector<std::string>> Definition::getValueArray(const Item& item, FieldName field) {
    const std::string_view text = item.textOf(field);
    if (text.empty()) return std::nullopt;
    const auto pieces = split(text, ',');
    return std::vector<std::string>(pieces.begin(), pieces.end());
}

}  // namespace brinvale
