#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/model/IInteractable.h"

// What shops and bubbles offer, as DTOUtil has found it at one moment. Windows read a verdict in this order: the
// player's level, the limit, the requirement, the materials.

namespace brinvale {

class BoatDock;
class BuildareaModel;

/// A line of the building shop.
struct BuildingDTO {
    Ref<const BuildingDefinition> definition;
    std::string defId;
    ObjectType typeId;
    std::string texture;  ///< of level 1, in the player's graphics
    std::string xp;

    bool requirementNeed = false;  ///< also set with each of the two other blocks
    // When a requirement is the reason: which, and the level that lifts it.
    Ref<Definition> requirement;
    ObjectType requirementTypeId;
    std::string requirementDefId;
    std::int32_t requirementLevel = 0;

    // Both 0 until the required building stands.
    std::int32_t maxCount = 0;  ///< at its present level
    std::int32_t currentCount = 0;
    bool maximumCountBuild = false;  ///< none of its levels allows one more

    bool playerLevelNeed = false;
    std::string playerLevel;  ///< only when it is needed
    bool gemsNeed = false;
    std::int32_t gemPrice = 0;  ///< only when they are needed
    std::vector<PriceData> materialPrice;
    bool missingMaterials = false;

    bool showDetail = false;  ///< the shop's row has turned to its description

    /// Nothing but its price stands in the way.
    bool isUnlocked() const { return !playerLevelNeed && !maximumCountBuild && !requirementNeed; }
};

/// A line of the ship shop.
struct ShipDTO {
    /// Fills it for the player as they are now.
    void updateFromDefinition(const Ref<ShipDefinition>& ship);

    Ref<ShipDefinition> definition;
    std::string defId;
    ObjectType typeId;
    double xp = 0;
    std::string textureShop;
    std::string name;  ///< in the player's language
    std::int32_t startLevel = 0;
    std::int32_t totalLevels = 0;
    // Sailors and capacity at the first level and at the last.
    std::int32_t tax = 0, taxMax = 0;
    std::int32_t capacity = 0, capacityMax = 0;
    std::int32_t slotUsage = 0;
    std::vector<PriceData> materialPrice;
    std::int32_t gemPrice = 0;

    bool requirementNeed = false;
    // Only when it is needed.
    std::string requirementName;
    ObjectType requirementTypeId;
    std::string requirementDefId;
    std::int32_t requirementLevel = 0;

    // Both 0 until the required building stands. Only ships from the shop count.
    std::int32_t maxCount = 0;
    std::int32_t currentCount = 0;
    bool maximumCountBuild = false;

    bool playerLevelNeed = false;
    std::int32_t playerLevel = 0;

    /// Nothing but its price stands in the way.
    bool isUnlocked() const { return !playerLevelNeed && !maximumCountBuild && !requirementNeed; }
    std::string toString() const { return "Ship Def " + defId; }
};

/// A fishing boat for a free berth.
struct BoatDTO : IInteractable {
    std::string defId;
    ObjectType typeId;
    std::string texture;  ///< the model of the level that boats have now
    Ref<BoatDock> dock;
    std::vector<PriceData> materialPrice;
    double x = 0, y = 0;

    ObjectType objectType() const override { return ObjectType::BOAT; }
    Rect bounds() const override { return {x, y, 100, 100}; }
};

/// Ground that is for sale.
struct BuildareaDTO : IInteractable {
    Ref<BuildareaModel> model;
    std::string defId;
    std::int32_t xp = 0;
    double x = 0, y = 0;
    std::vector<PriceData> materialPrice;
    bool missingMaterials = false;
    std::int32_t gemPrice = 0;
    bool gemsNeed = false;

    bool requirementNeed = false;
    // Only when it is needed.
    std::string requirementName;
    std::int32_t requirementLevel = 0;

    /// Where the offer hangs.
    Rect gridCenter() const;
    ObjectType objectType() const override { return ObjectType::BUILD_AREA; }
    Rect bounds() const override;
};

/// One reward of a level.
struct LevelupRewardDTO {
    std::string defId;
    ObjectType typeId;
    double amount = 0;
    std::string name{};
    std::string texture{};  ///< of the UI package; for a ship, its picture of the shop
};

/// The level that the player has reached, and the rewards of the one before.
struct LevelupDTO {
    std::int32_t currentLevel = 0;
    std::vector<LevelupRewardDTO> rewards{};
};

}  // namespace brinvale
