/*
 * Carries a purchase from the request to buy to the game server's confirmation, driven by the
 * events of the billing service. mobilePay() starts it and notes the product in _bought; when the
 * store has consumed the purchase, onConsumeDone() looks it up there and hands it to
 * paymentPing(). Failures that may leave money unsettled schedule another restorePurchases().
 * init() must come before userDataReady(), and where it leaves _service null, fetches and
 * purchases are turned down.
 */
#include "client/service/payment/MobilePaymentService.h"

#include <algorithm>

#include "base/Log.h"
#include "billing/korvane/InAppPurchaseService.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/config/Storefronts.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/payment/PaymentPing.h"
#include "client/service/payment/StoreCatalogue.h"
#include "platform/Extension.h"
#include "platform/Platform.h"

namespace brinvale {

void MobilePaymentService::init() {
    const AppConfig& config = appConfig();
    // On Amazon and iOS _service stays null, which the methods below have to allow for.
    if (config.isAmazon() || config.isIos()) return;
    const Ref<StoreExtension> store = extension<StoreExtension>();
    if (!store) return log.warn("Unknown payment environment.");
    _service = make<InAppPurchaseService>(store, context().sessionData().ckpsURL(), KPSPaymentSystem::GOOGLE);
}

void MobilePaymentService::userDataReady() {
    if (!_service) return;
    using Told = InAppPurchaseServiceEvent;
    // The listeners are attached before initialize() is called, so an event that comes during that
    // call is heard too.
    _service->addEventListener(Told::INITIALIZED, on<&MobilePaymentService::onServiceInitialized>(this));
    _service->addEventListener(Told::FETCH_DONE, on<&MobilePaymentService::onFetch>(this));
    _service->addEventListener(Told::PURCHASE_SUCCESS, on<&MobilePaymentService::onPurchaseSuccess>(this));
    _service->addEventListener(Told::PURCHASE_FAILED, on<&MobilePaymentService::onPurchaseFailed>(this));
    _service->addEventListener(Told::RESTORE_FAILED, on<&MobilePaymentService::retryLater>(this));
    _service->addEventListener(Told::KPS_DONE, on(this, "verified", [] { log.info("onKpsDone"); }));
    _service->addEventListener(Told::KPS_FAILED, on<&MobilePaymentService::onKpsFailed>(this));
    _service->addEventListener(Told::CONSUME_DONE, on<&MobilePaymentService::onConsumeDone>(this));
    _service->addEventListener(Told::CONSUME_FAILED, on<&MobilePaymentService::onConsumeFailed>(this));

    // The server is there again, and may have been away for as long as the ping has patience.
    context().communicationStack().addEventListener(CommunicationStackEvent::RESPONSE_PARSED,
                                                    on<&MobilePaymentService::askAgain>(this));

    // Until the service is initialized, fetch() only queues these ids, and onServiceInitialized()
    // sends them.
    if (const auto storeIds = StoreCatalogue::storeIds(); !storeIds.empty()) fetch(storeIds);
    _service->initialize(context().playerModel().pid());
}

void MobilePaymentService::onDispose() {
    onFetched.removeAll();
    _service = nullptr;
    BasePaymentService::onDispose();
}

// Products

void MobilePaymentService::fetch(const std::vector<std::string>& storeIds) {
    if (!_service) return;
    if (!_service->isInitialized()) {
        _fetchWhenInitialized.insert(_fetchWhenInitialized.end(), storeIds.begin(), storeIds.end());
        return;
    }
    // Empty ids are taken out of a copy: "a", "", "b" leaves two ids and a dropped count of 1. If
    // nothing is left, the store isn't asked.
    std::vector<std::string> kept = storeIds;
    const std::size_t dropped = std::erase(kept, "");
    log.info("Fetching products {0} Removed {1} empty product ids", {Value::List(kept.begin(), kept.end()), dropped});
    if (!kept.empty()) _service->fetch(kept);
}

const ProductInfo* MobilePaymentService::getProductInfo(const std::string& storeId) const {
    return _service ? _service->getProductInfo(storeId) : nullptr;
}

void MobilePaymentService::onServiceInitialized() {
    // The exchange empties the queue before fetch() runs, so the same ids aren't sent again should
    // this event come twice.
    if (!_fetchWhenInitialized.empty()) fetch(std::exchange(_fetchWhenInitialized, {}));
    restoreNow();
}

void MobilePaymentService::onFetch() {
    log.info("Fetch complete.");
    // The exchange returns the old value, so only the first completed fetch restores, in addition
    // to the restore in onServiceInitialized().
    if (!std::exchange(_restored, true)) restoreNow();
    onFetched.dispatch();
}

// A purchase

void MobilePaymentService::buyProduct(const ProductDefinition& product) {
    mobilePay(product.inapp_id(currentStorefront()), product.productId());
}

void MobilePaymentService::buySpecialPack(const SpecialPackDefinition& specialPack) {
    mobilePay(specialPack.inapp_id(currentStorefront()), specialPack.productId());
}

void MobilePaymentService::mobilePay(const std::string& storeId, const std::string& productId) {
    _isBuying = _service && _service->makePurchase(storeId, productId);
    if (_isBuying) {
        // Noted only when the purchase has been accepted. A later one under the same store id
        // overwrites it.
        _bought[storeId] = productId;
        return log.info("Purchasing product {0} ({1})", {storeId, productId});
    }
    log.warn("Failed to purchase {0} ({1})", {storeId, productId});
    // The window opens its overlay only when this call has returned.
    platform().timers().after(0, on(this, "refused", [this, productId] { onPaymentCancelled(productId); }));
}

// Ends only the buying state. The purchase still has to be consumed before onConsumeDone() gives
// the ping something to ask about.
void MobilePaymentService::onPurchaseSuccess() {
    log.info("onPurchaseSuccess");
    _isBuying = false;
}

void MobilePaymentService::onPurchaseFailed(const InAppPurchaseServiceEvent& event) {
    if (event.errorMessage)
        log.warn("onPurchaseFailed: {0}", {*event.errorMessage});
    else
        log.info("onPurchaseFailed: null probably user canceled");
    _isBuying = false;
    endWait();
    // The fixed pause leaves _retryDelay as it is, so cancelling several times doesn't lengthen
    // the pauses of retryLater().
    restore(RESTORE_DELAY);
}

void MobilePaymentService::onKpsFailed(const InAppPurchaseServiceEvent& event) {
    log.warn("onKpsFailed: {0}", {event.errorMessage.value_or("")});
    // Without named ids the purchase may still go through, so it is tried again. With them, each
    // is cancelled and no restore is scheduled.
    if (event.unavailableIds.empty()) return retryLater();
    _isBuying = false;
    for (const std::string& productId : event.unavailableIds) onPaymentCancelled(productId);
}

void MobilePaymentService::onConsumeDone(const InAppPurchaseServiceEvent& event) {
    log.info("onConsumeDone: {0}", {event.storeId});
    // A consumed purchase ends the row of failures, so the next failure waits 5 seconds again.
    _retryDelay = RESTORE_DELAY;
    // It may be a purchase that an earlier run has begun.
    const auto bought = _bought.find(event.storeId);
    // Without an entry in _bought, each product under the store id is possible: if A and B share
    // it, the ping gets both, and a confirmation of either settles the payment.
    paymentPing().addPending(bought == _bought.end() ? StoreCatalogue::productIdsOf(event.storeId)
                                                     : PaymentPing::ProductIds{bought->second});
    // Must follow addPending(), as ping() does nothing while the list is empty. Forced, so that a
    // new payment gets the whole schedule even if an older one is being asked about.
    paymentPing().ping(true);
}

// Runs after each parsed response, so it doesn't force: that would begin a running schedule anew
// each time.
void MobilePaymentService::askAgain() { paymentPing().ping(); }

void MobilePaymentService::onConsumeFailed(const InAppPurchaseServiceEvent& event) {
    log.warn("onConsumeFailed: {0}", {event.errorMessage.value_or("")});
    retryLater();
}

void MobilePaymentService::retryLater() {
    endWait();
    restore(_retryDelay);
    // Doubled after use: the pauses are 5, 10, 20, 40, 80, 160, 320 and then 600 seconds, as 640
    // is cut to the limit.
    _retryDelay = std::min(_retryDelay * 2, LONGEST_RESTORE_DELAY);
}

void MobilePaymentService::restore(int delaySeconds) {
    if (auto* clock = serviceOfRun<SynchronizedTime>())
        clock->addTrigger(on<&MobilePaymentService::restoreNow>(this), delaySeconds);
}

void MobilePaymentService::restoreNow() { _service->restorePurchases(); }

}  // namespace brinvale
