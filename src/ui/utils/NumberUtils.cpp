/*
 * Rounds up or down after snapping to ten-thousandths, so the ceil of 2.00001 is 2, not 3.
 */
#include "ui/utils/NumberUtils.h"

#include <cmath>

namespace brinvale::NumberUtils {

namespace {

constexpr double FORGIVEN = 10'000;

}  // namespace

std::int32_t ceil(double value) { return toInt32(std::ceil(correct(value, FORGIVEN))); }
std::int32_t floor(double value) { return toInt32(std::floor(correct(value, FORGIVEN))); }

}  // namespace brinvale::NumberUtils
