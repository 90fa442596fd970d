#pragma once

#include <string>

namespace brinvale {

/// What the store has said about one of its products.
struct ProductInfo {
    std::string storeId;
    std::string priceAmount;  ///< "4.99"
    std::string priceCurrencyCode;
    std::string formattedPrice;  ///< as the store shows it to this player
};

}  // namespace brinvale
