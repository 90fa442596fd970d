/*
 * Reads products with their prices and rewards, and works out what a purchase credits. The base
 * class fills the shared store fields first, then the rewards and prices are built by their own
 * constructors. The credit depends on the start time that the base has read, so it means something
 * only after initBy.
 */
#include "client/game/definition/live/ProductDefinition.h"

#include <algorithm>

#include "base/Numbers.h"

namespace brinvale {

ProductPriceDefinition::ProductPriceDefinition(const Item& price)
    : currency(Definition::getValueString(price, "currency")), amount(parseLeadingReal(price.textOf("amount"))) {}

// The result points into the given vector and is good only while that vector lives unchanged. The
// currency must match exactly, capitals included.
const ProductPriceDefinition* ProductPriceDefinition::getUSDPrice(const std::vector<ProductPriceDefinition>& prices) {
    const auto price = std::ranges::find(prices, "USD", &ProductPriceDefinition::currency);
    return price == prices.end() ? nullptr : &*price;
}

std::vector<ProductPriceDefinition> ProductPriceDefinition::typedVector(
    const std::vector<PackPriceDefinition>& prices) {
    // Each element is copied as its base part only, so fakeAmount is dropped.
    return {prices.begin(), prices.end()};
}

PackPriceDefinition::PackPriceDefinition(const Item& price)
    : ProductPriceDefinition(price), fakeAmount(parseLeadingReal(price.textOf("fake_amount"))) {}

ProductRewardDefinition::ProductRewardDefinition(const Item& reward)
    : defId(Definition::getValueString(reward, "id")),
      amount(Definition::getValueInt(reward, "amount")),
      portalBonus(Definition::getValueInt(reward, "portal_bonus")),
      fbSaleBonus(Definition::getValueInt(reward, "fb_sale_bonus")),
      portalSaleBonus(Definition::getValueInt(reward, "portal_sale_bonus")),
      priceBonus(Definition::getValueInt(reward, "price_bonus")) {}

void ProductDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    StoreDefinition::initBy(item, objectType, defId);
    _descriptionLoc = getValueString(item, "description");
    _favourite = getValueInt(item, "favourite");
    _maxCount = getValueInt(item, "max_count");
    _discount = getValueNumber(item, "discount");
    _packType = getValueString(item, "pack_type");
    _rewards = item.list<ProductRewardDefinition>("rewards", "reward");
    _prices = item.list<ProductPriceDefinition>("prices", "price");
}

double ProductDefinition::creditOf(const ProductRewardDefinition& reward, bool isOnPortal) const {
    // A start time alone marks a sale product; the clock isn't asked, so a payment that completes
    // after the end still gets the sale bonus.
    const bool isSale = startTime() > 0;
    const double amount = static_cast<double>(reward.amount) + (isOnPortal ? reward.portalBonus : 0);
    // With amount 100, portalBonus 10, portalSaleBonus 20 and fbSaleBonus 50, a sale gives 130 on
    // the portal and 150 elsewhere; without a sale it is 110 and 100.
    return amount + (!isSale ? 0 : isOnPortal ? reward.portalSaleBonus : reward.fbSaleBonus);
}

}  // namespace brinvale
