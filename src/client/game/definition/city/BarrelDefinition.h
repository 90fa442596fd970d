#pragma once

#include "client/game/definition/ParticleDefinition.h"

namespace brinvale {

/// One thing that a barrel may hold. Its amount grows with the player's level.
struct BarrelMaterialDefinition {
    explicit BarrelMaterialDefinition(const Item& material);

    std::string defId;
    ObjectType type;
    double koef = 0;  ///< multiplies the amount in the end
    double exponentMin = 0;
    double exponentMax = 0;
    std::int32_t offsetMin = 0;
    std::int32_t offsetMax = 0;
};

/// The barrels that float up in the harbour.
class BarrelDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// Barrels come from this level on.
    std::int32_t playerLevel() const { return _playerLevel; }
    const std::string& modelName() const { return _modelName; }
    const glm::vec3& minBounds() const { return _minBounds; }
    const glm::vec3& maxBounds() const { return _maxBounds; }
    const std::string& sound() const { return _sound; }
    /// Seconds for which a barrel floats.
    std::int32_t lifespan() const { return _lifespan; }
    /// Bounds of the seconds until the next one.
    const Vector2D& spawnTime() const { return _spawnTime; }
    /// Where barrels float up. All definitions share the places of the first one that the process has read.
    const std::vector<Vector2D>& positions() const;
    const std::vector<ParticleData>& particles() const;

    /// The possible reward at that place in the list; nullptr past its ends.
    const BarrelMaterialDefinition* getMaterialDefinition(std::int32_t index) const;
    std::int32_t totalMaterials() const { return static_cast<std::int32_t>(_materials.size()); }

private:
    std::int32_t _playerLevel = 0;
    std::string _modelName;
    glm::vec3 _minBounds{0};
    glm::vec3 _maxBounds{0};
    std::string _sound;
    std::int32_t _lifespan = 0;
    Vector2D _spawnTime;
    std::vector<BarrelMaterialDefinition> _materials;
};

}  // namespace brinvale
