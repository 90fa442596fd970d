#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/INotification.h"
#include "client/game/definition/IShopDefinition.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

struct ModelAnimationDefinition;

namespace PropulsionType {
inline constexpr std::string_view WIND = "wind";
inline constexpr std::string_view STEAM = "steam";
}  // namespace PropulsionType

/// One level of a ship, and what reaching it costs on each of the ways that the ship has.
struct ShipLevelDefinition {
    /// What an upgrade raises.
    enum Type : std::uint8_t { BOTH, CAPACITY, SAILORS };

    std::int32_t levelId = 0;  ///< as written; levels are found by their place in the list
    std::int32_t sailors = 0;
    std::int32_t capacity = 0;
    std::optional<PriceDefinition> priceBoth, priceCapacity, priceSailors;
};

/// A kind of ship.
class ShipDefinition : public Definition, public IShopDefinition, public INotification {
public:
    using Animations = std::vector<std::shared_ptr<const ModelAnimationDefinition>>;

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    const std::string& descLoc() const { return _descLoc; }
    /// One of PropulsionType.
    const std::string& propulsion() const { return _propulsion; }
    /// The ship slots that it takes while it is in service.
    std::int32_t slotUsage() const { return _slotUsage; }
    std::int32_t museumXp() const { return _museumXp; }

    // Seconds of the ways into and out of the harbour; the same for every ship.
    std::int32_t arrivalTime() const { return 10; }
    std::int32_t departureTime() const { return 10; }

    /// The name of its 3D model; the shop's picture and the small model on the map are named after it.
    const std::string& texture() const { return _texture; }
    std::string textureShop() const { return _texture + "_SHOP"; }
    std::string modelNameMap() const { return _texture + "_MINI"; }
    double mass() const { return _mass; }
    const glm::vec3& minBounds() const { return _minBounds; }
    const glm::vec3& maxBounds() const { return _maxBounds; }
    const std::optional<std::vector<ParticleData>>& particles() const { return _particles; }
    const Animations& animations() const { return _animations; }

    bool hide() const override { return _hide; }
    std::int32_t shopOrderId() const override { return _shopOrderId; }
    /// How many a player may own, in the fleet and the museum together.
    std::int32_t maxCount() const { return _maxCount; }
    /// The shop sells it from this level on.
    std::int32_t playerLevel() const { return _playerLevel; }
    /// The event during which it is sold. None, and the empty text too, for a ship of all seasons.
    const std::optional<std::string>& eventId() const { return _eventId; }
    // What must stand first.
    ObjectType requirementTypeId() const { return _requirementTypeId; }
    const std::string& requirementDefId() const { return _requirementDefId; }
    std::int32_t requirementLevel() const { return _requirementLevel; }

    std::int32_t startLevel() const { return _startLevel; }
    std::int32_t totalLevels() const { return static_cast<std::int32_t>(_levels.size()); }
    /// Capacity and sailors are bought one by one.
    bool separatedUpgrade() const { return _separatedUpgrade; }
    /// The level of a ship whose tracks stand so: a step on either counts.
    std::int32_t levelOf(std::int32_t capacityLevel, std::int32_t sailorsLevel) const;

    // A level that the ship doesn't have counts as the nearest one, with a warning.
    std::int32_t getSailors(std::int32_t levelId = 1) const { return getLevelDefinition(levelId).sailors; }
    std::int32_t getCapacity(std::int32_t levelId = 1) const { return getLevelDefinition(levelId).capacity; }
    /// nullptr when the level isn't sold that way.
    const PriceDefinition* getPrice(std::int32_t levelId, ShipLevelDefinition::Type type) const;
    /// What the shop asks for the ship, and the experience that it gives.
    const PriceDefinition& shopPrice() const;

    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    ObjectType objectType() const override { return Definition::objectType(); }
    std::int32_t versionId() const override { return _versionId; }
    std::int32_t notifEventId() const override;

private:
    void readLevels(const Item& item);
    ShipLevelDefinition& recordOf(const Item& level);
    const ShipLevelDefinition& getLevelDefinition(std::int32_t levelId) const;

    std::vector<ShipLevelDefinition> _levels;
    Animations _animations;
    std::optional<std::vector<ParticleData>> _particles;
    bool _hide = false;
    std::int32_t _shopOrderId = 0;
    std::int32_t _maxCount = 0;
    std::string _nameLoc, _descLoc, _propulsion;
    double _mass = 0;
    std::int32_t _startLevel = 0;
    std::optional<std::string> _eventId;
    std::string _requirementDefId;
    ObjectType _requirementTypeId;
    std::int32_t _requirementLevel = 0;
    std::string _texture;
    glm::vec3 _minBounds{0}, _maxBounds{0};
    std::int32_t _playerLevel = 0;
    std::int32_t _versionId = 0;
    std::int32_t _museumXp = 0;
    std::int32_t _slotUsage = 0;
    bool _separatedUpgrade = false;
};

}  // namespace brinvale
