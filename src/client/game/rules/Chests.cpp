/*
 * Turns a seed into the contents of a chest. The seeds begin as the digits of a definition's id
 * followed by those of the player's, so the same player and chest give the same rolls. Each roll
 * function sets the dice, picks the guaranteed rewards and then others by chance, and settles the
 * amounts last. Treasures and offers step their seed once per chest and hand it back to the
 * caller, who must keep it for the next one.
 */
#include "client/game/rules/Chests.h"

#include <cmath>

#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/definition/live/LostTreasureDefinition.h"
#include "client/game/rules/WeightedDraw.h"

namespace brinvale {

namespace {

/// "7" and "42" make 742.
double digitsInARow(std::string_view first, std::string_view second) {
    return parseReal(std::string(first).append(second));
}

double drawChestStrength(std::int32_t playerLevel, double koefMin, double koefMax) {
    // The power makes the strength grow faster than the level: with a factor of 1, level 10 gives
    // about 50 and level 20 about 163.
    return std::pow(playerLevel * PseudoRandom::nextDoubleRange(koefMin, koefMax), 1.7);
}

bool givesXp(const GeneratedRewardDefinition& reward) { return reward.type == ObjectType(ObjectType::XP).toString(); }

/// Multiplies before it divides, which GeneratedReward doesn't: the bounds can differ by one.
double drawChestXp(const GeneratedRewardDefinition& reward, std::int32_t xpNext) {
    const double low = std::ceil(xpNext * reward.minXpPct / 1000);
    const double high = std::ceil(xpNext * reward.maxXpPct / 1000);
    // The lower limit of 1 keeps a small xpNext from yielding an empty reward.
    return std::max(PseudoRandom::nextIntRange(low, high), 1.0);
}

// Experience is rolled even if the line names an amount. Otherwise an amount other than 0 is taken
// as it is and costs no roll, which leaves the dice unmoved for the rewards after it.
double drawOfferedAmount(const ItemsOfferRewardDefinition& reward, double playerLevel, std::int32_t xpNext) {
    if (givesXp(reward)) return drawChestXp(reward, xpNext);
    if (reward.amount != 0) return reward.amount;
    // A whole number near the level is raised to the power of the bonus: level 10, offsets of -2
    // and 2 and a bonus of 2 give 64 to 144.
    return std::pow(PseudoRandom::nextIntRange(playerLevel + reward.offsetMin, playerLevel + reward.offsetMax),
                    reward.bonus);
}

}  // namespace

double Chests::questSeed(const DailyQuestLineDefinition& line, const DailyQuestDefinition& quest, std::string_view pid,
                         std::int32_t questlinesFinished) {
    if (!line.isDaily()) return digitsInARow(quest.defId, pid);
    // The quest plays no part in a daily line's seed; the count of finished lines moves it on, so
    // that the line rolls differently when it comes again.
    return static_cast<double>(toInt32(digitsInARow(line.defId(), pid))) + questlinesFinished;
}

Chests::Rewards Chests::rollQuest(const DailyQuestDefinition& quest, double seed, std::int32_t playerLevel,
                                  std::int32_t xpNext) {
    PseudoRandom::setSeed(seed);
    // The strength takes the first roll even when no reward ends up using it; skipping it would
    // shift the picks below.
    const double strength = drawChestStrength(playerLevel, quest.koefMin, quest.koefMax);

    std::vector<const DailyQuestRewardDefinition*> chosen, pool;
    // Guaranteed rewards all go in, even beyond rewardsCount; the pool only fills the places that
    // are left.
    for (const auto& reward : quest.rewards) (reward.isGuaranteed() ? chosen : pool).push_back(&reward);
    while (std::ssize(chosen) < quest.rewardsCount && !pool.empty()) chosen.push_back(takeByChance(pool));

    Rewards rewards;
    for (const auto* reward : chosen) {
        const std::int32_t amount =
            reward->amount > 0
                ? reward->amount
                : reward->roundedUp(givesXp(*reward) ? drawChestXp(*reward, xpNext) : strength * reward->bonus);
        rewards.push_back(make<GeneratedRewardData>(reward->objectType(), reward->defId, amount));
    }
    return rewards;
}

double Chests::lostTreasureSeed(std::string_view defId, std::string_view pid) { return 3 * digitsInARow(defId, pid); }

double Chests::seedAfter(double seed) {
    // The dice are left standing at the returned seed, so a caller can roll on without setting
    // them again.
    PseudoRandom::setSeed(seed);
    return PseudoRandom::nextInt();
}

Chests::Rewards Chests::rollLostTreasure(const LostTreasureChestDefinition& chest, double& seed,
                                         std::int32_t playerLevel, std::int32_t xpNext) {
    seed = seedAfter(seed);  // the draws go on from there
    const double strength = drawChestStrength(playerLevel, chest.koefMin, chest.koefMax);
    return GeneratedReward::generateRewards(chest.rewardCount, strength, xpNext, chest.rewards);
}

double Chests::itemsOfferSeed(std::string_view defId, std::string_view pid) { return digitsInARow(defId, pid); }

std::vector<ItemsOfferRewardData> Chests::rollItemsOffer(const ItemsOfferDefinition& offer, Draws& draws,
                                                         std::int32_t playerLevel, std::int32_t xpNext) {
    draws.seed = seedAfter(draws.seed);  // the draws go on from there

    std::vector<const ItemsOfferRewardDefinition*> chosen, pool;
    for (const auto& reward : offer.rewards()) {
        // A maxCount of 0 means no limit. The counts outlast one opening, so a line can be used up
        // by earlier ones.
        const bool isUsedUp = reward.maxCount != 0 && draws.rewardCounts[reward.id] >= reward.maxCount;
        if (reward.fits(playerLevel) && !isUsedUp) (reward.isGuaranteed() ? chosen : pool).push_back(&reward);
    }
    while (std::ssize(chosen) < offer.rewardCount() && !pool.empty()) {
        const auto* drawn = chosen.emplace_back(takeByChance(pool));
        std::int32_t& count = draws.rewardCounts[drawn->id];
        // Adding in reals keeps a count at the top of its range from overflowing.
        count = toInt32(count + 1.0);
        // Group 0 stands for no group. Once a line of group 2 is drawn, the others of group 2
        // leave the pool, so chance picks at most one of them per opening.
        if (drawn->group > 0) std::erase_if(pool, [&](const auto* other) { return other->group == drawn->group; });
    }

    std::vector<ItemsOfferRewardData> rewards;
    for (const auto* reward : chosen)
        rewards.push_back({*reward, reward->roundedUp(drawOfferedAmount(*reward, playerLevel, xpNext))});
    return rewards;
}

std::int32_t Chests::multiplied(std::int32_t amount, double multiplier) { return toInt32(amount * multiplier); }

}  // namespace brinvale
