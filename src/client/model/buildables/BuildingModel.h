#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "base/Numbers.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/model/IInteractable.h"

namespace brinvale {

struct BuildingModelEvent : Event {
    static constexpr std::string_view POSITION_CHANGED = "BuildingModelEvent.POSITION_CHANGED";
    static constexpr std::string_view SELECTION_CHANGED = "BuildingModelEvent.SELECTION_CHANGED";
    static constexpr std::string_view COLLISION_CHANGED = "BuildingModelEvent.COLLISION_CHANGED";

    using Event::Event;
};

/// Comes after every step of a building's life, also after one that leaves the state as it was.
struct BuildingModelStateEvent : BuildingModelEvent {
    static constexpr std::string_view STATE_CHANGED = "BuildingModelStateEvent.STATE_CHANGED";

    BuildingModelStateEvent(std::string_view prevState, std::string_view newState)
        : BuildingModelEvent(STATE_CHANGED), prevState(prevState), newState(newState) {}
    std::string_view prevState;
    std::string_view newState;
};

/// One building of the city, or the one that the player is about to place. It knows where it stands, how it looks and
/// what it is busy with. It has no clock and checks nothing: the city says when something begins and ends.
class BuildingModel : public ContextEventDispatcher, public IInteractable {
public:
    static constexpr std::string_view IDLE = "idle";
    static constexpr std::string_view UPGRADING = "upgrading";
    static constexpr std::string_view PRODUCING = "producing";
    static constexpr std::string_view PRODUCTION_FINISHED = "productionFinished";  ///< the goods wait for the player
    static constexpr std::string_view UPGRADE_FINISHED = "upgradeFinished";        ///< so does the next level

    /// What the ground says while the player moves the building about.
    enum Collision { NONE_COLLISION, COLLIDING, NOT_COLLIDING };

    /// The object id of a building that is being placed.
    static constexpr std::string_view NEW_ID = "-1";

    /// The definition must have the level. Without a construction site the building can't be upgraded.
    BuildingModel(Ref<BuildingDefinition> definition, Ref<BuildingConstructionDefinition> construction,
                  std::int32_t level, std::string objectId, bool newBuildings);

    const std::string& objectId() const { return _objectId; }
    /// For the city only, which knows its buildings by their ids.
    void setObjectId(std::string id) { _objectId = std::move(id); }
    bool isNew() const { return _objectId == NEW_ID; }

    const BuildingDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    const std::string& buildingType() const { return _definition->buildingType(); }
    const std::string& nameLoc() const { return _definition->nameLoc(); }
    bool isProductionBuilding() const;
    ObjectType objectType() const override { return ObjectType::BUILDING; }

    std::int32_t level() const { return _level; }
    const BuildingLevelDefinition& levelDefinition() const { return *_levelDefinition; }
    bool upgradeAvailable() const { return _definition->getLevelDefinition(_level + 1) != nullptr; }
    std::int32_t xp() const { return toInt32(_levelDefinition->xp); }
    std::int32_t gemPrice() const { return _levelDefinition->price.gemPrice; }
    const std::vector<PriceData>& materialPrice() const { return _levelDefinition->price.materialPrice; }

    // What the building gives the city at its level.
    std::int32_t boatLevel() const { return _levelDefinition->boatLevel; }
    std::int32_t storageCapacity() const { return _levelDefinition->storageCapacity; }
    std::int32_t sailorsCapacity() const { return _levelDefinition->sailorsCapacity; }
    std::int32_t sailorsRegen() const { return _levelDefinition->sailorsRegen; }
    std::int32_t shipSlots() const { return _levelDefinition->shipSlots(); }
    std::int32_t museumSlots() const { return _levelDefinition->museumSlots(); }
    std::int32_t maxBoatCount() const { return _levelDefinition->price.getSlotCount(ObjectType::BOAT); }
    std::int32_t socialContractsLimit() const {
        return _levelDefinition->price.getSlotCount(ObjectType::SOCIAL_CONTRACTOR);
    }

    // Where it stands. A building off the grid has its place from its level, and tile (0, 0).
    bool isOnGrid() const { return _definition->isOnGrid(); }
    std::int32_t tileX() const { return _tileX; }
    std::int32_t tileY() const { return _tileY; }
    std::int32_t tileWidth() const { return _definition->tileWidth(); }
    std::int32_t tileHeight() const { return _definition->tileHeight(); }
    double isoX() const { return _isoX; }
    double isoY() const { return _isoY; }
    void setPosition(std::int32_t tileX, std::int32_t tileY, double isoX, double isoY);

    // The box of its picture, in city coordinates.
    std::int32_t left() const { return _box.left; }
    std::int32_t right() const { return _box.right; }
    std::int32_t top() const { return _box.top; }
    std::int32_t bottom() const { return _box.bottom; }
    double horizontalCenter() const { return (double(left()) + right()) / 2; }
    double verticalCenter() const { return (double(top()) + bottom()) / 2; }
    Rect bounds() const override;
    /// The box of the construction site.
    Rect constructionBounds() const;

    /// How it looks in its own graphics: a building keeps the classic or the new ones until its next upgrade.
    const BuildingLook& look() const { return _newBuildings ? _levelDefinition->lookNew : _levelDefinition->look; }
    bool newBuildings() const { return _newBuildings; }
    const std::optional<std::vector<ParticleData>>& particles() const { return _levelDefinition->particles; }
    const std::optional<std::vector<std::string>>& animations() const { return _levelDefinition->animations; }
    const std::string& constructionTexture() const;
    std::int32_t constructionTileWidth() const { return _construction->tileWidth(); }

    Collision collisionType() const { return _collisionType; }
    void setCollisionType(Collision type);
    bool isSelected() const { return _isSelected; }
    void setSelected(bool isSelected);

    /// One of the states above.
    std::string_view state() const { return _state; }

    // An upgrade: started, finished, applied. Server seconds.
    double upgradeStart() const { return _upgradeStart; }
    std::int32_t upgradeTime() const { return _upgradeTime; }
    double upgradeEnd() const { return _upgradeStart + _upgradeTime; }
    /// The building takes on the graphics that the player has now.
    void startUpgrade(double start, std::int32_t seconds, bool newBuildings);
    void setUpgradeFinished() { changeState(UPGRADE_FINISHED); }
    void applyUpgrade();
    bool isInUpgrade() const { return _state == UPGRADING || _state == UPGRADE_FINISHED; }

    // A production: started, finished, applied. What it makes is told by the recipe that runs or ran last.
    double productionStart() const { return _productionStart; }
    std::int32_t productionId() const { return _productionId; }
    double productionEnd() const { return _productionStart + productionTime(); }
    void startProduction(double start, std::int32_t productionId);
    void setProductionFinished() { changeState(PRODUCTION_FINISHED); }
    void applyProduction() { changeState(IDLE); }
    /// nullptr when the level has no such recipe; what is asked about it is then 0 or empty.
    const BuildingProductionDefinition* recipe() const { return _levelDefinition->getProductionById(_productionId); }
    std::int32_t productionTime() const { return recipe() ? recipe()->time : 0; }
    std::int32_t productionOutputAmount() const { return recipe() ? recipe()->amount : 0; }
    std::string_view productionOutputId() const { return recipe() ? recipe()->materialDefId : std::string_view(); }
    std::span<const BuildingProductionInput> productionInputs() const;

    /// "12 [3] (factory)"
    std::string toString() const;

private:
    void takePlaceOfLevel();
    void updateBox();
    void changeState(std::string_view state);

    Ref<BuildingDefinition> _definition;
    Ref<BuildingConstructionDefinition> _construction;
    std::string _objectId;
    std::int32_t _level;
    const BuildingLevelDefinition* _levelDefinition;
    bool _newBuildings;

    std::int32_t _tileX = 0, _tileY = 0;
    double _isoX = 0, _isoY = 0;
    BuildingBounds _box;
    Collision _collisionType = NONE_COLLISION;
    bool _isSelected = false;

    std::string_view _state = IDLE;
    double _upgradeStart = 0;
    std::int32_t _upgradeTime = 0;
    double _productionStart = 0;
    std::int32_t _productionId = 1;
};

}  // namespace brinvale
