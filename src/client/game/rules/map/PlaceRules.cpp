/*
 * Works out what places on the map ask for and pay. Fixed amounts from the definitions are used
 * where given; otherwise amounts grow with the medians or experience of a LevelData, or with a
 * strength drawn from the player's level. Sums are done in double and cut to 32 bits by
 * saturated() at the end. The global contractor's draws share the state of PseudoRandom, so each
 * one sets the caller's seed first and reads it back after its last draw.
 */
#include "client/game/rules/map/PlaceRules.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/EquationDefinition.h"
#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/PseudoRandom.h"

namespace brinvale {

namespace {

/// The amount, or the next multiple of the step when there is one.
std::int32_t raisedToStep(double amount, std::int32_t step) {
    // With a step of 50, 101 becomes 150 and 100 stays. A step of 0 or less skips the division and
    // only cuts the fraction.
    return saturated(step > 0 ? std::ceil(amount / step) * step : amount);
}

/// So many per cent of what a ship of the player's level carries.
double shareOfMedian(std::int32_t median, std::int32_t percent) { return std::ceil(median / 100.0 * percent); }

// A missing median is NO_VALUE, the largest 32-bit number, so the result is then huge and relies
// on saturated() further on.
double questDifficulty(const ContractDefinition& quest, const LevelData& scale) {
    const bool wantsSailors = quest.objectiveTypeId == ObjectType::SAILOR;
    return shareOfMedian(wantsSailors ? scale.medianCrew : scale.medianCapacity, quest.difficulty);
}

/// What a global contractor's goals and rewards grow with.
double drawGlobalStrength(std::int32_t playerLevel, double koefMin, double koefMax) {
    // The power applies to level and draw together, so doubling the level multiplies the strength
    // by about 3.25.
    return std::pow(playerLevel * PseudoRandom::nextDoubleRange(koefMin, koefMax), 1.7);
}

}  // namespace

PlaceRewards readPlaceRewards(const XmlNode& parent, std::string_view name) {
    PlaceRewards rewards;
    for (const XmlNode entry : parent.children(name)) {
        const RewardDefinition reward{Item(entry)};
        rewards.push_back(make<GeneratedRewardData>(reward.objectType, reward.defId, reward.amount));
    }
    return rewards;
}

std::int32_t saturated(double value) {
    using Limits = std::numeric_limits<std::int32_t>;
    // The clamp must come before the conversion, since afterwards a wrapped value can't be told
    // from a real one.
    return toInt32(std::clamp<double>(value, Limits::min(), Limits::max()));
}

// Definitions and site are kept as references and the player's id as a view, so all three must
// outlive this object.
UpgradeableRules::UpgradeableRules(const DefinitionsDatabase& definitions, const UpgradeableDefiniton& site,
                                   std::int32_t siteLevel, std::string_view pid, std::int32_t playerLevel)
    : _definitions(definitions), _site(site), _siteLevel(siteLevel), _pid(pid), _playerLevel(playerLevel) {}

std::int32_t UpgradeableRules::sailors() const {
    const UpgradeableLevelDefiniton& level = _site.getLevel(_siteLevel);
    // The equation adds to the level's own number, which stands alone when there is no equation.
    // The sum is made in double because two 32-bit numbers could overflow.
    return saturated(static_cast<double>(term(level.sailorsFID)) + level.sailors);
}

std::int32_t UpgradeableRules::materialKoef() const {
    const UpgradeableLevelDefiniton& level = _site.getLevel(_siteLevel);
    return saturated(static_cast<double>(term(level.materialKoefFID)) + level.materialKoef);
}

std::int32_t UpgradeableRules::goalProgress() const {
    const UpgradeableLevelDefiniton& level = _site.getLevel(_siteLevel);
    // Here the equation multiplies instead of adding: a term of 3 and an amount of 200 give 600.
    return saturated(static_cast<double>(term(level.amountFID)) * level.amount);
}

// Gives 0 for an empty id, for NONE and for an equation that isn't defined, so callers needn't
// check.
std::int32_t UpgradeableRules::term(const std::string& functionId) const {
    if (functionId.empty() || functionId == MapLocationDefinition::NONE) return 0;
    const auto equation = _definitions.getDefinition<EquationDefinition>(ObjectType::EQUATION, functionId);
    if (!equation) return 0;
    // The parts are joined as text, not added: id "12", level 3 and player "45" give the seed
    // 12345. Another order would give other figures than the server's.
    const double seed = parseReal(_site.defId() + toText(_siteLevel) + std::string(_pid));
    const LevelData player = LevelData::of(_definitions, _playerLevel);
    return saturated(
        BussinessEquation::getFunctionValue(*equation, seed, {player.level, player.medianCapacity, player.medianCrew}));
}

std::int32_t UpgradeableRules::xp(const UpgradeableDefiniton& site, std::int32_t siteLevel, std::int32_t xpNext) {
    const UpgradeableLevelDefiniton& level = site.getLevel(siteLevel);
    // A fixed experience above 0 wins over the percentage.
    return level.xp > 0 ? level.xp : BussinessEquation::getXpForOutpost(xpNext, level.xpPct);
}

std::int32_t OutpostRules::goal(const OutpostDefinition& outpost, const LevelData& scale) {
    if (!outpost.isGenerated()) return outpost.crew();
    // A median crew of 45 at difficulty 50 gives 22.5, raised to 23, and with a round of 5 the
    // goal is 25. The first rounding happens before the step is applied.
    return raisedToStep(shareOfMedian(scale.medianCrew, outpost.difficulty()), outpost.round());
}

std::int32_t OutpostRules::xp(const OutpostDefinition& outpost, const LevelData& scale) {
    return outpost.xp() > 0 ? outpost.xp() : BussinessEquation::getXpForOutpost(scale.xpToShare(), outpost.xpPct());
}

std::int32_t ContractRules::goal(const ContractorDefinition& contractor, const ContractDefinition& quest,
                                 const LevelData& scale) {
    if (contractor.isStatic()) return quest.amount;
    // Without a fixed amount, a median of 200 at difficulty 30 gives 60, a bonus of 2 makes it
    // 120, and a round of 50 raises it to 150. Static contractors skip the rounding too.
    return raisedToStep(quest.amount > 0 ? quest.amount : questDifficulty(quest, scale) * quest.bonus, quest.round);
}

PlaceRewards ContractRules::rewards(const ContractorDefinition& contractor, const ContractDefinition& quest,
                                    const LevelData& scale) {
    const auto amountOf = [&](const RewardDefinition& reward) {
        if (contractor.isStatic()) return reward.amount;
        // Experience is counted in thousandths and ignores the reward's fixed amount: 5000 to
        // share at an xpPct of 25 gives 125. At the last level there is nothing to share, so it
        // gives 0.
        if (reward.objectType == ObjectType::XP)
            return raisedToStep(std::floor(scale.xpToShare() / 1000.0 * reward.xpPct), reward.round);
        // Takes the same difficulty as the goal, so a reward without a fixed amount grows along
        // with what the quest asks for.
        return raisedToStep(reward.amount > 0 ? reward.amount : questDifficulty(quest, scale) * reward.bonus,
                            reward.round);
    };
    PlaceRewards rewards;
    for (const RewardDefinition& reward : quest.rewards)
        rewards.push_back(make<GeneratedRewardData>(reward.objectType, reward.defId, amountOf(reward)));
    return rewards;
}

// Both ends of the level range are included, and a maxLevel of -1 leaves it open at the top. The
// amounts are paid as defined, without scaling.
PlaceRewards ContractRules::finalRewards(const ContractorDefinition& contractor, std::int32_t playerLevel) {
    PlaceRewards rewards;
    for (const RewardDefinition& reward : contractor.finalRewards())
        if (reward.minLevel <= playerLevel && (reward.maxLevel == -1 || playerLevel <= reward.maxLevel))
            rewards.push_back(make<GeneratedRewardData>(reward.objectType, reward.defId, reward.amount));
    return rewards;
}

GlobalContractorObjective::GlobalContractorObjective(const XmlNode& item) {
    const Item fields(item);
    instId = Definition::getValueString(fields, "quest_id");
    goalProgress = Definition::getValueInt(fields, "objective_amount");
    progress = Definition::getValueInt(fields, "progress");
    materialKoef = Definition::getValueInt(fields, "material_koef");
    sailors = Definition::getValueInt(fields, "sailors");
    // Any text other than "1" leaves the objective open.
    done = fields.textOf("done") == "1";
    rewards = readPlaceRewards(item.child("rewards"), "item");
    _defId = Definition::getValueString(fields, "objective_def_id");
    _type = Definition::getValueType(fields, "objective_type");
}

double GlobalContractRules::firstSeed(const GlobalContractorDefinition& contractor, std::string_view pid) {
    return parseReal(contractor.defId() + std::string(pid));
}

std::optional<GlobalContractorObjective> GlobalContractRules::drawObjective(
    const GlobalContractorDefinition& contractor, double& seed, const GlobalContractorObjective* last,
    std::int32_t playerLevel, std::int32_t xpNext) {
    // The caller's seed is written back only at the end, so it stays as it was when no pattern is
    // found.
    PseudoRandom::setSeed(seed);
    const double count = static_cast<double>(contractor.objectives().size());
    double drawn = PseudoRandom::nextIntRange(1, count);
    const GlobalContractorObjectiveDefinition* pattern = contractor.getObjectiveById(toText(drawn));

    std::vector<const IExcludedReward*> excluded;
    if (pattern && last && last->type() == pattern->type && last->defId() == pattern->defId) {
        // Moves to a neighbour instead of drawing again, which would shift all later draws. Of 5
        // objectives, 2 becomes 3 and 5 becomes 4.
        drawn += drawn == count ? -1 : 1;
        pattern = contractor.getObjectiveById(toText(drawn));
        // The last objective joins the exclusions only after such a move; otherwise the new one
        // stands there alone.
        excluded.push_back(last);
    }
    if (!pattern) {
        log.warn("Global contractor {0} has no objective {1}, and asks for nothing more", {contractor.defId(), drawn});
        return std::nullopt;
    }

    // The strength must be drawn before the rewards, and serves both them and the goal.
    const double strength = drawGlobalStrength(playerLevel, pattern->koefMin, pattern->koefMax);
    GlobalContractorObjective objective(pattern->defId, pattern->type);
    objective.goalProgress = raisedToStep(std::ceil(strength * pattern->materialOffset), pattern->round);
    objective.materialKoef = pattern->materialKoef;
    objective.sailors = BussinessEquation::getSailorsForGlobalContractor(playerLevel);
    excluded.push_back(&objective);
    objective.rewards = GeneratedReward::generateRewards(contractor.objectiveRewardCount(), strength, xpNext,
                                                         contractor.rewards(), excluded);
    // Read back after the rewards, so that the next objective continues behind all draws of this
    // one.
    seed = PseudoRandom::getSeed();
    return objective;
}

PlaceRewards GlobalContractRules::drawMilestoneRewards(const GlobalContractorDefinition& contractor, double& seed,
                                                       std::int32_t milestonesConfirmed, std::int32_t objectivesDone,
                                                       std::int32_t playerLevel, std::int32_t xpNext) {
    PseudoRandom::setSeed(seed);
    // The confirmed count picks the milestone whose strength range, number of rewards and reward
    // pool are used here.
    const GlobalContractorMilestoneDefinition& milestone = contractor.getMilestoneAfter(milestonesConfirmed);
    const double strength = drawGlobalStrength(playerLevel, milestone.koefMin, milestone.koefMax);
    PlaceRewards rewards =
        GeneratedReward::generateRewards(milestone.rewardsCount, strength, xpNext, milestone.rewards);
    seed = PseudoRandom::getSeed();

    // The count starts at 0, so with 4 milestones the last chest is the one drawn when 3 are
    // confirmed.
    const bool isLast = milestonesConfirmed == std::ssize(contractor.milestones()) - 1;
    // The gems go in front and take no draw, which is why the seed can be read back before. With
    // no objective done, no empty entry is added.
    if (isLast && objectivesDone > 0)
        rewards.insert(rewards.begin(),
                       make<GeneratedRewardData>(ObjectType::MATERIAL, std::string(Material::GEM), objectivesDone));
    return rewards;
}

}  // namespace brinvale
