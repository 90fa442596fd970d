#include "client/ui/control/city/HarbourBubbles.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/pieces/ShipActions.h"

namespace brinvale {

// Boats

void BoatIdleInfo::init() {
    bind("btnZZZ", _btnZZZ);
    addTrait(make<Snoring>());
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilder>());
}

void BoatIdleInfo::start() {
    ViewController::start();
    mapButton(_btnZZZ, on<&BoatIdleInfo::onZZZTriggered>(this));
}

void BoatIdleInfo::onZZZTriggered() {
    if (!hasData() || !data().boat)
        return log.warnVerbose("No boat data provided for Idle Bubble.", {}, {"BoatIdleInfo.onZZZTriggered"});
    context().sharedDispatcher().boatCargoCollect.dispatch(*data().boat);
}

void BoatDockInfo::init() {
    bind("btnBuy", _btnBuy);
    addTrait(make<FadeBelowHud>());
    addTrait(make<InvisibleOnBuilder>());
}

void BoatDockInfo::start() {
    ViewController::start();
    mapButton(_btnBuy, on<&BoatDockInfo::openShop>(this));
}

void BoatDockInfo::openShop() {
    if (hasData()) context().ui().show(UIView::SHOP_BOAT_DETAILS, WindowLayer::WINDOW, data());
}

// Ground

void BuildAreaInfo::init() {
    bind("btnUnlocked", _btnUnlocked);
    bind("tooltipRequirement", _tooltipRequirement);
    addTrait(make<FadeBelowHud>());
    addTrait(make<FadeBelowHud>("tooltipRequirement"));
    addTrait(make<InvisibleOnBuilder>());
}

void BuildAreaInfo::start() {
    ViewController::start();
    mapButton(_btnUnlocked, on<&BuildAreaInfo::openPurchase>(this));
    mapSignal(_btnUnlocked->onMouseOver(), on(this, "over", [this] { showGrid(true); }));
    mapSignal(_btnUnlocked->onMouseOut(), on(this, "out", [this] { showGrid(false); }));
}

void BuildAreaInfo::stop() {
    showGrid(false);
    ViewController::stop();
}

void BuildAreaInfo::setData(const BuildareaDTO& offer) {
    setState(offer.requirementNeed ? "LOCKED" : "UNLOCKED");
    if (const auto label = _tooltipRequirement->componentsMap()->itemFor<IHaveText>("mainText");
        label && offer.requirementNeed)
        label->setText(localized("KTNL004", {offer.requirementName, offer.requirementLevel}));
}

void BuildAreaInfo::openPurchase() {
    if (hasData() && !data().requirementNeed)
        context().ui().show(UIView::BUILD_AREA_BUY, WindowLayer::WINDOW, BuildAreaBuyData{data().defId});
}

void BuildAreaInfo::showGrid(bool show) {
    if (hasData() && std::exchange(_showsGrid, show) != show)
        context().buildablesModel().showPossibleBuildareaGrid(data().defId, show);
}

// The lighthouse

void LighthouseInfo::init() {
    bind("btnOpen", _btnOpen);
    addTrait(make<FadeBelowHud>());
}

void LighthouseInfo::start() {
    BaseViewController::start();
    mapButton(_btnOpen, on<&LighthouseInfo::openReport>(this));
    for (const auto type : {SocialContractsModelEvent::REWARDS_ADDED, SocialContractsModelEvent::ALL_REWARDS_REMOVED})
        mapListener(context().socialContracts(), type, on<&LighthouseInfo::update>(this));
    update();
}

void LighthouseInfo::update() { view()->root()->setVisible(!context().socialContracts().getRewards().empty()); }

void LighthouseInfo::openReport() {
    playFx(FxKey::UI_CLOSE);
    if (auto rewards = context().socialContracts().getRewards(); !rewards.empty())
        context().ui().show(UIView::TRADE_REPORT, WindowLayer::WINDOW, TradeReportData{std::move(rewards)});
}

// The shipyard

void BigWorkshopInfo::init() {
    bind("grpRoot", _grpRoot);
    bind("grpTooltip", _grpTooltip);
    bindOptional("tooltipPerma", _tooltipPerma);
    bind("lblShips", _lblShips);
    bind("btnOpen", _btnOpen);
    addTrait(make<FadeBelowHud>());
    addTrait(make<FadeBelowHud>("grpTooltip"));
    addTrait(make<InvisibleOnBuilder>());
}

void BigWorkshopInfo::start() {
    BuildingBubble::start();
    mapButton(_btnOpen, on(this, "shop", [] { openShopForAnotherShip(); }));
    const auto refresh = on<&BigWorkshopInfo::update>(this);
    for (const auto type : {VesselsModelEvent::SHIP_STATE_CHANGED, VesselsModelEvent::SHIP_ACTIVATED})
        mapListener(context().vesselsModel(), type, refresh);
    for (const auto type : {BuildablesModelEvent::BUILDINGS_UPGRADED, BuildablesModelEvent::BUILDINGS_ADDED})
        mapListener(context().buildablesModel(), type, refresh);
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED, refresh);
    if (_tooltipPerma) _tooltipPerma->setVisible(false);
}

void BigWorkshopInfo::update() {
    if (!building()) return;
    const int used = context().vesselsModel().getSlotUsage(), slots = context().gameValue().shipSlots();
    const bool isBeginner = context().playerModel().level() <= GameValue::WORKSHOP_INFO_TOOLTIP;
    _grpRoot->setVisible(used < slots && !building()->isSelected());
    _grpTooltip->setVisible(isBeginner && _grpRoot->visible());
    if (isBeginner) _btnOpen->setTooltip(nullptr);
    fillText(_lblShips, {used, slots});
}

void BigWorkshopBuy::init() {
    bind("btnBuildingShop", _btnBuildingShop);
    addTrait(make<FadeBelowHud>());
}

void BigWorkshopBuy::start() {
    BaseViewController::start();
    mapButton(_btnBuildingShop,
              on(this, "shop", [] { context().ui().show(UIView::SHOP_BUILDINGS, WindowLayer::WINDOW); }));
    mapListener(context().buildablesModel(), BuildablesModelEvent::BUILDINGS_ADDED,
                on<&BigWorkshopBuy::onBuildingsAdded>(this));
}

void BigWorkshopBuy::onBuildingsAdded() {
    if (context().buildablesModel().bigWorkshopBuilt()) close();
}

}  // namespace brinvale
