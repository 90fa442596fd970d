#pragma once

#include <vector>

#include "client/service/payment/IPaymentService.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class Countdown;
class ListControl;
class NotchWatcher;
class PageButtons;
struct ProductListing;

/// The gem shop. It follows the sales while it is open, and closes with the end of a purchase.
class ProductPurchase : public ViewController<ProductPurchaseData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const ProductPurchaseData&) override {}
    void fill();
    void stopWaiting();
    void showOccasion(const ProductListing& listing);
    void showProducts(const ProductListing& listing);
    void buy(const Value& item);
    void visitPortal();

    Component<ListControl> _lstProducts;
    Component<IHaveText> _lblTime;
    Component<IHaveInteraction> _btnPortal;
    Ref<Countdown> _saleEnd;
    Ref<NotchWatcher> _notch;
    Ref<PageButtons> _pageButtons;
};

}  // namespace brinvale
