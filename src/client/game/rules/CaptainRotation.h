#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class CaptainDefinition;
class DefinitionsDatabase;

/// Whom the tavern offers. The client draws; the server only keeps the seed and the result.
struct CaptainRotation {
    /// So many rarities are offered for gems, the others for materials.
    static constexpr std::size_t GEM_RARITIES = 3;

    /// The seed of a rotation that begins at this server second, after the last one's; that is 0 before the first.
    static std::int32_t nextSeed(std::int32_t lastSeed, std::string_view pid, std::int64_t rotationTime,
                                 std::int32_t playerLevel);

    /// At most one captain of each rarity, in the order of the draw.
    static std::vector<Ref<CaptainDefinition>> draw(const DefinitionsDatabase& definitions, std::int32_t seed);
};

}  // namespace brinvale
