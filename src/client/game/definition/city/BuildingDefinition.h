#pragma once

#include "client/game/definition/Definition.h"
#include "client/game/definition/INotification.h"
#include "client/game/definition/IShopDefinition.h"
#include "client/game/definition/ParticleDefinition.h"
#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

/// A material that a recipe takes.
struct BuildingProductionInput {
    std::string defId;
    std::int32_t amount = 0;
};

/// What a building can make, out of what, and in how many seconds.
struct BuildingProductionDefinition {
    explicit BuildingProductionDefinition(const Item& output);

    std::int32_t id = 0;  ///< among the recipes of its level
    std::string materialDefId;
    std::int32_t amount = 0;
    std::int32_t time = 0;
    std::vector<BuildingProductionInput> inputs;
};

/// How a building looks at one level and where it stands, in city coordinates.
struct BuildingLook {
    std::string texture;
    std::int32_t pivotX = 0, pivotY = 0;  ///< the anchor, from the picture's top-left corner
    std::int32_t isoWidth = 0, isoHeight = 0;
    std::int32_t isoX = 0, isoY = 0;  ///< for a building that isn't on the grid
    BuildingBounds bounds;
};

/// One level of a building. Level 1 holds what placing it costs, every other what the upgrade to it does.
struct BuildingLevelDefinition {
    explicit BuildingLevelDefinition(const Item& level);

    std::int32_t levelId = 0;  ///< as written; levels are found by their place in the list
    double xp = 0;
    std::int32_t upgradeTime = 0;     ///< seconds when paid with materials
    std::int32_t gemUpgradeTime = 0;  ///< seconds when paid with gems
    std::int32_t gemPrice = 0;
    std::int32_t boatLevel = 0;
    std::int32_t sailorsRegen = 0;  ///< sailors an hour
    std::int32_t sailorsCapacity = 0;
    std::int32_t storageCapacity = 0;
    std::vector<BuildingProductionDefinition> production;
    PriceDefinition price;

    BuildingLook look;     ///< in the classic graphics
    BuildingLook lookNew;  ///< in the new ones
    std::optional<std::vector<std::string>> animations;
    std::optional<std::vector<ParticleData>> particles;

    std::int32_t shipSlots() const { return price.getSlotCount(ObjectType::SHIP); }
    std::int32_t museumSlots() const { return price.getSlotCount(ObjectType::MUSEUM_SHIP); }
    /// The first recipe of that id, or nullptr.
    const BuildingProductionDefinition* getProductionById(std::int32_t id) const;
};

/// A kind of building.
class BuildingDefinition : public Definition, public IShopDefinition, public INotification {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// One of BuildingType.
    const std::string& buildingType() const { return _buildingType; }
    /// The player places it on the tiles; any other has its place given by its level.
    bool isOnGrid() const { return _isOnGrid; }
    std::int32_t tileWidth() const { return _tileWidth; }
    std::int32_t tileHeight() const { return _tileHeight; }
    const std::string& nameLoc() const { return _nameLoc; }
    const std::string& descLoc() const { return _descLoc; }
    std::int32_t maxLevel() const { return _maxLevel; }
    /// Smaller ones are suggested first.
    std::int32_t upgradePriority() const { return _upgradePriority; }

    /// The level, counted from 1; nullptr for one that the building doesn't reach.
    const BuildingLevelDefinition* getLevelDefinition(std::int32_t level = 1) const;

    bool hide() const override { return _hide; }
    std::int32_t shopOrderId() const override { return 0; }

    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    ObjectType objectType() const override { return Definition::objectType(); }

private:
    std::string _buildingType;
    bool _hide = false;
    bool _isOnGrid = false;
    std::int32_t _tileWidth = 0;
    std::int32_t _tileHeight = 0;
    std::string _nameLoc;
    std::string _descLoc;
    std::int32_t _maxLevel = 0;
    std::int32_t _upgradePriority = 0;
    std::vector<BuildingLevelDefinition> _levels;
};

/// The site that stands in for a building while it is upgraded. It belongs to the buildings of the same name.
class BuildingConstructionDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t tileWidth() const { return _tileWidth; }
    std::int32_t tileHeight() const { return _tileHeight; }
    const std::string& texture() const { return _texture; }
    const std::string& textureNew() const { return _textureNew; }
    const BuildingBounds& bounds() const { return _bounds; }

private:
    std::int32_t _tileWidth = 0;
    std::int32_t _tileHeight = 0;
    std::string _texture;
    std::string _textureNew;
    BuildingBounds _bounds;
};

}  // namespace brinvale
