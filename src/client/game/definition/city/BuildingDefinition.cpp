/*
 * Turns a building's item into its definition, level by level and recipe by recipe.
 * BuildingDefinition::initBy reads the fields of the whole building and builds the list of levels;
 * the constructor of each level in turn builds its recipes, its price and a look for either set of
 * graphics. Lookups then return pointers into those lists, which hold good only while the lists
 * stay unchanged. The construction site is read on its own and has no levels.
 */
#include "client/game/definition/city/BuildingDefinition.h"

#include "base/Numbers.h"

namespace brinvale {

namespace {

/// The fields of the new graphics have the names of the classic ones with an ending.
BuildingLook classicLook(const Item& level) {
    // Designated initialisers must follow the order in which BuildingLook declares its fields, so
    // a new field needs the same place here and in newLook.
    return {.texture = Definition::getValueString(level, "texture"),
            .pivotX = Definition::getValueInt(level, "pivot_x"),
            .pivotY = Definition::getValueInt(level, "pivot_y"),
            .isoWidth = Definition::getValueInt(level, "iso_width"),
            .isoHeight = Definition::getValueInt(level, "iso_height"),
            .isoX = Definition::getValueInt(level, "iso_x"),
            .isoY = Definition::getValueInt(level, "iso_y"),
            .bounds = Definition::getBuildingBounds(level, "bounds")};
}

// A field left out here would keep its default in the new graphics, as nothing falls back to the
// classic value.
BuildingLook newLook(const Item& level) {
    return {.texture = Definition::getValueString(level, "texture_new"),
            .pivotX = Definition::getValueInt(level, "pivot_x_new"),
            .pivotY = Definition::getValueInt(level, "pivot_y_new"),
            .isoWidth = Definition::getValueInt(level, "iso_width_new"),
            .isoHeight = Definition::getValueInt(level, "iso_height_new"),
            .isoX = Definition::getValueInt(level, "iso_x_new"),
            .isoY = Definition::getValueInt(level, "iso_y_new"),
            .bounds = Definition::getBuildingBounds(level, "bounds_new")};
}

PriceDefinition priceOf(const Item& level) {
    PriceDefinition price;
    price.requirementTypeId = Definition::getValueType(level, "req_type");
    price.requirementDefId = Definition::getValueString(level, "req_id");
    price.requirementLevel = Definition::getValueInt(level, "req_level");
    price.playerLevel = Definition::getValueInt(level, "player_level");
    price.playerLevelGem = Definition::getValueInt(level, "player_level_gem");
    price.xp = Definition::getValueInt(level, "xp");
    price.gemPrice = Definition::getValueInt(level, "gem_price");
    price.updateMaterialPrice(level);
    // The slots must be read before the price is handed over, since the level's constructor sums
    // its storage from them.
    price.updateValueSlots(level);
    return price;
}

}  // namespace

BuildingProductionDefinition::BuildingProductionDefinition(const Item& output)
    : id(Definition::getValueInt(output, "id")),
      materialDefId(Definition::getValueString(output, "material_id")),
      amount(Definition::getValueInt(output, "amount")),
      time(Definition::getValueInt(output, "time")),
      inputs(output.list("inputs", "input", [](const Item& input) {
          // The inputs need a converter because BuildingProductionInput, unlike recipes and
          // levels, has no constructor that takes an Item.
          return BuildingProductionInput{Definition::getValueString(input, "id"),
                                         Definition::getValueInt(input, "amount")};
      })) {}

// The members are set before the body runs, so price.slots is complete when storageCapacity, which
// starts at 0, is summed from it. Two MATERIAL slots of id "0" with 50 and 30 give 80; a MATERIAL
// slot of another id adds nothing.
BuildingLevelDefinition::BuildingLevelDefinition(const Item& level)
    : levelId(toInt32(parseReal(level.attribute("id")))),
      xp(Definition::getValueNumber(level, "xp")),
      upgradeTime(Definition::getValueInt(level, "upgrade_time")),
      gemUpgradeTime(Definition::getValueInt(level, "gem_upgrade_time")),
      gemPrice(Definition::getValueInt(level, "gem_price")),
      boatLevel(Definition::getValueInt(level, "boat_level")),
      sailorsRegen(Definition::getValueInt(level, "sailors_regen")),
      sailorsCapacity(Definition::getValueInt(level, "sailors_cap")),
      production(level.list<BuildingProductionDefinition>("prod_outputs", "prod_output")),
      price(priceOf(level)),
      look(classicLook(level)),
      lookNew(newLook(level)),
      animations(Definition::getValueArray(level, "animations")),
      particles(particlesOf(level, "particle_new")) {
    // Several slots of storage add up; of every other kind only the first counts.
    for (const SlotDefinition& slot : price.slots)
        if (slot.typeId == ObjectType::MATERIAL && slot.defId == "0") storageCapacity += slot.amount;
}

// Searches by the recipe's own id, not by its place in the list. The pointer leads into production
// and lasts no longer than that list does.
const BuildingProductionDefinition* BuildingLevelDefinition::getProductionById(std::int32_t id) const {
    const auto recipe = std::ranges::find(production, id, &BuildingProductionDefinition::id);
    return recipe == production.end() ? nullptr : &*recipe;
}

void BuildingDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _buildingType = getValueString(item, "type");
    _hide = getValueBoolean(item, "hide");
    _isOnGrid = getValueBoolean(item, "on_grid");
    _tileWidth = getValueInt(item, "tile_width");
    _tileHeight = getValueInt(item, "tile_height");
    _nameLoc = getValueString(item, "name_loc");
    _descLoc = getValueString(item, "desc_loc");
    _maxLevel = getValueInt(item, "max_level");
    _upgradePriority = getValueInt(item, "upgrade_priority");
    _levels = item.list<BuildingLevelDefinition>("levels", "level");
}

const BuildingLevelDefinition* BuildingDefinition::getLevelDefinition(std::int32_t level) const {
    // Both limits count: with a max_level of 5 and three levels listed, 4 gives nullptr, and so it
    // does with a max_level of 3 and five listed. The test for less than 1 keeps level 0 from
    // reaching index -1 below.
    if (level < 1 || level > _maxLevel || static_cast<std::size_t>(level) > _levels.size()) return nullptr;
    return &_levels[level - 1];
}

std::int32_t BuildingDefinition::notifId() const { return toInt32(parseReal(defId())); }

void BuildingConstructionDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _tileWidth = getValueInt(item, "tile_width");
    _tileHeight = getValueInt(item, "tile_height");
    _texture = getValueString(item, "texture");
    _textureNew = getValueString(item, "texture_new");
    // One set of bounds serves both textures.
    _bounds = getBuildingBounds(item, "bounds");
}

}  // namespace brinvale
