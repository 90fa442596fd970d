#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/RewardDefinition.h"

namespace brinvale {

/// One chest of a lost treasure.
struct LostTreasureChestDefinition {
    explicit LostTreasureChestDefinition(const Item& chest);

    std::int32_t id = 0;
    std::string nameLoc;
    std::int32_t unlockTime = 0;  ///< seconds; 0 for a chest that isn't locked
    std::int32_t rewardCount = 0;
    std::int32_t order = 0;  ///< as written; chests are opened in the order of the list
    std::string thumbnail;
    double koefMin = 0;
    double koefMax = 0;
    std::vector<GeneratedRewardDefinition> rewards;
};

/// A chain of chests that floats in the harbour.
class LostTreasureDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    // Bounds of the player's level; 0 for none.
    std::int32_t reqLevel() const { return _reqLevel; }
    std::int32_t maxLevel() const { return _maxLevel; }
    /// Whole days for which the player must have been away.
    std::int32_t reqUnplayedDays() const { return _reqUnplayedDays; }
    const std::string& modelName() const { return _modelName; }
    const glm::vec3& minBounds() const { return _minBounds; }
    const glm::vec3& maxBounds() const { return _maxBounds; }
    const std::vector<LostTreasureChestDefinition>& chests() const { return _chests; }
    /// Only those of the file's first definition count: every treasure floats at the first of them.
    const std::vector<Vector2D>& positions() const { return _positions; }

private:
    std::string _nameLoc;
    std::int32_t _reqLevel = 0;
    std::int32_t _maxLevel = 0;
    std::int32_t _reqUnplayedDays = 0;
    std::string _modelName;
    glm::vec3 _minBounds{0};
    glm::vec3 _maxBounds{0};
    std::vector<LostTreasureChestDefinition> _chests;
    std::vector<Vector2D> _positions;
};

}  // namespace brinvale
