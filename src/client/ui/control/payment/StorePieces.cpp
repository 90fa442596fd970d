/*
 * Gives the shop windows their common parts: platform checks, the cover during a purchase, the
 * slots of goods and the store's price. StorePrice shows what the store knows at once and listens
 * for later fetches until it is disposed of.
 */
#include "client/ui/control/payment/StorePieces.h"

#include "client/config/GameContext.h"
#include "client/config/Storefronts.h"
#include "client/game/enum/Material.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/common/CommonData.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "ui/base/Controls.h"

namespace brinvale {

bool isOnPortal() { return appConfig().platform() == AppConfigPlatform::PORTAL_CANVAS; }

// The cast yields nullptr when the session's payment service is of another kind, so callers have
// to check.
MobilePaymentService* deviceStore() { return dynamic_cast<MobilePaymentService*>(&context().paymentService()); }

void awaitPurchase(const Callback<>& closeWindow) {
    context().ui().show(UIView::PURCHASE_LOADING, WindowLayer::PURCHASE_LOADING, PurchaseLoadingData{closeWindow});
}

void showGoods(const IView& view, std::span<const PriceData> goods, std::string (*write)(double amount)) {
    constexpr std::size_t SLOTS = 4;
    constexpr int GEM_COLOR = 0x0084FF;
    for (std::size_t i = 0; i < SLOTS; ++i) {
        const std::string slot = "Mat" + std::to_string(i + 1);
        // Called for all four slots, so those left over from a longer list are hidden. It also
        // writes an amount and a colour, which the lines below replace; goods after the fourth are
        // not shown.
        showAmount(view, slot, i < goods.size() ? &goods[i] : nullptr);
        const auto label = view.componentsMap()->itemFor<IHaveText>("lbl" + slot);
        if (!label || i >= goods.size()) continue;
        label->setText(write(goods[i].amount));
        if (goods[i].defId == Material::GEM) label->setTextColor(GEM_COLOR);
    }
}

StorePrice::StorePrice(const Ref<IView>& view, const StoreDefinition& sold)
    : _view(view), _storeId(sold.inapp_id(currentStorefront())) {}

void StorePrice::init() {
    if (MobilePaymentService* store = deviceStore()) {
        // Held weakly, so a price on screen doesn't keep the payment service alive.
        _store = weakOf(store);
        store->onFetched.add(on<&StorePrice::show>(this));
    }
    // An earlier fetch may have brought the product already, and then no further event need come.
    show();
}

bool StorePrice::isKnown() const {
    const auto store = _store.lock();
    return store && store->getProductInfo(_storeId);
}

void StorePrice::show() {
    _view->setCurrentState(isKnown() ? "ENABLED" : "DISABLED");
    if (isKnown()) FactSheet(*_view).fill("lblPrice", {_store.lock()->getProductInfo(_storeId)->formattedPrice});
}

void StorePrice::onDispose() {
    // The service may be gone by now. If it isn't, the listener must be removed, or a later fetch
    // would call a disposed object.
    if (const auto store = _store.lock()) store->onFetched.remove(on<&StorePrice::show>(this));
}

}  // namespace brinvale
