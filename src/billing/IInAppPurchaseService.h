#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/EventDispatcher.h"
#include "billing/ProductInfo.h"

namespace brinvale {

struct InAppPurchaseServiceEvent : Event {
    static constexpr std::string_view INITIALIZED = "InAppPurchaseServiceEvent.INITIALIZE";
    static constexpr std::string_view FETCH_DONE = "InAppPurchaseServiceEvent.FETCH_DONE";
    static constexpr std::string_view PURCHASE_SUCCESS = "InAppPurchaseServiceEvent.PURCHASE_SUCCESS";
    static constexpr std::string_view PURCHASE_FAILED = "InAppPurchaseServiceEvent.PURCHASE_FAILED";
    /// The store hasn't said what is paid.
    static constexpr std::string_view RESTORE_FAILED = "InAppPurchaseServiceEvent.RESTORE_FAILED";
    /// The payment service has verified a purchase.
    static constexpr std::string_view KPS_DONE = "InAppPurchaseServiceEvent.KPS_DONE";
    /// It has refused a message, or wasn't reached.
    static constexpr std::string_view KPS_FAILED = "InAppPurchaseServiceEvent.KPS_FAILED";
    static constexpr std::string_view CONSUME_DONE = "InAppPurchaseServiceEvent.CONSUME_DONE";
    static constexpr std::string_view CONSUME_FAILED = "InAppPurchaseServiceEvent.CONSUME_FAILED";

    using Event::Event;

    /// Of a failure; none when the player has cancelled.
    std::optional<std::string> errorMessage;
    /// After a fetch, the store ids that aren't sold. After KPS_FAILED, the reference id of a purchase that never
    /// reached the store; none when it is about money that is paid.
    std::vector<std::string> unavailableIds;
    /// What was consumed, or couldn't be.
    std::string storeId;
};

/// Buys in a store with the payment service around it: a purchase is announced to the service, paid in the store,
/// verified by the service, and only then consumed.
class IInAppPurchaseService : public EventDispatcher {
public:
    /// Opens the store for this player.
    virtual void initialize(const std::string& playerId) = 0;
    virtual bool isInitialized() const = 0;

    virtual void fetch(const std::vector<std::string>& storeIds) = 0;
    /// nullptr for a product that hasn't been fetched.
    virtual const ProductInfo* getProductInfo(const std::string& storeId) const = 0;

    /// The reference id is the game's name for what is bought. Refuses a product that hasn't been fetched.
    virtual bool makePurchase(const std::string& storeId, const std::string& referenceId) = 0;
    /// Verifies and consumes all that is paid.
    virtual void restorePurchases() = 0;
};

}  // namespace brinvale
