#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/game/rules/GeneratedReward.h"
#include "client/game/rules/map/LevelData.h"

// The goals and rewards of the places on the map. The server computes the same ones, so the order of the operations and
// of the draws is part of each rule.

namespace brinvale {

class ContractorDefinition;
class GlobalContractorDefinition;
class OutpostDefinition;
class UpgradeableDefiniton;
class XmlNode;
struct ContractDefinition;

/// What a place pays.
using PlaceRewards = std::vector<Ref<GeneratedRewardData>>;

/// The children of that name, each with "type", "id" and "amount".
PlaceRewards readPlaceRewards(const XmlNode& parent, std::string_view name);

/// Cuts the fraction, and stops at the ends of 32 bits where toInt32() wraps: a goal may be out of reach, never below
/// 0.
std::int32_t saturated(double value);

/// The figures of one level of a site, for one player.
class UpgradeableRules {
public:
    UpgradeableRules(const DefinitionsDatabase& definitions, const UpgradeableDefiniton& site, std::int32_t siteLevel,
                     std::string_view pid, std::int32_t playerLevel);

    std::int32_t sailors() const;
    std::int32_t materialKoef() const;
    /// 0 when no equation scales it; then the level's plain amount counts.
    std::int32_t goalProgress() const;

    static std::int32_t xp(const UpgradeableDefiniton& site, std::int32_t siteLevel, std::int32_t xpNext);

private:
    std::int32_t term(const std::string& functionId) const;

    const DefinitionsDatabase& _definitions;
    const UpgradeableDefiniton& _site;
    std::int32_t _siteLevel;
    std::string_view _pid;
    std::int32_t _playerLevel;
};

struct OutpostRules {
    static std::int32_t goal(const OutpostDefinition& outpost, const LevelData& scale);
    static std::int32_t xp(const OutpostDefinition& outpost, const LevelData& scale);
};

struct ContractRules {
    static std::int32_t goal(const ContractorDefinition& contractor, const ContractDefinition& quest,
                             const LevelData& scale);
    static PlaceRewards rewards(const ContractorDefinition& contractor, const ContractDefinition& quest,
                                const LevelData& scale);
    /// For a chain whose last quest began at that level.
    static PlaceRewards finalRewards(const ContractorDefinition& contractor, std::int32_t playerLevel);
};

/// One delivery that a global contractor asks for.
struct GlobalContractorObjective : IExcludedReward {
    GlobalContractorObjective(std::string defId, ObjectType type) : _defId(std::move(defId)), _type(type) {}
    /// From an item of a login's "objectives".
    explicit GlobalContractorObjective(const XmlNode& item);

    const std::string& defId() const override { return _defId; }
    ObjectType type() const { return _type; }
    ObjectType rewardType() const override { return _type; }

    std::string instId;  ///< "1", "2" and so on
    std::int32_t goalProgress = 0;
    std::int32_t progress = 0;
    std::int32_t materialKoef = 0;
    std::int32_t sailors = 0;  ///< what one delivery costs
    bool done = false;
    PlaceRewards rewards;

private:
    std::string _defId;
    ObjectType _type;
};

/// Each draw moves its seed on.
struct GlobalContractRules {
    /// Where a player's objectives begin, and the milestones' rewards as well.
    static double firstSeed(const GlobalContractorDefinition& contractor, std::string_view pid);

    /// Never the same as the last one. It has no `instId` yet. Nothing, and a warning, when the pattern isn't there.
    static std::optional<GlobalContractorObjective> drawObjective(const GlobalContractorDefinition& contractor,
                                                                  double& seed, const GlobalContractorObjective* last,
                                                                  std::int32_t playerLevel, std::int32_t xpNext);

    /// The chest that comes after so many milestones. The last one also holds a gem for every objective done.
    static PlaceRewards drawMilestoneRewards(const GlobalContractorDefinition& contractor, double& seed,
                                             std::int32_t milestonesConfirmed, std::int32_t objectivesDone,
                                             std::int32_t playerLevel, std::int32_t xpNext);
};

}  // namespace brinvale
