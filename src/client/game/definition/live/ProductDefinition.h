#pragma once

#include "client/game/definition/live/StoreDefinition.h"

namespace brinvale {

struct PackPriceDefinition;

/// A price in one currency.
struct ProductPriceDefinition {
    ProductPriceDefinition(std::string currency, double amount) : currency(std::move(currency)), amount(amount) {}
    explicit ProductPriceDefinition(const Item& price);

    std::string currency;  ///< ISO 4217
    double amount = 0;     ///< not-a-number when it is missing

    /// The first price in US dollars, or nullptr.
    static const ProductPriceDefinition* getUSDPrice(const std::vector<ProductPriceDefinition>& prices);
    /// The prices of a pack, for whatever takes those of a product.
    static std::vector<ProductPriceDefinition> typedVector(const std::vector<PackPriceDefinition>& prices);
};

/// The price of a pack, and the higher one that is crossed out beside it.
struct PackPriceDefinition : ProductPriceDefinition {
    explicit PackPriceDefinition(const Item& price);

    double fakeAmount = 0;
};

/// A material that a product gives.
struct ProductRewardDefinition {
    explicit ProductRewardDefinition(const Item& reward);

    std::string defId;
    std::int32_t amount = 0;
    std::int32_t portalBonus = 0;      ///< more of it on the portal
    std::int32_t fbSaleBonus = 0;      ///< more of it everywhere else, while the sale runs
    std::int32_t portalSaleBonus = 0;  ///< the same on the portal
    std::int32_t priceBonus = 0;       ///< the part of the amount that the shop calls a bonus
};

/// Gems or materials for real money. One with a start time is offered only during its sale.
class ProductDefinition : public StoreDefinition {
public:
    static constexpr std::string_view PRODUCT_PACK_TYPE_GEM = "gem";
    static constexpr std::string_view PRODUCT_PACK_TYPE_MATERIAL = "material";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::string productId() const override { return "P" + defId(); }
    const std::string& descriptionLoc() const { return _descriptionLoc; }
    bool isFavourite() const { return _favourite == 1; }
    bool isBestValue() const { return _favourite == 2; }
    std::int32_t maxCount() const { return _maxCount; }
    /// What is left of the full price: 1 for no discount.
    double discount() const { return _discount; }
    const std::string& packType() const { return _packType; }
    /// The first is the headline.
    const std::vector<ProductRewardDefinition>& rewards() const { return _rewards; }
    const std::vector<ProductPriceDefinition>& prices() const { return _prices; }

    /// How much of a reward a purchase gives: what its card said. Who pays while the sale ends has bought in it.
    double creditOf(const ProductRewardDefinition& reward, bool isOnPortal = false) const;

private:
    std::string _descriptionLoc;
    std::int32_t _favourite = 0;
    std::int32_t _maxCount = 0;
    double _discount = 0;
    std::string _packType;
    std::vector<ProductRewardDefinition> _rewards;
    std::vector<ProductPriceDefinition> _prices;
};

}  // namespace brinvale
