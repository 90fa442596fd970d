#pragma once

#include <functional>
#include <string>
#include <vector>

#include "billing/StoreExtension.h"

namespace brinvale {

/// A store for devices that have none. It sells what the definitions offer, at their price in US dollars, and takes
/// play money. Like a real one, it keeps a purchase on the device until it is consumed.
class PlayMoneyStore : public StoreExtension {
public:
    /// Asks the player whether to pay. What it gives back is held until the answer; nothing means that it couldn't ask.
    using Ask = std::function<Ref<Object>(const StoreProduct& product, const Callback<bool>& answer)>;

    explicit PlayMoneyStore(Ask ask) : _ask(std::move(ask)) {}

    /// Whether something is paid and not yet consumed.
    static bool holdsPurchase();

    void initialize() override;
    void close() override;
    void getProducts(const std::vector<std::string>& storeIds) override;
    void buyProduct(const std::string& storeId, const std::string& playerId) override;
    void restorePurchases() override;
    void consume(const StorePurchase& purchase) override;

private:
    void onAnswer(const std::string& storeId, const std::string& playerId, bool pays);
    /// Answers in a later turn, unless the store is closed by then.
    void later(std::function<void()> answer);

    Ask _ask;
    Ref<Object> _question;
    Ref<Object> _visit;  // from initialize() to close()
};

}  // namespace brinvale
