#pragma once

#include <cstdint>

namespace brinvale {

/// The time: the machine's, or one that is stepped by the loop so that a voyage of an hour plays in a blink.
class Clock {
public:
    enum class Kind { MACHINE, STEPPED };

    /// A stepped clock starts at a moment of its own, so that every run shows the same dates.
    static constexpr double FIRST_STEPPED_SECOND = 1'767'225'600;
    explicit Clock(Kind kind = Kind::MACHINE, double steppedUnixStart = FIRST_STEPPED_SECOND);

    bool isStepped() const { return _kind == Kind::STEPPED; }

    /// Milliseconds since the start; never goes back, and goes on while the machine sleeps.
    std::int64_t millis() const;
    /// Seconds since 1970, with their fraction.
    double unixSeconds() const;

private:
    friend class Loop;
    void stepTo(std::int64_t millis);

    Kind _kind;
    double _unixStart;
    std::int64_t _start;
    std::int64_t _stepped = 0;  // all of a stepped clock's time; what the machine's is ahead
};

}  // namespace brinvale
