#include "server/ledger/PaymentBookings.h"

#include <algorithm>

#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "server/ledger/Ledger.h"

namespace brinvale {

namespace {

constexpr std::int64_t TWO_MONTHS = 60 * 86'400;

ObjectType kindOfProduct(std::string_view productId) {
    return productId.starts_with("A") ? ObjectType::SPECIAL_PACK : ObjectType::PRODUCT;
}

bool isDefined(const Ledger& ledger, std::string_view productId) {
    return ledger.definitions().hasDefinition(kindOfProduct(productId), productId.substr(1));
}

/// Special packs choose their audience by what it has paid lately.
void sumRecentPayments(Ledger& ledger) {
    double sum = 0;
    for (const Row& payment : ledger.state().child("payment").items()) {
        if (payment.time("created") < ledger.now() - TWO_MONTHS)
            payment.remove();
        else
            sum += payment.real("price");
    }
    ledger.state().set("payment_twm", sum).set("payment_twm_count", ledger.state().child("payment").items().size());
}

void notePayment(Ledger& ledger, const std::vector<ProductPriceDefinition>& prices) {
    const ProductPriceDefinition* dollars = ProductPriceDefinition::getUSDPrice(prices);
    const double price = dollars && dollars->amount > 0 ? dollars->amount : 0;
    const Row player = ledger.state();
    player.add("payment_count", 1)
        .add("rv", price)
        .set("payment_maximum", std::max(player.real("payment_maximum"), price));
    player.block("payment").append().set("price", price).set("created", ledger.now());
}

void bookGoods(Ledger& ledger, std::string_view productId) {
    const ObjectType kind = kindOfProduct(productId);
    if (kind == ObjectType::PRODUCT) {
        const auto& product = ledger.definition<ProductDefinition>(kind, productId.substr(1));
        for (const ProductRewardDefinition& reward : product.rewards())
            ledger.addMaterial(reward.defId, product.creditOf(reward));
        return notePayment(ledger, product.prices());
    }
    const auto& pack = ledger.definition<SpecialPackDefinition>(kind, productId.substr(1));
    for (const RewardDefinition& reward : pack.rewards())
        if (reward.objectType == ObjectType::MATERIAL || reward.objectType == ObjectType::SHIP)
            ledger.grantWithAnswer(reward.objectType, reward.defId, reward.amount);
    const Row offer = ledger.state().block("pack").findOrAdd("def_id", pack.defId()).set("purchased", ledger.now());
    if (!offer.has("created")) offer.set("created", ledger.now());
    notePayment(ledger, ProductPriceDefinition::typedVector(pack.prices()));
}

void bookKeptPayments(Ledger& ledger) {
    for (const Row& payment : ledger.own().child("paid").items()) {
        const std::string productId = payment.text("product");
        if (!isDefined(ledger, productId)) continue;  // the content may have it again
        payment.remove();
        bookGoods(ledger, productId);
    }
    ledger.welcomeArrivals();
}

}  // namespace

bool isForSale(const Ledger& ledger, std::string_view productId) {
    if (ledger.state().flag("disable_payments")) return false;
    return (productId.starts_with("P") || productId.starts_with("A")) && isDefined(ledger, productId);
}

void bookPayment(Ledger& ledger, std::string_view productId) {
    ledger.suspendProof();
    bookGoods(ledger, productId);
}

void keepPaymentForLogin(const Ledger& ledger, std::string_view productId) {
    ledger.own().block("paid").append().set("product", productId);
}

void addPaymentBookings(Bookings& bookings) {
    bookings.atLogin.insert(bookings.atLogin.end(), {bookKeptPayments, sumRecentPayments});
}

}  // namespace brinvale
