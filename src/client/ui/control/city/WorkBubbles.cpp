/*
 * Runs the bubbles that hang over a city building: idle, at work, open to hurrying, with goods or
 * a level waiting, or with an upgrade within reach. init() binds a bubble's parts, start() maps
 * its signals, and fill() and the change handlers bring it in line with the building. Several
 * close themselves once the building's state or price no longer fits them. Taps lead on to
 * commands, a payment or another window, and handlers that may run late ask for building() again,
 * since it can be null by then.
 */
#include "client/ui/control/city/WorkBubbles.h"

#include <algorithm>

#include "base/Log.h"
#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/screens/ICityView.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/city/BuildingMenuMobile.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

namespace {

constexpr double GOODS_BOB_DEPTH = 40, GOODS_BOB_SECONDS = 1.2;
constexpr double ARROW_ON_WALL = 0.62;  // as a fraction of the building's height

/// By a house right before its front corner, which an arrow there would seem to mean.
bool isFootHidden(const BuildingModel& building) {
    // A house covers the tiles from its own back by its size, and the corner must lie right before
    // them. For a corner at 10 and a size of 3, houses at 11 to 13 count, 10 and 14 don't. The
    // building never hides itself, as its tile isn't greater than its own corner.
    const auto reaches = [](int tile, int size, int corner) { return tile > corner && tile - size <= corner; };
    return building.isOnGrid() &&
           std::ranges::any_of(context().buildablesModel().getBuildings(), [&](const auto& other) {
               return other->isOnGrid() && reaches(other->tileX(), other->tileWidth(), building.tileX()) &&
                      reaches(other->tileY(), other->tileHeight(), building.tileY());
           });
}

std::string_view soundOfTaking(std::string_view materialId) {
    if (materialId == Material::COIN) return FxKey::COINS_TAKE;
    if (materialId == Material::IRON) return FxKey::IRON_TAKE;
    if (materialId == Material::STONE) return FxKey::STONE_TAKE;
    if (materialId == Material::WOOD) return FxKey::WOOD_TAKE;
    return FxKey::COMMODITY_TAKE;
}

}  // namespace

// Idle

void BuildingIdleInfo::init() {
    bind("btnZZZ", _btnZZZ);
    addTrait(make<Snoring>());
    addTrait(make<InvisibleOnBuilder>());
}

void BuildingIdleInfo::start() {
    BuildingBubble::start();
    const auto tell = [this](UISignal<>& signal, std::string_view name, auto action) {
        // The action is copied into the handler, which outlives start(), and runs only if both the
        // city's control and the building exist when the signal comes.
        mapSignal(signal, on(this, name, [this, action] {
                      if (auto* city = CityScreenUIControl::current(); city && building()) action(*city, *building());
                  }));
    };
    mapButton(_btnZZZ, on<&BuildingIdleInfo::openMenu>(this));
    tell(_btnZZZ->onMouseOver(), "over", [](auto& city, auto& building) { city.showTooltipOverBuilding(building); });
    tell(_btnZZZ->onMouseOut(), "out", [](auto& city, auto& building) { city.hideTooltipOverBuilding(building); });
}

/// The tap goes on to the city, which would close the menu again.
void BuildingIdleInfo::openMenu() {
    context().synchronizedTime().nextFrame(on(this, "menu", [this] {
        // Both are looked up within the callback, because either may have gone in the frame
        // between.
        if (auto* city = CityScreenUIControl::current(); city && building()) city->showContextMenu(*building());
    }));
}

void BuildingIdleInfo::onStateChanged() {
    if (building()->state() != BuildingModel::IDLE) close();
}

void BuildingIdleInfo::onSelectionChanged() {
    // Without a city view only the selection counts.
    const ICityView* city = context().cityView();
    view()->root()->setVisible(!building()->isSelected() && !(city && city->isBuilding()));
}

// At work

void WorkProgress::init() {
    bind("pbTime", _pbTime);
    bind("lblTime", _lblTime);
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilderAndSpeedup>());
}

void WorkProgress::update() {
    // The bubble has no end time of its own: it closes at the first update for which show()
    // returns false.
    if (!BuildingWork{*building(), _kind}.show(*_pbTime, *_lblTime)) close();
}

void BuildingProductionProgress::init() {
    WorkProgress::init();
    bind("imgMaterial", _imgMaterial);
    bindOptional("lblAmount", _lblAmount);
    bindOptional("grpProduce", _grpProduce);
}

void BuildingProductionProgress::fill() {
    _imgMaterial->setSkin(materialIcon(building()->productionOutputId()));
    fillText(_lblAmount, {Utils::formatNumber(building()->productionOutputAmount())});
    // The text is set before this, since its width is measured here: a text of 40 and a picture of
    // 50 make the group 100 wide.
    if (_lblAmount && _grpProduce) _grpProduce->setWidth(_lblAmount->textWidth() + _imgMaterial->width() + 10);
    WorkProgress::fill();
}

void BuildingProductionProgress::onSelectionChanged() {
    building()->isSelected() ? setState("SELECTED") : view()->changeStateToDefault();
}

void BuildingUpgradeProgress::init() {
    WorkProgress::init();
    bindOptional("lblName", _lblName);
}

void BuildingUpgradeProgress::fill() {
    if (_lblName) _lblName->setText(localized(building()->nameLoc()));
    // Called by hand so that the name is right from the start, not only after the selection first
    // changes.
    onSelectionChanged();
    WorkProgress::fill();
}

void BuildingUpgradeProgress::onSelectionChanged() {
    if (_lblName) _lblName->setVisible(building()->isSelected());
}

Rect BuildingUpgradeProgress::anchor() const { return building()->constructionBounds(); }

// Hurrying

void WorkSpeedUp::init() {
    bindOptional("lblName", _lblName);
    bind("lblAmount", _lblAmount);
    bind("btnSpeedUp", _btnSpeedUp);
    addTrait(make<InvisibleOnBuilder>());
}

void WorkSpeedUp::start() {
    BuildingBubble::start();
    playFx(FxKey::BUILDING_CLICK);
    mapButton(_btnSpeedUp, on<&WorkSpeedUp::speedUp>(this));
}

void WorkSpeedUp::fill() {
    if (_lblName) _lblName->setText(localized("KTLOG018", {localized(building()->nameLoc()), building()->level()}));
    // leave() takes the selection back, so the two have to be changed together.
    building()->setSelected(true);
    everySecond(on<&WorkSpeedUp::update>(this));
}

void WorkSpeedUp::leave() { building()->setSelected(false); }

void WorkSpeedUp::update() {
    const int price = BuildingWork{*building(), _kind}.speedUpPrice();
    // A price of 0 or less leaves nothing to hurry, so the offer goes.
    price > 0 ? _lblAmount->setText(toText(price)) : close();
}

void WorkSpeedUp::speedUp() {
    playFx(FxKey::SPEED_UP);
    // Asked again because the label is renewed only once a second and the price may have changed.
    // A missing building counts as 0, which starts no payment. The work itself is hurried in
    // buy(), once the payment calls back.
    const int price = building() ? BuildingWork{*building(), _kind}.speedUpPrice() : 0;
    if (price > 0) payWithGems(price, id().modelName(), on<&WorkSpeedUp::buy>(this));
}

void WorkSpeedUp::buy() {
    // The building may have gone while the payment ran; the bubble closes either way.
    if (building()) BuildingWork{*building(), _kind}.speedUp();
    close();
}

void BuildingUpgradeSpeedUp::init() {
    WorkSpeedUp::init();
    bind("btnStorage", _btnStorage);
    bind("btnMuseum", _btnMuseum);
}

void BuildingUpgradeSpeedUp::start() {
    WorkSpeedUp::start();
    mapButton(_btnStorage, on<&BuildingUpgradeSpeedUp::lookInside>(this));
    mapButton(_btnMuseum, on<&BuildingUpgradeSpeedUp::lookInside>(this));
}

void BuildingUpgradeSpeedUp::fill() {
    const std::string& type = building()->buildingType();
    setState(type == BuildingType::STORAGE ? "STORAGE" : type == BuildingType::MUSEUM ? "MUSEUM" : "default");
    WorkSpeedUp::fill();
}

void BuildingUpgradeSpeedUp::lookInside() {
    playFx(FxKey::UI_CLICKED);
    // The button does nothing but click for a building that isn't open during its upgrade.
    if (building() && BuildingMenuMobile::isOpenDuringUpgrade(*building()))
        BuildingMenuMobile::openWindowOf(*building());
}

// Goods that wait

void BuildingProductionFinished::init() {
    bind("grpInner", _grpInner);
    bind("lblValue", _lblValue);
    bind("imgMaterial", _imgMaterial);
    bind("btnApply", _btnApply);
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilder>());
}

void BuildingProductionFinished::start() {
    BuildingBubble::start();
    mapButton(_btnApply, on<&BuildingProductionFinished::onApply>(this));
    mapSignal(context().sharedDispatcher().interactableClicked, on<&BuildingProductionFinished::onClicked>(this));

    const TweenProperty y = tweened<&UIControl::y, &UIControl::setY>(dynamic_cast<UIControl*>(&*_grpInner));
    // The resting place is read once, before the tween moves the group. From a top of 10 it sinks
    // to 50 and returns to 10, 2.4 seconds a round. It repeats without end, which is why stop()
    // has to end it.
    const double top = _grpInner->y();
    _bob = tweens().sequence({{{{y, top + GOODS_BOB_DEPTH}}, GOODS_BOB_SECONDS, easing::quadIn},
                              {{{y, top}}, GOODS_BOB_SECONDS, easing::quadOut}},
                             {.repeats = TweenOptions::FOREVER});
}

void BuildingProductionFinished::stop() {
    if (_bob) _bob->stop();
    BuildingBubble::stop();
}

void BuildingProductionFinished::fill() {
    _lblValue->setText("+" + toText(building()->productionOutputAmount()));
    _imgMaterial->setSkin(materialIcon(building()->productionOutputId()));
}

void BuildingProductionFinished::onClicked(IInteractable& thing) {
    // A tap on the building itself counts like one on the bubble; the signal tells of other things
    // too, hence the comparison.
    if (&thing == building()) collect();
}

/// A beginner is led on to the next production.
void BuildingProductionFinished::onApply() {
    // Taken before collect(), which stops the bubble, so that the building is still held
    // afterwards.
    const auto emptied = refOf(building());
    collect();
    // Players above BUILDING_MENU_LEVEL only collect; up to and including that level the building
    // is handed on to the city as if tapped.
    if (!emptied || context().playerModel().level() > GameValue::BUILDING_MENU_LEVEL) return;
    if (ICityView* city = context().cityView()) city->handleUp(*emptied);
}

void BuildingProductionFinished::collect() {
    if (!building()) return;
    // A wrong state is only logged, and the collecting goes on.
    if (building()->state() != BuildingModel::PRODUCTION_FINISHED)
        log.warnVerbose("Wrong production finished state on building", {}, {"BuildingProductionFinished.apply"});
    // The command does its work as it is made, so no object is kept. The output's id is read from
    // the building after it, for the sound.
    FinishBuildingProductionCommand{*building()};
    playFx(soundOfTaking(building()->productionOutputId()));

    // From here on it only shows the gain: it takes no taps, stands for no goods, and stays while the menu opens.
    stop();
    id().setFailHitTest();
    context().ui().removeViewTarget(id());
    // Closing waits for the end of the animation, so that the gain can be seen rising.
    context().ui().animateY(id())->setOnComplete(on<&BuildingProductionFinished::close>(this));
}

// A level that waits

void BuildingUpgradeFinished::init() {
    bind("lblLevel", _lblLevel);
    bind("btnApply", _btnApply);
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilder>());
}

void BuildingUpgradeFinished::start() {
    BuildingBubble::start();
    mapButton(_btnApply, on<&BuildingUpgradeFinished::complete>(this));
    mapSignal(context().sharedDispatcher().interactableClicked, on<&BuildingUpgradeFinished::onClicked>(this));
}

// The building keeps its old level until complete() issues the command, so one at level 3 shows 4
// here.
void BuildingUpgradeFinished::fill() { fillText(_lblLevel, {building()->level() + 1}); }

void BuildingUpgradeFinished::onClicked(IInteractable& thing) {
    if (&thing == building()) complete();
}

void BuildingUpgradeFinished::complete() {
    // The button and a tap on the building both end here. If the building is gone, nothing is
    // played or ordered.
    if (!building()) return;
    playFx(FxKey::BUILDING_UPGRADE_CLICKED);
    BuildingUpgradeCommand{*building()};
    close();
}

// A level that could be had

void BuildingUpgradeNotification::init() {
    bindOptional("btnUpgrade", _btnUpgrade);
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilder>());
}

void BuildingUpgradeNotification::start() {
    BuildingBubble::start();
    mapButton(_btnUpgrade, on<&BuildingUpgradeNotification::openUpgrade>(this));
}

void BuildingUpgradeNotification::fill() {
    id().targetRelativeX = arrowPosition();
    // Only a hidden foot moves the arrow up the wall; otherwise the vertical target stays as it
    // was. onMoved() comes last, when both fractions are set.
    if (isFootHidden(*building())) id().targetRelativeY = ARROW_ON_WALL;
    onMoved();
}

/// As a fraction of the building's width.
double BuildingUpgradeNotification::arrowPosition() const {
    const BuildingLook& look = building()->look();
    // A pivot at 60 in a look 150 wide gives 0.4. A look without width falls back to the middle,
    // which also avoids dividing by zero. Buildings off the grid get a fixed place by their type.
    if (building()->isOnGrid()) return look.isoWidth > 0 ? double(look.pivotX) / look.isoWidth : 0.5;
    const std::string& type = building()->buildingType();
    if (type == BuildingType::BIG_WORKSHOP) return building()->newBuildings() ? 0.52 : 0.35;
    if (type == BuildingType::LIGHTHOUSE) return building()->newBuildings() ? 0.45 : 0.5;
    return type == BuildingType::SMALL_WORKSHOP ? 0.6 : 0.5;
}

void BuildingUpgradeNotification::onStateChanged() {
    // Asked afresh at each change of state: the hint goes when there is no next level or when its
    // upgrade has ceased to be possible.
    const auto next = DTOUtil::getUpgradeBuildingDTO(*building());
    if (!next || !next->upgradePossible()) close();
}

void BuildingUpgradeNotification::openUpgrade() {
    // The upgrade window gets this bubble's own data.
    if (building()) context().ui().show(UIView::BUILDING_UPGRADE, WindowLayer::WINDOW, data());
}

}  // namespace brinvale
