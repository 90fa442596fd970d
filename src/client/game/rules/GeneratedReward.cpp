/*
 * Rolls a list of rewards in two passes over the same dice. The first takes the guaranteed
 * candidates and fills the remaining places by chance; the second gives each pick its amount, in
 * the order of the picks. An amount is fixed, a rolled share of the level's experience, or the
 * strength times the candidate's bonus.
 */
#include "client/game/rules/GeneratedReward.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/game/definition/RewardDefinition.h"
#include "client/game/rules/PseudoRandom.h"
#include "client/game/rules/WeightedDraw.h"

namespace brinvale {

namespace {

using Candidate = const GeneratedRewardDefinition*;

std::int32_t amountOf(const GeneratedRewardDefinition& candidate, double strength, std::int32_t xpNext) {
    if (candidate.amount > 0) return candidate.amount;

    // Only 0 or less gets this far: 0 leaves the amount open, and a negative one goes on to the
    // rounding unless the candidate gives experience.
    double amount = candidate.amount;
    if (candidate.type == ObjectType(ObjectType::XP).toString()) {
        // The bounds are thousandths of xpNext: 50 and 100 of 2000 give a roll from 100 to 200.
        const double low = std::ceil(xpNext * (candidate.minXpPct / 1000));
        const double high = std::ceil(xpNext * (candidate.maxXpPct / 1000));
        amount = PseudoRandom::nextIntRange(low, high);
        if (amount < 1) amount = 1;  // a draw that isn't a number stays so
    } else if (candidate.amount == 0) {
        amount = strength * candidate.bonus;
    }
    return candidate.roundedUp(amount);
}

}  // namespace

std::vector<Ref<GeneratedRewardData>> GeneratedReward::generateRewards(
    std::int32_t rewardCount, double strength, std::int32_t xpNext,
    std::span<const GeneratedRewardDefinition> definitions, std::span<const IExcludedReward* const> excluded) {
    // Both the kind and the id must match, as ids of different kinds may coincide.
    const auto isExcluded = [&](const GeneratedRewardDefinition& candidate) {
        return std::ranges::any_of(excluded, [&](const IExcludedReward* reward) {
            return reward->rewardType().toString() == candidate.type && reward->defId() == candidate.defId;
        });
    };

    std::vector<Candidate> chosen;
    std::vector<Candidate> pool;
    for (const GeneratedRewardDefinition& candidate : definitions) {
        // Tested before the exclusions, so a guaranteed candidate comes out even if it is
        // excluded.
        if (candidate.isGuaranteed())
            chosen.push_back(&candidate);
        else if (!isExcluded(candidate))
            pool.push_back(&candidate);
    }
    while (std::ssize(chosen) < rewardCount && !pool.empty()) chosen.push_back(takeByChance(pool));

    // Amounts draw from the dice as well, so they come after all picks.
    std::vector<Ref<GeneratedRewardData>> rewards;
    for (const Candidate candidate : chosen)
        rewards.push_back(make<GeneratedRewardData>(candidate->objectType(), candidate->defId,
                                                    amountOf(*candidate, strength, xpNext)));
    return rewards;
}

}  // namespace brinvale
