/*
 * Runs the menu that stands around one building. fill() opens two companion windows, the overlay
 * and the hand, and everything on show then follows from the building's state: updateView() picks
 * the view's state and passes on to updateSize(), updateButtons() and updateWork(). Camera, level,
 * movement and a tick each second refresh just the part they touch. Producing, looking inside,
 * upgrading and hurrying go through closeForAction(), so that the menu is closed and its placement
 * settled before the command or the next window comes. Confirm and cancel are handed to the city
 * screen, which owns the placement.
 */
#include "client/ui/control/city/BuildingMenuMobile.h"

#include <algorithm>

#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/city/BuildingBuilder.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/city/MenuCompanions.h"
#include "client/ui/control/city/ProductPicker.h"
#include "client/ui/control/common/TextHint.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/Production.h"
#include "client/ui/control/tavern/TavernData.h"
#include "ui/UIFactory.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

namespace {

// The building stands in the ring's hole, within reason.
constexpr double HOLE_OF_RING = 0.6, SMALLEST_RING = 520, LARGEST_RING = 760;

/// A museum counts as producing while coins wait in it. That is nothing to hurry, and keeps nobody out.
std::string_view stateForMenu(const BuildingModel& building) {
    // An upgrading museum keeps its real state, so its progress and its speed-up still show. With
    // coins in it, it reads as IDLE: updateView() shows no production and onStateChanged() doesn't
    // close the menu.
    return building.buildingType() == BuildingType::MUSEUM && !building.isInUpgrade() ? BuildingModel::IDLE
                                                                                      : building.state();
}

// Opens a window with the building as its target and hands it the data once its type is known to
// fit.
template <class Companion, class Data>
Ref<Companion> openCompanion(const UIView& id, int layer, BuildingModel& building, Data data) {
    const auto window = context().ui().showView(id, layer, building.bounds(), &building);
    const auto companion = std::dynamic_pointer_cast<Companion>(window);
    // Later methods use the overlay and the hand without a null check, so a window of the wrong
    // type has to fail here.
    if (!companion) throw Error("The building menu needs the window " + std::string(id.modelName()));
    companion->passData(boxed(std::move(data)));
    return companion;
}

}  // namespace

void BuildingMenuMobile::openWindowOf(BuildingModel& building) {
    UIService& ui = context().ui();
    const std::string& type = building.buildingType();
    if (type == BuildingType::STORAGE) return ui.show(UIView::STORAGE, WindowLayer::WINDOW);
    if (type == BuildingType::TAVERN)
        return ui.show(UIView::TAVERN, WindowLayer::WINDOW, TavernData{TavernState::CAPTAINS});
    if (type == BuildingType::MUSEUM) {
        // The pointer turns into true when the framework is a GpuFramework. There the museum
        // shares the layer of the other windows; on any other framework it needs GPU_WINDOW.
        const bool isOnGpu = dynamic_cast<GpuFramework*>(&context().uiFactory().framework());
        return ui.show(UIView::MUSEUM, isOnGpu ? WindowLayer::WINDOW : WindowLayer::GPU_WINDOW);
    }
    // What is left is told apart by definition and not by type: MACHINERY has a window of its own,
    // and the rest share the general one.
    ui.show(building.defId() == FactoryType::MACHINERY ? UIView::REFINERY : UIView::BUILDING_INFO, WindowLayer::WINDOW,
            BuildingWindowData{refOf(&building)});
}

// updateButtons() asks this to keep the action button during an upgrade. A tavern isn't among
// them, so its button goes until the upgrade is over.
bool BuildingMenuMobile::isOpenDuringUpgrade(const BuildingModel& building) {
    return building.buildingType() == BuildingType::STORAGE || building.buildingType() == BuildingType::MUSEUM;
}

// The names have to match those in the view. The picker is made here because fill() and
// updateSize() ask it for its slots.
void BuildingMenuMobile::init() {
    bind("grpRoot", _grpRoot);
    bind("grpRing", _grpRing);
    bind("grpName", _grpName);
    bind("grpNoRoom", _grpNoRoom);
    bind("tooltipPermaUpgrade", _tooltipPermaUpgrade);
    bind("lblName", _lblName);
    bind("btnLevel", _btnLevel);
    bind("lblSpeedupCost", _lblSpeedupCost);
    bind("lblTime", _lblTime);
    bind("lblMatAmount", _lblMatAmount);
    bind("btnAction", _btnAction);
    bind("btnUpgrade", _btnUpgrade);
    bind("btnConfirm", _btnConfirm);
    bind("btnCancel", _btnCancel);
    bind("btnSpeedup", _btnSpeedup);
    bind("pbTime", _pbTime);
    bind("imgMat", _imgMat);
    // The closing key does what the cancel button does: a moved building goes back, where closing
    // the menu alone would settle it in its new place.
    addTrait(KeyboardTrait::closing()->setCloseMethod(on<&BuildingMenuMobile::onCancel>(this)));

    _picker = addTrait(make<ProductPicker>());
    _picker->onSelected = on<&BuildingMenuMobile::onSelected>(this);
    // The hand gives way at the first touch; onSelected() brings it back if the recipe can be
    // made.
    _picker->onTouched = on(this, "touched", [this] { _hand->hide(); });
    _picker->onDropped = on<&BuildingMenuMobile::onDropped>(this);
}

void BuildingMenuMobile::start() {
    BuildingBubble::start();
    mapButton(_btnAction, on<&BuildingMenuMobile::onAction>(this));
    mapButton(_btnUpgrade, on<&BuildingMenuMobile::onUpgrade>(this));
    mapButton(_btnConfirm, on<&BuildingMenuMobile::onConfirm>(this));
    mapButton(_btnCancel, on<&BuildingMenuMobile::onCancel>(this));
    mapButton(_btnSpeedup, on<&BuildingMenuMobile::onSpeedup>(this));
    // The ring is measured from the building as it looks on the screen, so each change of zoom
    // asks for a new size.
    mapSignal(context().cityScreen().onCameraUpdate(), on<&BuildingMenuMobile::updateSize>(this));
    // The upgrade tooltip depends on the player's level.
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, on<&BuildingMenuMobile::updateButtons>(this));
}

void BuildingMenuMobile::fill() {
    BuildingModel& house = *building();
    playFx(FxKey::BUILDING_CLICK);
    // Both companions have to be open before updateView(), because updateSize() passes them their
    // measures.
    _overlay = openCompanion<BuildingOverlay>(UIView::BUILDING_OVERLAY, WindowLayer::BUILDING_OVERLAY, house, data());
    _hand = openCompanion<BuildingHand>(UIView::BUILDING_HAND, WindowLayer::ALWAYS_ON, house,
                                        BuildingHandData{_picker->firstSlot(), _picker->releaseSpot()});
    _overlay->show();

    _lblName->setText(localized(house.nameLoc()));
    _btnLevel->setText(localized("CITY_LV", {house.level()}));
    house.setSelected(true);
    const std::string& type = house.buildingType();
    // This tells the view what kind of building it is; updateView() sets a second state for what
    // the building is doing.
    setState(type == BuildingType::STORAGE  ? "STORAGE"
             : type == BuildingType::MUSEUM ? "MUSEUM"
             : type == BuildingType::TAVERN ? "TAVERN"
                                            : "default");
    updateView();
    everySecond(on<&BuildingMenuMobile::updateWork>(this));
}

// The building must still be set here, as it is deselected at the end.
void BuildingMenuMobile::leave() {
    if (_hand) _hand->close();
    if (_overlay) _overlay->close();
    // Settles the placement if it is of this very building. One that has passed to another
    // building is left alone.
    if (const auto* city = CityScreenUIControl::current(); city && city->building() == building())
        city->builder()->settlePlacement();
    building()->setSelected(false);
}

// The companions are windows of their own and don't vanish with the root, so each is hidden by
// itself.
void BuildingMenuMobile::hide() {
    _grpRoot->setVisible(false);
    _overlay->hide();
    _hand->hide();
}

void BuildingMenuMobile::show() {
    // The city screen calls this at the end of each press, whether or not the menu was hidden. The
    // check spares the work when nothing changed.
    if (_grpRoot->visible()) return;
    _grpRoot->setVisible(true);
    updateSize();
    updateButtons();
    // The hand stays hidden here, and comes back when a possible recipe is selected.
    _overlay->show();
}

void BuildingMenuMobile::onMoved() {
    BuildingBubble::onMoved();
    // The hand has its own window bounds, which must follow the building. The buttons follow too,
    // since the new place may be blocked.
    context().ui().updateBounds(_hand->id(), anchor());
    updateButtons();
}

void BuildingMenuMobile::onStateChanged() {
    const std::string_view state = stateForMenu(*building());
    // Once something waits to be collected, the menu has nothing more to offer and closes.
    if (state == BuildingModel::PRODUCTION_FINISHED || state == BuildingModel::UPGRADE_FINISHED) return close();
    updateView();
}

// What it shows

void BuildingMenuMobile::updateSize() {
    // Camera updates may come while no building is set.
    if (!building()) return;
    // Turns world units into those of the UI. At a zoom of 1.5 and a device scale of 2 this is
    // 0.75, so a building 400 wide takes up 300.
    const double scale = context().cityScreen().cameraZoom() / context().uiFactory().framework().deviceScale();
    const double width = building()->bounds().width * scale, height = building()->bounds().height * scale;
    // Production is tested first, so a production building keeps room for 4 slots even while it is
    // being upgraded.
    const int slotsHigh = building()->isProductionBuilding() ? 4 : building()->isInUpgrade() ? 3 : 2;
    // A longer side of 390 gives a ring of 650. One of 240 would give 400 and is raised to 520,
    // and one of 600 would give 1000 and is cut to 760.
    const double ring = std::clamp(roundHalfUp(std::max(width, height) / HOLE_OF_RING), SMALLEST_RING, LARGEST_RING);

    _grpRing->setWidth(ring);
    _grpRing->setHeight(ring);
    // Leaves room for a button on both sides of a wide building: with a width of 500 and a button
    // of 140 the root is 780, although the ring stops at 760.
    _grpRoot->setWidth(std::max(ring, roundHalfUp(width + 2 * _btnUpgrade->width())));
    _grpRoot->setHeight(std::max(ring, roundHalfUp(height + slotsHigh * _picker->firstSlot()->height())));
    _hand->updateSize(*_grpRoot);
    _overlay->updateSize(*_grpRoot, ring, scale);
}

void BuildingMenuMobile::updateView() {
    BuildingModel& house = *building();
    // The first test goes through stateForMenu(), so that a museum with coins falls through to
    // IDLE.
    if (stateForMenu(house) == BuildingModel::PRODUCING) {
        setState("PRODUCTION");
        _lblMatAmount->setText("+" + toText(house.productionOutputAmount()));
        _imgMat->setSkin(materialIcon(house.productionOutputId()));
    } else if (house.state() == BuildingModel::UPGRADING) {
        setState("UPGRADE");
        _lblMatAmount->setText("");
        _imgMat->setSkin(uiPicture("58x50-hammer-icon"));
    } else {
        setState("IDLE");
    }
    updateSize();
    updateButtons();
    updateWork();
    // Recipes are for a production building that has been bought and is at rest. In any other case
    // the picker gets nullptr in place of a building.
    const bool canProduce = house.isProductionBuilding() && !house.isNew() && house.state() == BuildingModel::IDLE;
    _picker->offer(canProduce ? &house : nullptr);
}

void BuildingMenuMobile::updateButtons() {
    if (!building()) return;
    const BuildingModel& house = *building();
    const bool isBlocked = house.collisionType() == BuildingModel::COLLIDING;
    const bool isIdle = stateForMenu(house) == BuildingModel::IDLE;
    // Storage and museum can be looked into while they are upgraded; the others must be idle.
    const bool isOpen = isIdle || (house.state() == BuildingModel::UPGRADING && isOpenDuringUpgrade(house));

    _btnConfirm->setVisible(house.isNew() && !isBlocked);
    _btnCancel->setVisible(house.isNew());
    // With the confirm button gone, cancel stands in the middle. Otherwise it mirrors confirm: if
    // that is at 80, cancel goes to -80.
    _btnCancel->layoutData()->setHorizontal(isBlocked ? 0 : -_btnConfirm->layoutData()->horizontal());
    _grpNoRoom->setVisible(isBlocked);
    // An owned building gives up its name for the note that there is no room, while a new one
    // shows both.
    _grpName->setVisible(house.isNew() || !isBlocked);
    _btnAction->setVisible(!house.isNew() && !isBlocked && isOpen);
    _btnUpgrade->setVisible(!house.isNew() && !isBlocked && isIdle && house.upgradeAvailable());

    const std::string& type = house.buildingType();
    const bool leadsOn =
        type == BuildingType::TOWN_HALL || type == BuildingType::BIG_WORKSHOP || type == BuildingType::SMALL_WORKSHOP;
    // Reads the visibility of the upgrade button, so it has to come after that was set. The level
    // limit itself still counts.
    _tooltipPermaUpgrade->setVisible(leadsOn && _btnUpgrade->visible() &&
                                     context().playerModel().level() <= GameValue::BUILDING_MENU_LEVEL);
}

// Made afresh at each call, with a reference to the building, so callers must know that there is
// one. An upgrade goes before production.
BuildingWork BuildingMenuMobile::work() const {
    return {*building(), building()->isInUpgrade() ? BuildingWork::UPGRADE : BuildingWork::PRODUCTION};
}

void BuildingMenuMobile::updateWork() {
    // Without running work show() returns false, and the price keeps its old text.
    if (work().show(*_pbTime, *_lblTime))
        _lblSpeedupCost->setText(context().playerModel().getGemsTextByCheckIsFree(toText(work().speedUpPrice())));
}

// What it does

BuildingModel& BuildingMenuMobile::closeForAction() {
    // Taken before close(), since building() can't be relied on afterwards.
    BuildingModel& house = *building();
    close();
    return house;
}

void BuildingMenuMobile::onSelected(const BuildingProductionDefinition& recipe) {
    // The hand shows the way to drop a recipe, so it appears just for those that a drop would
    // start.
    ProductPicker::judge(recipe) == ProductPicker::Verdict::POSSIBLE ? _hand->show() : _hand->hide();
}

void BuildingMenuMobile::onDropped(const BuildingProductionDefinition& recipe) {
    const auto refuse = [this](const TextHintData& hint) {
        context().ui().showAt(UIView::TEXT_HINT, WindowLayer::WORLD, building()->bounds(), hint);
    };
    // Judged again at the drop, as stock and storage may have changed since the selection. A
    // refusal leaves a hint over the building and the menu open.
    switch (ProductPicker::judge(recipe)) {
        case ProductPicker::Verdict::MISSING_MATERIAL:
            return refuse(TextHint::MISSING_MATERIAL);
        case ProductPicker::Verdict::MISSING_STORAGE:
            return refuse(TextHint::MISSING_STORAGE);
        case ProductPicker::Verdict::STORAGE_FULL:
            return refuse(TextHint::STORAGE_FULL);
        case ProductPicker::Verdict::POSSIBLE:
            playProductionSound(recipe.materialDefId);
            // The argument is worked out first, so the menu is closed before the command is made.
            StartBuildingProductionCommand{closeForAction(), recipe};
    }
}

void BuildingMenuMobile::onAction() {
    if (building()) openWindowOf(closeForAction());
}

void BuildingMenuMobile::onUpgrade() {
    playFx(FxKey::UI_CLICKED);
    // Arguments are evaluated before the call, so the menu has closed by the time the upgrade
    // window opens.
    if (building() && building()->upgradeAvailable())
        context().ui().show(UIView::BUILDING_UPGRADE, WindowLayer::WINDOW,
                            BuildingWindowData{refOf(&closeForAction())});
}

void BuildingMenuMobile::onConfirm() {
    auto* city = CityScreenUIControl::current();
    // finishPlacement() relies on its caller for a free place, so the collision is tested once
    // more here.
    if (city && building() && building()->collisionType() != BuildingModel::COLLIDING) city->finishBuildingPlacement();
}

void BuildingMenuMobile::onCancel() {
    if (auto* city = CityScreenUIControl::current()) city->cancelBuildingPlacement();
}

void BuildingMenuMobile::onSpeedup() {
    playFx(FxKey::UI_CLICKED);
    // A price of 0 stands for no building or no running work, and then there is nothing to ask the
    // player.
    const int price = building() ? work().speedUpPrice() : 0;
    if (price <= 0) return;
    if (context().playerModel().checkIsFreeGems()) return buySpeedup();
    // buySpeedup() is handed over to be called after the payment question, so it checks everything
    // again.
    payWithGems(price, id().modelName(), on<&BuildingMenuMobile::buySpeedup>(this));
}

/// The question may have been open for long: the work can be done by now, and the menu gone.
void BuildingMenuMobile::buySpeedup() {
    if (!building() || work().speedUpPrice() <= 0) return;
    // Copied before closing because work() needs building(). The copy refers to the building
    // itself, and speedUp() reckons the price anew.
    const BuildingWork hurried = work();
    closeForAction();
    hurried.speedUp();
}

}  // namespace brinvale
