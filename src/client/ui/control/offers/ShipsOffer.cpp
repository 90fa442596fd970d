/*
 * Runs the window that sells one offered ship for gems or for materials. When data arrives, the
 * title, the countdown and the ship's figures are filled in once, while updatePrice chooses
 * between the sold-out, gem and material looks and runs again whenever the player's materials
 * change. Both buttons end in buy, the gem button by way of the gem payment. The ship's
 * definition, at its start level, is the one source of the price, so what is shown and what is
 * charged in gems agree.
 */
#include "client/ui/control/offers/ShipsOffer.h"

#include "client/command/live/OfferCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/game/settings/ContentSettings.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/LevelStars.h"
#include "client/ui/control/shop/ShopRules.h"

namespace brinvale {

namespace {

std::string titleOfOffer(const ShipModel& ship) {
    // Ships from any other source share one general title; a vintage offer has a name of its own,
    // looked up by the ship's offer id. If that definition is not found, the title stays empty.
    if (ship.sourceType() != SourceType::VINTAGE_OFFER) return localized("KTSM001");
    const DefinitionsDatabase& definitions = context().definitions();
    const auto offer = definitions.getDefinition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, ship.offerId());
    return offer ? localized(offer->nameLoc()) : std::string();
}

/// Only those count that came from the same kind of offer, in the fleet or in the museum.
bool ownsAllOffered(const ShipModel& ship) {
    // Fleet and museum are added up: with a maxCount of 3, two such ships in the fleet and one in
    // the museum make the offer exhausted.
    const std::vector sources{ship.sourceType()};
    return context().vesselsModel().getShipDefIdCount(ship.defId(), sources) +
               context().museumModel().getShipDefIdCount(ship.defId(), sources) ==
           ship.definition().maxCount();
}

}  // namespace

void ShipsOffer::init() {
    bind("lblTitle", _lblTitle);
    bind("lblCountdown", _lblCountdown);
    bind("lblRequirement", _lblRequirement);
    // Not every layout has this label, so showShip tests it before writing to it.
    bindOptional("lblDefId", _lblDefId);
    bind("lblShipName", _lblShipName);
    bind("lblXp", _lblXp);
    bind("lblTax", _lblTax);
    bind("lblTaxMax", _lblTaxMax);
    bind("lblCapacity", _lblCapacity);
    bind("lblCapacityMax", _lblCapacityMax);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("lblMat1", _lblMat1);
    bind("btnBuy", _btnBuy);
    bind("btnGemBuy", _btnGemBuy);
    bind("imgShip", _imgShip);
    bind("imgNew", _imgNew);
    bind("grpStars", _grpStars);
    addTrait(KeyboardTrait::closing());
}

void ShipsOffer::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnBuy, on<&ShipsOffer::onBtnBuy>(this));
    mapButton(_btnGemBuy, on<&ShipsOffer::onBtnGemBuy>(this));
    // Keeps the price and the choice of state current while the window is open, for instance after
    // the player has gained materials elsewhere.
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShipsOffer::updatePrice>(this));
}

void ShipsOffer::stop() {
    _picture = nullptr;
    _countdown = nullptr;
    ViewController::stop();
}

void ShipsOffer::setData(const OfferShipData& data) {
    const ShipModel& ship = *data.ship;
    _lblTitle->setText(titleOfOffer(ship));
    _countdown = make<Countdown>(_lblCountdown, context().offersModel().getEndTime(ship), Callback<>(),
                                 Countdown::Style::COLONS);
    // The experience is part of the price definition, so it is taken from the start level like the
    // costs.
    fillText(_lblXp, {Utils::formatNumber(price().xp)});
    showShip(ship.definition());
    updatePrice();
}

void ShipsOffer::showShip(const ShipDefinition& ship) {
    _picture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
    _imgNew->setVisible(ship.versionId() == context().contentSettings().newContentVersion());
    showOfferStars(*_grpStars, ship);
    _lblShipName->setText(localized(ship.nameLoc()));
    if (_lblDefId && context().sessionData().isTester()) _lblDefId->setText("DefId: " + ship.defId());
    // The plain labels hold the values at the start level, and the "Max" labels next to them the
    // values at the last level, in brackets, such as "40" and "(90)".
    _lblTax->setText(toText(ship.getSailors(ship.startLevel())));
    _lblTaxMax->setText("(" + toText(ship.getSailors(ship.totalLevels())) + ")");
    _lblCapacity->setText(toText(ship.getCapacity(ship.startLevel())));
    _lblCapacityMax->setText("(" + toText(ship.getCapacity(ship.totalLevels())) + ")");
    _lblSlotUsage->setText(toText(ship.slotUsage()));
}

const PriceDefinition& ShipsOffer::price() const {
    // The method returns a reference, so the fallback for a ship without a price has to outlive
    // the call; hence it is static.
    static const PriceDefinition NO_PRICE;
    const ShipDefinition& ship = data().ship->definition();
    const PriceDefinition* price = ship.getPrice(ship.startLevel(), ShipLevelDefinition::BOTH);
    return price ? *price : NO_PRICE;
}

void ShipsOffer::updatePrice() {
    // Comes before any look at the price: a player who has the full count sees the reason and an
    // empty price list, whatever the ship would cost.
    if (ownsAllOffered(*data().ship)) {
        setState("MAXIMUM_COUNT_BUILD");
        _lblRequirement->setText(localized("KTSS009"));
        showPrice(*view(), {});
        return;
    }

    // A gem price above 0 takes precedence: the materials of the same price are then left out of
    // the list, and the gem button replaces the ordinary one.
    const bool isForGems = price().gemPrice > 0;
    setState(DTOUtil::missingMaterials(price().materialPrice) ? "MATERIAL_NEEDED" : "default");
    setState(isForGems ? "FOR_GEMS" : "FOR_MATERIALS");
    _btnGemBuy->setVisible(isForGems);
    _btnBuy->setVisible(!isForGems);
    // Points to the depot when the fleet has no berths for this ship; the buttons' visibility does
    // not depend on it.
    FactSheet(*view()).show("grpToDepot", !hasBerthsFor(data().ship->definition()));
    showPrice(*view(), isForGems ? std::span<const PriceData>() : price().materialPrice);
    if (!isForGems) return;

    // Never red: the button leads a player who has too few to the shop.
    const PriceData gems{std::string(Material::GEM), price().gemPrice};
    // Written after showPrice, which was given an empty list for gems, so that the gem amount
    // fills the first slot.
    showAmount(*view(), "Mat1", &gems);
    _lblMat1->setTextColor(0xFFFFFF);
}

void ShipsOffer::onBtnBuy() {
    playFx(FxKey::UI_CLICKED);
    buy(*data().ship, false);
}

void ShipsOffer::onBtnGemBuy() {
    playFx(FxKey::UI_CLICKED);
    // The callback holds its own reference to the ship, so the purchase concerns the ship that was
    // on show at the click, even if the window's data has changed by the time it runs.
    payWithGems(price().gemPrice, id().modelName(), on(this, "buy", [this, ship = data().ship] { buy(*ship, true); }));
}

void ShipsOffer::buy(ShipModel& ship, bool forGems) {
    // Making the command is the whole purchase; nothing is called on it afterwards. The sound and
    // the closing follow at once, without waiting here for an answer.
    BuyShipsOfferCommand{ship, forGems};
    playFx(FxKey::SHIP_BOUGHT);
    close();
}

}  // namespace brinvale
