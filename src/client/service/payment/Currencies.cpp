/*
 * Finds the symbol of a currency in a fixed table and writes amounts with two decimals in the
 * style of the device's language. The two functions are independent: the formatted amount carries
 * the currency's code, not its symbol.
 */
#include "client/service/payment/Currencies.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "client/game/utils/Utils.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

// clang-format off
constexpr struct { std::string_view symbol, codes; } CURRENCY_SYMBOLS[] = {
    {"$", "ARS AUD BSD BBD BMD BND CAD KYD CLP COP XCD SVC FJD GYD HKD LRD MXN NAD NZD SGD SBD SRD TVD USD"},
    {"£", "EGP FKP GIP GGP IMP JEP LBP SHP SYP GBP"},
    {"\uFDFC", "IRR OMR QAR SAR YER"}, {"₨", "MUR NPR PKR SCR LKR"}, {"лв", "BGN KZT KGS UZS"},
    {"kr", "DKK ISK NOK SEK"}, {"ƒ", "AWG ANG"}, {"¥", "CNY JPY"}, {"₱", "CUP PHP"}, {"₩", "KPW KRW"},
    {"Lek", "ALL"}, {"\u060B", "AFN"}, {"ман", "AZN"}, {"p.", "BYR"}, {"BZ$", "BZD"}, {"$b", "BOB"}, {"KM", "BAM"},
    {"P", "BWP"}, {"R$", "BRL"}, {"៛", "KHR"}, {"₡", "CRC"}, {"kn", "HRK"}, {"Kč", "CZK"}, {"RD$", "DOP"},
    {"€", "EUR"}, {"¢", "GHS"}, {"Q", "GTQ"}, {"L", "HNL"}, {"Ft", "HUF"}, {"₹", "INR"}, {"Rp", "IDR"},
    {"₪", "ILS"}, {"J$", "JMD"}, {"₭", "LAK"}, {"ден", "MKD"}, {"RM", "MYR"}, {"₮", "MNT"}, {"MT", "MZN"},
    {"C$", "NIO"}, {"₦", "NGN"}, {"B/.", "PAB"}, {"Gs", "PYG"}, {"S/.", "PEN"}, {"zł", "PLN"}, {"lei", "RON"},
    {"руб", "RUB"}, {"Дин.", "RSD"}, {"S", "SOS"}, {"R", "ZAR"}, {"CHF", "CHF"}, {"NT$", "TWD"}, {"฿", "THB"},
    {"TT$", "TTD"}, {"₺", "TRY"}, {"₴", "UAH"}, {"$U", "UYU"}, {"Bs", "VEF"}, {"₫", "VND"}, {"Z$", "ZWD"},
};
// clang-format on

struct MoneyStyle {
    std::string_view language;
    char group, point;
    bool isCodeFirst;
};

/// The first is that of all other languages, too.
constexpr MoneyStyle MONEY_STYLES[] = {{"en", ',', '.', true},  {"de", '.', ',', false}, {"es", '.', ',', false},
                                       {"fr", ' ', ',', false}, {"it", '.', ',', false}, {"nl", '.', ',', true}};

}  // namespace

std::string getISOCurrencySymbol(std::string_view currency) {
    // The codes of a row are split at spaces and compared whole, so part of a code never matches.
    // The first row with the code wins.
    for (const auto& [symbol, codes] : CURRENCY_SYMBOLS)
        if (std::ranges::count(split(codes, ' '), currency)) return std::string(symbol);
    return std::string(currency);
}

std::string formatCurrency(double amount, std::string_view currency) {
    const std::string language = platform().device().language();
    const auto* own = std::ranges::find(MONEY_STYLES, std::string_view(language), &MoneyStyle::language);
    // A language without a row of its own takes the English style.
    const MoneyStyle& style = own == std::end(MONEY_STYLES) ? MONEY_STYLES[0] : *own;

    // Rounding to whole cents comes before the split. So 1.999 becomes 200 cents and gives "2.00";
    // rounding the parts separately could leave 1 and 100 cents.
    const double cents = roundHalfUp(amount * 100);
    std::string number = Utils::formatNumber(std::floor(cents / 100));
    // The spaces between groups of digits become the language's own sign: "1 234" turns into
    // "1.234" for "de".
    std::ranges::replace(number, ' ', style.group);
    // Adding 100 and cutting off the first digit keeps the leading zero: 5 cents make 105 and then
    // "05".
    number += style.point + toText(100 + toInt32(std::fmod(cents, 100))).substr(1);
    // For 1234.5 and "EUR" this gives "EUR 1,234.50" in English and "1.234,50 EUR" in German.
    return style.isCodeFirst ? std::string(currency) + " " + number : number + " " + std::string(currency);
}

}  // namespace brinvale
