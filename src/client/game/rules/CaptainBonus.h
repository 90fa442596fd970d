#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace brinvale {

/// What a hired captain gives. Each getter answers its neutral value for a bonus of another kind, and so does a bonus
/// that is left empty: a ship without a captain.
struct CaptainBonus {
    std::string type;  ///< one of the kinds of CaptainDefinition
    std::int32_t amount = 0;
    std::string objectId = "0";  ///< the material of a profit; "0" for all

    std::int32_t capacityFlat() const;
    std::int32_t crewFlat() const;
    std::int32_t sailorsFlat() const;
    /// The share that comes on top: 0.2 for 20 %.
    double materialsProfitPct(std::string_view materialId) const;
    /// A factor: 1.25 for 25 %.
    double xpProfitPct() const;
};

}  // namespace brinvale
