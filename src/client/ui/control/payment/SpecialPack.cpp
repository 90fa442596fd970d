/*
 * Runs the window of the special pack: the model names the current pack, and refresh rebuilds the
 * whole display from it. That happens at the start and again when the pack or the currency
 * changes, so each step must bear being repeated. Rewards come first because later texts need the
 * ship's name, then prices and the countdown. The window closes when no pack is active, when a
 * reward is lacking, after a purchase, or when the player leaves for the portal.
 */
#include "client/ui/control/payment/SpecialPack.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/config/Storefronts.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/ui/StarsFil.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/payment/StorePieces.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/Pictures.h"
#include "client/ui/control/pieces/WebPage.h"

namespace brinvale {

namespace {

// The portal link counts only on the Facebook canvas and then goes before the pack's type. On the
// portal's own canvas the type is ignored in favour of "default".
std::string stateOfPack(const SpecialPackDefinition& pack) {
    if (pack.portalLink() && appConfig().platform() == AppConfigPlatform::FACEBOOK_CANVAS) return "PORTAL";
    return isOnPortal() ? "default" : pack.packType();
}

}  // namespace

void SpecialPack::init() {
    bind("btnBuy", _btnBuy);
    bindOptional("btnBuyPortal", _btnBuyPortal);
    bind("lblTitle", _lblTitle);
    bind("lblText", _lblText);
    bind("lblCountdown", _lblCountdown);
    bind("lblAmount", _lblAmount);
    bind("lblPrice", _lblPrice);
    bindOptional("lblHigherPrice", _lblHigherPrice);
    bindOptional("lblPortalBonus", _lblPortalBonus);
    bindOptional("lblId", _lblId);
    bind("lblShipName", _lblShipName);
    bind("lblTax", _lblTax);
    bind("lblCapacity", _lblCapacity);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("imgGems", _imgGems);
    bind("imgShip", _imgShip);
    bind("grpStars", _grpStars);
    addTrait(KeyboardTrait::closing());
}

void SpecialPack::start() {
    BaseViewController::start();
    mapListener(context().specialPack(), SpecialPackEvent::UPDATE, on<&SpecialPack::refresh>(this));
    mapListener(context().paymentService(), PaymentServiceEvent::UPDATE_CURRENCY, on<&SpecialPack::refresh>(this));
    mapButton(_btnBuy, on<&SpecialPack::buy>(this));
    mapButton(_btnBuyPortal, on<&SpecialPack::visitPortal>(this));
    // The first filling uses the same path as later updates and may close the window at once.
    refresh();
}

void SpecialPack::stop() {
    // The pieces go before the base class stops. The countdown holds a callback into this window,
    // and the others refer to its controls or its view.
    _countdown = nullptr;
    _storePrice = nullptr;
    _gemsPicture = nullptr;
    _shipPicture = nullptr;
    BaseViewController::stop();
}

void SpecialPack::refresh() {
    SpecialPackModel& packs = context().specialPack();
    if (!packs.active()) return close();
    _pack = packs.current();
    log.info("Updating pack data: {0}", {_pack->defId()});
    packs.markShown(_pack->defId());
    setState(stateOfPack(*_pack));
    // Must run before the texts below, since it writes the ship's name into the label that the
    // description reads.
    if (!showRewards()) return close();

    _lblTitle->setText(localized(_pack->nameLoc()));
    _lblText->setText(localized(_pack->description(), {_lblShipName->text()}));
    if (_lblId) {
        _lblId->setText(_pack->defId());
        _lblId->setVisible(context().sessionData().isTester());
    }
    showPrices();
    // Each refresh replaces the countdown, so a changed end time takes effect. It gets an empty
    // callback and does not close the window; that is left to a refresh that finds no active pack.
    _countdown =
        make<Countdown>(on<&SpecialPack::showTime>(this), packs.endTime(), Callback<>(), Countdown::Style::COLONS);
}

bool SpecialPack::showRewards() {
    const RewardDefinition* gems = context().specialPack().rewardGemsDefinition();
    const RewardDefinition* ships = context().specialPack().rewardShipDefinition();
    // The comma logs the warning and then yields false as the result.
    if (!gems) return log.warn("Special pack {0}: reward gems definition should not be null.", {_pack->defId()}), false;
    if (!ships) return log.warn("Pack {0} has no ship reward definition.", {_pack->defId()}), false;
    // Another amount only draws a warning; the pack is still shown, with no number beside the
    // ship.
    if (ships->amount != 1) log.warn("Reward amount >1 unsupported.");
    const auto ship = context().definitions().getDefinition<ShipDefinition>(ships->objectType, ships->defId);
    if (!ship) {
        log.warn("Ship definition for special pack not found {0} {1}", {ships->objectType.toString(), ships->defId});
        return false;
    }

    // All checks are done by now, so a pack that fails them leaves the reward controls untouched.
    _gemsPicture = make<ProductPicture>(_imgGems, _pack->picture());
    // With 500 gems and a portal bonus of 50 this shows 550 on the portal and 500 elsewhere. The
    // bonus label below gets 50 in both cases.
    fillText(_lblAmount, {Utils::formatNumber(gems->amount + (isOnPortal() ? gems->portalBonus : 0.0))});
    fillText(_lblPortalBonus, {gems->portalBonus});

    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship->textureShop());
    _lblShipName->setText(localized(ship->nameLoc()));
    fillWithMultiTexture(*_grpStars, 1, 2, ship->totalLevels(), false).fill(ship->startLevel(), 0).fillRest();
    // Sailors and capacity are those of the ship's last level, not of the level it starts with.
    fillText(_lblTax, {ship->getSailors(ship->totalLevels())});
    fillText(_lblCapacity, {ship->getCapacity(ship->totalLevels())});
    fillText(_lblSlotUsage, {ship->slotUsage()});
    return true;
}

void SpecialPack::showPrices() {
    const IPaymentService& payments = context().paymentService();
    const auto prices = ProductPriceDefinition::typedVector(_pack->prices());
    if (const ProductPriceDefinition* chosen = payments.getPlayerPrice(prices)) {
        // The chosen price points into the local vector, so its distance from the start is also
        // the index of the full pack price, which has the higher price as well. If it is the third
        // element, the distance is 2 and prices()[2] is read. Both lists must therefore keep the
        // same order.
        const PackPriceDefinition& price = _pack->prices()[chosen - prices.data()];
        fillText(_lblPrice, {payments.getPriceString(price.amount, price.currency)});
        fillText(_lblHigherPrice, {payments.getPriceString(price.fakeAmount, price.currency)});
    }
    // Comes after the label has the definition's price, which stays until the store's price
    // replaces it.
    _storePrice = make<StorePrice>(view(), *_pack);
    // Fetched only where there is a device store that doesn't know the product yet. The answer
    // reaches the label through the listener of the StorePrice made above, which is why that comes
    // first.
    if (MobilePaymentService* store = deviceStore(); store && !_storePrice->isKnown())
        store->fetch({_pack->inapp_id(currentStorefront())});
}

void SpecialPack::showTime(const std::string& time) { fillText(_lblCountdown, {time}); }

void SpecialPack::buy() {
    context().paymentService().buySpecialPack(*_pack);
    // Closing is left to the purchase cover, so the window stays underneath until the purchase
    // ends.
    awaitPurchase(on<&SpecialPack::close>(this));
}

void SpecialPack::visitPortal() {
    // The parameter is appended with a question mark, so the portal's address must not have a
    // query of its own.
    openWebPage(context().sessionData().portalURL() + "?ref=sp");
    close();
}

}  // namespace brinvale
