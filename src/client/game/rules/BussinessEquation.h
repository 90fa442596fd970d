#pragma once

#include <cstdint>

namespace brinvale {

class DefinitionsDatabase;
class EquationDefinition;

/// The formulas of the game's economy. The server computes the same ones: a result that differs by one puts the player
/// out of step with it, so the order of the operations is part of the formula.
class BussinessEquation {
public:
    /// Takes the parameters from the settings "1". Without them those of the last run stay, at first the built-in ones.
    static void init(const DefinitionsDatabase& definitions);

    // Gems for having it now instead of in so many seconds.
    static std::int32_t getBuildingSpeedupCost(std::int32_t remainingSeconds);
    static std::int32_t getShipSpeedupCost(std::int32_t remainingSeconds);
    static std::int32_t getRefreshSpeedupCost(std::int32_t remainingSeconds);

    /// Experience of a voyage of so many seconds; whoever grants it rounds it up.
    static double calculateXPFor(std::int32_t sailors, std::int32_t capacity, std::int32_t travelTime,
                                 std::int32_t playerLevel);
    /// Experience of an outpost or of a place that can be upgraded, from thousandths of what the next level takes.
    static std::int32_t getXpForOutpost(std::int32_t xpNext, std::int32_t xpPct);

    /// Gems for sailors that are missing.
    static std::int32_t gemsForSailors(std::int32_t sailors);
    static std::int32_t getSailorsForTreasure(std::int32_t playerLevel);
    static std::int32_t getSailorsForGlobalContractor(std::int32_t playerLevel);

    static std::int32_t getXpForCaptainSell(std::int32_t playerLevel, std::int32_t charges, std::int32_t sellXpCoef);
    static std::int32_t getBonusAmountCapacityFlatCaptain(std::int32_t playerLevel, double bonusMulti,
                                                          std::int32_t bonusRound);
    static std::int32_t getBonusAmountCrewFlatCaptain(std::int32_t playerLevel, double bonusMulti,
                                                      std::int32_t bonusRound);
    static std::int32_t getPriceAmountCaptain(std::int32_t playerLevel, double priceMulti, std::int32_t priceRound);

    /// What curves ask about the player.
    struct Player {
        std::int32_t level = 0;
        std::int32_t medianCapacity = 0;
        std::int32_t medianCrew = 0;
    };
    /// The value of a curve for a player. A curve with noise rolls it from the seed.
    static double getFunctionValue(const EquationDefinition& equation, double seed, const Player& player);
};

}  // namespace brinvale
