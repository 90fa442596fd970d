#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/game/definition/city/BarrelDefinition.h"

// What the city's models and the server's ledger both compute.

namespace brinvale {

class DefinitionsDatabase;
class MuseumLevelDefinition;

inline constexpr std::int32_t FREE_SPEEDUP_PLAYER_LEVEL = 6;
/// Beginners pay no gems to hurry a building or a ship.
constexpr bool hurriesForFree(std::int32_t playerLevel) { return playerLevel < FREE_SPEEDUP_PLAYER_LEVEL; }

struct BarrelDraw {
    const BarrelMaterialDefinition& material;
    std::int32_t amount;
};
/// What the next barrel holds; the seed moves on to the one after it. Nothing when barrels of that kind are empty.
std::optional<BarrelDraw> drawFromBarrel(const BarrelDefinition& barrel, std::int32_t playerLevel, double& seed);

/// From the first level to the last.
std::vector<Ref<MuseumLevelDefinition>> museumLevels(const DefinitionsDatabase& definitions);
/// The coins of so many turns.
std::int32_t museumOutput(std::int32_t turns, std::int32_t coinsAShipAndTurn, std::int32_t ships);
/// When the museum's turns begin after a claim: a turn under way keeps what has passed of it.
std::int64_t nextMuseumStart(std::int64_t start, std::int32_t claimedTurns, std::int32_t turnCount,
                             std::int32_t turnTime, std::int64_t now);

}  // namespace brinvale
