#include "client/ui/control/ship/ShipUpgradeMenu.h"

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/facebook/IFacebookService.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/MaterialToolbar.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "ext/ExtFB.h"
#include "tween/Tweens.h"

namespace brinvale {

class ShipUpgradeMenu::Gauge : public BaseViewController {
public:
    using Measure = std::int32_t (ShipModel::*)(std::int32_t level) const;

    Gauge(const std::string& name, Measure measure) : _measure(measure) {
        bind("lbl" + name, _lblNow);
        bind("lbl" + name + "Max", _lblMax);
        bind("lbl" + name + "Upgrade", _lblAfter);
        bindOptional("imgArrow" + name, _imgArrow);
        bind("pbar" + name + "Current", _pbarNow);
        bind("pbar" + name + "After", _pbarAfter);
        bind("pbar" + name + "AfterAnimation", _pbarRunning);
    }

    /// The last level has the same for now and after.
    void show(const ShipModel& ship) {
        tweens().stop(this);
        const std::int32_t level = ship.upgradeLevel(), most = (ship.*_measure)(ship.totalLevels());
        _now = (ship.*_measure)(level);
        _after = (ship.*_measure)(std::min(level + 1, ship.totalLevels()));
        _most = most;
        write();
        _lblMax->setText("(" + toText(most) + ")");
        _lblAfter->setText(_after == _now ? "" : toText(_after));
        if (_imgArrow) _imgArrow->setVisible(_after != _now);
        _pbarAfter->setValue(percentOf(_after, _most));
        _pbarAfter->setAlpha(0.8);

        _running = 0;
        tweens().to(tweened(this, "running", _running), _pbarAfter->value(), 1, easing::expoOut,
                    {.repeats = TweenOptions::FOREVER, .onUpdate = on<&Gauge::write>(this)});
    }

    void countUp() {
        tweens().to(tweened(this, "now", _now), _after, 3, easing::expoOut, {.onUpdate = on<&Gauge::write>(this)});
    }

    void stop() override {
        tweens().stop(this);
        BaseViewController::stop();
    }

private:
    void write() {
        _lblNow->setText(toText(toInt32(_now)));
        _pbarNow->setValue(percentOf(_now, _most));
        _pbarRunning->setValue(_running);
    }

    const Measure _measure;
    Component<IHaveText> _lblNow, _lblMax, _lblAfter;
    Component<IBaseControl> _imgArrow;
    Component<IHaveProgress> _pbarNow, _pbarAfter, _pbarRunning;
    double _now = 0, _after = 0, _most = 0, _running = 0;
};

void ShipUpgradeMenu::init() {
    bind("lblTitle", _lblTitle);
    bind("lblShipName", _lblShipName);
    bindOptional("lblDefId", _lblDefId);
    bind("imgShip", _imgShip);
    bind("grpStars", _grpStars);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("lblXp", _lblXp);
    bind("lblGem", _lblGem);
    bind("lblFlavourText", _lblFlavourText);
    bind("btnBuy", _btnBuy);
    bind("btnGemBuy", _btnGemBuy);
    bind("btnOk", _btnOk);
    bindOptional("btnShare", _btnShare);
    bindOptional("spineUpgradeShip", _spineUpgradeShip);
    _gauges = {addTrait(make<Gauge>("Tax", &ShipModel::getSailors)),
               addTrait(make<Gauge>("Capacity", &ShipModel::getCapacity))};
    addTrait(KeyboardTrait::closing());
    addTrait(make<MaterialToolbar>());
}

void ShipUpgradeMenu::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnBuy, on<&ShipUpgradeMenu::onBuy>(this));
    mapButton(_btnGemBuy, on<&ShipUpgradeMenu::onGemBuy>(this));
    mapButton(_btnOk, on<&ShipUpgradeMenu::onOk>(this));
    mapButton(_btnShare, on<&ShipUpgradeMenu::share>(this));
    if (_btnShare) _btnShare->setVisible(ExtFB::isSupported());
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShipUpgradeMenu::onStockChanged>(this));
}

void ShipUpgradeMenu::stop() {
    _picture = nullptr;
    ViewController::stop();
}

void ShipUpgradeMenu::setData(const ShipWindowData&) {
    _picture = make<Thumbnail>(Thumbnail::SHIP, ship().textureShop(), toInt32(_imgShip->width()),
                               toInt32(_imgShip->height()), _imgShip);
    render();
}

void ShipUpgradeMenu::render() {
    _lblShipName->setText(localized(ship().nameLoc()));
    if (_lblDefId && context().sessionData().isTester()) _lblDefId->setText("DefId: " + ship().defId());
    _lblSlotUsage->setText(toText(ship().slotUsage()));
    for (const auto& gauge : _gauges) gauge->show(ship());
    _stars.show(*_grpStars, ship().upgradeLevel(), ship().totalLevels(), price() != nullptr);
    price() ? showOffer(*price()) : showLastLevel();
}

void ShipUpgradeMenu::showOffer(const PriceDefinition& price) {
    setState(showPrice(*view(), price.materialPrice) ? "default" : "MATERIAL_NEEDED");
    setState(price.gemPrice > 0 ? "BOTH" : "ONLY_MAT");
    _btnBuy->setVisible(!price.materialPrice.empty());
    _lblTitle->setText(localized("KTUS001", {ship().upgradeLevel() + 1}));
    fillText(_lblXp, {Utils::formatNumber(price.xp)});
    _lblGem->setText(Utils::formatNumber(price.gemPrice));

    // The prices of this window stand on navy.
    for (const char* id : {"lblMat1", "lblMat2", "lblMat3"})
        if (const auto amount = find<IHaveText>(id); amount && amount->textColor() == Utils::MATERIALS_ENOUGH)
            amount->setTextColor(0xFFFFFF);
}

void ShipUpgradeMenu::showLastLevel() {
    setState("MAXIMUM_UPGRADE");
    _lblTitle->setText(localized("KTUS011", {_lblShipName->text(), ship().totalLevels()}));
    _lblFlavourText->setText(localized("KTUS010"));
}

void ShipUpgradeMenu::onStockChanged() {
    if (hasData() && !view()->isCurrentState("CONFIRMATION")) render();
}

const PriceDefinition* ShipUpgradeMenu::price() const {
    if (ship().upgradeLevel() >= ship().totalLevels()) return nullptr;
    return ship().getPrice(ship().upgradeLevel() + 1, ShipLevelDefinition::BOTH);
}

void ShipUpgradeMenu::onBuy() {
    playFx(FxKey::BOAT_UPGRADE);
    buy(false);
}

void ShipUpgradeMenu::onGemBuy() {
    playFx(FxKey::BOAT_UPGRADE);
    if (price()) payWithGems(price()->gemPrice, id().modelName(), on(this, "buy", [this] { buy(true); }));
}

void ShipUpgradeMenu::buy(bool forGems) {
    const PriceDefinition* cost = price();
    if (!started() || !cost) return;
    if (forGems ? cost->gemPrice <= 0 : cost->materialPrice.empty() || DTOUtil::missingMaterials(cost->materialPrice))
        return;
    setState("CONFIRMATION");  // first, so that the payment changes nothing on the screen
    UpgradeShipCommand(ship().objectId(), ship().upgradeLevel() + 1, cost->xp, cost->materialPrice,
                       forGems ? cost->gemPrice : 0, ShipLevelDefinition::BOTH);
    _lblTitle->setText(localized("KTUS012"));
    _stars.show(*_grpStars, ship().upgradeLevel(), ship().totalLevels(), false);
    for (const auto& gauge : _gauges) gauge->countUp();
    if (_spineUpgradeShip) _spineUpgradeShip->play(_spineUpgradeShip->animation());
}

void ShipUpgradeMenu::onOk() {
    playFx(FxKey::UI_CLICKED);
    render();
}

void ShipUpgradeMenu::share() {
    playFx(FxKey::UI_CLICKED);
    context().facebookService().postUpgradeShip(ship().objectId());
    render();
}

}  // namespace brinvale
