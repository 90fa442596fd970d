/*
 * Sells a ship its next level, which raises crew and capacity together. setData loads the picture
 * and calls render, which shows the offer from price() or, without one, the last level. Both buy
 * buttons end in buy(), the gem button by way of payWithGems; it checks the price, switches to
 * CONFIRMATION, sends the command and starts the animations. That state holds against changes of
 * stock until onOk, share or new data render again.
 */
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
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/ShipGauge.h"
#include "ext/ExtFB.h"

namespace brinvale {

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
    addTrait(KeyboardTrait::closing());
    addTrait(make<MaterialToolbar>());
}

void ShipUpgradeMenu::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    // render() goes through both gauges unchecked, so they must exist before the first data
    // arrive.
    _gauges = {make<ShipGauge>(*view(), ShipGauge::CREW), make<ShipGauge>(*view(), ShipGauge::HOLD)};
    mapButton(_btnBuy, on<&ShipUpgradeMenu::onBuy>(this));
    mapButton(_btnGemBuy, on<&ShipUpgradeMenu::onGemBuy>(this));
    mapButton(_btnOk, on<&ShipUpgradeMenu::onOk>(this));
    mapButton(_btnShare, on<&ShipUpgradeMenu::share>(this));
    if (_btnShare) _btnShare->setVisible(ExtFB::isSupported());
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShipUpgradeMenu::onStockChanged>(this));
}

void ShipUpgradeMenu::stop() {
    _picture = nullptr;
    // The gauges were built on view(), so they go before the base class stops.
    _gauges = {};
    ViewController::stop();
}

// The argument is not used: ship() reads data(), which must already hold a ship by now.
void ShipUpgradeMenu::setData(const ShipWindowData&) {
    _picture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship().textureShop());
    render();
}

void ShipUpgradeMenu::render() {
    _lblShipName->setText(localized(ship().nameLoc()));
    if (_lblDefId && context().sessionData().isTester()) _lblDefId->setText("DefId: " + ship().defId());
    _lblSlotUsage->setText(toText(ship().slotUsage()));
    for (const auto& gauge : _gauges) gauge->show(ship());
    _stars.show(*_grpStars, ship().upgradeLevel(), ship().totalLevels(), price() != nullptr);
    // No price means either the last level or a next level without an entry; both are shown as the
    // last level.
    price() ? showOffer(*price()) : showLastLevel();
}

void ShipUpgradeMenu::showOffer(const PriceDefinition& price) {
    setState(showPrice(*view(), price.materialPrice) ? "default" : "MATERIAL_NEEDED");
    setState(price.gemPrice > 0 ? "BOTH" : "ONLY_MAT");
    // A level without materials can be had for gems only, and buy() refuses the other way as well.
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
    // Takes the ship's name from the label, so render() has to fill that one first.
    _lblTitle->setText(localized("KTUS011", {_lblShipName->text(), ship().totalLevels()}));
    _lblFlavourText->setText(localized("KTUS010"));
}

void ShipUpgradeMenu::onStockChanged() {
    // Paying changes the stock, and without the test for CONFIRMATION that event would draw the
    // next offer over the result.
    if (hasData() && !view()->isCurrentState("CONFIRMATION")) render();
}

const PriceDefinition* ShipUpgradeMenu::price() const {
    // At 4 of 10 the price of level 5 is looked up; at 10 of 10 nothing is asked for.
    if (ship().upgradeLevel() >= ship().totalLevels()) return nullptr;
    return ship().getPrice(ship().upgradeLevel() + 1, ShipLevelDefinition::BOTH);
}

void ShipUpgradeMenu::onBuy() {
    playFx(FxKey::BOAT_UPGRADE);
    buy(false);
}

void ShipUpgradeMenu::onGemBuy() {
    playFx(FxKey::BOAT_UPGRADE);
    // buy() looks up price and level afresh when the payment calls back, and does nothing if the
    // window is no longer started.
    if (price()) payWithGems(price()->gemPrice, id().modelName(), on(this, "buy", [this] { buy(true); }));
}

void ShipUpgradeMenu::buy(bool forGems) {
    const PriceDefinition* cost = price();
    if (!started() || !cost) return;
    // With gems, a gem price of 0 or less is refused; with materials, an empty list or a missing
    // material is.
    if (forGems ? cost->gemPrice <= 0 : cost->materialPrice.empty() || DTOUtil::missingMaterials(cost->materialPrice))
        return;
    setState("CONFIRMATION");  // first, so that the payment changes nothing on the screen
    // The materials are passed in both cases; a gem price above 0 tells the two apart.
    UpgradeShipCommand(ship().objectId(), ship().upgradeLevel() + 1, cost->xp, cost->materialPrice,
                       forGems ? cost->gemPrice : 0, ShipLevelDefinition::BOTH);
    _lblTitle->setText(localized("KTUS012"));
    _stars.show(*_grpStars, ship().upgradeLevel(), ship().totalLevels(), false);
    // Takes the ship's level as already raised by the command: after a step from 4 to 5 the gauges
    // count up from 5 - 1 = 4.
    for (const auto& gauge : _gauges) gauge->countUp(ship(), ship().upgradeLevel() - 1);
    if (_spineUpgradeShip) _spineUpgradeShip->play(_spineUpgradeShip->animation());
}

// Leaves the confirmation but not the window: the offer for the following level appears, or the
// last level.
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
