#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "platform/Json.h"

namespace brinvale {

/// What a store sells, at its price for this player.
struct StoreProduct {
    std::string id;
    double price = 0;
    std::string displayPrice;
    std::string currencyCode;
};

/// A purchase that is paid and not yet consumed.
struct StorePurchase {
    std::string storeId;
    Json transactionData;  ///< the proof of payment, as one of the two below
    std::string playerId;  ///< who has paid; empty where the store can't tell
};

Json GoogleTransactionData(const std::string& originalData, const std::string& signature);
Json IOSTransactionData(const std::string& transactionReceipt, const std::string& transactionId,
                        const std::string& storeReceipt);

/// A device's store. It lists a paid purchase until that is consumed, whatever becomes of the program meanwhile. Each
/// call is answered by a signal, in a later turn.
class StoreExtension : public Object {
public:
    /// Once for every run of the game, and close() at its end.
    virtual void initialize() = 0;
    virtual void close() = 0;
    UISignal0 onInitialized;

    virtual void getProducts(const std::vector<std::string>& storeIds) = 0;
    /// Those that it sells, and the ids that it doesn't know. After a failure both are empty.
    UISignal2<const std::vector<StoreProduct>&, const std::vector<std::string>&> onProductsLoaded;

    /// The store keeps the player's id with the purchase, as Google's obfuscatedAccountId, for the payment service.
    virtual void buyProduct(const std::string& storeId, const std::string& playerId) = 0;
    UISignal0 onPurchased;
    UISignal1<const std::optional<std::string>&> onPurchaseFailed;  ///< why; nothing when the player has cancelled

    virtual void restorePurchases() = 0;
    UISignal1<const std::vector<StorePurchase>&> onPurchasesRetrieved;
    UISignal1<const std::string&> onRetrievalFailed;

    virtual void consume(const StorePurchase& purchase) = 0;
    UISignal1<const StorePurchase&> onConsumed;
    UISignal2<const StorePurchase&, const std::string&> onConsumeFailed;
};

}  // namespace brinvale
