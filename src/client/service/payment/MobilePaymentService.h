#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "billing/ProductInfo.h"
#include "client/service/payment/BasePaymentService.h"

namespace brinvale {

class IInAppPurchaseService;
struct InAppPurchaseServiceEvent;

/// Buys in the device's store. The billing client has a purchase paid, verified and consumed; then the game server is
/// asked until it confirms. What an earlier run has left half done is finished when the next one begins.
class MobilePaymentService : public BasePaymentService {
public:
    /// Seconds after a failure at which the store is asked again for what is paid.
    static constexpr int RESTORE_DELAY = 5;
    static constexpr int LONGEST_RESTORE_DELAY = 600;

    void init() override;
    /// The player is known: opens the store and asks it for all prices.
    void userDataReady();

    void buyProduct(const ProductDefinition& product) override;
    void buySpecialPack(const SpecialPackDefinition& specialPack) override;

    /// Asks the store about products; onFetched follows, and getProductInfo() then knows those that it sells.
    void fetch(const std::vector<std::string>& storeIds);
    UISignal0 onFetched;
    const ProductInfo* getProductInfo(const std::string& storeId) const;

protected:
    void mobilePay(const std::string& storeId, const std::string& productId);
    void onDispose() override;

private:
    void onServiceInitialized();
    void onFetch();
    void onPurchaseSuccess();
    void onPurchaseFailed(const InAppPurchaseServiceEvent& event);
    void onKpsFailed(const InAppPurchaseServiceEvent& event);
    void onConsumeDone(const InAppPurchaseServiceEvent& event);
    void onConsumeFailed(const InAppPurchaseServiceEvent& event);
    void askAgain();
    /// Money may be paid that isn't settled yet; each failure doubles the pause.
    void retryLater();
    void restore(int delaySeconds);
    void restoreNow();

    Ref<IInAppPurchaseService> _service;  // none where there is no store
    std::vector<std::string> _fetchWhenInitialized;
    std::map<std::string, std::string> _bought;  // the last product under each id of the store
    bool _restored = false;
    int _retryDelay = RESTORE_DELAY;
};

}  // namespace brinvale
