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
    /// Whether it is about what the player has, and no deed counts towards it.
    bool isAboutPossessions() const;
    /// How far the player is by what stands in the books: their possessions, and what came of deeds that can't be done
    /// again. Nothing for deeds that leave no trace.
    std::optional<double> standing(const Ledger& ledger) const;
};

}  // namespace brinvale
