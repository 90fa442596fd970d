#pragma once

#include <cstdint>
#include <limits>
#include <map>
#include <utility>

#include "base/Callback.h"

namespace brinvale {

class Clock;

/// Names a running timer. Ids are above 0; any other number, and the id of a spent timer, is harmless everywhere.
using TimerId = int;

/// Calls that come after a while: in the order in which they are due, and never inside the call that asked for them.
class Timers {
public:
    explicit Timers(const Clock& clock) : _clock(clock) {}

    TimerId after(std::int64_t millis, Callback<> callback);
    /// Comes again and again; one that is late doesn't catch up.
    TimerId every(std::int64_t millis, Callback<> callback);
    void cancel(TimerId id);
    /// How many are running.
    std::size_t count() const { return _timers.size(); }

private:
    friend class Loop;
    static constexpr std::int64_t NEVER = std::numeric_limits<std::int64_t>::max();

    struct Timer {
        Callback<> callback;
        std::int64_t period;  ///< 0 for a call that comes once
    };
    using Place = std::pair<std::int64_t, TimerId>;  // when it is due, and in which order it was armed

    TimerId arm(std::int64_t millis, std::int64_t period, Callback<> callback);
    std::int64_t nextDue() const;
    void runDue();

    const Clock& _clock;
    std::map<Place, Timer> _timers;
    std::map<TimerId, std::int64_t> _due;
    TimerId _lastId = 0;
};

}  // namespace brinvale
