#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace brinvale {

/// The last second since 1970 that counts as a moment, in the year 5138.
inline constexpr std::int64_t END_OF_TIME = 100'000'000'000;

/// A moment in whole seconds since 1970, of which 32 bits hold those before 2038. Cuts the fraction; not-a-number is 0.
inline std::int64_t toTime(double seconds) {
    constexpr auto END = static_cast<double>(END_OF_TIME);
    return std::isnan(seconds) ? 0 : static_cast<std::int64_t>(std::clamp(seconds, -END, END));
}

}  // namespace brinvale
