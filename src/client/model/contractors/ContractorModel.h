#pragma once

#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/rules/map/PlaceRules.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// Somebody on the map who gives one quest after another.
class ContractorModel : public MapLocationModel {
public:
    /// The definition has at least one quest.
    explicit ContractorModel(Ref<ContractorDefinition> definition) : MapLocationModel(std::move(definition)) {}

    const ContractorDefinition& definition() const { return definitionAs<ContractorDefinition>(); }
    const std::string& contractorLoc() const { return definition().contractorLoc(); }
    const std::string& finalRewardLoc() const { return definition().finalRewardLoc(); }
    const std::string& picture() const { return definition().picture(); }
    std::int32_t totalContracts() const { return definition().totalContracts(); }

    /// Makes a quest the current one; for a number outside the list, the nearest. Its goal and rewards keep the scale
    /// whatever level the player reaches later.
    void setContract(std::int32_t contractId, std::int32_t progress, bool done, const LevelData& scale);
    /// From 1.
    std::int32_t contractId() const { return _contractId; }
    const LevelData& scale() const { return _scale; }
    std::int32_t playerLevel() const { return _scale.level; }

    // The current quest.
    ObjectType objectiveTypeId() const { return contract().objectiveTypeId; }
    const std::string& objectiveDefId() const { return contract().objectiveDefId; }
    const std::string& titleLoc() const { return contract().titleLoc; }
    const std::string& textLoc() const { return contract().textLoc; }
    std::string materialId() const override { return contract().objectiveDefId; }
    std::int32_t materialKoef() const override { return contract().materialKoef; }
    /// Its rewards; the final ones once the contractor is done.
    PlaceRewards generateRewards() const;

    std::int32_t progress() const override { return _progress; }
    std::int32_t goalProgress() const override { return _goalProgress; }
    void updateProgress(std::int32_t value) override;
    bool isFinalProgressOnTheWay() const override { return remaining() <= 0; }
    bool confirmationPending() const override { return !done() && _progress >= _goalProgress; }

protected:
    Errand errand() const override { return definition().getErrand(_contractId); }
    Errand errandOf(const ShipModel&, std::int32_t targetLevel) const override {
        return definition().getErrand(targetLevel);
    }

private:
    const ContractDefinition& contract() const { return *definition().getContract(_contractId); }

    std::int32_t _contractId = 1;
    std::int32_t _progress = 0;
    std::int32_t _goalProgress = 0;
    LevelData _scale;
};

}  // namespace brinvale
