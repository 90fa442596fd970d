#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "base/Numbers.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale {

/// Takes one candidate out of a pool that isn't empty, by the weights of their `chance`. That is one draw.
template <class Candidate>
const Candidate* takeByChance(std::vector<const Candidate*>& pool) {
    std::uint32_t total = 0;  // wraps like the server's
    for (const Candidate* candidate : pool) total += static_cast<std::uint32_t>(candidate->chance);

    std::int64_t rest = toInt32(PseudoRandom::nextIntRange(0, static_cast<std::int32_t>(total)));
    const auto chanceOf = [](const Candidate* candidate) { return candidate->chance; };
    const auto reached = std::ranges::find_if(
        pool, [&](std::int32_t chance) { return (rest -= chance) <= 0; }, chanceOf);
    const auto picked = reached != pool.end() ? reached : std::ranges::max_element(pool, {}, chanceOf);
    const Candidate* const candidate = *picked;
    pool.erase(picked);
    return candidate;
}

}  // namespace brinvale
