#pragma once

#include "base/OrderedMap.h"
#include "client/game/definition/Definition.h"

namespace brinvale {

/// A curve of the balance, given as data. BussinessEquation computes it.
class EquationDefinition : public Definition {
public:
    static constexpr std::string_view LINEAR = "linear";
    static constexpr std::string_view POWER = "power";
    static constexpr std::string_view EXPONENTIAL = "exponential";
    static constexpr std::string_view POLYNOMIAL = "polynomial";
    static constexpr std::string_view LOGARITHMIC = "logarithmic";
    static constexpr std::string_view LOGISTIC = "logistic";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// One of the shapes above.
    const std::string& equationType() const { return _equationType; }
    /// Where x comes from: "player_level", "capacity_median" or "crew_median".
    const std::string& getValueX() const { return _valueX; }
    /// Noise in percent of the value; 0 or less for none, as for the three below.
    std::int32_t randomModifier() const { return _randomModifier; }
    std::int32_t round() const { return _round; }
    std::int32_t xCapMin() const { return _xCapMin; }
    std::int32_t xCapMax() const { return _xCapMax; }

    /// A coefficient or offset by name; not-a-number when the curve has none of that name.
    double getNumber(std::string_view key) const;

private:
    std::string _equationType;
    std::string _valueX;
    std::int32_t _randomModifier = 0;
    std::int32_t _round = 0;
    std::int32_t _xCapMin = 0;
    std::int32_t _xCapMax = 0;
    OrderedMap<std::string, double> _variables;
};

}  // namespace brinvale
