/*
 * Lists the products of a refinery and starts the one whose row is pressed. The rows are drawn by
 * RefineryRenderer, which sends back only a product's id; produce finds the recipe on the
 * building's present level and checks it again before it starts anything.
 */
#include "client/ui/control/building/Refinery.h"

#include "base/Numbers.h"
#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/building/RefineryRenderer.h"
#include "client/ui/control/pieces/Production.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void Refinery::init() {
    bind("lblTitle", _lblTitle);
    bind("imgBuilding", _imgBuilding);
    bind("lstProducts", _lstProducts);
    addTrait(KeyboardTrait::closing());
}

void Refinery::start() {
    ViewController::start();
    mapRows(*_lstProducts, on<&Refinery::produce>(this));
}

void Refinery::setData(const BuildingWindowData& data) {
    const BuildingModel& refinery = *data.building;
    // A capacity of 0 means there is no storage at all, which gets its own state; a full storage
    // is told by the rows.
    setState(context().gameValue().storageCapacity() > 0 ? "default" : "MISSING_STORAGE");
    _lblTitle->setText(localized(refinery.nameLoc()));
    _thumbnail = BuildingThumbnail::into(_imgBuilding, refinery.look().texture);
    listProducts(*_lstProducts, refinery, {.state = RefineryContext::PRODUCTION});
}

void Refinery::produce(const Value& productId) {
    BuildingModel& refinery = *data().building;
    const auto* recipe = refinery.levelDefinition().getProductionById(productId.asInt());
    // A product of a later level isn't found here, so a press on its row does nothing, as does one
    // while the refinery works.
    if (!recipe || refinery.state() != BuildingModel::IDLE) return;
    // The row was drawn from older stock; filling the window again shows what is short now.
    if (!hasInputs(*recipe) || storageRoomFor(*recipe) != StorageRoom::ENOUGH) return setData(data());
    StartBuildingProductionCommand(refinery, *recipe);
    playProductionSound(recipe->materialDefId);
    close();
}

}  // namespace brinvale
