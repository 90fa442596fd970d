#pragma once

#include <cstdint>
#include <functional>

namespace brinvale {

/// The harbour's own time. It never goes back, whatever is done to the machine's clock: while the harbour is open it
/// follows the steady one; over a pause it goes on by what the calendar has gained since, and stands still when that
/// was set back.
class HarbourClock {
public:
    /// How the harbour's time stood when it was written down last, in milliseconds.
    struct Standing {
        std::int64_t ahead = 0;  ///< of the calendar
        std::int64_t latest = 0;
    };

    /// The calendar tells seconds since 1970; the steady clock milliseconds since whenever. Without one, the calendar
    /// is taken to be steady.
    HarbourClock(std::function<double()> calendar, std::function<std::int64_t()> steady);

    /// Goes on from there.
    void resume(const Standing& standing);

    std::int64_t seconds() const { return now() / 1000; }
    Standing standing() const { return {now() - _calendar(), now()}; }

private:
    std::int64_t now() const { return _steady() + _start; }

    std::function<std::int64_t()> _calendar, _steady;
    std::int64_t _start = 0;  // the harbour's time when the steady clock stood at 0
};

}  // namespace brinvale
