/*
 * Carries out the tasks of a city: buildings, their upgrades and production, land and barrels.
 * addCityBookings() enters the handlers by name; a handler finds its building by inst_id, checks
 * its state, then changes the ledger's rows, stock and counts. A work lasts from the moment its
 * start time is set until that field is erased, and a building has one at a time. The hurry
 * handlers pay for the time left and then go through the ordinary finish.
 */
#include "server/ledger/CityBookings.h"

#include <algorithm>

#include "client/game/definition/city/BarrelDefinition.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/CityRules.h"
#include "server/ledger/Ledger.h"

namespace brinvale {

namespace {

// Null for a def_id without a definition; callers pass over such a building instead of refusing.
const BuildingDefinition* kindOfBuilding(const Ledger& ledger, const Row& building) {
    return ledger.findDefinition<BuildingDefinition>(ObjectType::BUILDING, building.text("def_id"));
}

Row buildingOfTask(const Ledger& ledger, const Entry& task) {
    return ledger.instance("building", task.text("inst_id"));
}

/// The building, which must be at the work that began at the time in that field.
Row busyBuilding(const Ledger& ledger, const Entry& task, std::string_view start) {
    const Row building = buildingOfTask(ledger, task);
    if (building.time(start) <= 0) refuseTask("the building " + task.text("inst_id") + " has nothing to finish");
    return building;
}

Row idleBuilding(const Ledger& ledger, const Entry& task) {
    const Row building = buildingOfTask(ledger, task);
    // One check for both works: an upgrade can't start during production, nor production during an
    // upgrade. So the level, and with it the recipe, stays the same until the goods are collected.
    if (building.time("upg_start") > 0 || building.time("prod_start") > 0)
        refuseTask("the building " + task.text("inst_id") + " is busy");
    return building;
}

/// Raises a building by a level, with all that the city gains by it.
void raiseBuilding(Ledger& ledger, const Row& building) {
    // Must be read before the level is added below, or it would be one too high. A new building
    // counts from 0 and so gets level 1.
    const BuildingLevelDefinition& level = levelOfBuilding(ledger, building, 1);
    // A new building has no level behind it, and asking for level 0 could be refused.
    const int storageBefore = building.integer("level") > 0 ? levelOfBuilding(ledger, building).storageCapacity : 0;
    building.add("level", 1).erase("upg_start").erase("upg_type");
    const Row city = ledger.state();
    // Boat level and ship slots take the best of the buildings, so a weaker one lowers nothing.
    // Storage is a sum, so it grows by the difference: from 50 to 80 adds 30, and a new building
    // adds its whole capacity.
    city.set("boat_level", std::max(city.integer("boat_level"), level.boatLevel))
        .set("ship_slot_max", std::max(city.integer("ship_slot_max"), level.shipSlots()))
        .add("mat_slot_max", level.storageCapacity - storageBefore);
    ledger.addXp(toInt32(level.xp));
}

// The end is a moment, not a duration: work that began at 1000 and takes 600 ends at 1600, and at
// 1450 the price is for 150.
void payToHurryBuilding(Ledger& ledger, std::int64_t end) {
    ledger.payGemsUnlessFree(
        BussinessEquation::getBuildingSpeedupCost(toInt32(static_cast<double>(end - ledger.now()))));
}

void buyBuilding(Ledger& ledger, const Entry& task) {
    const Row building = ledger.state().block("building").append();
    building.set("def_id", task.text("def_id")).set("inst_id", ledger.nextId("ai_building"));
    building.set("grid_x", task.integer("x")).set("grid_y", task.integer("y"));
    building.set("new_buildings", ledger.state().flag("new_buildings"));
    raiseBuilding(ledger, building);
    // The building stands at level 1 by now, so this is the price of that level. Before
    // raiseBuilding() there would be no level to ask.
    ledger.pay(levelOfBuilding(ledger, building).price.materialPrice);
    ledger.count("purchase", ObjectType::BUILDING, task.text("def_id"));
}

void moveBuilding(Ledger& ledger, const Entry& task) {
    // The start times stay untouched, so a building may be moved while it works.
    buildingOfTask(ledger, task).set("grid_x", task.integer("x")).set("grid_y", task.integer("y"));
}

void startBuildingUpgrade(Ledger& ledger, const Entry& task) {
    const Row building = idleBuilding(ledger, task);
    // The task names the level it starts from. One sent twice or late doesn't match any more:
    // level 2 is refused for a building that has reached 3.
    if (task.whole("level") != building.integer("level"))
        refuseTask("the building " + task.text("inst_id") + " stands at level " + building.text("level"));
    const BuildingLevelDefinition& next = levelOfBuilding(ledger, building, 1);
    task.paysGems() ? ledger.payGemsUnlessFree(next.gemPrice) : ledger.pay(next.price.materialPrice);
    // upg_type remembers how the upgrade was paid for, since that decides its duration when it is
    // hurried.
    building.set("upg_start", ledger.now()).set("upg_type", task.paysGems());
}

void finishBuildingUpgrade(Ledger& ledger, const Entry& task) {
    const Row building = busyBuilding(ledger, task, "upg_start");
    raiseBuilding(ledger, building);
    ledger.count("upgrade", ObjectType::BUILDING, building.text("def_id"));
}

void hurryBuildingUpgrade(Ledger& ledger, const Entry& task) {
    const Row building = busyBuilding(ledger, task, "upg_start");
    const BuildingLevelDefinition& next = levelOfBuilding(ledger, building, 1);
    // Paying comes before finishing, which erases upg_start and upg_type and raises the level;
    // afterwards neither the end nor the right level could be found.
    payToHurryBuilding(
        ledger, building.time("upg_start") + (building.flag("upg_type") ? next.gemUpgradeTime : next.upgradeTime));
    finishBuildingUpgrade(ledger, task);
}

// Looks among the recipes of the building's present level, by the prod_id in its row and not in
// the task.
const BuildingProductionDefinition& recipeOf(const Ledger& ledger, const Row& building) {
    const auto* recipe = levelOfBuilding(ledger, building).getProductionById(building.integer("prod_id"));
    if (!recipe) refuseTask("the building " + building.text("inst_id") + " has no recipe " + building.text("prod_id"));
    return *recipe;
}

void startProduction(Ledger& ledger, const Entry& task) {
    // prod_id has to be in the row before recipeOf() reads it there. An unknown one is refused in
    // the loop's first line, before materials are taken.
    const Row building =
        idleBuilding(ledger, task).set("prod_start", ledger.now()).set("prod_id", task.whole("prod_id"));
    for (const BuildingProductionInput& input : recipeOf(ledger, building).inputs)
        ledger.addMaterial(input.defId, -input.amount);
}

void finishProduction(Ledger& ledger, const Entry& task) {
    // Only the start is erased. prod_id stays, because recipeOf() still needs it on the next line.
    const Row building = busyBuilding(ledger, task, "prod_start").erase("prod_start");
    const BuildingProductionDefinition& recipe = recipeOf(ledger, building);
    ledger.addMaterial(recipe.materialDefId, recipe.amount);
    // Two deeds come of one production: a recipe for 5 planks counts 5 for the material, and the
    // building is counted as collected besides.
    ledger.count("produce", ObjectType::MATERIAL, recipe.materialDefId, recipe.amount);
    ledger.count("collect", ObjectType::BUILDING, building.text("def_id"));
}

void hurryProduction(Ledger& ledger, const Entry& task) {
    const Row building = busyBuilding(ledger, task, "prod_start");
    // The end is worked out first, since finishProduction() erases prod_start.
    payToHurryBuilding(ledger, building.time("prod_start") + recipeOf(ledger, building).time);
    finishProduction(ledger, task);
}

void buyBuildarea(Ledger& ledger, const Entry& task) {
    const auto& area = ledger.definition<BuildareaDefinition>(ObjectType::BUILD_AREA, task.text("def_id"));
    // Land is listed by its definition, without an instance, so it can be bought once. The check
    // stands before payment, and a second task costs nothing.
    if (ledger.state().lists("buildarea", area.defId())) refuseTask("the land " + area.defId() + " is bought already");
    ledger.state().enlist("buildarea", area.defId());
    task.paysGems() ? ledger.payGems(area.price().gemPrice) : ledger.pay(area.price().materialPrice);
    ledger.addXp(area.xp());
    ledger.count("purchase", ObjectType::BUILD_AREA, area.defId());
}

void openBarrel(Ledger& ledger, const Entry& task) {
    const auto& barrel = ledger.definition<BarrelDefinition>(ObjectType::BARREL, task.text("def_id"));
    double seed = ledger.state().real("last_barrel_amount");
    drawFromBarrel(barrel, ledger.level(), seed);
    // The seed is kept in the ledger from one barrel to the next, so the following draw starts
    // from this value.
    ledger.state().set("last_barrel_amount", seed);
    const ObjectType type = task.kind("type");
    if (type == ObjectType::MATERIAL) ledger.addMaterial(task.text("material_id"), task.whole("amount"));
    // Sailors and XP have no definition of their own to name, unlike materials, so "0" stands in
    // its place. A barrel of another type grants nothing here but is counted all the same.
    if (type == ObjectType::SAILOR || type == ObjectType::XP) ledger.grant(type, "0", task.whole("amount"));
    ledger.count("collect", ObjectType::BARREL, barrel.defId());
}

}  // namespace

// The first match in the order of the rows; an empty row when the city has none.
Row buildingOfType(const Ledger& ledger, std::string_view type) {
    for (const Row& building : ledger.state().child("building").items())
        if (const auto* kind = kindOfBuilding(ledger, building); kind && kind->buildingType() == type) return building;
    return {};
}

// The level is counted from where the building stands: at level 3, an above of 1 gives level 4. At
// the highest level that finds nothing and refuses the task, which is what stops upgrades at the
// top.
const BuildingLevelDefinition& levelOfBuilding(const Ledger& ledger, const Row& building, int above) {
    const auto& kind = ledger.definition<BuildingDefinition>(ObjectType::BUILDING, building.text("def_id"));
    const std::int32_t level = building.integer("level") + above;
    const BuildingLevelDefinition* definition = kind.getLevelDefinition(level);
    if (!definition) refuseTask("the building " + building.text("inst_id") + " has no level " + toText(level));
    return *definition;
}

SailorHomes sailorHomesOf(const Ledger& ledger) {
    SailorHomes homes;
    for (const Row& building : ledger.state().child("building").items()) {
        const auto* kind = kindOfBuilding(ledger, building);
        const auto* level = kind ? kind->getLevelDefinition(building.integer("level")) : nullptr;
        // Buildings without a known kind or level add nothing, where levelOfBuilding() would
        // refuse. One under upgrade counts with its present level until the upgrade is finished.
        if (!level) continue;
        homes.anHour += level->sailorsRegen;
        homes.capacity += level->sailorsCapacity;
    }
    return homes;
}

void addCityBookings(Bookings& bookings) {
    // insert() leaves an entry that is there already, so a name must be new to the table for its
    // handler to be used.
    bookings.purchases.insert({{"building", buyBuilding}, {"buildarea", buyBuildarea}});
    bookings.actions.insert({
        {"move_building", moveBuilding},
        {"start_building_upg", startBuildingUpgrade},
        {"finish_building_upg", finishBuildingUpgrade},
        {"speedup_building_upg", hurryBuildingUpgrade},
        {"start_building_prod", startProduction},
        {"finish_building_prod", finishProduction},
        {"speedup_building_prod", hurryProduction},
        {"confirm_barrel", openBarrel},
    });
}

}  // namespace brinvale
