/*
 * Derives the server's time from the machine's clock and calls whatever waits for it. A server
 * reply sets the difference between the two clocks, and each frame then adds that difference to
 * the machine's time, fires the due triggers and runs the tickers. Removing an entry only marks
 * it, and the sweep after each loop erases it, so callbacks may add and remove entries while the
 * lists are being walked. Nothing can be added before init() or after stop().
 */
#include "client/service/connection/time/SynchronizedTime.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Uncaught.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr double SLOW_RESPONSE = 2000;  // milliseconds

/// The entry of a callback that still counts; a callback whose owner has gone doesn't.
template <class Entries, class C>
auto present(const Entries& entries, const C& callback) {
    // Entries marked as removed stay in the list until the next sweep, so they are passed over
    // here. That lets a callback be removed and added again within one frame.
    const auto found = std::find_if(entries.rbegin(), entries.rend(),
                                    [&](const auto& entry) { return !entry->removed && entry->callback == callback; });
    return found == entries.rend() ? nullptr : found->get();
}

template <class Entries>
void sweep(Entries& entries) {
    std::erase_if(entries, [](const auto& entry) { return entry->removed; });
}

}  // namespace

SynchronizedTime::SynchronizedTime(std::int64_t timestamp) : _lastTime(platform().clock().millis()) {
    updateTimestamp(timestamp);
}

void SynchronizedTime::init() {
    _running = true;
    platform().loop().onFrame.add(on<&SynchronizedTime::onFrame>(this));
}

void SynchronizedTime::updateTimestamp(std::int64_t timestamp, double responseMilliseconds) {
    // The default of 0 passes, so the time given to the constructor is taken over.
    if (responseMilliseconds > SLOW_RESPONSE) return;
    log.debug("updateTimestamp: timestamp: {0} responseTime: {1}", {timestamp, responseMilliseconds});
    _timestamp = timestamp;
    _timestampInMs = static_cast<double>(timestamp) * 1000;
    // Whole seconds on both sides: server second 1000 at machine millisecond 990400 gives 1000 -
    // 990 = 10.
    _diffToServer = timestamp - platform().clock().millis() / 1000;
}

void SynchronizedTime::addTrigger(const Callback<>& callback, double delaySeconds, bool repeat) {
    if (!_running || hasTrigger(callback)) return;
    const double delay = delaySeconds * 1000;
    _triggers.push_back(std::make_shared<Trigger>(callback, _timestampInMs + delay, delay, repeat));
}

void SynchronizedTime::removeTrigger(const Callback<>& callback) {
    if (auto* trigger = present(_triggers, callback)) trigger->removed = true;
}

bool SynchronizedTime::hasTrigger(const Callback<>& callback) const { return present(_triggers, callback); }

void SynchronizedTime::moveTrigger(const Callback<>& callback, std::int64_t timestamp) {
    // Without the removal, addTrigger() would find the old entry and do nothing. A moment that has
    // passed gives a negative delay, so the trigger is due at the next frame that fires.
    removeTrigger(callback);
    addTrigger(callback, static_cast<double>(timestamp - _timestamp));
}

void SynchronizedTime::atMidnight(const Callback<>& callback) {
    // At second 90000 the day is 3600 seconds old, so the delay is 82800. Exactly at midnight it
    // is a full day, not zero.
    addTrigger(callback, static_cast<double>(ONE_DAY_IN_SECONDS - _timestamp % ONE_DAY_IN_SECONDS));
}

void SynchronizedTime::addTicker(const Callback<int>& callback) {
    if (_running && !present(_tickers, callback)) _tickers.push_back(std::make_shared<Ticker>(callback));
}

void SynchronizedTime::removeTicker(const Callback<int>& callback) {
    if (auto* ticker = present(_tickers, callback)) ticker->removed = true;
}

int SynchronizedTime::nextFrame(const Callback<>& callback) {
    // Handles are counted from 1, so 0 tells that nothing was put off.
    if (!_running) return 0;
    const int handle = ++_lastHandle;
    const auto call = on(this, "nextFrame", [this, handle, callback] {
        // Forgotten before the call, so a callback that takes back its own handle finds nothing to
        // cancel.
        std::erase_if(_putOff, [&](const PutOff& call) { return call.handle == handle; });
        callback();
    });
    _putOff.push_back({handle, platform().timers().after(0, call)});
    return handle;
}

void SynchronizedTime::removeNextFrame(int handle) {
    const auto found = std::ranges::find(_putOff, handle, &PutOff::handle);
    if (found == _putOff.end()) return;
    platform().timers().cancel(found->timer);
    _putOff.erase(found);
}

void SynchronizedTime::stop() {
    // May be called from within a trigger or ticker: the loops in onFrame() check _running before
    // they touch the emptied lists.
    if (!_running) return;
    _running = false;
    platform().loop().onFrame.remove(on<&SynchronizedTime::onFrame>(this));
    for (const PutOff& call : _putOff) platform().timers().cancel(call.timer);
    _putOff.clear();
    _triggers.clear();
    _tickers.clear();
}

void SynchronizedTime::onDispose() { stop(); }

void SynchronizedTime::onFrame() {
    if (!_running) return;
    const std::int64_t now = platform().clock().millis();
    const std::int64_t delta = now - _lastTime;
    _lastTime = now;
    // The machine's clock may stand still or be set back. Such a frame calls nobody, but _lastTime
    // has already moved, so the next one measures from the new time.
    if (delta <= 0) return;

    _timestamp = _diffToServer + now / 1000;
    // With a difference of 10 and the machine at 990900 this gives 1000900, while _timestamp is 10
    // + 990 = 1000.
    _timestampInMs = static_cast<double>(_diffToServer * 1000 + now);

    fireTriggers();
    // Walked from the end by index, so a ticker added during a call lands behind i and first runs
    // in the next frame.
    for (std::size_t i = _tickers.size(); i-- > 0 && _running;) {
        const auto ticker = _tickers[i];
        if (!ticker->callback.isAlive()) ticker->removed = true;
        if (!ticker->removed) guarded([&] { ticker->callback(static_cast<int>(delta)); });
    }
    sweep(_tickers);
}

void SynchronizedTime::fireTriggers() {
    for (std::size_t i = _triggers.size(); i-- > 0 && _running;) {
        const auto trigger = _triggers[i];
        if (!trigger->callback.isAlive()) trigger->removed = true;
        // A repeating trigger counts its delay from now, not from the moment it was due: after a
        // long pause it calls once and doesn't make up for missed rounds.
        if (trigger->removed || trigger->due > _timestampInMs) continue;
        // Settled before the call, which may add the same trigger anew.
        if (trigger->repeat)
            trigger->due = _timestampInMs + trigger->delay;
        else
            trigger->removed = true;
        guarded([&] { trigger->callback(); });
    }
    sweep(_triggers);
}

}  // namespace brinvale
