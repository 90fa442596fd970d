#include "platform/Timers.h"

#include <algorithm>

#include "base/Uncaught.h"
#include "platform/Clock.h"

namespace brinvale {

TimerId Timers::after(std::int64_t millis, Callback<> callback) { return arm(millis, 0, std::move(callback)); }

TimerId Timers::every(std::int64_t millis, Callback<> callback) {
    const auto period = std::clamp<std::int64_t>(millis, 1, NEVER / 2);
    return arm(period, period, std::move(callback));
}

TimerId Timers::arm(std::int64_t millis, std::int64_t period, Callback<> callback) {
    const TimerId id = ++_lastId;
    const auto due = _clock.millis() + std::clamp<std::int64_t>(millis, 0, NEVER / 2);
    _due[id] = due;
    _timers.emplace(Place{due, id}, Timer{std::move(callback), period});
    return id;
}

void Timers::cancel(TimerId id) {
    const auto due = _due.find(id);
    if (due == _due.end()) return;
    _timers.erase({due->second, id});
    _due.erase(due);
}

std::int64_t Timers::nextDue() const { return _timers.empty() ? NEVER : _timers.begin()->first.first; }

void Timers::runDue() {
    const auto now = _clock.millis();
    const TimerId last = _lastId;  // what these calls arm waits for a later turn
    auto next = _timers.begin();
    while (next != _timers.end() && next->first.first <= now) {
        const TimerId id = next->first.second;
        if (id > last) {
            ++next;
            continue;
        }
        Timer timer = std::move(next->second);
        _timers.erase(next);
        if (timer.period && timer.callback.isAlive()) {
            _due[id] = now + timer.period;
            _timers.emplace(Place{now + timer.period, id}, timer);
        } else {
            _due.erase(id);
        }
        guarded(timer.callback);
        next = _timers.begin();  // the call may have changed everything
    }
}

}  // namespace brinvale
