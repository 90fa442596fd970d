#pragma once

#include <string>
#include <string_view>

#include "base/Promise.h"
#include "billing/ProductInfo.h"
#include "platform/Json.h"

namespace brinvale {

class Connection;

/// The stores that the payment service knows.
namespace KPSPaymentSystem {
inline constexpr std::string_view IOS = "IOS";
inline constexpr std::string_view GOOGLE = "GP";
inline constexpr std::string_view AMAZON = "AMZ2";
inline constexpr std::string_view SAMSUNG = "SG";
}  // namespace KPSPaymentSystem

/// The payment service, for one player and one store. A refusal fails the promise with a ResponseError.
class KPSService {
public:
    KPSService(std::string url, std::string_view paymentSystem, const std::string& playerId);

    /// Announces what the player is about to pay for.
    Promise<Json> createPurchase(const ProductInfo& product, const std::string& referenceId);
    /// Shows the store's proof of payment. The service credits it once, however often it is shown.
    Promise<Json> verifyTransaction(const ProductInfo& product, const Json& transactionData);

private:
    Ref<Connection> _connection;
};

}  // namespace brinvale
