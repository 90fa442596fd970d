/*
 * Lists the buildings on offer as cards and puts the chosen one into the city. start() takes the
 * offers once and boxes each as a shared BuildingDTO, which the card reads in setData() and
 * changes when it is turned. On a purchase the card adds the building to the town's model, moves
 * it into view if it is on the grid, starts its placement and then tells the window, where start()
 * has mapped that message to close().
 */
#include "client/ui/control/shop/ShopBuildings.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/settings/GridSettings.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/render/city/CityScreen.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/MaterialToolbar.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/NotchWatcher.h"
#include "client/ui/control/shop/ShopRules.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

namespace {

/// Moves a new building as near to the middle of the screen as it can stand and be seen, and lets the camera go there.
/// In a full town any of the player's ground will do.
void bringNewBuildingIntoView(BuildingModel& building) {
    constexpr double PAN_SECONDS = 0.4;
    BuildablesModel& town = context().buildablesModel();
    CityScreen& city = context().cityScreen();
    std::vector<Ref<BuildingModel>> others = town.getBuildings();
    // The new building is already in the model's list, and left there it could count as hiding its
    // own spot.
    std::erase(others, refOf(&building));
    // The smallest tuple wins, compared from left to right with false before true. A free tile
    // behind another building, (false, true, 10), beats a blocked one in plain view, (true, false,
    // 0). The distance to the camera decides only between tiles that are equal in both flags.
    const auto rank = [&](const TileDefinition& tile) {
        const Vector2D iso = context().gridSettings().toIso(tile.column, tile.row);
        // The middle lies half the building's height above its tile: with iso.y 300 and a height
        // of 80 the point tested is at 260.
        const Point middle{iso.x, iso.y - building.bounds().height / 2};
        const bool isHidden = std::ranges::any_of(others, [&](const Ref<BuildingModel>& other) {
            // Only a building with a larger isoY counts as standing in front, so one behind the
            // tile never hides it.
            return other->isoY() > iso.y && other->bounds().contains(middle);
        });
        return std::tuple(!town.canStandAt(building, tile.column, tile.row), isHidden,
                          std::hypot(iso.x - city.cameraX(), iso.y - city.cameraY()));
    };
    std::vector<TileDefinition> ground;
    for (const auto& area : town.getBuildareas())
        if (area->isBought) ground.insert(ground.end(), area->tiles().begin(), area->tiles().end());
    // min() needs at least one tile. Without bought ground the building is set to the tile it
    // already has, and the camera stays where it is.
    if (ground.empty()) return town.setPosition(building.objectId(), building.tileX(), building.tileY(), true);

    const TileDefinition best = std::ranges::min(ground, {}, rank);
    town.setPosition(building.objectId(), best.column, best.row, true);
    // The position is read after the move, so that the camera heads for the new tile and not for
    // the one the building came from.
    city.tweenCameraToPosition(building.isoX(), building.isoY(), PAN_SECONDS);
}

}  // namespace

void ShopBuildings::init() {
    bind("lstShopBuildings", _lstShopBuildings);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    addTrait(make<MaterialToolbar>());
    _pageButtons = addTrait(make<PageButtons>());
}

void ShopBuildings::start() {
    BaseViewController::start();
    playFx(FxKey::UI_OPEN);
    _notch = make<NotchWatcher>(view());

    Value::List cards;
    for (BuildingDTO& line : DTOUtil::getBuildingDTO())
        cards.push_back(boxed(std::make_shared<BuildingDTO>(std::move(line))));

    ListControl& list = *_lstShopBuildings;
    mapRows(list, on<&ShopBuildings::close>(this));
    list.setControlClass(rowOf<ShopBuildingRenderer>);
    list.setDataProvider(make<ListProvider>(std::move(cards)));
    _pageButtons->follow(_lstShopBuildings);
}

ShopBuildingRenderer::ShopBuildingRenderer() {
    bind("imgBuilding", _imgBuilding);
    bind("lblName", _lblName);
    bind("lblText", _lblText);
    bind("lblAmount", _lblAmount);
    bind("imgAmount", _imgAmount);
    bind("lblRequirement", _lblRequirement);
    bind("imgNew", _imgNew);
    bind("imgNotificationRed", _imgNotificationRed);
    bind("btnBuy", _btnBuy);
    bindOptional("btnDetails", _btnDetails);
}

void ShopBuildingRenderer::create() {
    mapButton(_btnBuy, on<&ShopBuildingRenderer::buy>(this));
    mapButton(_btnDetails, on<&ShopBuildingRenderer::toggleDetails>(this));
}

std::string ShopBuildingRenderer::getDefId() const { return _itemDTO ? _itemDTO->defId : ""; }

void ShopBuildingRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    _thumbnail = nullptr;
    const auto* line = unboxed<Ref<BuildingDTO>>(item);
    // An item that holds no BuildingDTO leaves the card without one, and setData() ends here with
    // the old picture already dropped.
    _itemDTO = line ? *line : nullptr;
    if (!_itemDTO) return;

    const BuildingDTO& building = *_itemDTO;
    _lblName->setText(localized(building.definition->nameLoc()));
    _lblText->setText(localized(building.definition->descLoc()));
    _lblAmount->setText(toText(building.currentCount) + "/" + toText(building.maxCount));
    FactSheet(*view()).fill("lblXp", {building.xp});
    _thumbnail = BuildingThumbnail::into(_imgBuilding, building.texture);

    const Availability availability = availabilityOf(building);
    view()->setCurrentState(availability.state);
    _lblRequirement->setText(availability.reason);
    // While a requirement is unmet the price is passed as empty, so the card gives the reason
    // without any amounts.
    showPrice(*view(), building.requirementNeed ? std::span<const PriceData>() : building.materialPrice);
    showDetailsAndMarks();
}

// Kept apart from setData() so that turning the card leaves its name, price and picture alone. It
// needs an item, which both callers have by then.
void ShopBuildingRenderer::showDetailsAndMarks() {
    const BuildingDefinition& definition = *_itemDTO->definition;
    view()->setCurrentState(_itemDTO->showDetail ? "DETAILS" : "default");
    _imgNotificationRed->setVisible(context().notificationModel().hasNotification(definition));
    // The mark depends on equal versions alone, so a building loses it as soon as the setting
    // names another version.
    _imgNew->setVisible(definition.versionId() == context().contentSettings().newContentVersion());
    _lblAmount->setVisible(showsCount(*_itemDTO));
    _imgAmount->setVisible(showsCount(*_itemDTO));
}

void ShopBuildingRenderer::toggleDetails() {
    playFx(FxKey::UI_CLICKED);
    // The flag is kept in the shared item, so the card is still turned when the same item is given
    // to a renderer again.
    _itemDTO->showDetail = !_itemDTO->showDetail;
    showDetailsAndMarks();
}

void ShopBuildingRenderer::buy() {
    // Only a starting point for a building on the grid, since bringNewBuildingIntoView() moves it
    // right after it was added.
    constexpr std::int32_t FIRST_TILE = 40;
    playFx(FxKey::UI_CLICKED);
    CityScreenUIControl* city = CityScreenUIControl::current();
    // The materials are checked again on the click, because the list dates from the opening of the
    // window. A refused click leaves the window open.
    if (!city || !city->builder() || !_itemDTO->isUnlocked() || DTOUtil::missingMaterials(_itemDTO->materialPrice))
        return;

    const auto building =
        context().buildablesModel().addBuilding(_itemDTO->defId, context().playerModel().newBuildings(),
                                                {.tileX = FIRST_TILE,
                                                 .tileY = FIRST_TILE,
                                                 .objectId = std::string(BuildingModel::NEW_ID),
                                                 .productionId = 1,
                                                 .dispatchAdded = true});
    if (!building) return;
    // A building off the grid keeps its starting tile and gets no context menu, but its placement
    // starts all the same.
    if (building->isOnGrid()) {
        bringNewBuildingIntoView(*building);
        city->showContextMenu(*building);
    }
    city->startBuildingPlacement(*building);
    // Comes last because the message closes the window that this card belongs to.
    tellWindow({});
}

}  // namespace brinvale
