#pragma once

#include <cstdint>

#include "base/Numbers.h"

/// Rounding that forgives what sums of reals leave behind.
namespace brinvale::NumberUtils {

/// To hundredths, or to other parts of one; halves up.
inline double correct(double value, double factor = 100) { return roundHalfUp(value * factor) / factor; }

/// A value that lies within half a ten-thousandth of a whole number counts as that number.
std::int32_t ceil(double value);
std::int32_t floor(double value);

}  // namespace brinvale::NumberUtils
