#pragma once

#include <vector>

#include "client/service/payment/IPaymentService.h"
#include "client/ui/BaseViewController.h"

// The windows that tell how a purchase goes. The payment service opens them.

namespace brinvale {

class ProductPicture;
class ShipDefinition;
class Thumbnail;

/// Shows what was bought, or that nothing was. The server has booked the goods, and a ship is in the fleet already; the
/// player gets the materials when the window closes, in whatever way.
class PaymentResult : public ViewController<PaymentConfirmationData> {
public:
    void init() override;
    void start() override;
    void close() override;

protected:
    /// False when the definitions don't know it.
    virtual bool showPurchase(const std::string& defId) = 0;
    void creditOnClose(const std::string& materialId, double amount) { _credits.push_back({materialId, amount}); }

    Ref<ProductPicture> _picture;

private:
    struct Credit {
        std::string materialId;
        double amount;
    };

    void setData(const PaymentConfirmationData& data) final;

    std::vector<Credit> _credits;
};

/// Of a product of the gem shop.
class PaymentConfirmation : public PaymentResult {
public:
    void init() override;

private:
    bool showPurchase(const std::string& defId) override;

    Component<Image> _imgShow;
};

class SpecialPackPaymentConfirmation : public PaymentResult {
public:
    void init() override;

private:
    bool showPurchase(const std::string& defId) override;
    void showShip(const ShipDefinition& ship);

    Component<IHaveText> _lblTitle, _lblAmount, _lblName, _lblTaxNumber, _lblCapacityNumber, _lblSlotUsageNumber;
    Component<Image> _imgPackage, _imgShip;
    Ref<Thumbnail> _shipPicture;
};

/// Says that the payment of a pack is under way, until it has ended.
class PaymentProcess : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void onEnded(const PaymentServiceEvent& event);

    Component<IHaveInteraction> _btnOk;
};

/// Says that the server has switched payments off.
class PaymentDisabled : public BaseViewController {
public:
    void init() override;
};

}  // namespace brinvale
