#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "base/Numbers.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale {

/// Takes one candidate out of a pool that isn't empty, by the weights of their `chance`. That is one draw.
template <class Pointer>
Pointer takeByChance(std::vector<Pointer>& pool) {
    constexpr auto CHANCE = &std::pointer_traits<Pointer>::element_type::chance;  // a field or a getter
    std::uint32_t total = 0;                                                      // wraps like the server's
    for (const Pointer& candidate : pool) total += static_cast<std::uint32_t>(std::invoke(CHANCE, candidate));

    std::int64_t rest = toInt32(PseudoRandom::nextIntRange(0, static_cast<std::int32_t>(total)));
    const auto reached = std::ranges::find_if(
        pool, [&](std::int32_t chance) { return (rest -= chance) <= 0; }, CHANCE);
    const auto picked = reached != pool.end() ? reached : std::ranges::max_element(pool, {}, CHANCE);
    Pointer candidate = std::move(*picked);
    pool.erase(picked);
    return candidate;
}

}  // namespace brinvale
