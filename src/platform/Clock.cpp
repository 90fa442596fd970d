#include "platform/Clock.h"

#include <algorithm>

namespace brinvale {

Clock::Clock(Kind kind, double steppedUnixStart) : _kind(kind), _unixStart(steppedUnixStart) {}

std::int64_t Clock::millis() const {
    if (isStepped()) return _stepped;
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - _start).count();
}

double Clock::unixSeconds() const {
    if (isStepped()) return _unixStart + static_cast<double>(_stepped) / 1000;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Clock::stepTo(std::int64_t millis) { _stepped = std::max(_stepped, millis); }

}  // namespace brinvale
