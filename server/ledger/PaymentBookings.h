#pragma once

#include <string_view>

namespace brinvale {

class Ledger;

// A product's id is "P" and its definition's, a special pack's "A" and its definition's.

bool isForSale(const Ledger& ledger, std::string_view productId);

/// Credits what was paid for. Whoever calls it sees to it that a receipt counts once.
void bookPayment(Ledger& ledger, std::string_view productId);
/// The same for a player who isn't there.
void keepPaymentForLogin(const Ledger& ledger, std::string_view productId);

}  // namespace brinvale
