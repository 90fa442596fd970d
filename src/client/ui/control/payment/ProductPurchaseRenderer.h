#pragma once

#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ProductDefinition;
class ProductPicture;
class StorePrice;

/// What all cards of the gem shop share.
struct ProductPurchaseRendererContext : Object {
    Ref<ProductDefinition> favourite, bestValue;
    bool isSpecial = false;  ///< a sale runs
    bool isPortal = false;
};

/// The card of a product, with the price of its definition. It tells its window the product that the player wants.
class ProductPurchaseRenderer : public BaseListController {
public:
    ProductPurchaseRenderer();
    void create() override;
    void setData(const Value& item) override;
    void destroy() override { _picture = nullptr; }

private:
    void showRewards(const ProductDefinition& product, const ProductPurchaseRendererContext& shop);
    void showPrices(const ProductDefinition& product);
    void buy();

    Component<IHaveText> _lblName, _lblDiscount;
    Component<Image> _imgGems;
    Component<IHaveInteraction> _btnBuy, _btnBuyBig;
    Ref<ProductPicture> _picture;
};

/// The same with the store's price. Without one, nothing can be bought.
class MobileProductPurchaseRenderer : public ProductPurchaseRenderer {
public:
    void setData(const Value& item) override;
    void destroy() override;

private:
    Ref<StorePrice> _price;
};

}  // namespace brinvale
