/*
 * Turns what the player does with buildings and ground into one task for the server and, except
 * for a move, changes to the client's models. Tasks read the building in their constructors, so
 * the moment at which one is made decides what it reports. A finished upgrade and a hurried one
 * share the helper that takes over the new level. Showing a change over a building is separate
 * from booking it, and is left out when there is no city view.
 */
#include "client/command/city/BuildingCommands.h"

#include "client/command/Payment.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/config/GameContext.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"

namespace brinvale {

namespace {

// Names the building by its definition and tile, not by an id, since the command assigns the id
// only after this task is made. The payment type is fixed at "standard" because a new building is
// paid for in materials.
struct BuyBuildingTask : Task {
    explicit BuyBuildingTask(const BuildingModel& building) : Task("purchase") {
        set("type", "building").set("def_id", building.defId());
        set("x", building.tileX()).set("y", building.tileY());
        set("payment_type", paymentType(false));
    }
};

/// What is done with a building that stands.
struct BuildingTask : Task {
    BuildingTask(const char* action, const BuildingModel& building) : Task(action) {
        set("inst_id", building.objectId());
    }
};

struct MoveBuildingTask : BuildingTask {
    explicit MoveBuildingTask(const BuildingModel& building) : BuildingTask("move_building", building) {
        set("x", building.tileX()).set("y", building.tileY());
    }
};

struct StartBuildingUpgradeTask : BuildingTask {
    StartBuildingUpgradeTask(const BuildingModel& building, bool forGems)
        : BuildingTask("start_building_upg", building) {
        set("level", building.level()).set("payment_type", paymentType(forGems));
        set("debug_type", building.buildingType()).set("debug_defId", building.defId());
        set("debug_tileX", building.tileX()).set("debug_tileY", building.tileY());
    }
};

struct StartBuildingProductionTask : BuildingTask {
    StartBuildingProductionTask(const BuildingModel& building, std::int32_t recipeId)
        : BuildingTask("start_building_prod", building) {
        set("prod_id", recipeId);
    }
};

// Shares the action "purchase" with a new building; the type tells the two apart.
struct BuyBuildareaTask : Task {
    BuyBuildareaTask(std::string_view defId, bool forGems) : Task("purchase") {
        set("type", "buildarea").set("def_id", defId).set("payment_type", paymentType(forGems));
    }
};

double secondOfTheCity() { return static_cast<double>(context().synchronizedTime().timestamp()); }

// Callers pass the full price, and the player model decides how much of it is really taken. Ground
// goes through payEither() instead, which has no such exemption.
void payUnlessBeginner(std::int32_t gems) {
    context().materialModel().substractGems(context().playerModel().getGemsPriceByCheckIsFree(gems));
}

// Books nothing. The caller must have changed the models itself, or must do so.
void showOverBuilding(BuildingModel& building, const BaseChangeData& change) {
    if (ICityView* city = context().cityView()) city->showResourceAndXpChange(building, change);
}

// The same change is booked and shown, so the two can't differ. The command does its work in its
// constructor, which is why the temporary is dropped at once.
void gainAtBuilding(BuildingModel& building, const OneResourceChangeData& gain) {
    ResourcesAndXpChangeCommand{gain};
    showOverBuilding(building, gain);
}

// Expects the price to be settled already. The model is upgraded first, so the experience is read
// from the building as it is afterwards, and the notifications are recalculated last, when both
// the level and the experience are in.
void takeOverNextLevel(BuildingModel& building) {
    context().buildablesModel().upgradeBuilding(building.objectId());
    gainAtBuilding(building, {ObjectType::XP, "", building.xp()});
    context().notificationModel().recalculate();
}

/// A price of one to three materials floats up from the building; there is no room for more.
void showPriceOf(BuildingModel& building) {
    std::vector<OneResourceChangeData> spent;
    // The display takes signed changes, so a price of 50 becomes -50. The stock isn't touched
    // here.
    for (const PriceData& price : building.materialPrice())
        spent.push_back({ObjectType::MATERIAL, price.defId, toInt32(-1.0 * price.amount)});
    // The kind of change depends on how many materials there are, so at most one of these tests
    // holds. A building without a material price shows nothing.
    if (spent.size() == 1) showOverBuilding(building, spent[0]);
    if (spent.size() == 2) showOverBuilding(building, TwoResourcesChangeData{spent[0], spent[1]});
    if (spent.size() == 3) showOverBuilding(building, ThreeResourceChangeData{spent[0], spent[1], spent[2]});
}

}  // namespace

NewBuildingPlacementCommand::NewBuildingPlacementCommand(BuildingModel& building)
    : BaseCommand("NewBuildingPlacementCommand") {
    // The server is told before the model assigns the id, and the task doesn't carry that id.
    addTask(BuyBuildingTask(building));
    context().buildablesModel().assignObjectId(building);

    const BuildingDTO line = DTOUtil::getBuildingDTOFromDef(building.definition());
    // Equal counts, such as 3 of 3, mean that no more of this kind can be bought, so its
    // notification has to go.
    if (line.currentCount == line.maxCount) context().notificationModel().removeNotification(building.definition());

    context().playerModel().updateXp(building.xp());
    showOverBuilding(building, OneResourceChangeData{ObjectType::XP, "", building.xp()});
    context().materialModel().substractMaterials(building.materialPrice());
    // The price follows the experience. The call is the building's own, so that each of several gets its turn.
    context().synchronizedTime().addTrigger(on(&building, "showPrice", [&building] { showPriceOf(building); }), 1);

    // The camera moves only for a building that is off the grid. Half the size of its look is
    // added to aim at the middle: with isoX at 100 and a width of 60, the target is 130.
    if (ICityView* city = context().cityView(); city && !building.isOnGrid())
        city->tweenCameraToPosition(building.isoX() + building.look().isoWidth / 2.0,
                                    building.isoY() + building.look().isoHeight / 2.0, 0.4);
}

MoveBuildingPlacementCommand::MoveBuildingPlacementCommand(const BuildingModel& building)
    : BaseCommand("MoveBuildingPlacementCommand") {
    // The tile is read from the building right here, so its position must be changed before this
    // command is made. Nothing is charged for a move.
    addTask(MoveBuildingTask(building));
}

BuildingUpgradeStartCommand::BuildingUpgradeStartCommand(BuildingModel& building, const UpgradeBuildingDTO& offer,
                                                         bool forGems)
    : BaseCommand("BuildingUpgradeStartCommand") {
    // Only the gem price can be waived for a beginner; the material price is taken as offered.
    if (forGems)
        payUnlessBeginner(offer.gemPrice);
    else
        context().materialModel().substractMaterials(offer.materialPrice);
    // Made before the model starts the upgrade, so that it reports the level from which the
    // upgrade began, whatever the model changes next. It is sent only afterwards.
    const StartBuildingUpgradeTask task(building, forGems);
    context().buildablesModel().startBuildingUpgrade(building.objectId(), secondOfTheCity(), forGems);
    addTask(task);
}

// Takes no payment, because the price was charged when the upgrade started.
BuildingUpgradeCommand::BuildingUpgradeCommand(BuildingModel& building) : BaseCommand("BuildingUpgradeCommand") {
    addTask(BuildingTask("finish_building_upg", building));
    takeOverNextLevel(building);
}

BuildingUpgradeSpeedUpCommand::BuildingUpgradeSpeedUpCommand(BuildingModel& building, std::int32_t currentCost)
    : BaseCommand("BuildingUpgradeSpeedUpCommand") {
    addTask(BuildingTask("speedup_building_upg", building));
    payUnlessBeginner(currentCost);
    // The running upgrade is ended first; from there on, the level is taken over just as after a
    // full wait. The cost is the caller's figure and isn't worked out again here.
    context().buildablesModel().speedupBuildingUpgrade(building.objectId());
    takeOverNextLevel(building);
}

StartBuildingProductionCommand::StartBuildingProductionCommand(BuildingModel& building,
                                                               const BuildingProductionDefinition& recipe)
    : BaseCommand("StartBuildingProductionCommand") {
    // Inputs leave the stock as negative additions: 5 of a material are booked as -5.
    for (const BuildingProductionInput& input : recipe.inputs)
        context().materialModel().addMaterialPlayer(input.defId, -1.0 * input.amount);
    context().buildablesModel().startBuildingProduction(building.objectId(), secondOfTheCity(), recipe.id);
    addTask(StartBuildingProductionTask(building, recipe.id));
}

BuildingProductionSpeedUpCommand::BuildingProductionSpeedUpCommand(BuildingModel& building, std::int32_t currentCost)
    : BaseCommand("BuildingProductionSpeedUpCommand") {
    addTask(BuildingTask("speedup_building_prod", building));
    payUnlessBeginner(currentCost);
    context().buildablesModel().speedupBuildingProduction(building.objectId());
    // The output is read after the production has ended in the model, so
    // speedupBuildingProduction() must leave the output's id and amount readable.
    gainAtBuilding(building, {ObjectType::MATERIAL, std::string(building.productionOutputId()),
                              building.productionOutputAmount()});
}

FinishBuildingProductionCommand::FinishBuildingProductionCommand(BuildingModel& building)
    : BaseCommand("FinishBuildingProductionCommand") {
    context().buildablesModel().finishBuildingProduction(building.objectId());
    // Here too the output is read after the model has finished the production. Unlike the goods of
    // a hurried production, these are booked without being shown over the building.
    context().materialModel().addMaterialPlayer(building.productionOutputId(), building.productionOutputAmount());
    addTask(BuildingTask("finish_building_prod", building));
}

BuyBuildareaCommand::BuyBuildareaCommand(const BuildareaDTO& offer, bool forGems) : BaseCommand("BuyBuildareaCommand") {
    addTask(BuyBuildareaTask(offer.defId, forGems));
    payEither(forGems, offer.gemPrice, offer.materialPrice);
    // Those who hear of the purchase make their offers anew, this one among them.
    const std::int32_t xp = offer.xp;
    // The offer must not be read after this call, which is why the experience was copied above and
    // the id is passed as a string of its own.
    context().buildablesModel().buyBuildarea(std::string(offer.defId));
    context().playerModel().updateXp(xp);
}

}  // namespace brinvale
