/*
 * Draws the card of one owned ship and handles its buttons for use, removal and collecting.
 * setData() fills in what stays the same for a ship, and refresh() redraws what changes, such as
 * its state, cargo, crew and stars. Listeners call refresh() as well, on the whole fleet from
 * create() and on the ship itself from start(), so it looks up the ship each time and does nothing
 * without one.
 */
#include "client/ui/control/shop/ShopMyShipRenderer.h"

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/StarsFil.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetPieces.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "client/ui/control/shop/ShopRules.h"

namespace brinvale {

namespace {

/// What the ship takes to a contract or an outpost until it has been there; else what it brings home.
FleetLoad loadOnShopCard(const ShipModel& ship, const ShipCargoModel& cargo) {
    const ShipCargoChangeData& gain = cargo.gain();
    // A gain with a type of its own goes before everything else, even on the way out. Without one,
    // a ship short of halfway shows its delivery, and one that is past it or has no location shows
    // its total XP.
    if (gain.objectType != ObjectType::NULL_TYPE) return {gain.objectType, gain.defId, 1.0 * gain.totalAmount()};
    if (ship.mapLocation() && !ship.halfwayPassed()) return FleetLoad::deliveredBy(ship, *ship.mapLocation());
    return {ObjectType::XP, {}, 1.0 * gain.totalXp()};
}

}  // namespace

ShopMyShipRenderer::ShopMyShipRenderer() : ShipCard("grpInfo") {
    bind("lblTaxNumber", _lblTaxNumber);
    bind("lblCapacityNumber", _lblCapacityNumber);
    bind("lblAmount", _lblAmount);
    bind("imgMaterial", _imgMaterial);
    bindOptional("grpShipActive", _grpShipActive);
    bindOptional("imgGreenCheck", _imgGreenCheck);
    bindOptional("btnUse", _btnUse);
    bindOptional("btnRemove", _btnRemove);
    bindOptional("btnCollect", _btnCollect);
}

void ShopMyShipRenderer::create() {
    ShipCard::create();
    mapButton(_btnUse, on<&ShopMyShipRenderer::use>(this));
    mapButton(_btnRemove, on<&ShopMyShipRenderer::remove>(this));
    mapButton(_btnCollect, on<&ShopMyShipRenderer::collect>(this));
    // Any ship may take or free the berths that this one needs.
    mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_STATE_CHANGED,
                on<&ShopMyShipRenderer::refresh>(this));
}

void ShopMyShipRenderer::start() {
    // A card without an item has no ship to listen to.
    if (!ship()) return;
    refresh();
    for (const auto event :
         {ShipModelEvent::LEVEL_CHANGED, ShipModelEvent::CARGO_CLAIMED, ShipModelEvent::HALFWAY_PASSED})
        mapListener(*ship(), event, on<&ShopMyShipRenderer::refresh>(this));
}

Ref<ShipModel> ShopMyShipRenderer::ship() const { return data().asObject<ShipModel>(); }

void ShopMyShipRenderer::setData(const Value& item) {
    ShipCard::setData(item);
    if (!ship()) return;
    showShip(ship()->definition(), "DefId: " + ship()->defId());
    showBadge(ship());
    refresh();
}

void ShopMyShipRenderer::refresh() {
    if (!this->ship()) return;
    const ShipModel& ship = *this->ship();
    view()->setCurrentState(ownedShipState(ship.state(), ship.cargo() != nullptr, hasBerthsFor(ship.definition())));
    // Gems alone decide: a ship sold for 20 gems and some materials still counts as DIAMOND.
    view()->setCurrentState(ship.definition().shopPrice().gemPrice != 0 ? "DIAMOND" : "COIN");
    showCargo(ship);

    _lblTaxNumber->setText(toText(ship.getSailors(ship.sailorsUpgradeLevel())));
    _lblCapacityNumber->setText(toText(ship.getCapacity(ship.capacityUpgradeLevel())));
    const FactSheet sheet(*view());
    // The same lookup as for the present value, but at the highest level, gives the limit.
    sheet.fill("lblTaxNumberMax", {ship.getSailors(ship.sailorsMaxLevel())});
    sheet.fill("lblCapacityNumberMax", {ship.getCapacity(ship.capacityMaxLevel())});
    // Both markers are optional, and _grpShipActive is preferred. With neither in the layout
    // nothing is shown.
    if (const auto& marker = _grpShipActive ? _grpShipActive : _imgGreenCheck) marker->setVisible(ship.isActive());
    // A ship at level 3 of 5 gets five stars, three of them filled with texture 0.
    fillWithMultiTexture(*_grpStars, 1, 2, ship.totalLevels()).fill(ship.upgradeLevel(), 0);
}

void ShopMyShipRenderer::showCargo(const ShipModel& ship) {
    // Without cargo the picture and amount keep their former content; refresh() has already passed
    // the lack of cargo to ownedShipState().
    if (!ship.cargo()) return;
    // Asked before the load is worked out, so that a chest doesn't give away its amount.
    if (isChest(*ship.cargo())) {
        _imgMaterial->setSkin(uiPicture("60x49-chest-icon"));
        return _lblAmount->setText("?");
    }
    const FleetLoad load = loadOnShopCard(ship, *ship.cargo());
    const auto icon = rewardIcon(load.type, load.defId);
    _imgMaterial->setSkin(icon);
    // A number without an icon would say nothing, so both go together.
    _lblAmount->setText(icon ? Utils::formatNumber(load.amount) : "");
}

void ShopMyShipRenderer::use() {
    playFx(FxKey::UI_CLICKED);
    // The card isn't redrawn here; that is left to the listener for SHIP_STATE_CHANGED.
    ActivateShipCommand{*ship()};
}

void ShopMyShipRenderer::remove() {
    playFx(FxKey::UI_CLICKED);
    DeactivateShipCommand{*ship()};
}

void ShopMyShipRenderer::collect() {
    // Held by a Ref because the gain is still read after the collecting, when the ship may no
    // longer have this cargo.
    const Ref<ShipCargoModel> cargo = refOf(ship()->cargo());
    if (!cargo) return;
    playFx(FxKey::UI_CLICKED);
    // Passed on as the callback of collectCargo(), so the gain isn't shown by the click itself.
    const auto showGain = [this, cargo] { showGainOver(*_btnCollect, cargo->gain(), WindowLayer::WINDOW); };
    collectCargo(*cargo, on(this, "booked", showGain), WindowLayer::ALERT);
    refresh();
}

}  // namespace brinvale
