/*
 * Packs a store's proof of payment into a JSON object, with one set of member names for Google's
 * store and another for that of iOS.
 */
#include "billing/StoreExtension.h"

namespace brinvale {

Json GoogleTransactionData(const std::string& originalData, const std::string& signature) {
    return Json::Members{{"original_data", originalData}, {"signature", signature}};
}

Json IOSTransactionData(const std::string& transactionReceipt, const std::string& transactionId,
                        const std::string& storeReceipt) {
    return Json::Members{
        {"receipt", transactionReceipt}, {"transaction_id", transactionId}, {"store_receipt", storeReceipt}};
}

}  // namespace brinvale
