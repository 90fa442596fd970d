/*
 * Reads a balance curve from its item: its shape, the source of x, its limits and rounding, and a
 * table of named numbers that getNumber looks up.
 */
#include "client/game/definition/EquationDefinition.h"

#include <limits>

namespace brinvale {

void EquationDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _equationType = getValueString(item, "type");
    _valueX = getValueString(item, "value_x");
    _randomModifier = getValueInt(item, "random_modifier");
    _round = getValueInt(item, "round");
    _xCapMin = getValueInt(item, "x_cap_min");
    _xCapMax = getValueInt(item, "x_cap_max");
    // A variable with an empty value is stored as 0, unlike one that isn't listed.
    for (const XmlNode variable : item.child("variables").children("variable"))
        _variables.set(getValueString(variable, "name"), getValueNumber(variable, "value"));
}

double EquationDefinition::getNumber(std::string_view key) const {
    const double* value = _variables.find(key);
    // Not-a-number carries through arithmetic and equals nothing, itself included, so test for it
    // with std::isnan.
    return value ? *value : std::numeric_limits<double>::quiet_NaN();
}

}  // namespace brinvale
