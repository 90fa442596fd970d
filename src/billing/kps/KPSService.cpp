/*
 * Turns purchases and proofs into messages over one connection. The player and the payment system
 * are given once, when that connection is made, so the messages themselves name neither; what
 * comes back is the connection's own promise.
 */
#include "billing/kps/KPSService.h"

#include "billing/connection/Connection.h"

namespace brinvale {

namespace {

// Both messages start from these fields, and each caller adds its own one with set().
Json paymentMessage(const ProductInfo& product) {
    return Json::Members{
        {"store_id", product.storeId}, {"amount", product.priceAmount}, {"currency", product.priceCurrencyCode}};
}

}  // namespace

KPSService::KPSService(std::string url, std::string_view paymentSystem, const std::string& playerId)
    : _connection(make<Connection>(std::move(url),
                                   Json::Members{{"player_id", playerId}, {"payment_system", paymentSystem}})) {}

Promise<Json> KPSService::createPurchase(const ProductInfo& product, const std::string& referenceId) {
    return _connection->sendMessage("create", paymentMessage(product).set("reference_id", referenceId));
}

Promise<Json> KPSService::verifyTransaction(const ProductInfo& product, const Json& transactionData) {
    return _connection->sendMessage("verify", paymentMessage(product).set("data", transactionData));
}

}  // namespace brinvale
