#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class ProductDefinition;
class SpecialPackDefinition;
struct ProductPriceDefinition;

namespace PaymentType {
inline constexpr std::string_view PRODUCT = "product";
inline constexpr std::string_view PACK = "pack";
}  // namespace PaymentType

struct PaymentServiceEvent : Event {
    static constexpr std::string_view PAYMENT_CONFIRMATION = "PaymentServiceEvent.PAYMENT_CONFIRMATION";
    static constexpr std::string_view PAYMENT_CANCELLED = "PaymentServiceEvent.PAYMENT_CANCELLED";
    /// The store's part has failed or was called off, or what was paid isn't verified yet. It names no product.
    static constexpr std::string_view PAYMENT_FAILD = "PaymentServiceEvent.PAYMENT_FAILD";
    static constexpr std::string_view UPDATE_CURRENCY = "PaymentServiceEvent.UPDATE_CURRENCY";

    explicit PaymentServiceEvent(std::string_view type, std::string_view paymentType = {}, std::string defId = {})
        : Event(type), paymentType(paymentType), defId(std::move(defId)) {}

    std::string_view paymentType;
    std::string defId;
};

struct ProductPurchaseData {
    int popUpId = 0;
};

/// For both windows that tell how a payment has ended.
struct PaymentConfirmationData {
    std::string defId;
    bool success = false;
};

/// The one way to buy with real money. A product id is "P" and the id of a gem product, or "A" and that of a special
/// pack. A purchase ends with a confirmation, a cancellation or a failure, and never inside the call that began it.
class IPaymentService : public ContextEventDispatcher {
public:
    /// Opens the gem shop; the id tells tracking what has led there.
    virtual void buyGemsWindow(int popUpId = 0) = 0;
    virtual void buyProduct(const ProductDefinition& product) = 0;
    virtual void buySpecialPack(const SpecialPackDefinition& specialPack) = 0;

    virtual void onPaymentStarted(const std::string& productId) = 0;
    virtual void onPaymentConfirmation(const std::string& productId) = 0;
    virtual void onPaymentCancelled(const std::string& productId) = 0;

    virtual void setPlayerCurrency(const std::string& currency) = 0;
    /// The first price in the player's currency, else the first in US dollars; nullptr without either.
    virtual const ProductPriceDefinition* getPlayerPrice(const std::vector<ProductPriceDefinition>& prices) const = 0;
    virtual std::string getPriceString(double amount, const std::string& currencyCode) const = 0;
};

}  // namespace brinvale
