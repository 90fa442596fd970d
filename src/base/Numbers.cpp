/*
 * Converts between reals, 32-bit integers and texts without the locale. The parsers trim blanks
 * first; the two for reals share takeReal(), which cuts what it has read off the view, so the
 * caller can tell whether something is left. Integers come out through toUint32(), which wraps
 * before it casts, because casting a real that is out of range is undefined.
 */
#include "base/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace brinvale {

namespace {

constexpr double NOT_A_NUMBER = std::numeric_limits<double>::quiet_NaN();
constexpr double TWO_TO_32 = 4294967296.0;

std::string_view trimmed(std::string_view text) {
    constexpr std::string_view BLANKS = " \t\n\r\f\v";
    const auto first = text.find_first_not_of(BLANKS);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

/// Reads a real at the beginning of the text and takes it off; not-a-number when there is none.
double takeReal(std::string_view& text) {
    double sign = 1;
    std::string_view rest = text;
    if (!rest.empty() && (rest[0] == '+' || rest[0] == '-')) {
        sign = rest[0] == '-' ? -1 : 1;
        rest.remove_prefix(1);
    }
    if (rest.starts_with("Infinity")) {
        text = rest.substr(8);
        return sign * std::numeric_limits<double>::infinity();
    }
    // from_chars also reads "inf", "nan" and a second sign.
    if (rest.empty() || !((rest[0] >= '0' && rest[0] <= '9') || rest[0] == '.')) return NOT_A_NUMBER;
    double value = 0;
    const auto [end, failure] = std::from_chars(rest.data(), rest.data() + rest.size(), value);
    if (failure == std::errc::invalid_argument) return NOT_A_NUMBER;
    const std::string_view digits = rest.substr(0, end - rest.data());
    if (failure == std::errc::result_out_of_range) {
        const auto exponent = digits.find_first_of("eE");
        const bool tiny = exponent != std::string_view::npos && digits.substr(exponent + 1).starts_with('-');
        value = tiny ? 0 : std::numeric_limits<double>::infinity();
    }
    text = rest.substr(digits.size());
    return sign * value;
}

}  // namespace

std::uint32_t toUint32(double value) {
    if (!std::isfinite(value)) return 0;
    // fmod keeps the sign, so a negative rest is lifted by 2^32: -1 becomes 4294967295.
    double wrapped = std::fmod(std::trunc(value), TWO_TO_32);
    if (wrapped < 0) wrapped += TWO_TO_32;
    return static_cast<std::uint32_t>(wrapped);
}

std::int32_t toInt32(double value) {
    constexpr double BOUND = TWO_TO_32 / 2;
    // Not-a-number fails both comparisons and so reaches toUint32(), which gives 0. 3000000000
    // doesn't fit either and wraps to -1294967296.
    const bool fits = value > -BOUND && value < BOUND;  // as nearly all do
    return fits ? static_cast<std::int32_t>(value) : static_cast<std::int32_t>(toUint32(value));
}

// Halves go up for negative values too: 2.5 gives 3, -2.5 gives -2.
double roundHalfUp(double value) { return std::floor(value + 0.5); }

std::int32_t getNextPowerOfTwo(double number) {
    constexpr double FORGIVEN = 1e-9;  // what sums of reals leave behind
    constexpr std::int32_t GREATEST = 1 << 30;
    // The allowance makes 64.0000000001 give 64 instead of 128. The bound stops the doubling
    // before it overflows; negative numbers and not-a-number give 1.
    std::int32_t power = 1;
    while (power < number - FORGIVEN && power < GREATEST) power *= 2;
    return power;
}

double parseReal(std::string_view text) {
    text = trimmed(text);
    if (text.empty()) return 0;
    if (text.starts_with("0x") || text.starts_with("0X")) {
        std::uint64_t value = 0;
        // The digits must reach the end of the text and fit 64 bits: "0x1F" gives 31, while "0x"
        // and "0x1G" give not-a-number.
        const auto [end, failure] = std::from_chars(text.data() + 2, text.data() + text.size(), value, 16);
        const bool whole = failure == std::errc() && end == text.data() + text.size();
        return whole ? static_cast<double>(value) : NOT_A_NUMBER;
    }
    const double value = takeReal(text);
    // "12px" leaves "px" and is refused here, whereas parseLeadingReal() gives 12.
    return text.empty() ? value : NOT_A_NUMBER;
}

double parseLeadingReal(std::string_view text) {
    text = trimmed(text);
    return takeReal(text);
}

std::int32_t parseLeadingInt(std::string_view text) {
    text = trimmed(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    // Summed as a real, so a long row of digits can't overflow an integer; toInt32() wraps it at
    // the end, and "4294967297px" gives 1.
    double value = 0;
    for (char c : text) {
        if (c < '0' || c > '9') break;
        value = value * 10 + (c - '0');
    }
    return toInt32(negative ? -value : value);
}

std::string toText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    // Catches negative zero as well, which therefore loses its sign.
    if (value == 0) return "0";

    char buffer[32];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value), std::chars_format::scientific).ptr;
    const std::string_view shortest(buffer, end - buffer);  // "d.ddde±xx"
    const auto mark = shortest.find('e');
    std::string digits(shortest.substr(0, mark));
    if (digits.size() > 1) digits.erase(1, 1);
    // 1234.5 arrives as "1.2345e+03": the digits are "12345", the exponent is 3 and the point
    // stands after 4 digits.
    const int point = parseLeadingInt(shortest.substr(mark + 1)) + 1;  // digits before the decimal point
    const int count = static_cast<int>(digits.size());

    std::string text = value < 0 ? "-" : "";
    // Plain notation reaches from 0.000001 (point -5) to below 1e21; beyond that, 1e21 has point
    // 22 and reads "1e+21", and 1e-7 has point -6 and reads "1e-7".
    if (point > 21 || point < -5) {
        text += digits[0];
        if (count > 1) text += "." + digits.substr(1);
        return text + (point > 0 ? "e+" : "e-") + std::to_string(std::abs(point - 1));
    }
    // 0.05 has the digits "5" and point -1, so one zero goes between.
    if (point <= 0) return text + "0." + std::string(-point, '0') + digits;
    if (count <= point) return text + digits + std::string(point - count, '0');
    return text + digits.substr(0, point) + "." + digits.substr(point);
}

std::string toText(std::int64_t value) { return std::to_string(value); }

}  // namespace brinvale
