#pragma once

#include <optional>

#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/rules/map/PlaceRules.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A great work. Its objectives are drawn one after another, from a seed that the server knows as well; each brings
/// the next milestone nearer, and the last milestone ends it.
class GlobalContractorModel : public MapLocationModel {
public:
    explicit GlobalContractorModel(Ref<GlobalContractorDefinition> definition)
        : MapLocationModel(std::move(definition)) {}

    /// Takes its item of the login.
    void updateFromServer(const XmlNode& item);

    const GlobalContractorDefinition& definition() const { return definitionAs<GlobalContractorDefinition>(); }
    const std::string& titleLoc() const { return definition().titleLoc(); }
    const std::string& milestoneLoc() const { return definition().contractLoc(); }
    const std::vector<UnlockedLocationsDefinition>& unlockedLocations() const {
        return definition().unlockedLocations();
    }

    /// What objectives are scaled to; 0 before the first.
    std::int32_t playerLevel() const { return _playerLevel; }
    void setPlayerLevel(std::int32_t playerLevel) { _playerLevel = playerLevel; }
    /// Of the next objective, cut to 32 bits.
    std::int32_t seed() const;

    /// Draws the next objective; without a level, for playerLevel().
    void generateObjective(std::string_view pid, std::int32_t xpNext, std::int32_t playerLevel = 0);
    /// The last one; nullptr before the first.
    const GlobalContractorObjective* currentObjective() const;
    std::int32_t totalObjectives() const { return static_cast<std::int32_t>(_objectives.size()); }
    std::int32_t confirmedObjectives() const;
    // Of any objective; 0 and no type for one that isn't there.
    std::int32_t getSailorsForObjective(std::string_view instId) const;
    ObjectType getObjectiveType(std::string_view instId) const;

    // The current objective. Before the first, nothing is asked for and nothing is pending.
    const std::string& objectiveInstId() const { return objective().instId; }
    ObjectType objectiveType() const { return objective().type(); }
    const std::string& objectiveDefId() const { return objective().defId(); }
    std::int32_t objectiveProgress() const { return objective().progress; }
    std::int32_t objectiveGoalProgress() const { return objective().goalProgress; }
    const PlaceRewards& rewards() const { return objective().rewards; }
    bool objectiveDone() const { return objective().done; }
    bool objectiveConfirmationPending() const;
    void confirmObjective();

    const std::vector<GlobalContractorMilestoneDefinition>& milestones() const { return definition().milestones(); }
    std::int32_t totalMilestones() const { return definition().milestoneCount(); }
    std::int32_t milestoneFinalProgress() const { return definition().objectiveAmount(); }
    /// Counted from the beginning, through all milestones.
    std::int32_t milestoneProgress() const { return _milestoneProgress; }
    void updateMilestone(std::int32_t progress) { _milestoneProgress = progress; }
    std::int32_t milestoneConfirmedLevel() const { return _milestoneConfirmedLevel; }
    std::int32_t milestoneCurrentLevel() const { return _milestoneConfirmedLevel + 1; }
    bool milestonesDone() const { return done(); }

    /// The next one to be confirmed; the last when all are.
    const GlobalContractorMilestoneDefinition& currentMilestone() const {
        return definition().getMilestoneAfter(_milestoneConfirmedLevel);
    }
    const std::string& milestoneDefId() const { return currentMilestone().id; }
    const std::string& milestoneChest() const { return currentMilestone().chest; }
    std::int32_t milestoneGoalProgress() const { return currentMilestone().goalProgress; }
    bool milestoneConfirmationPending() const { return !done() && _milestoneProgress >= milestoneGoalProgress(); }
    /// Opens its chest. That moves the seed on: call it once, and confirm the milestone.
    PlaceRewards generateMilestoneRewards(std::string_view pid, std::int32_t currentPlayerLevel, std::int32_t xpNext);
    void confirmMilestone();

    std::int32_t sailors() const override { return objective().sailors; }
    std::string materialId() const override { return objective().defId(); }
    std::int32_t materialKoef() const override { return objective().materialKoef; }
    bool givesCommodity() const override;
    std::int32_t progress() const override { return objectiveProgress(); }
    std::int32_t goalProgress() const override { return objectiveGoalProgress(); }
    void updateProgress(std::int32_t value) override;
    bool isFinalProgressOnTheWay() const override { return currentObjective() && remaining() <= 0; }
    bool confirmationPending() const override {
        return objectiveConfirmationPending() || milestoneConfirmationPending();
    }

protected:
    Errand errand() const override { return errandFor(totalObjectives()); }
    Errand errandOf(const ShipModel&, std::int32_t targetLevel) const override { return errandFor(targetLevel); }

private:
    const GlobalContractorObjective& objective() const;
    const GlobalContractorObjective* findObjective(std::string_view instId) const;
    Errand errandFor(std::int32_t position) const;

    std::int32_t _playerLevel = 0;
    std::int32_t _instId = 0;  ///< of the last objective
    std::optional<double> _seed, _milestoneSeed;
    std::int32_t _milestoneProgress = 0;
    std::int32_t _milestoneConfirmedLevel = 0;
    std::vector<GlobalContractorObjective> _objectives;
};

}  // namespace brinvale
