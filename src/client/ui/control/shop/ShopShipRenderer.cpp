/*
 * Fills the card of a ship on offer and sells the ship from it, for materials or for gems. setData
 * draws the card from the boxed offer and leaves its state, buttons and price to showAvailability,
 * which takes its verdicts from the shop rules. Both ways of buying check the offer again at the
 * moment of purchase, because the card shows what was true when it was filled. They share buy and
 * end with the stamp on the card.
 */
#include "client/ui/control/shop/ShopShipRenderer.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/utils/Utils.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/LevelStars.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/shop/ShopRules.h"

namespace brinvale {

namespace {

/// A festival may end while its card is on the screen, or while the player thinks about the gems.
bool isShipStillForSale(const std::string& defId) {
    // Asks for the list of offers anew instead of trusting the offer in the card, which is a boxed
    // copy.
    return std::ranges::any_of(DTOUtil::getShipDTO(),
                               [&](const ShipDTO& offer) { return offer.defId == defId && offer.isUnlocked(); });
}

void buy(const ShipDefinition& ship, bool forGems) {
    BuyShipCommand(ship, forGems);
    playFx(FxKey::SHIP_BOUGHT);
}

}  // namespace

ShopShipRenderer::ShopShipRenderer() : ShipCard("imgNotificationRed") {
    bind("grpNameBackground", _grpNameBackground);
    bind("imgNew", _imgNew);
    bind("lblNew", _lblNew);
    bind("imgStamp", _imgStamp);
    bind("lblAmount", _lblAmount);
    bind("lblTaxNumber", _lblTaxNumber);
    bind("lblCapacityNumber", _lblCapacityNumber);
    bind("lblLevel", _lblLevel);
    bind("lblRequirement", _lblRequirement);
    bindOptional("btnBuy", _btnBuy);
    bindOptional("btnGemBuy", _btnGemBuy);
}

void ShopShipRenderer::create() {
    ShipCard::create();
    mapButton(_btnBuy, on<&ShopShipRenderer::buyForMaterials>(this));
    mapButton(_btnGemBuy, on<&ShopShipRenderer::buyForGems>(this));
}

// The pointer leads into the card's current item, so it must not be kept across a call that may
// fill the card again.
const ShipDTO* ShopShipRenderer::itemDTO() const { return unboxed<ShipDTO>(data()); }

void ShopShipRenderer::setData(const Value& item) {
    ShipCard::setData(item);
    // A card without an offer gets no further than the base class; the code below dereferences the
    // offer and its definition.
    if (!itemDTO()) return;
    const ShipDTO& offer = *itemDTO();
    const ShipDefinition& ship = *offer.definition;

    showShip(ship, "DefId: " + offer.defId + " Lvl: " + toText(offer.playerLevel));
    showBadge(offer.definition);
    _grpNameBackground->setEnabled(ship.notifEventId() == 0);
    _lblAmount->setText(toText(offer.currentCount) + "/" + toText(offer.maxCount));
    _lblTaxNumber->setText(toText(offer.tax));
    _lblCapacityNumber->setText(toText(offer.capacity));
    const FactSheet sheet(*view());
    sheet.fill("lblXp", {Utils::formatNumber(offer.xp)});
    sheet.fill("lblTaxNumberMax", {offer.taxMax});
    sheet.fill("lblCapacityNumberMax", {offer.capacityMax});

    const bool isNew = ship.versionId() == context().contentSettings().newContentVersion();
    _imgNew->setVisible(isNew);
    _lblNew->setVisible(isNew);
    showOfferStars(*_grpStars, *offer.definition);
    showAvailability(offer);
}

// Sets two view states in turn, first the kind of price and then the availability. The price is
// shown in either case, while a buy button appears only in the state "default", and then only the
// one for that kind of price.
void ShopShipRenderer::showAvailability(const ShipDTO& offer) {
    const bool forGems = isForGemsOnly(offer);
    const Availability availability = availabilityOf(offer, DTOUtil::missingMaterials(offer.materialPrice));
    view()->setCurrentState(forGems ? "DIAMOND" : "NORMAL");
    view()->setCurrentState(availability.state);
    (availability.state == "BUILDING_NEEDED" ? _lblRequirement : _lblLevel)->setText(availability.reason);

    const bool canBuy = availability.state == "default";
    if (_btnBuy) _btnBuy->setVisible(canBuy && !forGems);
    if (_btnGemBuy) _btnGemBuy->setVisible(canBuy && forGems);
    // A ship can be bought without free berths; the hint then tells that it goes to the depot.
    FactSheet(*view()).show("grpToDepot", canBuy && !hasBerthsFor(*offer.definition));
    showPrice(*view(),
              forGems ? std::vector<PriceData>{{std::string(Material::GEM), offer.gemPrice}} : offer.materialPrice);
}

void ShopShipRenderer::buyForMaterials() {
    playFx(FxKey::UI_CLICKED);
    const ShipDTO offer = *itemDTO();  // the payment fills the card anew
    // The stock may have shrunk since the card was filled, so the price is checked again along
    // with the offer. On failure nothing is sent and no stamp appears.
    if (!isShipStillForSale(offer.defId) || DTOUtil::missingMaterials(offer.materialPrice)) return;
    buy(*offer.definition, false);
    animateBoughtStamp();
}

void ShopShipRenderer::buyForGems() {
    playFx(FxKey::UI_CLICKED);
    // By the time of the player's answer the card may show another ship, or be gone.
    ShipDefinition* ship = itemDTO()->definition.get();
    // Holds the ship by plain pointer, so the definition must outlive the question, and the card
    // weakly, so that an open question does not keep it alive.
    const auto purchase = [ship, weakCard = weakOf(this)] {
        if (!isShipStillForSale(ship->defId())) return;
        buy(*ship, true);
        const auto card = weakCard.lock();
        // The purchase is already made here; only the stamp depends on the card. Comparing
        // definitions keeps it off a card that now shows another ship.
        if (card && card->isCreated() && card->itemDTO() && card->itemDTO()->definition.get() == ship)
            card->animateBoughtStamp();
    };
    payWithGems(itemDTO()->gemPrice, "buyShip", on(ship, "buyForGems", purchase));
}

void ShopShipRenderer::animateBoughtStamp() { stamp(_imgStamp); }

}  // namespace brinvale
