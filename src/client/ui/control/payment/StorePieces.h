#pragma once

#include <span>
#include <string>

#include "base/Callback.h"
#include "client/game/definition/PriceDefinition.h"

// What the windows share that sell for real money.

namespace brinvale {

class IView;
class MobilePaymentService;
class StoreDefinition;

bool isOnPortal();
/// nullptr in a session whose payments are switched off.
MobilePaymentService* deviceStore();

/// Covers the screen until the purchase that has just begun ends, and then closes the window that began it.
void awaitPurchase(const Callback<>& closeWindow);

/// Shows goods in "imgMat1" to "imgMat4" with their labels, gems in their own colour, and hides the other slots.
void showGoods(const IView& view, std::span<const PriceData> goods, std::string (*write)(double amount));

/// Puts the store's own price into a label and its view into "ENABLED". Until the store has named one, the view is
/// "DISABLED" and the label stays as it is.
class StorePrice : public Object {
public:
    StorePrice(const Ref<IView>& view, const StoreDefinition& sold);
    void init() override;

    bool isKnown() const;

private:
    void show();
    void onDispose() override;

    const Ref<IView> _view;
    const std::string _storeId;
    Weak<MobilePaymentService> _store;
};

}  // namespace brinvale
