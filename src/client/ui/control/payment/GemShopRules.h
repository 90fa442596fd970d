#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/game/definition/live/ProductDefinition.h"

// What the gem shop offers, and how it says so.

namespace brinvale {

/// The products of a sale while one runs, otherwise those without a date.
struct ProductListing {
    ProductListing(const std::vector<Ref<ProductDefinition>>& all, const Storefront& storefront, std::int64_t now);

    std::vector<Ref<ProductDefinition>> products;  ///< in the order of the definitions
    bool isSale = false;
    std::int64_t nextStart = 0;  ///< of the earliest sale to come; 0 without one
};

/// A product's first reward as the shop announces it: the whole amount, and how much of that is a bonus.
struct ProductHeadline {
    ProductHeadline(const ProductRewardDefinition& reward, bool isSale, bool isOnPortal);

    double amount, bonus;
};

/// "-25%" when 0.75 of the price is paid; with two decimals at most.
std::string discountText(double discount);
/// What the price would be without its discount, to the nearest hundredth.
double undiscountedPrice(double price, double discount);

/// Whether the shop shows this player the way to the portal; the revenue is in US dollars.
bool isInvitedToPortal(double revenue, int level, bool hasPortalAccount);

}  // namespace brinvale
