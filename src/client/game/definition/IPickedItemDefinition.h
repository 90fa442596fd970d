#pragma once

#include <cstdint>

namespace brinvale {

/// A definition that is drawn by weight.
class IPickedItemDefinition {
public:
    virtual ~IPickedItemDefinition() = default;
    virtual std::int32_t chance() const = 0;
};

}  // namespace brinvale
