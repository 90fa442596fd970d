#pragma once

#include <cstdint>
#include <limits>

namespace brinvale {

class DefinitionsDatabase;

/// What goals and rewards are scaled by: a level of the player, and what its definition says.
struct LevelData {
    static constexpr std::int32_t NO_VALUE = std::numeric_limits<std::int32_t>::max();

    /// A level without a definition has only its number.
    static LevelData of(const DefinitionsDatabase& definitions, std::int32_t level);

    /// The same level, with the other's figures where it has none of its own.
    LevelData orElse(const LevelData& other) const;
    /// The experience of which rewards are a share; none when there is no next level.
    std::int32_t xpToShare() const { return xpNext == NO_VALUE ? 0 : xpNext; }

    std::int32_t level = NO_VALUE;
    std::int32_t xpNext = NO_VALUE;
    std::int32_t medianCapacity = NO_VALUE;
    std::int32_t medianCrew = NO_VALUE;
};

}  // namespace brinvale
