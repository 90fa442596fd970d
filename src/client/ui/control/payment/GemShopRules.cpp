/*
 * Works out, without touching any window, which products the gem shop lists and how their amounts,
 * discounts and the portal invitation are presented.
 */
#include "client/ui/control/payment/GemShopRules.h"

#include "base/Numbers.h"

namespace brinvale {

ProductListing::ProductListing(const std::vector<Ref<ProductDefinition>>& all, const Storefront& storefront,
                               std::int64_t now) {
    std::vector<Ref<ProductDefinition>> onSale;
    for (const auto& product : all) {
        if (!product->activeOnCurrentPlatform(storefront)) continue;
        const std::int64_t start = product->startTime();
        // A start of 0 or less means undated. A dated product counts while start <= now < end; one
        // that has ended falls through and is dropped.
        if (start > now)
            nextStart = nextStart ? std::min(nextStart, start) : start;
        else if (start <= 0)
            products.push_back(product);
        else if (now < product->endTime())
            onSale.push_back(product);
    }
    isSale = !onSale.empty();
    // One running sale product is enough to displace the whole undated list.
    if (isSale) products = std::move(onSale);
}

ProductHeadline::ProductHeadline(const ProductRewardDefinition& reward, bool isSale, bool isOnPortal) {
    const double ofSale = !isSale ? 0 : isOnPortal ? reward.portalSaleBonus : reward.fbSaleBonus;
    const double onTop = ofSale + (isOnPortal ? reward.portalBonus : 0);
    amount = reward.amount + onTop;
    bonus = reward.priceBonus + onTop;
}

std::string discountText(double discount) { return "-" + toText(roundHalfUp((1 - discount) * 10'000) / 100) + "%"; }

double undiscountedPrice(double price, double discount) {
    // The discount is the share still paid: 7.50 at 0.75 gives 10. With 0 the price is returned as
    // it is, which also avoids dividing by zero.
    return discount > 0 ? roundHalfUp(price / discount * 100) / 100 : price;
}

bool isInvitedToPortal(double revenue, int level, bool hasPortalAccount) {
    // Both revenue limits are exclusive: exactly 20 at level 29 is not enough, but at level 30 it
    // is.
    return revenue > 20 || (level >= 30 && revenue > 10) || hasPortalAccount;
}

}  // namespace brinvale
