#pragma once

#include "client/game/definition/live/StoreDefinition.h"

namespace brinvale {

/// Where this build sells: what products and packs are asked with.
Storefront currentStorefront();

}  // namespace brinvale
