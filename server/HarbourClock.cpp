#include "server/HarbourClock.h"

#include <algorithm>
#include <cmath>

namespace brinvale {

HarbourClock::HarbourClock(std::function<double()> calendar, std::function<std::int64_t()> steady)
    : _calendar([seconds = std::move(calendar)] { return std::llround(seconds() * 1000); }),
      _steady(steady ? std::move(steady) : _calendar) {}

void HarbourClock::resume(const Standing& standing) {
    _start = std::max(_calendar() + standing.ahead, standing.latest) - _steady();
}

}  // namespace brinvale
