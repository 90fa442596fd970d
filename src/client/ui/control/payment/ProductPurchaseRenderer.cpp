/*
 * Fills one card of the gem shop by switching view states and writing labels. The product comes
 * with the row, while the favourite, the best value and the sale flags come from a context that
 * all rows share. Rewards are shown before prices, and a press on either buy button passes the
 * row's data to the window, so no purchase starts here. The mobile card runs the same filling
 * first and then lays the store's price over it.
 */
#include "client/ui/control/payment/ProductPurchaseRenderer.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/IPaymentService.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/control/payment/GemShopRules.h"
#include "client/ui/control/payment/StorePieces.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

ProductPurchaseRenderer::ProductPurchaseRenderer() {
    bind("lblName", _lblName);
    bind("lblDiscount", _lblDiscount);
    bind("imgGems", _imgGems);
    bindOptional("btnBuy", _btnBuy);
    bindOptional("btnBuyBig", _btnBuyBig);
}

void ProductPurchaseRenderer::create() {
    mapButton(_btnBuy, on<&ProductPurchaseRenderer::buy>(this));
    mapButton(_btnBuyBig, on<&ProductPurchaseRenderer::buy>(this));
}

void ProductPurchaseRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    // Released before the check below, so that a row without a product or context doesn't hold on
    // to the picture of its former product.
    _picture = nullptr;
    const auto product = item.asObject<ProductDefinition>();
    const auto shop = rowContext().asObject<ProductPurchaseRendererContext>();
    if (!product || !shop) return;

    view()->setCurrentState(product->packType() == ProductDefinition::PRODUCT_PACK_TYPE_MATERIAL ? "default" : "small");
    // The favourite is tested first, so a product that is also the best value is shown as the
    // favourite.
    view()->setCurrentState(product == shop->favourite   ? "FAVOURITE"
                            : product == shop->bestValue ? "BEST_VALUE"
                                                         : "OTHER");
    _lblName->setText(localized(product->nameLoc()));
    _picture = make<ProductPicture>(_imgGems, product->picture());
    showRewards(*product, *shop);
    showPrices(*product);
}

void ProductPurchaseRenderer::showRewards(const ProductDefinition& product,
                                          const ProductPurchaseRendererContext& shop) {
    std::vector<PriceData> goods;
    for (const ProductRewardDefinition& reward : product.rewards()) goods.emplace_back(reward.defId, reward.amount);
    // Up to three rewards, and also none at all, give "THREE"; four or more give "FOUR".
    view()->setCurrentState(goods.size() < 4 ? "THREE" : "FOUR");
    view()->setCurrentState(std::ranges::count(goods, Material::GEM, &PriceData::defId) ? "GEM" : "MAT");
    showGoods(*view(), goods, [](double amount) { return Utils::formatNumber(amount); });
    // The headline is made from the first reward, so there must be one. Without it the bonus state
    // and both gem labels stay as they are.
    if (goods.empty()) return;

    const ProductHeadline headline(product.rewards().front(), shop.isSpecial, shop.isPortal);
    const FactSheet sheet(*view());
    view()->setCurrentState(headline.bonus > 0 ? "WITH_BONUS" : "NO_BONUS");
    sheet.fill("lblGemAmount", {Utils::formatNumber(headline.amount)});
    sheet.fill("lblGemBonusAmount", {Utils::formatNumber(headline.bonus)});
}

void ProductPurchaseRenderer::showPrices(const ProductDefinition& product) {
    // A discount of 1 means that the price is not reduced.
    view()->setCurrentState(product.discount() == 1 ? "NO_DISCOUNT" : "DISCOUNT");
    _lblDiscount->setText(discountText(product.discount()));

    const IPaymentService& payments = context().paymentService();
    const ProductPriceDefinition* price = payments.getPlayerPrice(product.prices());
    // One helper writes both prices: a factor of 1 for the price to pay, the product's own
    // discount for the one it is compared with. If the player has no matching price, both are
    // empty.
    const auto written = [&](double discount) {
        return price ? payments.getPriceString(undiscountedPrice(price->amount, discount), price->currency) : "";
    };
    const FactSheet sheet(*view());
    sheet.fill("lblPrice", {written(1)});
    sheet.fill("lblPriceFake", {written(product.discount())});
}

void ProductPurchaseRenderer::buy() {
    playFx(FxKey::BUY_GEMS);
    tellWindow(data());
}

void MobileProductPurchaseRenderer::setData(const Value& item) {
    ProductPurchaseRenderer::setData(item);
    const auto product = item.asObject<ProductDefinition>();
    // Made after the base class has written the definition's price, because both write "lblPrice"
    // and the store's price has to come last. Without a product the former price object is let go.
    _price = product ? make<StorePrice>(view(), *product) : nullptr;
}

void MobileProductPurchaseRenderer::destroy() {
    _price = nullptr;
    ProductPurchaseRenderer::destroy();
}

}  // namespace brinvale
