/*
 * Keeps the city's buildings, its ground and the work under way, and tells listeners what happens
 * to them. addBuilding() needs the construction sites, so initConstructionSites() has to run
 * before initBuildings(). Starting an upgrade or a production puts the building on a watch list
 * and sets _nextEnd to 0, so that the next update() searches the lists. What has finished leaves
 * its list there, and the player's claim then comes through upgradeBuilding() or
 * finishBuildingProduction(). _inProduction follows along: amounts are added at the start and
 * taken off at the claim.
 */
#include "client/model/buildables/BuildablesModel.h"

#include <algorithm>
#include <limits>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/settings/GridSettings.h"
#include "client/game/utils/Texts.h"
#include "client/model/Reply.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

namespace {

/// The nearest level to the asked one that the game data knows; 0 when there is none.
std::int32_t definedLevel(const BuildingDefinition& building, std::int32_t level) {
    // The lower bound comes first, so a maxLevel() of 0 wins and gives 0. From there the search
    // only goes down: asked for 7 where the maximum is 5 and level 5 has no definition, it tries 5
    // and then 4.
    level = std::min(std::max(level, 1), building.maxLevel());
    while (level > 0 && !building.getLevelDefinition(level)) --level;
    return std::max(level, 0);
}

// Copies the references, so the caller's list stays whole even if the map changes while it is
// being walked through.
template <class T>
std::vector<Ref<T>> valuesOf(const OrderedMap<std::string, Ref<T>>& map) {
    std::vector<Ref<T>> values;
    values.reserve(map.size());
    for (const auto& [id, value] : map) values.push_back(value);
    return values;
}

template <class T>
Ref<T> valueOf(const OrderedMap<std::string, Ref<T>>& map, std::string_view id) {
    const Ref<T>* value = map.find(id);
    return value ? *value : nullptr;
}

}  // namespace

void BuildablesModel::init() {
    _clock = refOf(&context().synchronizedTime());
    _clock->addTrigger(on<&BuildablesModel::update>(this), 1, true);
    // The qualified name reaches the free function; a bare playFx would mean the signal of this
    // class.
    playFx.add(on(this, "sound", [](std::string_view name) { brinvale::playFx(name); }));
}

void BuildablesModel::initConstructionSites() {
    const auto sites = context().definitions().listOf<BuildingConstructionDefinition>(ObjectType::CONSTRUCTION_SITE);
    // Keyed by name and not by defId, because getConstructionDefinitionForBuilding() asks with the
    // building's name.
    for (const auto& site : sites) _constructionSites.set(site->name(), site);
}

void BuildablesModel::initBuildings(const XmlNode& reply) {
    _buildings.clear();
    // Has to be emptied along with the buildings: startBuildingProduction() counts running
    // productions again as they are added, and old sums would be doubled.
    _inProduction.clear();
    for (const XmlNode item : reply.child("building").children("item"))
        addBuilding(reply::text(item, "def_id"), reply::flag(item, "new_buildings"),
                    {.level = reply::integer(item, "level"),
                     .tileX = reply::integer(item, "grid_x"),
                     .tileY = reply::integer(item, "grid_y"),
                     .objectId = reply::text(item, "inst_id"),
                     .productionStart = reply::real(item, "prod_start"),
                     .productionId = reply::integer(item, "prod_id"),
                     .upgradeStart = reply::real(item, "upg_start"),
                     .isUpgradeForGems = item.textOf("upg_type") == "1"});
}

void BuildablesModel::initBuildareas(const XmlNode& reply) {
    _buildareas.clear();
    _showsUnlockedGrid = _showsPossibleGrid = false;
    // A list of ids: for "1,3" the areas 1 and 3 are bought. The others get a model too, with
    // isBought false, so that they can be shown and bought later.
    const auto bought = split(reply.textOf("buildarea"), ',');
    for (const auto& area : context().definitions().listOf<BuildareaDefinition>(ObjectType::BUILD_AREA)) {
        const bool isBought = std::ranges::find(bought, area->defId()) != bought.end();
        _buildareas.set(area->defId(), make<BuildareaModel>(area, isBought));
    }
    dispatchEvent(BuildablesModelEvent(BuildablesModelEvent::BUILDAREAS_ADDED, getBuildareas()));
}

// Returns nullptr when the building, its construction site or a usable level is missing; nothing
// has been registered by then. Otherwise the building is entered in _buildings first and its work
// is started afterwards, since the start methods look it up by id.
Ref<BuildingModel> BuildablesModel::addBuilding(const std::string& defId, bool newBuildings,
                                                const Placement& placement) {
    const auto definition = context().definitions().getDefinition<BuildingDefinition>(ObjectType::BUILDING, defId);
    if (!definition) {
        log.warnVerbose("addBuilding: Building defId {0} doesn't exist!", {defId}, {"BuildablesModel.addBuilding"});
        return nullptr;
    }
    const auto construction = getConstructionDefinitionForBuilding(*definition);
    if (!construction) {
        log.warnVerbose("addBuilding: Construcion definition for building {0} doesn't exist!", {definition->name()},
                        {"BuildablesModel.addBuilding"});
        return nullptr;
    }
    const std::int32_t level = definedLevel(*definition, placement.level);
    if (level != placement.level)
        log.warnVerbose("addBuilding: Building defId {0} has no level {1}, level {2} stands in",
                        {defId, placement.level, level}, {"BuildablesModel.addBuilding"});
    if (level == 0) return nullptr;

    // A counter at 41 gives the id "41" and moves on to 42. A given id is used as it is and leaves
    // the counter alone.
    const std::string id = placement.objectId.empty() ? toText(_nextObjectId++) : placement.objectId;
    const auto building = make<BuildingModel>(definition, construction, level, id, newBuildings);
    if (building->isOnGrid()) {
        const Vector2D iso = context().gridSettings().toIso(placement.tileX, placement.tileY);
        building->setPosition(placement.tileX, placement.tileY, iso.x, iso.y);
    }
    _buildingTypes.insert(building->buildingType());
    // Must come before the starts below: they find the building through getBuilding() and would do
    // nothing without this entry.
    _buildings.set(id, building);
    if (placement.upgradeStart > 0) startBuildingUpgrade(id, placement.upgradeStart, placement.isUpgradeForGems);
    // A building that is busy with its upgrade can't take up its production yet. The placement is
    // laid by until upgradeBuilding() starts it with the original productionStart, so the time
    // spent waiting still counts.
    if (placement.productionStart > 0 && building->state() != BuildingModel::IDLE)
        _productionsAfterUpgrade.set(id, placement);
    else if (placement.productionStart > 0)
        startBuildingProduction(id, placement.productionStart, placement.productionId);
    if (placement.dispatchAdded) tell(BuildablesModelEvent::BUILDINGS_ADDED, building);
    // Attached last, so that state changes made while the work is restored above are not passed on
    // as BUILDINGS_STATE_CHANGED.
    building->addEventListener(BuildingModelStateEvent::STATE_CHANGED, on<&BuildablesModel::onStateChanged>(this));
    return building;
}

void BuildablesModel::removeBuilding(std::string_view objectId) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // Listeners already find the city without the building when they are told; the local reference
    // keeps it alive for them.
    _buildings.erase(building->objectId());
    tell(BuildablesModelEvent::BUILDINGS_REMOVED, building);
    building->removeEventListener(BuildingModelStateEvent::STATE_CHANGED, on<&BuildablesModel::onStateChanged>(this));
}

// The map's key has to match the building's own id, so the entry is erased under the old id before
// the new one is set. The caller must hold a reference of its own, because the erased entry could
// be the last one.
void BuildablesModel::assignObjectId(BuildingModel& building) {
    _buildings.erase(building.objectId());
    building.setObjectId(toText(_nextObjectId++));
    _buildings.set(building.objectId(), refOf(&building));
}

void BuildablesModel::setPosition(std::string_view objectId, std::int32_t tileX, std::int32_t tileY,
                                  bool updateCollision) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // Dropping a building on the tile where it already stands makes no sound.
    if (tileX != building->tileX() || tileY != building->tileY()) playFx.dispatch(FxKey::BUILDING_MOVE);
    if (updateCollision) {
        // Judged for the tile that is asked for, before the move. A building that collides still
        // moves there; it is only marked.
        const bool isFree = canStandAt(*building, tileX, tileY);
        const auto collision = isFree ? BuildingModel::NOT_COLLIDING : BuildingModel::COLLIDING;
        if (collision != building->collisionType()) building->setCollisionType(collision);
    }
    const Vector2D iso = context().gridSettings().toIso(tileX, tileY);
    building->setPosition(tileX, tileY, iso.x, iso.y);
    tell(BuildablesModelEvent::BUILDINGS_MOVED, building);
}

bool BuildablesModel::canStandAt(const BuildingModel& building, std::int32_t tileX, std::int32_t tileY) const {
    return !isCollidingWithBuilding(building, tileX, tileY) && !isOutOfBuildTiles(building, tileX, tileY);
}

// A building's tile is the corner of its ground with the highest column and row.
bool BuildablesModel::isCollidingWithBuilding(const BuildingModel& moving, std::int32_t tileX,
                                              std::int32_t tileY) const {
    // Each span covers the tiles from end - size + 1 to end. A building 3 wide at column 10 covers
    // 8 to 10; one 2 wide at column 7 covers 6 and 7 and is clear of it, as 7 > 10 - 3 fails, but
    // at column 8 they overlap. In 64 bits the subtraction can't overflow.
    const auto overlap = [](std::int64_t end, std::int64_t size, std::int64_t otherEnd, std::int64_t otherSize) {
        return otherEnd - otherSize < end && otherEnd > end - size;
    };
    return std::ranges::any_of(_buildings, [&](const auto& entry) {
        const BuildingModel& other = *entry.second;
        // The building is left out by its address, or it would collide with its own old place.
        // Both axes must overlap: sharing columns alone is no collision.
        return &other != &moving && overlap(tileX, moving.tileWidth(), other.tileX(), other.tileWidth()) &&
               overlap(tileY, moving.tileHeight(), other.tileY(), other.tileHeight());
    });
}

bool BuildablesModel::isOutOfBuildTiles(const BuildingModel& moving, std::int32_t tileX, std::int32_t tileY) const {
    const auto isBuildable = [this](std::int32_t column, std::int32_t row) {
        return std::ranges::any_of(_buildareas, [&](const auto& entry) {
            return entry.second->isBought && entry.second->hasTile(column, row);
        });
    };
    // Goes back from the corner: a 2 by 2 building at (10, 5) needs columns 10 and 9 in rows 5 and
    // 4. Each tile is looked up by itself, so a building may span two bought areas.
    for (std::int32_t i = 0; i < moving.tileWidth(); ++i)
        for (std::int32_t j = 0; j < moving.tileHeight(); ++j)
            if (!isBuildable(tileX - i, tileY - j)) return true;
    return false;
}

void BuildablesModel::changeBuildingsSelection(const std::vector<std::string>& objectIds, bool isSelected) {
    // Ids that no building has are passed over.
    for (const std::string& id : objectIds)
        if (const auto building = getBuilding(id)) building->setSelected(isSelected);
}

Ref<BuildingModel> BuildablesModel::getBuilding(std::string_view objectId) const {
    return valueOf(_buildings, objectId);
}

std::vector<Ref<BuildingModel>> BuildablesModel::getBuildings() const { return valuesOf(_buildings); }

// Counts whatever stands in _buildings, and so also a building from the shop whose place isn't
// confirmed yet.
std::int32_t BuildablesModel::getBuildingDefIdCount(std::string_view defId) const {
    return static_cast<std::int32_t>(
        std::ranges::count_if(_buildings, [&](const auto& entry) { return entry.second->defId() == defId; }));
}

std::int32_t BuildablesModel::getBuildingDefIdMaxLevel(std::string_view defId) const {
    std::int32_t highest = 0;
    for (const auto& [id, building] : _buildings)
        if (building->defId() == defId) highest = std::max(highest, building->level());
    return highest;
}

// With several of the same type, the first in the map's order is returned.
Ref<BuildingModel> BuildablesModel::getBuildingByType(std::string_view type) const {
    for (const auto& [id, building] : _buildings)
        if (building->buildingType() == type) return building;
    return nullptr;
}

// The first match in the map's order wins. Whether it produces at all is asked first, so other
// buildings are not asked for an output.
Ref<BuildingModel> BuildablesModel::getFactoryByOutputMaterial(std::string_view materialId) const {
    for (const auto& [id, building] : _buildings)
        if (building->isProductionBuilding() && building->productionOutputId() == materialId) return building;
    return nullptr;
}

// These three look at what stands in the city now and turn false again after a removal, unlike
// existBuildingType(), whose set of types is never reduced.
bool BuildablesModel::bigWorkshopBuilt() const { return getBuildingByType(BuildingType::BIG_WORKSHOP) != nullptr; }
bool BuildablesModel::tavernBuilt() const { return getBuildingByType(BuildingType::TAVERN) != nullptr; }
bool BuildablesModel::storageBuilt() const { return getBuildingByType(BuildingType::STORAGE) != nullptr; }

Ref<BuildingConstructionDefinition> BuildablesModel::getConstructionDefinitionForBuilding(
    const BuildingDefinition& building) const {
    return valueOf(_constructionSites, building.name());
}

void BuildablesModel::update() {
    const double now = static_cast<double>(_clock->timestamp());
    // Spares the search on most ticks. With ends at 100 and 130, the tick at 100 takes the first
    // and sets _nextEnd to 130, and the ticks until then return here. With nothing left to wait
    // for it is infinity, until a start sets it to 0.
    if (now < _nextEnd) return;

    // Whoever hears that one has finished may start the next, so the lists are in order before anybody does.
    double nextEnd = std::numeric_limits<double>::infinity();
    // Splits a list in one pass: finished buildings move to the result, and the others stay and
    // lower nextEnd. Both calls share nextEnd, so it ends up as the earliest end among upgrades
    // and productions.
    const auto takeFinished = [&](Watched& watched, double (BuildingModel::*end)() const) {
        Watched finished;
        std::erase_if(watched, [&](const Ref<BuildingModel>& building) {
            const double itsEnd = ((*building).*end)();
            if (itsEnd <= now)
                finished.push_back(building);
            else
                nextEnd = std::min(nextEnd, itsEnd);
            return itsEnd <= now;
        });
        return finished;
    };
    const Watched upgrades = takeFinished(_upgrades, &BuildingModel::upgradeEnd);
    Watched productions = takeFinished(_productions, &BuildingModel::productionEnd);
    // Stored before anybody is told. A listener that starts new work sets _nextEnd to 0, and
    // writing it later would undo that.
    _nextEnd = nextEnd;

    for (const auto& building : upgrades) building->setUpgradeFinished();
    // An upgrade has the building for itself: what it made before was claimed before.
    std::erase_if(productions, [](const auto& building) { return building->isInUpgrade(); });
    for (const auto& building : productions) building->setProductionFinished();
    // One sound for the whole tick, however many have finished.
    if (!upgrades.empty()) playFx.dispatch(FxKey::BUILDING_UPGRADE_FINISHED);
    if (!productions.empty()) playFx.dispatch(FxKey::BUILDING_PRODUCTION_FINISHED);
}

// A second entry for the same building would have it reported as finished twice.
void BuildablesModel::watch(Watched& watched, const Ref<BuildingModel>& building) {
    if (std::ranges::find(watched, building) == watched.end()) watched.push_back(building);
}

void BuildablesModel::onStateChanged(const BuildingModelStateEvent& event) {
    // The cast holds because this handler is only attached to buildings, in addBuilding().
    tell(BuildablesModelEvent::BUILDINGS_STATE_CHANGED, refOf(static_cast<BuildingModel*>(event.target)));
}

void BuildablesModel::tell(std::string_view type, const Ref<BuildingModel>& building) {
    dispatchEvent(BuildablesModelEvent(type, building));
}

void BuildablesModel::startBuildingUpgrade(std::string_view objectId, double upgradeStart, bool forGems) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // The time comes from the level being built, not from the present one: a building at level 2
    // takes the upgradeTime of level 3, or its gemUpgradeTime. At the last level there is no next
    // one and nothing starts.
    const BuildingLevelDefinition* next = building->definition().getLevelDefinition(building->level() + 1);
    if (!next) {
        log.warn("Building {0} has no level to be upgraded to", {building->toString()});
        return;
    }
    watch(_upgrades, building);
    // The new work may end before what is being waited for, say at 300 while _nextEnd is 500. Zero
    // makes the next tick search again.
    _nextEnd = 0;
    building->startUpgrade(upgradeStart, forGems ? next->gemUpgradeTime : next->upgradeTime,
                           context().playerModel().newBuildings());
}

void BuildablesModel::speedupBuildingUpgrade(std::string_view objectId) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // Taken off the list first, or update() would finish it a second time at its regular end.
    std::erase(_upgrades, building);
    building->setUpgradeFinished();
}

void BuildablesModel::upgradeBuilding(std::string_view objectId) {
    const auto building = getBuilding(objectId);
    if (!building || !building->upgradeAvailable()) return;
    building->applyUpgrade();
    // Comes after applyUpgrade(), because startBuildingProduction() looks the production up at the
    // building's present level.
    if (const Placement* waiting = _productionsAfterUpgrade.find(objectId)) {
        startBuildingProduction(objectId, waiting->productionStart, waiting->productionId);
        // Erased only now, since waiting points into this map and is read by the call above.
        _productionsAfterUpgrade.erase(building->objectId());
    }
    _nextEnd = 0;  // another level may have another time for what is still being made
    tell(BuildablesModelEvent::BUILDINGS_UPGRADED, building);
}

void BuildablesModel::startBuildingProduction(std::string_view objectId, double productionStart,
                                              std::int32_t productionId) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // Refused before the building is watched or counted, so an unknown production leaves no trace
    // in the lists or the sums.
    if (!building->levelDefinition().getProductionById(productionId)) {
        log.warn("Building {0} has no production {1} at level {2}",
                 {building->toString(), productionId, building->level()});
        return;
    }
    watch(_productions, building);
    _nextEnd = 0;
    building->startProduction(productionStart, productionId);
    // Has to follow startProduction(), as the material and the amount are read from the building's
    // current production.
    countProduction(*building, 1);
}

void BuildablesModel::finishBuildingProduction(std::string_view objectId) {
    const auto building = getBuilding(objectId);
    if (!building) return;
    // Has to come before applyProduction(), while the building can still say what it was making
    // and how much.
    countProduction(*building, -1);
    building->applyProduction();
}

void BuildablesModel::speedupBuildingProduction(std::string_view objectId) {
    finishBuildingProduction(objectId);
    // Without this the building would stay watched until the regular end. An unknown id gives
    // nullptr, which is on no list, because watch() only gets buildings that were found.
    std::erase(_productions, getBuilding(objectId));
}

// The sign is 1 at the start and -1 at the claim: a production of 20 adds 20 and later takes the
// same 20 off. The entry itself stays in the map. A museum's output is never counted, nor is a
// material without a definition.
void BuildablesModel::countProduction(const BuildingModel& building, int sign) {
    if (building.buildingType() == BuildingType::MUSEUM) return;
    const std::string id(building.productionOutputId());
    MaterialVO* material = _inProduction.find(id);
    if (!material) {
        const auto definition = context().definitions().getDefinition<MaterialDefinition>(ObjectType::MATERIAL, id);
        if (!definition) return;
        material = &(_inProduction[id] = MaterialVO::fromDefinition(*definition));
    }
    material->setAmount(material->amount() + sign * double(building.productionOutputAmount()));
}

double BuildablesModel::commoditesCountInProduction(std::string_view materialId) const {
    // A named material is answered whether or not it is a commodity; one that was never started
    // gives 0. Without an id, only commodities are summed.
    if (!materialId.empty()) {
        const MaterialVO* material = _inProduction.find(materialId);
        return material ? material->amount() : 0;
    }
    double total = 0;
    for (const auto& [id, material] : _inProduction)
        if (material.isComodity()) total += material.amount();
    return total;
}

std::vector<Ref<BuildareaModel>> BuildablesModel::getBuildareas() const { return valuesOf(_buildareas); }
Ref<BuildareaModel> BuildablesModel::getBuildarea(std::string_view defId) const { return valueOf(_buildareas, defId); }

void BuildablesModel::buyBuildarea(std::string_view defId) {
    const auto area = getBuildarea(defId);
    if (!area) return;
    // Set before the event, so listeners can already build here: canStandAt() accepts the tiles of
    // bought areas.
    area->isBought = true;
    dispatchEvent(BuildablesModelEvent(BuildablesModelEvent::BUILDAREAS_BOUGHT, std::vector{area}));
}

void BuildablesModel::showUnlockedBuildareaGrid(bool show) {
    // Remembered apart from the areas, so that renderBuildareaGrid() can answer without going
    // through them. Areas that aren't bought keep their flag as it was.
    _showsUnlockedGrid = show;
    for (const auto& [id, area] : _buildareas)
        if (area->isBought) area->renderAsUnlockedGrid = show;
}

void BuildablesModel::showPossibleBuildareaGrid(std::string_view defId, bool show) {
    _showsPossibleGrid = show;
    // Touches only the named area, bought or not.
    if (const auto area = getBuildarea(defId)) area->renderAsPossibleGrid = show;
}

}  // namespace brinvale
