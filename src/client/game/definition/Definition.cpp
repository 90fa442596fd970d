#include "client/game/definition/Definition.h"

#include <cxxabi.h>

#include <limits>

#include "base/Numbers.h"
#include "client/utils/Texts.h"

namespace brinvale {

namespace {

std::string_view textOf(const XmlNode& item, const char* field) { return trimmed(item.textOf(field)); }

std::int32_t integer(std::string_view text) { return toInt32(parseReal(text)); }

/// The pieces of "a,b,c" as numbers; those that are missing are 0.
template <std::size_t COUNT>
std::array<double, COUNT> numbers(std::string_view text) {
    std::array<double, COUNT> values{};
    const auto pieces = split(text, ',', COUNT);
    std::transform(pieces.begin(), pieces.end(), values.begin(), parseReal);
    return values;
}

std::string shortNameOf(const Definition& definition) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> full(
        abi::__cxa_demangle(typeid(definition).name(), nullptr, nullptr, &status), std::free);
    if (!full) return "Definition";
    const std::string_view name(full.get());
    return std::string(name.substr(name.rfind(':') + 1));
}

}  // namespace

void Definition::initBy(const XmlNode& item, ObjectType objectType, std::string_view defId) {
    _defId = defId;
    _objectType = objectType;
    _name = getValueString(item, "name");
}

std::string Definition::toString() const { return "[" + shortNameOf(*this) + " id:" + _defId + " name:" + _name + "]"; }

double Definition::getValueNumber(const XmlNode& item, const char* field) { return parseReal(textOf(item, field)); }

std::int32_t Definition::getValueInt(const XmlNode& item, const char* field) { return integer(textOf(item, field)); }

std::uint32_t Definition::getValueUint(const XmlNode& item, const char* field) {
    return toUint32(parseReal(textOf(item, field)));
}

std::string Definition::getValueString(const XmlNode& item, const char* field) {
    return std::string(textOf(item, field));
}

bool Definition::getValueBoolean(const XmlNode& item, const char* field) {
    constexpr std::string_view YES = "true";
    const std::string_view text = textOf(item, field);
    return text == "1" || std::equal(text.begin(), text.end(), YES.begin(), YES.end(),
                                     [](char c, char expected) { return (c | 0x20) == expected; });
}

ObjectType Definition::getValueType(const XmlNode& item, const char* field) {
    return ObjectType::from(textOf(item, field)).value_or(ObjectType::NULL_TYPE);
}

glm::vec3 Definition::getValueVector3D(const XmlNode& item, const char* field) {
    const auto [x, y, z] = numbers<3>(textOf(item, field));
    return {x, y, z};
}

Vector2D Definition::getVector2D(const XmlNode& item, const char* field) {
    constexpr double NONE = std::numeric_limits<double>::quiet_NaN();
    const std::string_view text = textOf(item, field);
    if (text.find(',') == std::string_view::npos) return {NONE, NONE};
    const auto [x, y] = numbers<2>(text);
    return {x, y};
}

BuildingBounds Definition::getBuildingBounds(const XmlNode& item, const char* field) {
    const auto [left, right, top, bottom] = numbers<4>(textOf(item, field));
    return {toInt32(left), toInt32(right), toInt32(top), toInt32(bottom)};
}

std::vector<Vector2D> Definition::getVector2Array(const XmlNode& item, const char* field) {
    std::vector<Vector2D> points;
    std::string_view text = textOf(item, field);
    if (text.ends_with(';')) text.remove_suffix(1);  // it closes the last point
    for (const std::string_view pair : split(text, ';')) {
        const auto [x, y] = numbers<2>(pair);
        points.push_back({static_cast<double>(toInt32(x)), static_cast<double>(toInt32(y))});
    }
    return points;
}

std::optional<std::vector<std::string>> Definition::getValueArray(const XmlNode& item, const char* field) {
    const std::string_view text = textOf(item, field);
    if (text.empty()) return std::nullopt;
    const auto pieces = split(text, ',');
    return std::vector<std::string>(pieces.begin(), pieces.end());
}

}  // namespace brinvale
