/*
 * Reads a contractor's chain of quests with its rewards, and answers questions about a quest by
 * its number. Lookups go through getContract, which turns the number into a place in the list, so
 * the getters built on it need a fallback for numbers outside. getErrand joins their answers with
 * the contractor's crew size.
 */
#include "client/game/definition/map/ContractorDefinition.h"

#include <algorithm>

namespace brinvale {

namespace {

// The part that quest rewards and final rewards have in common; both builders below start from it
// and then set their own fields.
RewardDefinition contractReward(const Item& item) {
    RewardDefinition reward(item);
    reward.bonus = Definition::getValueInt(item, "bonus");
    reward.xpPct = Definition::getValueInt(item, "xp_pct");
    return reward;
}

RewardDefinition contractQuestReward(const Item& item) {
    RewardDefinition reward = contractReward(item);
    reward.round = Definition::getValueInt(item, "round");
    // The upper level is fixed here and not read, so a max_level in a quest's reward has no
    // effect; only final rewards take their range from the data.
    reward.maxLevel = -1;
    return reward;
}

RewardDefinition contractFinalReward(const Item& item) {
    RewardDefinition reward = contractReward(item);
    reward.minLevel = Definition::getValueInt(item, "min_level");
    reward.maxLevel = Definition::getValueInt(item, "max_level");
    return reward;
}

}  // namespace

ContractDefinition::ContractDefinition(const Item& quest)
    : id(Definition::getValueInt(quest, "id")),
      objectiveTypeId(Definition::getValueType(quest, "objective_type_id")),
      objectiveDefId(Definition::getValueString(quest, "objective_def_id")),
      amount(Definition::getValueInt(quest, "amount")),
      titleLoc(Definition::getValueString(quest, "title_loc")),
      textLoc(Definition::getValueString(quest, "text_loc")),
      materialKoef(Definition::getValueInt(quest, "material_koef")),
      bonus(Definition::getValueInt(quest, "bonus")),
      difficulty(Definition::getValueInt(quest, "difficulty")),
      round(Definition::getValueInt(quest, "round")),
      rewards(quest.list("rewards", "reward", contractQuestReward)) {}

void ContractorDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    // Some fields set below, such as _sailors and _travelTime, are inherited. The base runs first,
    // so the values assigned here are the ones that stand.
    MapLocationDefinition::initBy(item, objectType, defId);
    _contractorType = getValueString(item, "type");
    _contractorLoc = getValueString(item, "contractor_loc");
    _outpostId = getValueString(item, "outpost_id");
    _contractorId = getValueString(item, "contractor_id");
    _eventId = getValueString(item, "event_id");
    _totalContracts = getValueInt(item, "quest_count");
    _playerLevel = getValueInt(item, "req_level");
    _recommLevel = getValueInt(item, "rec_level");
    _finalRewardLoc = getValueString(item, "final_reward_loc");
    _sailors = getValueInt(item, "sailors");
    _travelTime = getValueInt(item, "travel_time");
    _thumbSize = getVector2D(item, "thumb_size");
    _thumbOffset = getVector2D(item, "thumb_offset");
    _headOffset = getVector2D(item, "head_offset");
    _contracts = item.list<ContractDefinition>("quests", "quest");
    _finalRewards = item.list("final_rewards", "final_reward", contractFinalReward);
    _unlockedLocations = item.list<UnlockedLocationsDefinition>("unlocked_locations", "locations");
    _requiredLocations = getRequirements(item, "required_locations");
}

bool ContractorDefinition::isLastContract(std::int32_t contractId) const {
    // With 10 quests announced and 8 listed, number 8 is the last. Larger numbers count as last
    // too, and with an empty list so does 0.
    return contractId >= std::min(_totalContracts, totalContractsCounted());
}

const ContractDefinition* ContractorDefinition::getContract(std::int32_t contractId) const {
    // Numbers start at 1 and the list at 0, so quest 1 is _contracts[0]; with 8 listed, 0 and 9
    // give nullptr. The pointer is into _contracts and ends with it.
    return contractId >= 1 && contractId <= totalContractsCounted() ? &_contracts[contractId - 1] : nullptr;
}

ObjectType ContractorDefinition::getObjectiveTypeId(std::int32_t contractId) const {
    const ContractDefinition* contract = getContract(contractId);
    return contract ? contract->objectiveTypeId : ObjectType();
}

std::int32_t ContractorDefinition::getMaterialKoef(std::int32_t contractId) const {
    const ContractDefinition* contract = getContract(contractId);
    // The fallback of 1 is for numbers outside the list only; a listed quest returns what was
    // read, even 0.
    return contract ? contract->materialKoef : 1;
}

Errand ContractorDefinition::getErrand(std::int32_t contractId) const {
    // A number outside the list still gives an errand, made from a default type and a factor of 1.
    // The sailors are the same for every quest of the contractor.
    return Errand::delivery(getObjectiveTypeId(contractId), _sailors, getMaterialKoef(contractId));
}

}  // namespace brinvale
