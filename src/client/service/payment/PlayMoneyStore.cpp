/*
 * Plays a store's billing client with one record on the device for each purchase. buyProduct()
 * asks the player, onAnswer() writes the receipt, restorePurchases() lists the receipts and
 * consume() deletes one. Results go out as signals through later() and not inside the call that
 * asked for them. initialize() has to come first, since later() drops an answer when there is no
 * _visit.
 */
#include "client/service/payment/PlayMoneyStore.h"

#include <cmath>

#include "base/Turn.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/utils/Utils.h"
#include "client/service/payment/Currencies.h"
#include "client/service/payment/StoreCatalogue.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

/// The store id of each purchase under its receipt.
Records& playMoneyPurchases() { return platform().records("play_money_store"); }

// Takes the first thing sold under the id that has a price in US dollars and skips those without.
// Nothing comes back if none has one.
std::optional<StoreProduct> playMoneyProduct(const std::string& storeId) {
    for (const auto& sold : StoreCatalogue::soldAs(storeId)) {
        std::vector<ProductPriceDefinition> prices;
        if (const auto product = std::dynamic_pointer_cast<ProductDefinition>(sold)) prices = product->prices();
        if (const auto pack = std::dynamic_pointer_cast<SpecialPackDefinition>(sold))
            prices = ProductPriceDefinition::typedVector(pack->prices());
        if (const auto* price = ProductPriceDefinition::getUSDPrice(prices))
            return StoreProduct{storeId, price->amount, formatCurrency(price->amount, "USD"), "USD"};
    }
    return std::nullopt;
}

}  // namespace

bool PlayMoneyStore::holdsPurchase() { return !playMoneyPurchases().entries().empty(); }

void PlayMoneyStore::later(std::function<void()> answer) {
    // Bound to _visit and not to the store, so that close() withdraws the waiting answers by
    // releasing it.
    if (_visit) Turn::later(Callback<>(on(_visit.get(), "answer", std::move(answer))));
}

void PlayMoneyStore::initialize() {
    _visit = make<Object>();
    later([this] { onInitialized.dispatch(); });
}

void PlayMoneyStore::close() { _visit = _question = nullptr; }

void PlayMoneyStore::getProducts(const std::vector<std::string>& storeIds) {
    std::vector<StoreProduct> products;
    std::vector<std::string> unknown;
    for (const std::string& id : storeIds) {
        const auto product = playMoneyProduct(id);
        product ? products.push_back(*product) : unknown.push_back(id);
    }
    // Both lists are copied into the answer, because the locals are gone when it is sent.
    later([=, this] { onProductsLoaded.dispatch(products, unknown); });
}

void PlayMoneyStore::buyProduct(const std::string& storeId, const std::string& playerId) {
    const auto product = playMoneyProduct(storeId);
    // While a question is open, another purchase is refused and the open question stays.
    if (product && !_question) {
        _question = _ask(*product, on(this, "answered", [=, this](bool pays) { onAnswer(storeId, playerId, pays); }));
        if (_question) return;
    }
    later([this, storeId] { onPurchaseFailed.dispatch("The store can't sell " + storeId + " now."); });
}

void PlayMoneyStore::onAnswer(const std::string& storeId, const std::string& playerId, bool pays) {
    // Released first, so that the next purchase can be asked about.
    _question = nullptr;
    if (!pays) return later([this] { onPurchaseFailed.dispatch(std::nullopt); });

    // The whole text is the record's key, and the random order id keeps two purchases of one
    // product apart.
    const std::string receipt =
        Json(Json::Members{{"orderId", Utils::generateRandomID()},
                           {"productId", storeId},
                           {"purchaseTime", std::floor(platform().clock().unixSeconds() * 1000)},
                           {"obfuscatedAccountId", playerId}})
            .write();
    try {
        playMoneyPurchases().set(receipt, storeId);
        // Flushed before the purchase is announced. If storing throws an Error, the record is
        // taken out again, so that a purchase reported as failed isn't restored later.
        playMoneyPurchases().flush();
        later([this] { onPurchased.dispatch(); });
    } catch (const Error& error) {
        playMoneyPurchases().remove(receipt);
        later([this, error] { onPurchaseFailed.dispatch(error.message()); });
    }
}

// Reads the records only when the later turn comes, and so sees what was bought or consumed until
// then.
void PlayMoneyStore::restorePurchases() {
    later([this] {
        std::vector<StorePurchase> purchases;
        for (const auto& [receipt, storeId] : playMoneyPurchases().entries())
            purchases.push_back({storeId, GoogleTransactionData(receipt, "play money"),
                                 tryParseJson(receipt)["obfuscatedAccountId"].asText()});
        onPurchasesRetrieved.dispatch(purchases);
    });
}

void PlayMoneyStore::consume(const StorePurchase& purchase) {
    later([this, purchase] {
        // Has to be the exact text that onAnswer() wrote, as it is looked up as the key. Consuming
        // the same purchase twice fails the second time, because the record is gone.
        const std::string receipt = purchase.transactionData["original_data"].asText();
        if (!playMoneyPurchases().get(receipt)) return onConsumeFailed.dispatch(purchase, "There is no such purchase.");
        playMoneyPurchases().remove(receipt);
        onConsumed.dispatch(purchase);
    });
}

}  // namespace brinvale
