#include "platform/Clock.h"

#include <time.h>

#include <algorithm>

namespace brinvale {

namespace {

timespec read(clockid_t clock) {
    timespec time{};
    ::clock_gettime(clock, &time);
    return time;
}

std::int64_t millisSinceBoot() {
    const timespec time = read(CLOCK_BOOTTIME);
    return std::int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

}  // namespace

Clock::Clock(Kind kind, double steppedUnixStart)
    : _kind(kind), _unixStart(steppedUnixStart), _start(millisSinceBoot()) {}

std::int64_t Clock::millis() const { return isStepped() ? _stepped : millisSinceBoot() - _start + _stepped; }

double Clock::unixSeconds() const {
    const double stepped = static_cast<double>(_stepped) / 1000;
    if (isStepped()) return _unixStart + stepped;
    const timespec time = read(CLOCK_REALTIME);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9 + stepped;
}

void Clock::stepTo(std::int64_t millis) { _stepped += std::max<std::int64_t>(millis - this->millis(), 0); }

}  // namespace brinvale
