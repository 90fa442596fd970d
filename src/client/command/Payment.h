#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

// For what can be had for gems or for materials.

/// A task's "payment_type".
constexpr std::string_view paymentType(bool forGems) { return forGems ? "gem" : "standard"; }

/// Takes one of the two prices from the stock.
void payEither(bool forGems, std::int32_t gemPrice, std::span<const PriceData> materialPrice);

}  // namespace brinvale
