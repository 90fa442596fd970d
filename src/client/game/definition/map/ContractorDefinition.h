#pragma once

#include "client/game/definition/RewardDefinition.h"
#include "client/game/definition/map/MapLocationDefinition.h"
#include "client/game/rules/map/Errand.h"

namespace brinvale {

/// One quest of a contractor.
struct ContractDefinition {
    ContractDefinition() = default;
    explicit ContractDefinition(const Item& quest);

    std::int32_t id = 0;         ///< quests are found by their place in the list, not by this
    ObjectType objectiveTypeId;  ///< MATERIAL or SAILOR
    std::string objectiveDefId;
    std::int32_t amount = 0;  ///< the goal; a generated quest computes one when this is 0
    std::string titleLoc, textLoc;
    std::int32_t materialKoef = 0;  ///< load for one unit of a ship's capacity, or of its crew
    std::int32_t bonus = 0;         ///< goal for one point of difficulty
    std::int32_t difficulty = 0;    ///< per cent of the player's median capacity or crew
    std::int32_t round = 0;         ///< step of a generated goal
    std::vector<RewardDefinition> rewards;
};

/// Somebody with a story, told in a chain of quests.
class ContractorDefinition : public MapLocationDefinition {
public:
    static constexpr std::string_view STATIC = "static";
    static constexpr std::string_view GENERATED = "generated";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// Goals and rewards stand as they are written; with any other type they follow the player's level.
    bool isStatic() const { return _contractorType == STATIC; }
    const std::string& contractorType() const { return _contractorType; }

    /// How many quests the chain is said to have, and how many are listed. It ends with the smaller number.
    std::int32_t totalContracts() const { return _totalContracts; }
    std::int32_t totalContractsCounted() const { return static_cast<std::int32_t>(_contracts.size()); }
    bool isLastContract(std::int32_t contractId) const;
    /// From 1; nullptr outside the list.
    const ContractDefinition* getContract(std::int32_t contractId = 1) const;
    ObjectType getObjectiveTypeId(std::int32_t contractId = 1) const;
    std::int32_t getMaterialKoef(std::int32_t contractId) const;
    /// What that quest wants of a ship.
    Errand getErrand(std::int32_t contractId) const;
    const std::vector<RewardDefinition>& finalRewards() const { return _finalRewards; }

    /// The level that the player needs, and the one that windows recommend.
    std::int32_t playerLevel() const { return _playerLevel; }
    std::int32_t recommendedLevel() const { return _recommLevel; }

    const std::string& contractorLoc() const { return _contractorLoc; }
    const std::string& finalRewardLoc() const { return _finalRewardLoc; }
    // How windows place the portrait.
    const Vector2D& thumbSize() const { return _thumbSize; }
    const Vector2D& thumbOffset() const { return _thumbOffset; }
    const Vector2D& headOffset() const { return _headOffset; }

private:
    std::string _contractorType;
    std::int32_t _totalContracts = 0;
    std::vector<ContractDefinition> _contracts;
    std::vector<RewardDefinition> _finalRewards;
    std::int32_t _playerLevel = 0;
    std::int32_t _recommLevel = 0;
    std::string _contractorLoc, _finalRewardLoc;
    Vector2D _thumbSize, _thumbOffset, _headOffset;
};

}  // namespace brinvale
