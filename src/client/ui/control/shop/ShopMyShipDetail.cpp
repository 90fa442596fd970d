/*
 * Runs the page of one owned ship: its likeness, gauges, stars and the offer for the next level.
 * setData() makes the gauges, then calls showBerths() and showLevel(); the latter ends in
 * showOffer(), which also runs alone when the materials change. The upgrade handlers read price()
 * again on the click, send the command and let confirmUpgrade() show the result. A payment in gems
 * waits for the player's answer, so it carries its own ship and level instead of reading them from
 * the page.
 */
#include "client/ui/control/shop/ShopMyShipDetail.h"

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/NotchWatcher.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "client/ui/control/pieces/ShipGauge.h"
#include "client/ui/control/ship/ModelRenderers.h"
#include "client/ui/control/shop/ShopRules.h"
#include "client/ui/control/shop/ShopShips.h"

namespace brinvale {

namespace {

Ref<ShopShips> openShipShop() { return context().ui().controllerFor<ShopShips>(UIView::SHOP_SHIPS); }

}  // namespace

ShopMyShipDetail::ShopMyShipDetail() {
    bind("imgShip", _imgShip);
    bindOptional("modelShip", _modelShip);
    bind("grpStars", _grpStars);
    bind("lblShipName", _lblShipName);
    bind("lblDefId", _lblDefId);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("lblGem", _lblGem);
    bind("btnUpgrade", _btnUpgrade);
    bind("btnGemUpgrade", _btnGemUpgrade);
    bind("btnTokenUpgrade", _btnTokenUpgrade);
    bind("btnUse", _btnUse);
    bind("btnView", _btnView);
    bindOptional("btnOk", _btnOk);
    bind("btnPreview", _btnPreview);
    bind("btnNext", _btnNext);
    bindOptional("spineUpgradeShip", _spineUpgradeShip);
}

void ShopMyShipDetail::create() {
    playFx(FxKey::UI_OPEN);
    _notch = make<NotchWatcher>(view());
    mapButton(_btnUpgrade, on<&ShopMyShipDetail::upgradeForMaterials>(this));
    mapButton(_btnGemUpgrade, on<&ShopMyShipDetail::upgradeForGems>(this));
    mapButton(_btnTokenUpgrade, on<&ShopMyShipDetail::upgradeByTokens>(this));
    mapButton(_btnUse, on<&ShopMyShipDetail::use>(this));
    mapButton(_btnView, on<&ShopMyShipDetail::leadToShip>(this));
    mapButton(_btnOk, on(this, "ok", [this] { playFx(FxKey::UI_CLICKED), showLevel(); }));
    mapButton(_btnPreview, on(this, "previous", [] { openShipShop()->goPreview(); }));
    mapButton(_btnNext, on(this, "next", [] { openShipShop()->goNext(); }));
    // Materials may come in or be spent while the page is open, which changes what the player can
    // pay.
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShopMyShipDetail::showOffer>(this));
    // Each window that opens or closes may cover the ship or uncover it.
    for (const auto event : {UIServiceEvent::SHOW_VIEW, UIServiceEvent::HIDE_VIEW})
        mapListener(context().ui(), event, on<&ShopMyShipDetail::chooseLikeness>(this));
}

void ShopMyShipDetail::destroy() {
    playFx(FxKey::UI_CLOSE);
    clear();
}

Ref<ShipModel> ShopMyShipDetail::ship() const { return data().asObject<ShipModel>(); }

void ShopMyShipDetail::clear() {
    _thumbnail = nullptr;
    _gauges = {};
    _stars = {};
}

void ShopMyShipDetail::setData(const Value& item) {
    BaseListController::setData(item);
    clear();
    // Comes before the check for a ship, so that the model is given an empty item too.
    if (_modelShip) _modelShip->setData(item);
    if (!ship()) return;

    _thumbnail = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship()->textureShop());
    chooseLikeness();
    _lblShipName->setText(localized(ship()->nameLoc()));
    if (context().sessionData().isTester()) _lblDefId->setText("DefId: " + ship()->defId());
    _lblSlotUsage->setText(toText(ship()->slotUsage()));

    const auto shop = openShipShop();
    const bool canPage = shop && shop->canPageDetails();
    _btnPreview->setVisible(canPage && index() > 0);
    // With three ships, index 0 offers only the next one, index 1 both ways and index 2 only the
    // way back. The size is signed, so an empty list gives -1 as the limit and not a huge number.
    _btnNext->setVisible(canPage && index() < std::ssize(shop->myShips()) - 1);

    // Must come before showLevel(), which calls both gauges without a check.
    _gauges = {make<ShipGauge>(*view(), ShipGauge::CREW), make<ShipGauge>(*view(), ShipGauge::HOLD)};
    showBerths();
    showLevel();
}

/// The 3D ship would be drawn over a window that lies on the shop, so its picture stands in for it then.
void ShopMyShipDetail::chooseLikeness() {
    // A layout without the model keeps its picture at all times.
    if (!_modelShip) return;
    const bool isCovered = context().ui().countShownViews(WindowLayer::WINDOW + 1) > 0;
    _modelShip->setVisible(!isCovered);
    _imgShip->setVisible(isCovered);
}

void ShopMyShipDetail::showBerths() {
    // The free berths matter only to a ship that isn't active, so that question comes second.
    view()->setCurrentState(ship()->isActive()                   ? "default"
                            : hasBerthsFor(ship()->definition()) ? "FREE_SLOTS"
                                                                 : "FLEET_FULL");
}

void ShopMyShipDetail::showLevel() {
    for (const auto& gauge : _gauges) gauge->show(*ship());
    _stars.show(*_grpStars, ship()->upgradeLevel(), ship()->totalLevels(), true);
    showOffer();
}

void ShopMyShipDetail::showOffer() {
    // The listener for materials also gets here while the page has no ship.
    if (!ship()) return;
    const PriceDefinition* cost = price();
    // Without a price in gems the command would take the materials, and without materials nothing at all.
    _btnUpgrade->setVisible(cost && !cost->materialPrice.empty() && !DTOUtil::missingMaterials(cost->materialPrice));
    _btnGemUpgrade->setVisible(cost && cost->gemPrice > 0);
    // A missing price doesn't mean that the ship is complete. One with separatedUpgrade() has no
    // price here at any level: at 3 of 5 it shows TOKEN_UPGRADE, and at 5 of 5 MAXIMUM_UPGRADE
    // like the others.
    if (!cost) {
        const bool takesTokens =
            ship()->definition().separatedUpgrade() && ship()->upgradeLevel() < ship()->totalLevels();
        return view()->setCurrentState(takesTokens ? "TOKEN_UPGRADE" : "MAXIMUM_UPGRADE");
    }
    // showPrice() draws the amounts and its result also picks the state, so it is called even for
    // a price without materials.
    view()->setCurrentState(showPrice(*view(), cost->materialPrice) ? "UPGRADE" : "MATERIAL_NEEDED");
    const FactSheet sheet(*view());
    sheet.fill("lblXp", {Utils::formatNumber(cost->xp)});
    sheet.show("lblGem", cost->gemPrice > 0);
    // Stands between two ways to pay, so a price of 50 gems without materials shows lblGem but not
    // this.
    sheet.show("lblOr", cost->gemPrice > 0 && !cost->materialPrice.empty());
    _lblGem->setText(Utils::formatNumber(cost->gemPrice));
}

const PriceDefinition* ShopMyShipDetail::price() const {
    // The level is checked before the next one is looked up: at 4 of 5 the price is that of level
    // 5, at 5 of 5 there is none.
    if (ship()->upgradeLevel() >= ship()->totalLevels() || ship()->definition().separatedUpgrade()) return nullptr;
    return ship()->getPrice(ship()->upgradeLevel() + 1, ShipLevelDefinition::BOTH);
}

void ShopMyShipDetail::upgradeForMaterials() {
    playFx(FxKey::BOAT_UPGRADE);
    const PriceDefinition* cost = price();
    // Checked again here, because the button's visibility dates from the last showOffer().
    if (!cost || cost->materialPrice.empty() || DTOUtil::missingMaterials(cost->materialPrice)) return;
    // Read before the command, since the gauges count up from the level the ship had until then.
    const int formerLevel = ship()->level();
    UpgradeShipCommand(ship()->objectId(), ship()->upgradeLevel() + 1, cost->xp, cost->materialPrice, 0,
                       ShipLevelDefinition::BOTH);
    confirmUpgrade(formerLevel);
}

void ShopMyShipDetail::upgradeForGems() {
    playFx(FxKey::BOAT_UPGRADE);
    const PriceDefinition* cost = price();
    if (!cost || cost->gemPrice <= 0) return;
    // By the time of the player's answer the page may show another ship, or be gone.
    ShipModel* chosen = ship().get();
    // The level is fixed on the click: a ship at 3 is sold level 4, whatever happens before the
    // answer. The page is held weakly, so that an open question doesn't keep it alive.
    const auto purchase = [chosen, cost, level = chosen->upgradeLevel() + 1, weakPage = weakOf(this)] {
        // Nothing is bought if the ship has left the fleet or has changed its level meanwhile.
        // With level 4 on sale the ship must still be at 3, or the player would pay this price for
        // another step.
        if (!context().vesselsModel().getShip(chosen->objectId()) || chosen->upgradeLevel() != level - 1) return;
        const int formerLevel = chosen->level();
        UpgradeShipCommand(chosen->objectId(), level, cost->xp, {}, cost->gemPrice, ShipLevelDefinition::BOTH);
        // The purchase holds even without the page; only its display needs the page to exist and
        // still show this ship.
        if (const auto page = weakPage.lock(); page && page->isCreated() && page->ship().get() == chosen)
            page->confirmUpgrade(formerLevel);
    };
    payWithGems(cost->gemPrice, "", on(chosen, "upgradeForGems", purchase));
}

void ShopMyShipDetail::confirmUpgrade(int formerLevel) {
    // destroy() empties the gauges that are called below, so a page that is already gone must stop
    // here.
    if (!isCreated()) return;
    _stars.show(*_grpStars, ship()->upgradeLevel(), ship()->totalLevels(), false);  // the new one pulses
    showLevel();
    // Follows showLevel(), whose show() on the same gauges would otherwise come after the count
    // has begun.
    for (const auto& gauge : _gauges) gauge->countUp(*ship(), formerLevel);
    if (_spineUpgradeShip) _spineUpgradeShip->play(_spineUpgradeShip->animation());
}

void ShopMyShipDetail::upgradeByTokens() {
    // Taken before the window is told, because the page may lose its item through that message.
    const auto chosen = ship();
    tellWindow({});
    openShipUpgrade(*chosen);
}

void ShopMyShipDetail::use() {
    playFx(FxKey::UI_CLICKED);
    ActivateShipCommand{*ship()};
    // With 8 of 10 berths in use the page stays and shows the ship's new state. At 10 of 10 no
    // other ship can be sent out, and the window is told that the page is done.
    if (context().vesselsModel().getSlotUsage() < context().gameValue().shipSlots()) return showBerths();
    tellWindow({});
}

void ShopMyShipDetail::leadToShip() {
    // The Ref is taken first here too, so that the ship is still at hand once the page has gone.
    const Ref<ShipModel> chosen = ship();
    tellWindow({});
    showShip(*chosen);
}

}  // namespace brinvale
