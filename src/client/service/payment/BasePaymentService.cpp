/*
 * Turns the results of payments into what the player gets and sees, and works out prices in the
 * player's currency. Product ids arrive from the payment ping or through the public handlers;
 * their first letter decides between gem product and special pack. A confirmation shows a result,
 * books revenue and sends an event, and for a pack it also gives ships and marks the pack as
 * bought. A pack's running payment is remembered from its start until it is confirmed or
 * cancelled, so that results for another pack can be told apart.
 */
#include "client/service/payment/BasePaymentService.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/Grants.h"
#include "client/command/HeartbeatCommand.h"
#include "client/config/GameContext.h"
#include "client/config/Storefronts.h"
#include "client/controller/Announcer.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/rules/Arrivals.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/payment/Currencies.h"
#include "client/service/payment/PaymentPing.h"
#include "client/service/screens/IWindows.h"
#include "ext/ExtAppsFlyer.h"

namespace brinvale {

namespace {

/// A product id, taken apart.
struct PaidThing {
    // "P12" is a product with the id "12" and "A7" a pack with the id "7". With any other first
    // letter both flags are false and the id is empty.
    explicit PaidThing(const std::string& productId)
        : isPack(productId.starts_with(BasePaymentService::SPECIAL_PACK_PREFIX)),
          isProduct(productId.starts_with(BasePaymentService::GEM_PRODUCT_PREFIX)),
          defId(isPack || isProduct ? productId.substr(1) : "") {}

    // Whatever isn't a pack is sent as a product, so an unknown id gives a product event with an
    // empty defId.
    PaymentServiceEvent event(std::string_view type) const {
        return PaymentServiceEvent(type, isPack ? PaymentType::PACK : PaymentType::PRODUCT, defId);
    }

    // The flags must stay declared before defId: members are initialized in the order of their
    // declaration, and defId is worked out from the flags.
    bool isPack, isProduct;
    std::string defId;
};

// Takes the price in US dollars, whatever currency the player sees, so that the sums booked can be
// added up. Without a definition or such a price, nothing is booked or tracked.
template <class Sold>
void bookRevenue(ObjectType type, const std::string& defId, std::string_view kind) {
    const auto sold = context().definitions().getDefinition<Sold>(type, defId);
    if (!sold) return;
    const auto price = std::ranges::find(sold->prices(), "USD", &ProductPriceDefinition::currency);
    if (price == sold->prices().end()) return;
    context().playerModel().addRevenue(price->amount);
    ExtAppsFlyer::getInstance().trackInAppPurchase(price->amount, sold->inapp_id(currentStorefront()), kind);
}

/// They wait for no window, or whatever the player bought meanwhile would take their ids.
void addShipsOf(const std::string& packId) {
    const auto pack = context().definitions().getDefinition<SpecialPackDefinition>(ObjectType::SPECIAL_PACK, packId);
    if (!pack) return;
    // A reward of 3 ships calls give() three times with 1. For any other type the condition fails
    // at once, so nothing is given here.
    for (const RewardDefinition& reward : pack->rewards())
        for (int i = 0; i < reward.amount && reward.objectType == ObjectType::SHIP; ++i)
            Grants{.ships = true}.give(reward.objectType, reward.defId, 1);
    if (std::ranges::any_of(pack->rewards(), isArriving, &RewardDefinition::objectType)) HeartbeatCommand{};
}

}  // namespace

void BasePaymentService::buyGemsWindow(int popUpId) {
    if (auto* windows = context().windows())
        windows->show(UIView::PRODUCT_PURCHASE, WindowLayer::PRODUCT_PURCHASE, ProductPurchaseData{popUpId});
}

void DisabledPaymentService::refuse() {
    if (auto* windows = context().windows()) windows->show(UIView::PAYMENT_DISABLED, WindowLayer::WINDOW2);
}

PaymentPing& BasePaymentService::paymentPing() {
    // The ping is made at first use and connected just once; otherwise each result would be
    // handled several times.
    if (!_ping) {
        _ping = make<PaymentPing>();
        _ping->received.add(on<&BasePaymentService::onReceived>(this));
        _ping->isLate.add(on<&BasePaymentService::endWait>(this));
    }
    return *_ping;
}

void BasePaymentService::onDispose() {
    _ping = nullptr;
    _results = nullptr;
    clear();
}

void BasePaymentService::endWait() {
    // While the player is on the way to the store or in it, a late ping sends no failure, since
    // that purchase hasn't ended yet.
    if (!_isBuying) dispatchEvent(PaymentServiceEvent(PaymentServiceEvent::PAYMENT_FAILD));
}

// Results

/// An earlier run's payment may be confirmed while this one still loads.
void BasePaymentService::showResult(const std::string& productId, bool success) {
    const PaidThing thing(productId);
    if (!thing.isPack && !thing.isProduct) return;
    if (!_results) _results = make<Announcer>();
    // The callback holds its own copies, so it can run after this call has returned.
    _results->announce([thing, success](IWindows& windows) {
        windows.show(thing.isPack ? UIView::SPECIAL_PACK_PAYMENT_CONFIRMATION : UIView::PAYMENT_CONFIRMATION,
                     WindowLayer::PAYMENT_ALERT, PaymentConfirmationData{thing.defId, success});
    });
}

void BasePaymentService::onReceived(const std::vector<std::string>& confirmed, const std::vector<std::string>& failed) {
    for (const std::string& productId : confirmed) onPaymentConfirmation(productId);
    for (const std::string& productId : failed) onPaymentCancelled(productId);
}

void BasePaymentService::onPaymentStarted(const std::string& productId) {
    log.info("Payment started {0}", {productId});
    const PaidThing thing(productId);
    // Only a pack has a running state to keep; for gem products the start is just logged.
    if (!thing.isPack) return;

    _specialPackID = thing.defId;
    context().specialPack().setPaymentInProgress(true);
    if (auto* windows = context().windows()) windows->show(UIView::PAYMENT_PROCESS, WindowLayer::PAYMENT_ALERT);
}

void BasePaymentService::onPaymentConfirmation(const std::string& productId) {
    log.info("Payment confirmation {0}", {productId});
    const PaidThing thing(productId);
    if (thing.isPack) {
        // This may turn down an unexpected pack and return early; the revenue and the event below
        // follow either way.
        confirmPack(productId);
        bookRevenue<SpecialPackDefinition>(ObjectType::SPECIAL_PACK, thing.defId, "Pack");
    } else if (thing.isProduct) {
        showResult(productId, true);
        bookRevenue<ProductDefinition>(ObjectType::PRODUCT, thing.defId, "Gem");
    } else {
        log.warn("Unknown product payment confirmation: {0}", {productId});
    }
    dispatchEvent(thing.event(PaymentServiceEvent::PAYMENT_CONFIRMATION));
}

void BasePaymentService::confirmPack(const std::string& productId) {
    const PaidThing pack(productId);
    // With pack "7" running, "A7" passes and "A9" is only logged. With none running every pack
    // passes, which lets in a payment that was started in an earlier run.
    if (_specialPackID && _specialPackID != pack.defId)
        return log.warn("Unexpected special pack payment confirmation. Expected {0}; received {1} ",
                        {*_specialPackID, productId});

    addShipsOf(pack.defId);
    showResult(productId, true);
    context().specialPack().markAsBought(pack.defId, context().synchronizedTime().timestamp());
    endPackPayment();
}

void BasePaymentService::onPaymentCancelled(const std::string& productId) {
    log.info("Payment cancel {0}", {productId});
    const PaidThing thing(productId);
    // With no payment running the comparison is false, so the cancellation is logged as
    // unexpected. The player sees the result and the event is sent in both cases.
    if (thing.isPack && _specialPackID == thing.defId)
        endPackPayment();
    else if (thing.isPack)
        log.warn("Unexpected special pack payment cancelled. Expected {0}; received {1}",
                 {_specialPackID.value_or("null"), productId});
    showResult(productId, false);
    dispatchEvent(thing.event(PaymentServiceEvent::PAYMENT_CANCELLED));
}

// The flag in the model and the id here are ended together; an id left behind would make
// confirmPack() refuse the next different pack.
void BasePaymentService::endPackPayment() {
    context().specialPack().setPaymentInProgress(false);
    _specialPackID.reset();
}

// Prices

void BasePaymentService::setPlayerCurrency(const std::string& currency) {
    // The same currency again sends no event. This includes "USD" at the start, after which prices
    // keep their plain form.
    if (currency == _currency) return;
    _currency = currency;
    _hasFormatter = true;
    // The ratio is looked up only for the log; getPriceString() finds it again for each price, so
    // it may also be set later.
    const double* ratio = _ratios.find(currency);
    log.info("Update player currency: {0}; ratio {1}", {currency, ratio ? toText(*ratio) : "undefined"});
    dispatchEvent(PaymentServiceEvent(PaymentServiceEvent::UPDATE_CURRENCY));
}

const ProductPriceDefinition* BasePaymentService::getPlayerPrice(
    const std::vector<ProductPriceDefinition>& prices) const {
    const auto own = std::ranges::find(prices, _currency, &ProductPriceDefinition::currency);
    // The player's own price is returned as a pointer into the given list, so it holds only as
    // long as that list lives and isn't changed.
    return own != prices.end() ? &*own : ProductPriceDefinition::getUSDPrice(prices);
}

std::string BasePaymentService::getPriceString(double amount, const std::string& currencyCode) const {
    std::string code = currencyCode;
    // Only amounts in US dollars are converted: with "EUR" at 0.89, 10 USD become 8.9 EUR. Other
    // currencies keep their amount and code.
    if (code == "USD") {
        // A ratio of 0 counts as unknown, as it would make every price 0. The amount then stays in
        // US dollars.
        if (const double* ratio = _ratios.find(_currency); ratio && *ratio != 0) {
            amount *= *ratio;
            code = _currency;
        } else {
            log.warn("Unknown ratio for currency code: {0}", {_currency});
        }
    }
    return _hasFormatter ? formatCurrency(amount, code) : code + " " + toText(amount);
}

}  // namespace brinvale
