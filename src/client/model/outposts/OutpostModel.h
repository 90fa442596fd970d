#pragma once

#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/rules/map/LevelData.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A place in the fog to which ships bring a crew.
class OutpostModel : public MapLocationModel {
public:
    explicit OutpostModel(Ref<OutpostDefinition> definition) : MapLocationModel(std::move(definition)) {}

    const OutpostDefinition& definition() const { return definitionAs<OutpostDefinition>(); }
    std::int32_t playerLevel() const { return definition().playerLevel(); }
    const std::string& titleLoc() const { return definition().titleLoc(); }
    const std::string& flavourLoc() const { return definition().flavourLoc(); }
    const std::vector<std::string>& unlockedFogKeys() const { return definition().unlockedFogKeys(); }
    const std::vector<UnlockedLocationsDefinition>& unlockedLocations() const {
        return definition().unlockedLocations();
    }

    /// Fixes what goal and experience are scaled by; they don't follow later levels.
    void updateGeneratedData(const LevelData& scale) { _scale = scale; }
    /// The same with the player's level as it is now.
    void updateGeneratedData();
    /// The level of that scale, which the server hears with every voyage.
    std::int32_t medianLevel() const { return _scale.level; }

    std::int32_t progress() const override { return _crew; }
    std::int32_t goalProgress() const override;
    void updateProgress(std::int32_t value) override;
    bool isFinalProgressOnTheWay() const override { return remaining() <= 0; }
    bool confirmationPending() const override { return !done() && _crew >= goalProgress(); }
    std::int32_t getXp() const;
    bool standsAboveFog() const override { return true; }

protected:
    Errand errand() const override { return {Errand::CREW, sailors()}; }

private:
    std::int32_t _crew = 0;
    LevelData _scale;
};

}  // namespace brinvale
