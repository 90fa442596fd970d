/*
 * Loads a contract that runs over many deliveries. Objective patterns, a reward pool and
 * milestones come from lists inside the item, and a milestone carries a pool of its own. Later,
 * getObjectiveById finds a pattern and getMilestoneAfter turns a count into the next milestone.
 * Both give access to entries inside the lists, so initBy must not run again while a result is in
 * use.
 */
#include "client/game/definition/map/GlobalContractorDefinition.h"

#include <algorithm>

namespace brinvale {

// Shared by the contract and its milestones, so that both pools go through ofContract and follow
// one format.
std::vector<GeneratedRewardDefinition> readDrawnRewards(const Item& item) {
    return item.list("rewards", "reward", GeneratedRewardDefinition::ofContract);
}

GlobalContractorObjectiveDefinition::GlobalContractorObjectiveDefinition(const Item& objective)
    : id(Definition::getValueString(objective, "id")),
      defId(Definition::getValueString(objective, "object_def_id")),
      type(Definition::getValueType(objective, "object_type")),
      materialKoef(Definition::getValueInt(objective, "material_koef")),
      koefMin(Definition::getValueNumber(objective, "koef_min")),
      koefMax(Definition::getValueNumber(objective, "koef_max")),
      materialOffset(Definition::getValueNumber(objective, "material_offset")),
      round(Definition::getValueInt(objective, "round")) {}

GlobalContractorMilestoneDefinition::GlobalContractorMilestoneDefinition(const Item& milestone)
    : id(Definition::getValueString(milestone, "id")),
      goalProgress(Definition::getValueInt(milestone, "amount")),
      chest(Definition::getValueString(milestone, "chest")),
      koefMin(Definition::getValueNumber(milestone, "koef_min")),
      koefMax(Definition::getValueNumber(milestone, "koef_max")),
      rewardsCount(Definition::getValueInt(milestone, "rewards_count")),
      progressKoef(Definition::getValueInt(milestone, "progress_koef")),
      rewards(readDrawnRewards(milestone)) {}

void GlobalContractorDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _titleLoc = getValueString(item, "title_loc");
    _contractLoc = getValueString(item, "contract_loc");
    _eventId = getValueString(item, "event_id");
    _objectiveAmount = getValueInt(item, "objective_amount");
    _milestoneCount = getValueInt(item, "milestone_count");
    _objectiveRewardCount = getValueInt(item, "objective_reward_count");
    _travelTime = getValueInt(item, "travel_time");
    _objectives = item.list<GlobalContractorObjectiveDefinition>("objectives", "objective");
    _rewards = readDrawnRewards(item);
    _milestones = item.list<GlobalContractorMilestoneDefinition>("milestones", "milestone");
    _unlockedLocations = item.list<UnlockedLocationsDefinition>("unlocked_locations", "locations");
    // One id to an entry here, unlike in an outpost's list.
    _requiredLocations = getRequirements(item, "required_locations");
}

const GlobalContractorObjectiveDefinition* GlobalContractorDefinition::getObjectiveById(std::string_view id) const {
    const auto found = std::ranges::find(_objectives, id, &GlobalContractorObjectiveDefinition::id);
    return found == _objectives.end() ? nullptr : &*found;
}

const GlobalContractorMilestoneDefinition& GlobalContractorDefinition::getMilestoneAfter(std::int32_t confirmed) const {
    // Static, because the caller gets a reference that must outlive the call.
    static const GlobalContractorMilestoneDefinition NO_MILESTONE;
    if (_milestones.empty()) return NO_MILESTONE;
    // With three milestones, 0 gives the first, 2 the third, and 5 is held at the third; a
    // negative count gives the first. An empty list has to be ruled out before, as clamp is
    // undefined when its upper bound, here -1, lies below 0.
    return _milestones[std::clamp<std::ptrdiff_t>(confirmed, 0, std::ssize(_milestones) - 1)];
}

}  // namespace brinvale
