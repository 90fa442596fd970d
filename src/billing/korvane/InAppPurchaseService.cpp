/*
 * Takes purchases from announcement to consumption, between the store's signals and the payment
 * service's promises. initialize() must come first, since it creates the service and connects the
 * store. A paid purchase enters _settling under its written proof of payment, and its stage moves
 * from TO_FETCH, through FETCHING if the product is unknown, to VERIFYING and CONSUMING. The entry
 * is erased when it is consumed or a step fails; after a failure, a later restore can begin again
 * with what the store still lists.
 */
#include "billing/korvane/InAppPurchaseService.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "platform/Platform.h"

namespace brinvale {

InAppPurchaseService::InAppPurchaseService(Ref<StoreExtension> store, std::string apiUrl,
                                           std::string_view paymentSystem)
    : _store(std::move(store)), _apiUrl(std::move(apiUrl)), _paymentSystem(paymentSystem) {}

void InAppPurchaseService::initialize(const std::string& playerId) {
    log.debug("Billing {0} with {1}", {VERSION, _apiUrl});
    _playerId = playerId;
    _kpsService.emplace(_apiUrl, _paymentSystem, playerId);
    // The listeners are in place before the store is asked to open, so its answer finds them.
    connectStore(true);
    _store->initialize();
}

// One list of links serves both directions, so a signal added here is also let go in onDispose().
void InAppPurchaseService::connectStore(bool connect) {
    const auto link = [connect](auto& signal, auto listener) {
        connect ? signal.add(listener) : signal.remove(listener);
    };
    link(_store->onInitialized, on<&InAppPurchaseService::onInitialized>(this));
    link(_store->onProductsLoaded, on<&InAppPurchaseService::onProductsLoaded>(this));
    link(_store->onPurchased, on<&InAppPurchaseService::onPurchased>(this));
    link(_store->onPurchaseFailed, on<&InAppPurchaseService::onPurchaseFailed>(this));
    link(_store->onPurchasesRetrieved, on<&InAppPurchaseService::onPurchasesRetrieved>(this));
    link(_store->onRetrievalFailed, on<&InAppPurchaseService::onRetrievalFailed>(this));
    link(_store->onConsumed, on<&InAppPurchaseService::onConsumed>(this));
    link(_store->onConsumeFailed, on<&InAppPurchaseService::onConsumeFailed>(this));
}

void InAppPurchaseService::onInitialized() {
    _isInitialized = true;
    dispatchEvent(InAppPurchaseServiceEvent(InAppPurchaseServiceEvent::INITIALIZED));
}

void InAppPurchaseService::onProductsLoaded(const std::vector<StoreProduct>& products,
                                            const std::vector<std::string>& invalidIds) {
    // Products are recorded before FETCH_DONE goes out, so a listener can call makePurchase() for
    // them at once.
    for (const StoreProduct& product : products)
        _products.set(product.id, {product.id, toText(product.price), product.currencyCode, product.displayPrice});

    InAppPurchaseServiceEvent done(InAppPurchaseServiceEvent::FETCH_DONE);
    done.unavailableIds = invalidIds;
    dispatchEvent(done);
    // After a failed fetch both lists are empty, yet this still runs, so that waiting purchases
    // don't stay in FETCHING.
    verifyFetching();
}

// Buying

bool InAppPurchaseService::makePurchase(const std::string& storeId, const std::string& referenceId) {
    const ProductInfo* product = getProductInfo(storeId);
    // The service exists only between initialize() and disposal; outside that time purchases are
    // refused.
    if (!product || !_kpsService) return false;

    const auto refuse = [this, referenceId](const Error& error) {
        InAppPurchaseServiceEvent failed(InAppPurchaseServiceEvent::KPS_FAILED);
        failed.errorMessage = error.message();
        failed.unavailableIds = {referenceId};
        dispatchEvent(failed);
    };
    // The store is asked for money only after the service has accepted the announcement, so a
    // refusal here costs the player nothing.
    _kpsService->createPurchase(*product, referenceId)
        .then(on(this, "buy", [this, storeId] { _store->buyProduct(storeId, _playerId); }))
        .failed(on(this, "refuse", refuse));
    return true;
}

void InAppPurchaseService::onPurchased() {
    // The store's signal doesn't say what was bought. The restore fetches the list of paid
    // purchases with their proofs, and settling starts from there; PURCHASE_SUCCESS therefore
    // comes before verification.
    restorePurchases();
    dispatchEvent(InAppPurchaseServiceEvent(InAppPurchaseServiceEvent::PURCHASE_SUCCESS));
}

void InAppPurchaseService::onPurchaseFailed(const std::optional<std::string>& message) {
    InAppPurchaseServiceEvent failed(InAppPurchaseServiceEvent::PURCHASE_FAILED);
    failed.errorMessage = message;
    dispatchEvent(failed);
}

// Settling what is paid

void InAppPurchaseService::onPurchasesRetrieved(const std::vector<StorePurchase>& purchases) {
    for (const StorePurchase& purchase : purchases) {
        // Restores overlap, and each lists what the one before is still settling.
        const std::string proof = purchase.transactionData.write();
        // The entry stays through every stage up to consumption, so a second listing can't start a
        // second verification.
        if (_settling.contains(proof)) continue;

        _settling.set(proof, {purchase, Settlement::Stage::TO_FETCH});
        // verify() needs the product's information. Purchases without it share one timer: three
        // unknown products in a list lead to one fetch, not three.
        if (getProductInfo(purchase.storeId))
            verify(proof);
        else if (!_fetchTimer)
            _fetchTimer = platform().timers().after(1, on<&InAppPurchaseService::fetchMissing>(this));
    }
}

void InAppPurchaseService::onRetrievalFailed(const std::string& message) {
    InAppPurchaseServiceEvent failed(InAppPurchaseServiceEvent::RESTORE_FAILED);
    failed.errorMessage = message;
    dispatchEvent(failed);
}

void InAppPurchaseService::fetchMissing() {
    // Zero means that no timer is pending, so purchases that come later can set a new one.
    _fetchTimer = 0;
    std::vector<std::string> storeIds;
    for (auto& [proof, settlement] : _settling) {
        if (settlement.stage != Settlement::Stage::TO_FETCH) continue;
        // Marks what this fetch will answer for. A purchase that comes later stays in TO_FETCH and
        // waits for the next timer.
        settlement.stage = Settlement::Stage::FETCHING;
        // Two purchases of the same product ask for its id once.
        if (!std::ranges::count(storeIds, settlement.purchase.storeId)) storeIds.push_back(settlement.purchase.storeId);
    }
    if (!storeIds.empty()) fetch(storeIds);
}

void InAppPurchaseService::verifyFetching() {
    // The proofs are collected first because the second loop erases entries, which mustn't happen
    // while the map is being walked. Inserting at the front reverses the map's order.
    std::vector<std::string> fetched;
    for (const auto& [proof, settlement] : _settling)
        if (settlement.stage == Settlement::Stage::FETCHING) fetched.insert(fetched.begin(), proof);

    for (const std::string& proof : fetched) {
        if (getProductInfo(_settling[proof].purchase.storeId))
            verify(proof);
        else
            _settling.erase(proof);  // the next restore lists it again
    }
}

// The proof must be in _settling and its product fetched, since the product pointer is used
// without a test. The callbacks keep the proof, not the entry, and look the entry up again when
// the answer comes.
void InAppPurchaseService::verify(const std::string& proof) {
    Settlement& settlement = _settling[proof];
    settlement.stage = Settlement::Stage::VERIFYING;
    _kpsService->verifyTransaction(*getProductInfo(settlement.purchase.storeId), settlement.purchase.transactionData)
        .then(on(this, "verified", [this, proof] { onVerified(proof); }))
        .failed(on(this, "unverified", [this, proof](const Error& error) { onVerifyFailed(proof, error); }));
}

void InAppPurchaseService::onVerified(const std::string& proof) {
    Settlement& settlement = _settling[proof];
    settlement.stage = Settlement::Stage::CONSUMING;
    // A copy, since a listener of KPS_DONE may dispose of the service, which clears _settling and
    // the entry with it.
    const StorePurchase purchase = settlement.purchase;
    dispatchEvent(InAppPurchaseServiceEvent(InAppPurchaseServiceEvent::KPS_DONE));
    // Disposal by such a listener has closed the store, so nothing more is asked of it. The
    // purchase stays unconsumed, and the store lists it again in the next run.
    if (!isDisposed()) _store->consume(purchase);
}

void InAppPurchaseService::onVerifyFailed(const std::string& proof, const Error& error) {
    // Erased before the event, so a restore begun by a listener can take the purchase up again.
    // unavailableIds stays empty, which marks the failure as one about paid money.
    _settling.erase(proof);
    InAppPurchaseServiceEvent failed(InAppPurchaseServiceEvent::KPS_FAILED);
    failed.errorMessage = error.message();
    dispatchEvent(failed);
}

void InAppPurchaseService::onConsumed(const StorePurchase& purchase) {
    // What another player of this device has paid for comes with that player's next login.
    if (!purchase.playerId.empty() && purchase.playerId != _playerId) {
        // The entry ends without an event. A purchase with an empty player id doesn't come here:
        // it counts as this player's.
        _settling.erase(purchase.transactionData.write());
        return;
    }
    endSettlement(purchase, InAppPurchaseServiceEvent(InAppPurchaseServiceEvent::CONSUME_DONE));
}

void InAppPurchaseService::onConsumeFailed(const StorePurchase& purchase, const std::string& message) {
    InAppPurchaseServiceEvent failed(InAppPurchaseServiceEvent::CONSUME_FAILED);
    failed.errorMessage = message;
    // The entry goes even though the store still holds the purchase, so a later restore verifies
    // it anew before trying to consume it.
    endSettlement(purchase, failed);
}

void InAppPurchaseService::endSettlement(const StorePurchase& purchase, InAppPurchaseServiceEvent event) {
    // The key is written again from the purchase that the store hands back, so its transaction
    // data must be the same as when it was listed.
    _settling.erase(purchase.transactionData.write());
    event.storeId = purchase.storeId;
    dispatchEvent(event);
}

void InAppPurchaseService::onDispose() {
    platform().timers().cancel(_fetchTimer);
    // Without a service, initialize() never ran, and there are no listeners to remove and no open
    // store to close.
    if (_kpsService) {
        connectStore(false);
        _store->close();
    }
    _kpsService.reset();
    _settling.clear();
}

}  // namespace brinvale
