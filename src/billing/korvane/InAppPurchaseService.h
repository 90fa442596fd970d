#pragma once

#include <optional>
#include <string>
#include <vector>

#include "billing/IInAppPurchaseService.h"
#include "billing/StoreExtension.h"
#include "billing/kps/KPSService.h"
#include "platform/Timers.h"

namespace brinvale {

/// The billing client over a device's store. A paid purchase is consumed only when the payment service has verified
/// it, so whatever goes wrong on the way, the next restore finds it again.
class InAppPurchaseService : public IInAppPurchaseService {
public:
    static constexpr std::string_view VERSION = "3.0.3";

    InAppPurchaseService(Ref<StoreExtension> store, std::string apiUrl, std::string_view paymentSystem);

    void initialize(const std::string& playerId) override;
    bool isInitialized() const override { return _isInitialized; }
    void fetch(const std::vector<std::string>& storeIds) override { _store->getProducts(storeIds); }
    const ProductInfo* getProductInfo(const std::string& storeId) const override { return _products.find(storeId); }
    bool makePurchase(const std::string& storeId, const std::string& referenceId) override;
    void restorePurchases() override { _store->restorePurchases(); }

protected:
    void onDispose() override;

private:
    /// A paid purchase on its way to being consumed.
    struct Settlement {
        enum class Stage { TO_FETCH, FETCHING, VERIFYING, CONSUMING };

        StorePurchase purchase;
        Stage stage;
    };

    void connectStore(bool connect);
    void onInitialized();
    void onProductsLoaded(const std::vector<StoreProduct>& products, const std::vector<std::string>& invalidIds);
    void onPurchased();
    void onPurchaseFailed(const std::optional<std::string>& message);
    void onPurchasesRetrieved(const std::vector<StorePurchase>& purchases);
    void onRetrievalFailed(const std::string& message);

    void fetchMissing();
    void verifyFetching();
    void verify(const std::string& proof);
    void onVerified(const std::string& proof);
    void onVerifyFailed(const std::string& proof, const Error& error);
    void onConsumed(const StorePurchase& purchase);
    void onConsumeFailed(const StorePurchase& purchase, const std::string& message);
    void endSettlement(const StorePurchase& purchase, InAppPurchaseServiceEvent event);

    Ref<StoreExtension> _store;
    std::string _apiUrl, _paymentSystem, _playerId;
    std::optional<KPSService> _kpsService;
    bool _isInitialized = false;
    OrderedMap<std::string, ProductInfo> _products;
    OrderedMap<std::string, Settlement> _settling;  // by the text of their proof, the oldest first
    TimerId _fetchTimer = 0;
};

}  // namespace brinvale
