#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/service/payment/IPaymentService.h"

namespace brinvale {

class Announcer;
class PaymentPing;

/// All about payments that needs no store: prices, and what a result means for the player.
class BasePaymentService : public IPaymentService {
public:
    static constexpr char GEM_PRODUCT_PREFIX = 'P';
    static constexpr char SPECIAL_PACK_PREFIX = 'A';

    void buyGemsWindow(int popUpId = 0) override;

    void onPaymentStarted(const std::string& productId) override;
    void onPaymentConfirmation(const std::string& productId) override;
    void onPaymentCancelled(const std::string& productId) override;

    void setPlayerCurrency(const std::string& currency) override;
    const ProductPriceDefinition* getPlayerPrice(const std::vector<ProductPriceDefinition>& prices) const override;
    std::string getPriceString(double amount, const std::string& currencyCode) const override;

protected:
    PaymentPing& paymentPing();
    /// What is paid isn't settled yet, and nobody shall wait for it: its goods come whenever they come.
    void endWait();
    /// How many units of the currency one US dollar is.
    void setCurrencyRatio(const std::string& currency, double ratio) { _ratios.set(currency, ratio); }
    void onDispose() override;

    bool _isBuying = false;  // the player is on the way to the store, or in it

private:
    void showResult(const std::string& productId, bool success);
    void onReceived(const std::vector<std::string>& confirmed, const std::vector<std::string>& failed);
    void confirmPack(const std::string& productId);
    void endPackPayment();

    std::optional<std::string> _specialPackID;  // whose payment is running
    std::string _currency = "USD";
    bool _hasFormatter = false;  // prices are plain until a currency is chosen
    OrderedMap<std::string, double> _ratios{{"USD", 1}, {"EUR", 0.89}};
    Ref<PaymentPing> _ping;
    Ref<Announcer> _results;
};

/// For sessions in which the server has switched payments off: every wish to buy is answered with a notice.
class DisabledPaymentService : public BasePaymentService {
public:
    void buyGemsWindow(int = 0) override { refuse(); }
    void buyProduct(const ProductDefinition&) override { refuse(); }
    void buySpecialPack(const SpecialPackDefinition&) override { refuse(); }

private:
    static void refuse();
};

}  // namespace brinvale
