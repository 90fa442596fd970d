#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "base/Signal.h"
#include "client/model/buildables/BuildareaModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/material/MaterialModel.h"

namespace brinvale {

class SynchronizedTime;
class XmlNode;

struct BuildablesModelEvent : Event {
    static constexpr std::string_view BUILDINGS_ADDED = "BuildablesModelEvent.BUILDINGS_ADDED";
    static constexpr std::string_view BUILDINGS_REMOVED = "BuildablesModelEvent.BUILDINGS_REMOVED";
    static constexpr std::string_view BUILDINGS_MOVED = "BuildablesModelEvent.BUILDINGS_MOVED";
    static constexpr std::string_view BUILDINGS_UPGRADED = "BuildablesModelEvent.BUILDINGS_UPGRADED";
    static constexpr std::string_view BUILDINGS_STATE_CHANGED = "BuildablesModelEvent.BUILDINGS_STATE_CHANGED";
    static constexpr std::string_view BUILDAREAS_ADDED = "BuildablesModelEvent.BUILDAREAS_ADDED";
    static constexpr std::string_view BUILDAREAS_BOUGHT = "BuildablesModelEvent.BUILDAREAS_BOUGHT";

    BuildablesModelEvent(std::string_view type, Ref<BuildingModel> building)
        : Event(type), buildings{std::move(building)} {}
    BuildablesModelEvent(std::string_view type, std::vector<Ref<BuildareaModel>> buildareas)
        : Event(type), buildareas(std::move(buildareas)) {}

    // What the event is about; the other list is empty.
    std::vector<Ref<BuildingModel>> buildings;
    std::vector<Ref<BuildareaModel>> buildareas;
};

/// The city: its buildings, its ground, and what is being built and made. Once a second it looks whether something has
/// finished.
///
/// A building from the shop stands in the city before it is paid for, under the id BuildingModel::NEW_ID. The player
/// then confirms its place, and assignObjectId() gives it an id of its own; or gives it up, and removeBuilding() makes
/// it as if it had never stood there.
class BuildablesModel : public ContextEventDispatcher {
public:
    void init() override;

    // Filling, in this order.
    void setNextBuildingObjectId(double id) { _nextObjectId = toInt32(id); }
    void initConstructionSites();
    void initBuildings(const XmlNode& reply);
    void initBuildareas(const XmlNode& reply);

    /// Where a building stands and what it is busy with.
    struct Placement {
        std::int32_t level = 1;
        std::int32_t tileX = 0, tileY = 0;
        std::string objectId{};  ///< empty for the next free one
        double productionStart = 0;
        std::int32_t productionId = 0;
        double upgradeStart = 0;
        bool isUpgradeForGems = false;
        bool dispatchAdded = false;
    };
    /// Nothing, and a warning, when the game data doesn't know the building.
    Ref<BuildingModel> addBuilding(const std::string& defId, bool newBuildings, const Placement& placement);
    void removeBuilding(std::string_view objectId);
    void assignObjectId(BuildingModel& building);
    /// With `updateCollision` the building shows whether it may stand there.
    void setPosition(std::string_view objectId, std::int32_t tileX, std::int32_t tileY, bool updateCollision);
    /// Whether that ground is bought, and no other building stands on it.
    bool canStandAt(const BuildingModel& building, std::int32_t tileX, std::int32_t tileY) const;
    void changeBuildingsSelection(const std::vector<std::string>& objectIds, bool isSelected);

    Ref<BuildingModel> getBuilding(std::string_view objectId) const;
    std::vector<Ref<BuildingModel>> getBuildings() const;
    std::int32_t getBuildingDefIdCount(std::string_view defId) const;
    /// 0 when there is none.
    std::int32_t getBuildingDefIdMaxLevel(std::string_view defId) const;
    Ref<BuildingModel> getBuildingByType(std::string_view type) const;
    Ref<BuildingModel> getFactoryByOutputMaterial(std::string_view materialId) const;
    /// Whether such a building has ever been added in this run.
    bool existBuildingType(std::string_view type) const { return _buildingTypes.contains(type); }
    bool bigWorkshopBuilt() const;
    bool tavernBuilt() const;
    bool storageBuilt() const;
    Ref<BuildingConstructionDefinition> getConstructionDefinitionForBuilding(const BuildingDefinition& building) const;

    // Each does nothing for an id that no building has. Times are server seconds.
    void startBuildingUpgrade(std::string_view objectId, double upgradeStart, bool forGems);
    void speedupBuildingUpgrade(std::string_view objectId);
    /// The player takes over the next level.
    void upgradeBuilding(std::string_view objectId);
    void startBuildingProduction(std::string_view objectId, double productionStart, std::int32_t productionId);
    /// The player takes the goods.
    void finishBuildingProduction(std::string_view objectId);
    void speedupBuildingProduction(std::string_view objectId);
    /// How much of a material is being made; without an id, how much will take room in the storage.
    double commoditesCountInProduction(std::string_view materialId = {}) const;

    std::vector<Ref<BuildareaModel>> getBuildareas() const;
    Ref<BuildareaModel> getBuildarea(std::string_view defId) const;
    void buyBuildarea(std::string_view defId);
    void showUnlockedBuildareaGrid(bool show);
    void showPossibleBuildareaGrid(std::string_view defId, bool show);
    /// Whether the city draws any grid at all.
    bool renderBuildareaGrid() const { return _showsUnlockedGrid || _showsPossibleGrid; }

    /// The names of sound effects, at the moments when they belong.
    BrinvaleSignal<std::string_view> playFx;

private:
    using Watched = std::vector<Ref<BuildingModel>>;

    void update();
    static void watch(Watched& watched, const Ref<BuildingModel>& building);
    void onStateChanged(const BuildingModelStateEvent& event);
    void tell(std::string_view type, const Ref<BuildingModel>& building);
    void countProduction(const BuildingModel& building, int sign);
    bool isCollidingWithBuilding(const BuildingModel& moving, std::int32_t tileX, std::int32_t tileY) const;
    bool isOutOfBuildTiles(const BuildingModel& moving, std::int32_t tileX, std::int32_t tileY) const;

    Ref<SynchronizedTime> _clock;
    OrderedMap<std::string, Ref<BuildingModel>> _buildings;
    std::set<std::string, std::less<>> _buildingTypes;
    OrderedMap<std::string, Ref<BuildingConstructionDefinition>> _constructionSites;  // by the name of their buildings
    OrderedMap<std::string, Ref<BuildareaModel>> _buildareas;
    OrderedMap<std::string, MaterialVO> _inProduction;
    OrderedMap<std::string, Placement> _productionsAfterUpgrade;  // of buildings that a login found at both
    Watched _upgrades, _productions;                              // those that still have to finish
    double _nextEnd = 0;                                          // none of them does before this server second
    std::int64_t _nextObjectId = 0;
    bool _showsUnlockedGrid = false;
    bool _showsPossibleGrid = false;
};

}  // namespace brinvale
