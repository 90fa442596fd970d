#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// The only conversions between reals, integers and texts. The server computes the same figures, so they are exact, free
// of locale and defined for every value. Never cast an unchecked real by hand.

namespace brinvale {

/// Cuts the fraction toward zero and wraps to 32 bits; not-a-number and infinity give 0.
std::int32_t toInt32(double value);
std::uint32_t toUint32(double value);

/// The nearest whole number, halves up.
double roundHalfUp(double value);

/// The smallest power of two that isn't below the number, from 1 to 2^30.
std::int32_t getNextPowerOfTwo(double number);

/// A whole text as a real: an empty or blank one is 0, anything else that isn't a number is not-a-number.
double parseReal(std::string_view text);

/// The number at the beginning of a text; not-a-number when there is none.
double parseLeadingReal(std::string_view text);

/// The whole number at the beginning of a text, cut and wrapped to 32 bits; 0 when there is none.
std::int32_t parseLeadingInt(std::string_view text);

/// The shortest text that reads as the same real: "0.1", "100000", "1e+21", "NaN".
std::string toText(double value);
std::string toText(std::int64_t value);
inline std::string toText(int value) { return toText(static_cast<std::int64_t>(value)); }

}  // namespace brinvale
