/*
 * Runs the gem shop's window: it lists the products on sale now and starts the purchase of the
 * chosen one. Everything shown comes from fill, which builds a fresh listing from the definitions
 * and the synchronized time, sets the window's state and hands the rows their data. It runs at the
 * start, after a currency update and when a sale ends or begins, and it cancels the pending wait
 * before arranging the next. Choosing a product passes it to the payment service, and the window
 * closes by way of awaitPurchase.
 */
#include "client/ui/control/payment/ProductPurchase.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/config/Storefronts.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/payment/GemShopRules.h"
#include "client/ui/control/payment/ProductPurchaseRenderer.h"
#include "client/ui/control/payment/StorePieces.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/NotchWatcher.h"
#include "client/ui/control/pieces/WebPage.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void ProductPurchase::init() {
    bind("lstProducts", _lstProducts);
    bind("lblTime", _lblTime);
    bindOptional("btnPortal", _btnPortal);
    addTrait(KeyboardTrait::closing()->prevNextButtons())->fxSound = false;
    _pageButtons = addTrait(make<PageButtons>());
}

void ProductPurchase::start() {
    ViewController::start();
    playFx(FxKey::BUY_GEMS_OPEN);
    _lstProducts->setControlClass(rowOf<MobileProductPurchaseRenderer>);
    mapRows(*_lstProducts, on<&ProductPurchase::buy>(this));
    mapButton(_btnPortal, on<&ProductPurchase::visitPortal>(this));
    mapListener(context().paymentService(), PaymentServiceEvent::UPDATE_CURRENCY, on<&ProductPurchase::fill>(this));
    _notch = make<NotchWatcher>(view());
    setState(isOnPortal() ? "PORTAL" : "FACEBOOK");
    fill();
}

void ProductPurchase::stop() {
    // Without this, the trigger for the next sale could still call fill on a window that has
    // stopped.
    stopWaiting();
    _notch = nullptr;
    ViewController::stop();
}

// Two things can call fill later: the countdown of a running sale and the time trigger for a
// coming one. Both are dropped, so at most one of them is pending after each fill.
void ProductPurchase::stopWaiting() {
    _saleEnd = nullptr;
    context().synchronizedTime().removeTrigger(on<&ProductPurchase::fill>(this));
}

void ProductPurchase::fill() {
    stopWaiting();
    const ProductListing listing(context().definitions().listOf<ProductDefinition>(ObjectType::PRODUCT),
                                 currentStorefront(), context().synchronizedTime().timestamp());
    if (listing.products.empty()) log.warn("No Products Defined!");
    showOccasion(listing);
    showProducts(listing);

    std::vector<std::string> storeIds;
    // Several products may share one store id; each id is requested once, in the order of the
    // list.
    for (const auto& product : listing.products)
        if (const std::string id = product->inapp_id(currentStorefront()); !std::ranges::count(storeIds, id))
            storeIds.push_back(id);
    // There is a store to ask only where deviceStore gives one; elsewhere the collected ids go
    // unused.
    if (MobilePaymentService* store = deviceStore()) store->fetch(storeIds);
}

void ProductPurchase::showOccasion(const ProductListing& listing) {
    const auto again = on<&ProductPurchase::fill>(this);
    if (listing.isSale) {
        setState("SPECIAL_SALE");
        // The first product's end stands for the whole sale. The list cannot be empty here, as
        // isSale is set only with products on sale. When the time is up, fill builds the listing
        // anew.
        _saleEnd = make<Countdown>(_lblTime, listing.products.front()->endTime(), again, Countdown::Style::COLONS);
        return;
    }
    const PlayerModel& player = context().playerModel();
    const bool isInvited = isInvitedToPortal(player.revenue(), player.level(), player.hasPortalAccount());
    // A player who is already on the portal is not invited to it, whatever the rules say.
    setState(isInvited && !isOnPortal() ? "PLAY_WITH_PORTAL" : "default");
    // Reached only without a running sale; during one, the end of the countdown leads back here
    // through fill. A nextStart of 0 means that nothing is planned, so no trigger is set.
    if (listing.nextStart) context().synchronizedTime().moveTrigger(again, listing.nextStart);
}

void ProductPurchase::showProducts(const ProductListing& listing) {
    const auto shared = make<ProductPurchaseRendererContext>();
    shared->isSpecial = listing.isSale;
    shared->isPortal = isOnPortal();
    for (const auto& product : listing.products) {
        // If several products carry the same mark, the last one in the list gets it.
        if (product->isFavourite()) shared->favourite = product;
        if (product->isBestValue()) shared->bestValue = product;
    }
    const std::string layout = std::to_string(listing.products.size()) + "_ITEMS";
    // Nine products ask for the state "9_ITEMS". A view without such a state keeps its present
    // one.
    if (std::ranges::count(view()->states(), layout)) setState(layout);
    // The context is set before the data, so that it is in place when the rows are given their
    // products.
    _lstProducts->setRendererContext(shared);
    _lstProducts->setDataProvider(ListProvider::of(listing.products));
    _pageButtons->follow(_lstProducts);
}

void ProductPurchase::buy(const Value& item) {
    const auto product = item.asObject<ProductDefinition>();
    IPaymentService& payments = context().paymentService();
    // The price is looked up for the log alone; without one the purchase goes ahead all the same.
    if (const ProductPriceDefinition* price = payments.getPlayerPrice(product->prices()))
        log.info("Open product purchase: {0}; price {1} {2}; popUpId {3}",
                 {product->defId(), price->amount, price->currency, data().popUpId});
    payments.buyProduct(*product);
    awaitPurchase(on<&ProductPurchase::close>(this));
}

void ProductPurchase::visitPortal() {
    openWebPage(context().sessionData().portalURL() + "?ref=pp");
    close();
}

}  // namespace brinvale
