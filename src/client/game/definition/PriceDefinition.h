#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/game/definition/Item.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// An amount of one material.
struct PriceData {
    std::string defId;
    std::int32_t amount = 0;
};

/// How many objects of a kind a level allows. The id "0" stands for the kind as a whole.
struct SlotDefinition {
    ObjectType typeId;
    std::string defId;
    std::int32_t amount = 0;
};

/// What a level of a building or ship, or a build area, costs and requires, and what it grants. Its owner fills what it
/// knows.
struct PriceDefinition {
    std::vector<PriceData> materialPrice;
    std::int32_t gemPrice = 0;
    std::int32_t playerLevel = 0;     ///< needed to pay with materials
    std::int32_t playerLevelGem = 0;  ///< needed to pay with gems
    std::int32_t xp = 0;              ///< what the player learns from it
    std::vector<SlotDefinition> slots;

    // What must stand first; NULL_TYPE for nothing.
    ObjectType requirementTypeId;
    std::string requirementDefId;
    std::int32_t requirementLevel = 0;

    /// Reads the "materials" of an element.
    void updateMaterialPrice(const Item& element);
    /// Reads the "slots" of an element.
    void updateValueSlots(const Item& element);

    /// The amount of the first slot of exactly this kind and id; 0 when there is none.
    std::int32_t getSlotCount(ObjectType type, std::string_view defId = "0") const;
};

}  // namespace brinvale
