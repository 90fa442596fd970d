#pragma once

#include <optional>
#include <string_view>

namespace brinvale {

class Ledger;
struct Deed;

/// What an achievement or the task of a quest asks for, in the words of its definition. Most goals are reached by
/// deeds; some are about what the player has.
struct Goal {
    std::string_view action;
    std::string_view type;
    std::string_view objectId;  ///< "0" for any

    /// How much a deed counts towards it.
    double gainBy(const Deed& deed) const;
    /// How far the player is with a goal that is about what they have; nothing for any other.
    std::optional<double> standing(const Ledger& ledger) const;
};

}  // namespace brinvale
