#pragma once

#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string_view>

#include "client/model/shop/UpgradeDTOs.h"

namespace brinvale {

/// Turns the game data and what the player has now into the records that shops and upgrade windows show.
///
/// How many of a thing the player may have stands in the slots of the building that it requires, at the highest level
/// that the player has of it. So a building that requires nothing can't be bought.
class DTOUtil {
public:
    /// What can be built stands first, what can never be built again last.
    static std::vector<BuildingDTO> getBuildingDTO();
    static BuildingDTO getBuildingDTOFromDef(const BuildingDefinition& definition);

    /// The shop's ships in its order: all, or those of one event. A ship of an event is sold while that runs.
    static std::vector<ShipDTO> getShipDTO(std::optional<std::string_view> eventId = std::nullopt);
    /// Those of the new content.
    static std::vector<ShipDTO> getNewShipDTO();
    /// In the fleet and in the museum: those that count towards the shop's limit.
    static std::int32_t countShipsFromShop(std::string_view defId);

    /// One for each boat that the player may still have and for which there is a berth and a price.
    static std::vector<BoatDTO> getBoatDTO();
    /// The ground next to what is bought.
    static std::vector<BuildareaDTO> getBuildAreaDTO();
    static LevelupDTO getLevelUpDTO(std::int32_t rewardLevel, std::int32_t currentLevel);

    // Nothing for a building at its last level; the first also for a kind that has no such record.
    static std::unique_ptr<UpgradeBuildingDTO> getUpgradeBuildingDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeBigWorkshopDTO> getUpgradeBigWorkshopDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeSmallWorkshopDTO> getUpgradeSmallWorkshopDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeHouseDTO> getUpgradeHouseDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeBuildingDTO> getUpgradeFactoryDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeTownHallDTO> getTownHallDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeStorageDTO> getStorageDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeLighthouseDTO> getLighthouseDTO(BuildingModel& model);
    static std::unique_ptr<UpgradeMuseumDTO> getUpgradeMuseumDTO(BuildingModel& model);

    static bool missingMaterials(std::span<const PriceData> materialPrice);
    static bool missingGems(std::int32_t gemPrice);
    /// The name of a building or a ship in the player's language; "123456" for anything else.
    static std::string getRequirementNameLoc(const Definition* definition);

private:
    friend ShipDTO;
    static constexpr std::int32_t HIGHEST_LEVEL = std::numeric_limits<std::int32_t>::max();

    /// Nothing, without a word, where no requirement is named.
    static Ref<Definition> requirementOf(ObjectType type, std::string_view defId);
    /// nullptr unless it is a building that has the level.
    static const PriceDefinition* getPriceFromRequirement(const Definition* requirement, std::int32_t levelId);
    /// The first level from this one on that allows so many of the building; -1 when none does.
    static std::int32_t getLevelNeededForCount(const Definition& requirement, std::int32_t fromLevel,
                                               const Definition& building, std::int32_t count);
    static void judgeRequirement(BuildingDTO& line, const PriceDefinition& price);
    /// In the graphics that the player has now.
    static const std::string& textureOf(const BuildingLevelDefinition& level);

    template <class Record, class Fill>
    static std::unique_ptr<Record> upgradeOf(BuildingModel& model, Fill fill);
    static void updateUpgradeBuildingDTO(UpgradeBuildingDTO& record, BuildingModel& model,
                                         const BuildingLevelDefinition& next);
};

}  // namespace brinvale
