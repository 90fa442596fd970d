#pragma once

#include <cstdint>

#include "base/Numbers.h"

namespace brinvale::NumberUtils {

/// The greater of two. What isn't a number never is: the second stands in for the first.
inline double maxFast(double first, double second) { return first > second ? first : second; }
inline std::int32_t maxFastInt(std::int32_t first, std::int32_t second) { return first > second ? first : second; }

/// For an ascending order: below 0 where the first comes first. Numbers less than 1 apart are equal.
inline std::int32_t sortNumbers(double first, double second) { return toInt32(first - second); }

// Rounding that forgives what sums of reals leave behind.

/// To hundredths, or to other parts of one; halves up.
inline double correct(double value, double factor = 100) { return roundHalfUp(value * factor) / factor; }

/// A value that lies within half a ten-thousandth of a whole number counts as that number.
std::int32_t ceil(double value);
std::int32_t floor(double value);

}  // namespace brinvale::NumberUtils
