#pragma once

#include "client/game/definition/RewardDefinition.h"
#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// An item's "rewards", from which some are drawn.
std::vector<GeneratedRewardDefinition> readDrawnRewards(const Item& item);

/// A pattern from which objectives are drawn. A contractor has at least two, with the ids 1 to n.
struct GlobalContractorObjectiveDefinition {
    explicit GlobalContractorObjectiveDefinition(const Item& objective);

    std::string id;
    std::string defId;
    ObjectType type;                ///< MATERIAL or SAILOR
    std::int32_t materialKoef = 0;  ///< load for one unit of a ship's capacity, or of its crew
    double koefMin = 0;             ///< bounds of the factor on the player's level
    double koefMax = 0;
    double materialOffset = 0;  ///< goal for one unit of difficulty
    std::int32_t round = 0;     ///< step of the goal
};

/// A chest on the way through a global contract.
struct GlobalContractorMilestoneDefinition {
    GlobalContractorMilestoneDefinition() = default;
    explicit GlobalContractorMilestoneDefinition(const Item& milestone);

    std::string id;
    std::int32_t goalProgress = 0;  ///< counted from the beginning of the contract
    std::string chest;
    double koefMin = 0;  ///< bounds of the factor on the player's level
    double koefMax = 0;
    std::int32_t rewardsCount = 0;
    std::int32_t progressKoef = 0;  ///< what one objective adds on the way to this milestone
    std::vector<GeneratedRewardDefinition> rewards;
};

/// A great work that asks for one delivery after another until its last milestone is reached.
class GlobalContractorDefinition : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& titleLoc() const { return _titleLoc; }
    const std::string& contractLoc() const { return _contractLoc; }
    // Only shown: the list of milestones decides.
    std::int32_t objectiveAmount() const { return _objectiveAmount; }
    std::int32_t milestoneCount() const { return _milestoneCount; }

    const std::vector<GlobalContractorObjectiveDefinition>& objectives() const { return _objectives; }
    /// The first one with that id; nullptr when there is none.
    const GlobalContractorObjectiveDefinition* getObjectiveById(std::string_view id) const;
    /// So many of rewards() are drawn for each objective.
    std::int32_t objectiveRewardCount() const { return _objectiveRewardCount; }
    const std::vector<GeneratedRewardDefinition>& rewards() const { return _rewards; }

    const std::vector<GlobalContractorMilestoneDefinition>& milestones() const { return _milestones; }
    /// The one that comes after so many; the last when all are behind, and an empty one when there are none.
    const GlobalContractorMilestoneDefinition& getMilestoneAfter(std::int32_t confirmed) const;

private:
    std::string _titleLoc, _contractLoc;
    std::int32_t _objectiveAmount = 0;
    std::int32_t _milestoneCount = 0;
    std::int32_t _objectiveRewardCount = 0;
    std::vector<GlobalContractorObjectiveDefinition> _objectives;
    std::vector<GeneratedRewardDefinition> _rewards;
    std::vector<GlobalContractorMilestoneDefinition> _milestones;
};

}  // namespace brinvale
