/*
 * Picks the captains of a rotation with seeded dice. The seed comes from the player and the time,
 * or from stepping the last seed once. The draw sets it and then picks in a fixed order: the
 * rarities sold for gems, a captain for each of those, then one for each remaining rarity.
 * Changing that order can change the captains a seed yields.
 */
#include "client/game/rules/CaptainRotation.h"

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/rules/WeightedDraw.h"

namespace brinvale {

namespace {

/// The dice never recover from a seed outside 1 to 2147483646.
std::int32_t foldedIntoSeeds(std::int32_t seed) {
    constexpr std::int64_t SEEDS = 2147483646;
    // Two SEEDS are added because one would still leave the lowest 32-bit seeds negative. So 0
    // becomes 2147483646, 2147483647 becomes 1 and -5 becomes 2147483641.
    return static_cast<std::int32_t>((seed - std::int64_t{1} + 2 * SEEDS) % SEEDS + 1);
}

}  // namespace

std::int32_t CaptainRotation::nextSeed(std::int32_t lastSeed, std::string_view pid, std::int64_t rotationTime,
                                       std::int32_t playerLevel) {
    if (lastSeed == 0)
        return foldedIntoSeeds(toInt32(toInt32(parseReal(pid)) + static_cast<double>(rotationTime) + playerLevel));
    PseudoRandom::setSeed(foldedIntoSeeds(lastSeed));
    return toInt32(PseudoRandom::nextInt());
}

std::vector<Ref<CaptainDefinition>> CaptainRotation::draw(const DefinitionsDatabase& definitions, std::int32_t seed) {
    PseudoRandom::setSeed(seed);
    auto forMaterials = definitions.listOf<CaptainRarityDefinition>(ObjectType::CAPTAIN_RARITY);
    std::vector<Ref<CaptainRarityDefinition>> forGems;
    while (forGems.size() < GEM_RARITIES && !forMaterials.empty()) forGems.push_back(takeByChance(forMaterials));

    auto captains = definitions.listOf<CaptainDefinition>(ObjectType::CAPTAIN);
    std::erase_if(captains, [](const auto& captain) { return captain->hide() || captain->isOfEvent(); });

    std::vector<Ref<CaptainDefinition>> drawn;
    const auto drawOne = [&](const CaptainRarityDefinition& rarity, bool isForGems) {
        std::vector<Ref<CaptainDefinition>> group;
        for (const auto& captain : captains)
            if (captain->rarity() == rarity.rarity() && (captain->gemPrice() > 0) == isForGems)
                group.push_back(captain);
        // A rarity without a matching captain is skipped, so the result can be shorter than the
        // list of rarities.
        if (group.empty()) return;
        drawn.push_back(takeByChance(group));
        // The group is only a copy, so the captain has to leave the shared list too.
        std::erase(captains, drawn.back());
    };
    for (const auto& rarity : forGems) drawOne(*rarity, true);
    for (const auto& rarity : forMaterials) drawOne(*rarity, false);
    return drawn;
}

}  // namespace brinvale
