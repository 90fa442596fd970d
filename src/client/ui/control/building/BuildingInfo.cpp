/*
 * Shows what a building does at its level and lets an idle factory start its product. setData
 * picks the view's state, has describe choose and fill the nested view for the type of building,
 * and then adds the picture, name and level. Everything about a factory goes through recipe, which
 * gives nullptr for other buildings and so switches their production parts off. canProduce decides
 * both whether the button is enabled and whether a press still counts.
 */
#include "client/ui/control/building/BuildingInfo.h"

#include "base/Numbers.h"
#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/Production.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

namespace {

/// nullptr where the view's own words stay.
const char* factoryDescription(std::string_view output, std::string_view defId) {
    // The bigger factory of each raw material has words of its own; any other that makes the same
    // output shares the second key.
    if (output == Material::WOOD) return defId == FactoryType::BIG_SAW ? "KTLOG013" : "KTLOG009";
    if (output == Material::STONE) return defId == FactoryType::BIG_STONE ? "KTLOG014" : "KTLOG010";
    if (output == Material::IRON) return defId == FactoryType::BIG_STEEL ? "KTLOG015" : "KTLOG011";
    return output == Material::MECHANICAL_PARTS ? "KTLOG012" : nullptr;
}

}  // namespace

void BuildingInfo::init() {
    bind("lblTitle", _lblTitle);
    bind("imgBuilding", _imgBuilding);
    bind("info", _info);
    bindOptional("imgPlot", _imgPlot);
    bindOptional("lblLevel", _lblLevel);
    bindOptional("btnProduce", _btnProduce);
    addTrait(KeyboardTrait::closing());
}

void BuildingInfo::start() {
    ViewController::start();
    mapButton(_btnProduce, on<&BuildingInfo::produce>(this));
}

void BuildingInfo::setData(const BuildingWindowData& data) {
    const BuildingModel& building = *data.building;
    playFx(FxKey::UI_OPEN);
    setState(building.buildingType() == BuildingType::FACTORY ? "PRODUCTION" : "default");
    describe(building);
    // The labels of showProduction are touched only in a view that has the optional button.
    if (_btnProduce) showProduction();
    _picture = BuildingThumbnail::into(_imgBuilding, building.look().texture);
    if (_imgPlot) _imgPlot->setVisible(building.isOnGrid());

    const std::string name = localized(building.nameLoc());
    // A view without a level label carries the level in its title, so it is never lost.
    _lblTitle->setText(_lblLevel ? name : localized("KTLOG018", {name, building.level()}));
    if (_lblLevel) _lblLevel->setText(localized("KTBI010", {building.level()}));
}

// Each branch names the model of the nested view before it fills that model's labels by id. A type
// that matches no branch keeps the model that is already there.
void BuildingInfo::describe(const BuildingModel& building) {
    const FactSheet sheet(*_info);
    const std::string& type = building.buildingType();
    _info->setState("default");
    if (type == BuildingType::TOWN_HALL || type == BuildingType::HOUSE) {
        _info->setModelName("infoHouse");
        sheet.text("lblRegenerationNumber", localized("KTBI012", {building.sailorsRegen()}));
        sheet.number("lblLimitNumber", building.sailorsCapacity());
        sheet.text("lblDescription", localized(type == BuildingType::HOUSE ? "KTLOG003" : "KTLOG001"));
    } else if (type == BuildingType::SMALL_WORKSHOP) {
        _info->setModelName("infoSmallWorkshop");
        sheet.number("lblNumberOfBoatsNumber", building.maxBoatCount());
        const auto boat = context().definitions().getDefinition<BoatDefinition>(ObjectType::BOAT, "1");
        // The number of boats is filled by now; without a definition the profit and the time stay
        // as they are.
        if (!boat) return;
        const BoatLevelDefinition& level = boat->nearestLevel(context().gameValue().boatLevel());
        // The result is for a whole trip: 4 turns of 5 fish make 20, and 4 turns of 300 make a
        // time of 1200. Both casts come before the multiplication, so it isn't done in a narrower
        // type.
        sheet.number("lblFishingProfit", double(level.turnsCount) * level.outputAmount);
        sheet.time("lblFishingTime", std::int64_t(level.turnsCount) * level.turnTime);
    } else if (type == BuildingType::BIG_WORKSHOP) {
        _info->setModelName("infoBigWorkshop");
        sheet.number("lblNumberOfShipsNumber", context().gameValue().shipSlots());
    } else if (type == BuildingType::LIGHTHOUSE) {
        _info->setModelName("infoBuildingLighthouse");
        sheet.number("lblNumberOfContractsNumber", building.socialContractsLimit());
    } else if (recipe()) {
        describeFactory(*recipe());
    }
}

void BuildingInfo::describeFactory(const BuildingProductionDefinition& recipe) {
    _info->setModelName("infoFactory");
    const FactSheet sheet(*_info);
    sheet.icon("imgOutput", recipe.materialDefId);
    sheet.number("lblOutputNumber", recipe.amount);
    sheet.time("lblTime", recipe.time);
    if (const char* key = factoryDescription(recipe.materialDefId, data().building->defId()))
        sheet.text("lblDescription", localized(key));

    // The view has two slots for inputs, whose ids end in nothing and in "2". A recipe with one
    // input hides the second slot, and a third input would not be shown.
    for (std::size_t i = 0; i < 2; ++i) {
        const std::string suffix = i == 0 ? "" : "2";
        sheet.show("lblInputNumber" + suffix, i < recipe.inputs.size());
        sheet.show("imgInput" + suffix, i < recipe.inputs.size());
        if (i >= recipe.inputs.size()) continue;
        const BuildingProductionInput& input = recipe.inputs[i];
        // The state's name is put together from stock and slot: a second input that is short gives
        // MISSING_INPUT2. It is set before that slot's icon and number are filled.
        _info->setCurrentState((isAtHand(input) ? "INPUT" : "MISSING_INPUT") + std::to_string(i + 1));
        sheet.icon("imgInput" + suffix, input.defId);
        sheet.number("lblInputNumber" + suffix, input.amount);
    }
    // This comes after the loop because the loop leaves the view in the state of the last slot. A
    // recipe without inputs ends in "default", like one with two.
    _info->setCurrentState(recipe.inputs.size() == 1 ? "ONE_INPUT" : "default");
}

void BuildingInfo::showProduction() {
    const FactSheet sheet(*view());
    // Without a recipe nothing needs room, so ENOUGH keeps the label about a full storage hidden.
    const StorageRoom room = recipe() ? storageRoomFor(*recipe()) : StorageRoom::ENOUGH;
    const bool isFull = room != StorageRoom::ENOUGH;
    // A factory that is busy or lacks inputs still shows its button, but disabled; only a building
    // without a recipe hides it.
    _btnProduce->setVisible(recipe() != nullptr);
    _btnProduce->setEnabled(canProduce());
    for (const char* id : {"lblProduce", "lblTime", "imgClock"}) sheet.show(id, recipe() && !isFull);
    sheet.show("lblStorageFull", isFull);
    if (recipe()) sheet.time("lblTime", recipe()->time);
    if (isFull) sheet.text("lblStorageFull", localized(room == StorageRoom::NONE ? "KTBI021" : "KTBI020"));
}

const BuildingProductionDefinition* BuildingInfo::recipe() const {
    const BuildingModel& building = *data().building;
    const auto& recipes = building.levelDefinition().production;
    if (building.buildingType() != BuildingType::FACTORY || recipes.empty()) return nullptr;
    // The recipe the building already holds goes first, else the first one of its level. The
    // result points into the model's data and isn't the caller's to delete.
    return building.recipe() ? building.recipe() : &recipes.front();
}

bool BuildingInfo::canProduce() const {
    // recipe() must be asked first, since the later terms dereference it.
    return recipe() && data().building->state() == BuildingModel::IDLE && hasInputs(*recipe()) &&
           storageRoomFor(*recipe()) == StorageRoom::ENOUGH;
}

void BuildingInfo::produce() {
    // Stock or state may have changed since the button was drawn; then the press only redraws the
    // production part, and the window stays open.
    if (!canProduce()) return showProduction();
    playProductionSound(recipe()->materialDefId);
    StartBuildingProductionCommand(*data().building, *recipe());
    close();
}

}  // namespace brinvale
