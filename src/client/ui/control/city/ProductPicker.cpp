/*
 * Fills a carousel with what a factory can make and lets the player drag the chosen product's
 * inputs onto the building. offer() builds the rows and selects one; scrolling, whether by finger
 * or set off by a tap on a row, leads to select(), which shows the inputs and calls onSelected. A
 * press on an input maps the stage's move and release signals, and the release unmaps them and
 * reports a drop through onDropped. _factory doubles as a switch: while it is null, scrolling and
 * presses are ignored.
 */
#include "client/ui/control/city/ProductPicker.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/touch/ScreenInteractionService.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "engine/Engine.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/base/layout/UILayout.h"
#include "ui/lists/Scroller.h"

namespace brinvale {

namespace {

// Of the dragged inputs: over the building, and elsewhere.
constexpr double OVER_SCALE = 2, OUT_SCALE = 1.5;
/// How far within the menu's edges the inputs may be dropped.
constexpr struct { double left = 180, right = 0, top = 220, bottom = 220; } RELEASE_MARGIN;

constexpr int CAROUSEL_BOUNCE_MS = 100, CAROUSEL_TURN_MS = 500;
constexpr double OTHER_PRODUCT_ALPHA = 0.4;

}  // namespace

void BuildingMenuRenderer::show(const BuildingProductionDefinition& recipe, const Callback<>& onTap) {
    setModelName("buildingMenuRenderer");
    componentsMap()->itemFor<Image>("imgStamp")->setSkin(materialIcon(recipe.materialDefId));
    componentsMap()->itemFor<IHaveText>("lblAmount")->setText(toText(recipe.amount));
    componentsMap()->itemFor<IHaveInteraction>("btnTrigger")->onTriggered().add(onTap);
}

ProductPicker::Verdict ProductPicker::judge(const BuildingProductionDefinition& recipe) {
    // Inputs are looked at first, so a product that lacks both inputs and room is judged
    // MISSING_MATERIAL.
    if (!hasInputs(recipe)) return Verdict::MISSING_MATERIAL;
    const StorageRoom room = storageRoomFor(recipe);
    if (room == StorageRoom::ENOUGH) return Verdict::POSSIBLE;
    return room == StorageRoom::NONE ? Verdict::MISSING_STORAGE : Verdict::STORAGE_FULL;
}

void ProductPicker::init() {
    bind("grpRoot", _grpRoot);
    bind("grpProducts", _grpProducts);
    bind("scrProducts", _scrProducts);
    bind("grpDraggedMaterial", _grpDraggedMaterial);
    bind("grpReleaseMaterial", _grpReleaseMaterial);
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        // The first slot's button and label carry no number, unlike its other parts: slot 0 binds
        // grpInputMaterial1 but btnInputMaterial, slot 1 grpInputMaterial2 and btnInputMaterial2.
        const std::string number = std::to_string(i + 1), suffix = i == 0 ? "" : number;
        bind("grpInputMaterial" + number, _slots[i].group);
        bind("btnInputMaterial" + suffix, _slots[i].button);
        bind("lblInputAmount" + suffix, _slots[i].amount);
        bind("imgDraggedMaterial" + number, _slots[i].dragged);
        bind("imgReleaseMaterial" + number, _slots[i].released);
    }
}

void ProductPicker::start() {
    BaseViewController::start();
    for (const Slot& slot : _slots) mapSignal(slot.button->onMouseDown(), on<&ProductPicker::onPress>(this));
    _scrProducts->dragControl()->setBounceDuration(CAROUSEL_BOUNCE_MS);
    mapSignal(_scrProducts->onScrollPositionChanged(), on<&ProductPicker::onScrolled>(this));
    mapSignal(_scrProducts->onScrollStarted(), on(this, "lock", [this] { lockCamera(true); }));
    mapSignal(_scrProducts->onScrollEnded(), on(this, "unlock", [this] { lockCamera(false); }));
}

void ProductPicker::stop() {
    lockCamera(false);
    _factory = nullptr;
    BaseViewController::stop();
}

void ProductPicker::lockCamera(bool locked) {
    // The city screen hears only of changes. This is a flag and not a count, so one unlock undoes
    // several locks, and a second unlock does nothing.
    if (std::exchange(_locksCamera, locked) != locked) context().cityScreen().setCameraLock(locked);
}

// The carousel

void ProductPicker::offer(BuildingModel* factory) {
    // Cleared before the rows go and set again only once the scroll position stands, so that
    // onScrolled() ignores signals sent while the carousel is being rebuilt.
    _factory = nullptr;
    while (_scrProducts->numChildren() > 0) _scrProducts->removeChildAt(0)->dispose();
    const bool hasProducts = factory && !factory->levelDefinition().production.empty();
    _grpProducts->setVisible(hasProducts);
    _scrProducts->setVisible(hasProducts);
    for (const Slot& slot : _slots) slot.group->setVisible(false);
    if (!hasProducts) return;

    int rows = 0, last = 0;
    for (const BuildingProductionDefinition& product : factory->levelDefinition().production) {
        const auto row = make<BuildingMenuRenderer>(_scrProducts->factory());
        row->show(product, on(this, "row", [this, rows] { scrollTo(rows); }));
        _scrProducts->addChild(row);
        if (product.id == factory->productionId()) last = rows;
        ++rows;
    }
    setState(rows == 1 ? "ONE_PRODUCT" : "PRODUCTS");
    // The range ends where the last row is in place: three rows with a step of 200 scroll from 0
    // to 400, and the row with index 1 stands at 200.
    _scrProducts->setMaxScrollPosition(rowStep() * (rows - 1));
    _scrProducts->setScrollPosition(rowStep() * last);
    _factory = refOf(factory);
    // Called directly, because onScrolled() did nothing while _factory was null and would skip an
    // index equal to the old _productIndex.
    select(last);
}

int ProductPicker::rowStep() const {
    // Needs at least one row, since it measures the first. The floor of 1 keeps onScrolled() from
    // dividing by zero.
    return std::max(toInt32(_scrProducts->getChildAt(0)->width() + _scrProducts->layout()->gap()), 1);
}

/// The carousel hears of the same release after the row, and would settle where it stands.
void ProductPicker::scrollTo(int index) {
    context().synchronizedTime().nextFrame(on(this, "turn", [this, index] {
        if (_factory) _scrProducts->dragControl()->scrollTo(rowStep() * index, CAROUSEL_TURN_MS);
    }));
}

void ProductPicker::onScrolled() {
    if (!_factory) return;
    const int nearest = toInt32(roundHalfUp(double(_scrProducts->scrollPosition()) / rowStep()));
    // With a step of 200, position 290 gives row 1 and 300 gives row 2. Beyond the ends the index
    // is held at the nearest row: -120 rounds to -1 and becomes 0.
    const int index = std::clamp(nearest, 0, _scrProducts->numChildren() - 1);
    if (index != _productIndex) select(index);
}

const BuildingProductionDefinition& ProductPicker::recipe() const {
    // Valid only while _factory is set; at() throws if the index lies outside the level's
    // products.
    return _factory->levelDefinition().production.at(_productIndex);
}

void ProductPicker::select(int index) {
    _productIndex = index;
    for (int i = 0; i < _scrProducts->numChildren(); ++i)
        _scrProducts->getChildAt(i)->setAlpha(i == index ? 1 : OTHER_PRODUCT_ALPHA);
    showInputs();
    onSelected(recipe());
}

void ProductPicker::showInputs() {
    // No more inputs are shown than there are slots: none or one gives a total of 1, two or more
    // give 2. scaleDragged() sizes the groups by the same total.
    const std::vector<BuildingProductionInput>& inputs = recipe().inputs;
    // What is made out of nothing is dragged itself.
    _totalInputs = std::clamp<std::size_t>(inputs.size(), 1, _slots.size());
    for (std::size_t i = 0; i < _slots.size(); ++i) {
        const Slot& slot = _slots[i];
        const bool isUsed = i < _totalInputs;
        slot.group->setVisible(isUsed);
        slot.dragged->setVisible(isUsed);
        slot.released->setVisible(isUsed);
        if (!isUsed) continue;

        const BuildingProductionInput input =
            inputs.empty() ? BuildingProductionInput{recipe().materialDefId} : inputs[i];
        const auto icon = materialIcon(input.defId);
        dynamic_cast<IHaveIcon&>(*slot.button).setIcon(icon);
        slot.dragged->setSkin(icon);
        slot.released->setSkin(icon);
        slot.amount->setText(toText(input.amount));
        // A shortage shows only on the label. The inputs can still be dragged, and onRelease()
        // reports the drop without asking judge(), so the decision lies with the handler of
        // onDropped.
        slot.amount->setTextColor(isAtHand(input) ? 0xFFFFFF : Utils::MISSING_MATERIALS_RED);
        slot.amount->setEnabled(isAtHand(input));
    }
    scaleDragged(OUT_SCALE);
}

// Dragging

void ProductPicker::onPress() {
    if (!_factory) return;
    const PointerEvent& pointer = Engine::instance().context().window()->pointer();
    _pressedAt = {pointer.x, pointer.y};
    lockCamera(true);
    UIStage& stage = _scrProducts->framework().stage();
    mapSignal(stage.moved, on<&ProductPicker::onMove>(this));
    mapSignal(stage.released, on<&ProductPicker::onRelease>(this));
}

void ProductPicker::onMove(double x, double y) {
    if (!_isDragging) {
        // A tolerance of 10.7 counts as 10: a move of 10 is still a tap, while 11 along either
        // axis starts the drag.
        const double tolerance = std::trunc(context().screenInteraction().dragTolerance());
        if (std::abs(x - _pressedAt.x) <= tolerance && std::abs(y - _pressedAt.y) <= tolerance) return;
        onTouched();
        showDragging(true);
    }
    const double scale = _scrProducts->framework().deviceScale();
    const auto centre = [&] {
        _grpDraggedMaterial->setX(x / scale - _grpRoot->x() - _grpDraggedMaterial->width() / 2);
        _grpDraggedMaterial->setY(y / scale - _grpRoot->y() - _grpDraggedMaterial->height() / 2);
    };
    // Centred twice: isOverBuilding() needs the group's new position, and the scaling that follows
    // changes its size, which would leave it off the finger. Being larger at OVER_SCALE, the group
    // also reaches further, so it doesn't flicker at the border.
    centre();
    scaleDragged(isOverBuilding() ? OVER_SCALE : OUT_SCALE);
    centre();
}

void ProductPicker::onRelease() {
    UIStage& stage = _scrProducts->framework().stage();
    unmapSignal(stage.moved, on<&ProductPicker::onMove>(this));
    unmapSignal(stage.released, on<&ProductPicker::onRelease>(this));
    lockCamera(false);
    onTouched();
    // Decided before the view is reset, because showDragging() clears _isDragging and
    // scaleDragged() shrinks the group that is measured here.
    const bool isDropped = _isDragging && _factory && isOverBuilding();
    showDragging(false);
    scaleDragged(OUT_SCALE);
    if (isDropped) onDropped(recipe());
}

void ProductPicker::showDragging(bool isDragging) {
    _isDragging = isDragging;
    _grpDraggedMaterial->setVisible(isDragging);
    _grpReleaseMaterial->setVisible(isDragging);
    for (const Slot& slot : _slots) {
        slot.button->setVisible(!isDragging);
        slot.amount->setVisible(!isDragging);
    }
}

/// The pictures on the release spot have the size of 1. Two overlap a little.
void ProductPicker::scaleDragged(double scale) {
    double width = 0;
    for (std::size_t i = 0; i < _totalInputs; ++i) {
        const Slot& slot = _slots[i];
        slot.dragged->setWidth(scale * slot.released->width());
        slot.dragged->setHeight(scale * slot.released->height());
        // Two pictures 100 wide make a release spot of 160 and, at a scale of 1.5, a dragged group
        // of 240. A single one keeps its full 100.
        width += slot.released->width() * (_totalInputs > 1 ? 0.8 : 1);
    }
    const double height = _slots.front().released->height();
    _grpReleaseMaterial->setWidth(width);
    _grpReleaseMaterial->setHeight(height);
    _grpDraggedMaterial->setWidth(scale * width);
    _grpDraggedMaterial->setHeight(scale * height);
}

bool ProductPicker::isOverBuilding() const {
    const IBaseControl& dragged = *_grpDraggedMaterial;
    // An overlap is enough; the group needn't lie inside. In a root 1000 wide and 800 high it must
    // reach into 180 to 1000 across and 220 to 580 down.
    return dragged.x() < _grpRoot->width() - RELEASE_MARGIN.right &&
           dragged.x() + dragged.width() > RELEASE_MARGIN.left &&
           dragged.y() < _grpRoot->height() - RELEASE_MARGIN.bottom &&
           dragged.y() + dragged.height() > RELEASE_MARGIN.top;
}

}  // namespace brinvale
