#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// One level of a site. Each "FID" names an equation that scales its figure to the player.
struct UpgradeableLevelDefiniton {
    UpgradeableLevelDefiniton() = default;
    explicit UpgradeableLevelDefiniton(const Item& level);

    std::string defId;
    std::int32_t sailors = 0;
    std::string sailorsFID{MapLocationDefinition::NONE};  ///< is added
    std::int32_t travelTime = 0;
    std::int32_t materialKoef = 0;                             ///< load for one unit of a ship's capacity
    std::string materialKoefFID{MapLocationDefinition::NONE};  ///< is added
    std::int32_t amount = 0;                                   ///< the goal
    std::string amountFID{MapLocationDefinition::NONE};        ///< multiplies
    std::int32_t xp = 0;
    std::int32_t xpPct = 0;  ///< thousandths of the experience for the player's next level, when there is no `xp`
};

/// A site where ships fetch a material. It rises by a level whenever enough has been fetched.
class UpgradeableDefiniton : public MapLocationDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// It is finished with its last level; others stay there for ever.
    bool depletable() const { return _depletable; }
    const std::string& materialId() const { return _materialId; }
    bool givesCommodity() const { return _givesCommodity; }
    std::int32_t maxLevel() const { return _maxLevel; }

    bool hasLevel(std::int32_t level) const;
    /// From 1. A level that isn't there has no figures and no equations.
    const UpgradeableLevelDefiniton& getLevel(std::int32_t level) const;
    std::int32_t getSailors(std::int32_t level = 1) const override { return getLevel(level).sailors; }
    std::int32_t getTravelTime(std::int32_t level = 1) const override { return getLevel(level).travelTime; }

private:
    bool _depletable = false;
    std::string _materialId;
    bool _givesCommodity = false;
    std::int32_t _maxLevel = 0;
    std::vector<UpgradeableLevelDefiniton> _levels;
};

}  // namespace brinvale
