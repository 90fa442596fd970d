#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// Where a build sells. The run's own is currentStorefront() of client/config/Storefronts.h.
struct Storefront {
    enum Store { NO_STORE, APPLE, AMAZON, GOOGLE };

    Store store = NO_STORE;
    std::string_view platform{};  ///< "facebook", "portal", "android", "ios" or "amazon"; empty for any other
    bool isCanvas = false;
};

/// What is bought with real money: a product or a special pack. Times are seconds of the server's clock.
class StoreDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// The id under which it is paid: a letter for its kind, then the definition id.
    virtual std::string productId() const = 0;
    /// Its id in the build's store; empty without a store.
    const std::string& inapp_id(const Storefront& storefront) const { return _inappIds[storefront.store]; }
    bool activeOnCurrentPlatform(const Storefront& storefront) const;

    const std::string& nameLoc() const { return _nameLoc; }
    const std::string& picture() const { return _picture; }
    /// 0 when it isn't bound to a date.
    std::int64_t startTime() const { return _startTime; }
    std::int64_t endTime() const { return _endTime; }

private:
    std::string _inappIds[4];
    std::optional<std::vector<std::string>> _platforms;
    std::string _nameLoc;
    std::string _picture;
    std::int64_t _startTime = 0;
    std::int64_t _endTime = 0;
};

}  // namespace brinvale
