#pragma once

#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class StoreDefinition;

/// What this run's definitions sell for real money, as the build's store knows it: the products, then the packs.
class StoreCatalogue {
public:
    /// Each once.
    static std::vector<std::string> storeIds();
    /// Several things may be sold under one store id.
    static std::vector<Ref<StoreDefinition>> soldAs(const std::string& storeId);
    static std::vector<std::string> productIdsOf(const std::string& storeId);
};

}  // namespace brinvale
