/*
 * Computes what barrels hold and how the museum's levels, coins and turns work out. A barrel draw
 * takes three rolls in a row: the material, its amount and the seed for the next barrel. The
 * museum functions keep no state and work only from what they are given.
 */
#include "client/game/rules/CityRules.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale {

std::optional<BarrelDraw> drawFromBarrel(const BarrelDefinition& barrel, std::int32_t playerLevel, double& seed) {
    // Rounds up, but not because of the last digits that a computation leaves.
    const auto roundUp = [](double value) { return std::ceil(roundHalfUp(value * 10000) / 10000); };

    PseudoRandom::setSeed(seed);
    const auto* material =
        barrel.getMaterialDefinition(toInt32(PseudoRandom::nextIntRange(0, barrel.totalMaterials() - 1)));
    // Leaves the caller's seed as it was, since no barrel was drawn.
    if (!material) return std::nullopt;
    const double lower = roundUp(std::pow(playerLevel, material->exponentMin) + material->offsetMin);
    const double upper = roundUp(std::pow(playerLevel, material->exponentMax) + material->offsetMax);
    const double amount = roundUp(PseudoRandom::nextIntRange(lower, upper) * material->koef);
    seed = PseudoRandom::nextInt();
    // The draw refers to the material instead of copying it, so the definition has to outlive it.
    return BarrelDraw{*material, toInt32(amount)};
}

std::vector<Ref<MuseumLevelDefinition>> museumLevels(const DefinitionsDatabase& definitions) {
    auto levels = definitions.listOf<MuseumLevelDefinition>(ObjectType::MUSEUM_LEVEL);
    std::ranges::stable_sort(levels, {}, [](const auto& level) { return level->levelId(); });
    return levels;
}

std::int32_t museumOutput(std::int32_t turns, std::int32_t coinsAShipAndTurn, std::int32_t ships) {
    // Multiplying in reals keeps the product from overflowing 32 bits on the way.
    return toInt32(static_cast<double>(turns) * coinsAShipAndTurn * ships);
}

std::int64_t nextMuseumStart(std::int64_t start, std::int32_t claimedTurns, std::int32_t turnCount,
                             std::int32_t turnTime, std::int64_t now) {
    // With a start of 1000 and turns of 600 seconds, claiming 2 of 5 turns moves the start to
    // 2200. A museum that hasn't started, or whose turns are all claimed, begins afresh now.
    return start > 0 && claimedTurns < turnCount ? start + std::int64_t{claimedTurns} * turnTime : now;
}

}  // namespace brinvale
