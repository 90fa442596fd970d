#pragma once

#include <string_view>

// What all windows that start a production have in common.
namespace brinvale {

/// What takes room in the storage, or will: the stock, what is being made, and what the ships bring.
int commodityTotal();

/// Most materials have none.
void playProductionSound(std::string_view materialId);

}  // namespace brinvale
