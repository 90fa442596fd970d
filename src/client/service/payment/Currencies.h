#pragma once

#include <string>
#include <string_view>

namespace brinvale {

/// The symbol of a currency; its code where none is known.
std::string getISOCurrencySymbol(std::string_view currency);

/// An amount with two decimals and its currency's code, as the device's language writes it: "USD 1,000.99", or
/// "1.000,99 EUR".
std::string formatCurrency(double amount, std::string_view currency);

}  // namespace brinvale
