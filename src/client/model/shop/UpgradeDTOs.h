#pragma once

#include "client/model/shop/ShopDTOs.h"

// What the next level of a building costs, requires and brings, as DTOUtil has found it at one moment.

namespace brinvale {

class BuildingModel;

/// What all buildings have, and all that a factory has.
struct UpgradeBuildingDTO {
    virtual ~UpgradeBuildingDTO() = default;

    Ref<BuildingModel> building;
    std::string nameLoc;  ///< the name itself, in the player's language
    std::int32_t newLevel = 0;
    std::string currentTexture;  ///< in the building's graphics
    std::string newTexture;      ///< in the player's
    double xp = 0;
    std::int32_t shipSlots = 0;

    std::int32_t upgradeTime = 0;  ///< seconds
    std::vector<PriceData> materialPrice;
    bool missingMaterials = false;
    std::int32_t gemUpgradeTime = 0;
    std::int32_t gemPrice = 0;
    bool gemsNeeded = false;

    // Each text is set only when its flag is.
    bool playerLevelNeed = false;
    std::string playerLevel;
    bool playerLevelGemNeed = false;
    std::string playerLevelGem;
    bool requirementNeed = false;
    std::string requirementLevel, requirementName;

    /// It could begin now, for materials.
    bool upgradePossible() const;
};

struct UpgradeBigWorkshopDTO : UpgradeBuildingDTO {
    std::int32_t currentMaxCount = 0;  ///< ship slots
    std::int32_t newMaxCount = 0;      ///< how many more
};

struct UpgradeSmallWorkshopDTO : UpgradeBuildingDTO {
    std::int32_t currentMaxCount = 0;  ///< boats
    std::int32_t newMaxCount = 0;      ///< how many more
    // All the turns of one trip: their catch and their seconds.
    std::int32_t currentProfit = 0, newProfit = 0;
    std::int32_t currentTime = 0, newTime = 0;
};

struct UpgradeHouseDTO : UpgradeBuildingDTO {
    std::int32_t currentRegeneration = 0, regenerationIncrement = 0;
    std::int32_t currentRegenerationLimit = 0, regenerationLimitIncrement = 0;
};

struct UpgradeTownHallDTO : UpgradeHouseDTO {
    /// The buildings of which more may stand: definition, texture, and the limit before (currentCount) and after.
    std::vector<BuildingDTO> items;
};

struct UpgradeStorageDTO : UpgradeBuildingDTO {
    std::int32_t lblCapacityNumber = 0;
    std::int32_t lblCapacityLevelNumber = 0;  ///< how much more
};

struct UpgradeLighthouseDTO : UpgradeBuildingDTO {
    std::int32_t lblNumberOfContractsNumber = 0;
    std::int32_t lblNumberOfContractsUpgradeNumber = 0;  ///< how many more
};

/// showMuseumUpgrade puts it into a view.
struct UpgradeMuseumDTO : UpgradeBuildingDTO {
    std::int32_t currentSlots = 0, newSlots = 0;
    // All the turns of one cycle: their coins for each ship, and their seconds.
    std::int32_t currentProfit = 0, newProfit = 0;
    std::int32_t currentTime = 0, newTime = 0;
};

}  // namespace brinvale
