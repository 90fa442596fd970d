#pragma once

#include <cstdint>

namespace brinvale {

/// A definition that shops list, in ascending order of its order id.
class IShopDefinition {
public:
    virtual ~IShopDefinition() = default;
    /// Not offered.
    virtual bool hide() const = 0;
    virtual std::int32_t shopOrderId() const = 0;
};

}  // namespace brinvale
