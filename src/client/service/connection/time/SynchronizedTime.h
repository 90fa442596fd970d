#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/Callback.h"

namespace brinvale {

/// The game's one clock: the game server's time, and everything that waits for a moment of it.
///
/// A trigger calls when its moment has come, once or again and again; a ticker calls on every frame. Within a frame all
/// due triggers come before the tickers, and the newest of each comes first. A callback has at most one trigger and one
/// ticker: adding it again changes nothing, so whoever wants to move a trigger removes it first.
class SynchronizedTime : public Object {
public:
    static constexpr int ONE_DAY_IN_SECONDS = 86400;

    explicit SynchronizedTime(std::int64_t timestamp);
    void init() override;

    /// The server's time in whole seconds since 1970.
    std::int64_t timestamp() const { return _timestamp; }

    /// Takes over the time of a reply. One that was under way for more than two seconds says little about now, and is
    /// ignored.
    void updateTimestamp(std::int64_t timestamp, double responseMilliseconds = 0);

    void addTrigger(const Callback<>& callback, double delaySeconds, bool repeat = false);
    void removeTrigger(const Callback<>& callback);
    bool hasTrigger(const Callback<>& callback) const;

    /// A trigger at a second of the server's time, in place of the one that the callback has.
    void moveTrigger(const Callback<>& callback, std::int64_t timestamp);

    /// A trigger at the next midnight of the server's day.
    void atMidnight(const Callback<>& callback);

    /// Tickers hear how many milliseconds have passed since the frame before.
    void addTicker(const Callback<int>& callback);
    void removeTicker(const Callback<int>& callback);

    /// Calls in a later turn of the loop, but not after stop(). The handle is for taking it back.
    int nextFrame(const Callback<>& callback);
    void removeNextFrame(int handle);

    /// Lets go of everything that waits. The clock stands still from here on.
    void stop();

protected:
    void onDispose() override;

private:
    struct Trigger {
        Callback<> callback;
        double due;    // server milliseconds
        double delay;  // milliseconds
        bool repeat;
        bool removed = false;
    };
    struct Ticker {
        Callback<int> callback;
        bool removed = false;
    };
    struct PutOff {
        int handle;
        int timer;
    };

    void onFrame();
    void fireTriggers();

    std::int64_t _lastTime;          // the machine's milliseconds at the latest frame
    std::int64_t _diffToServer = 0;  // server seconds less the machine's
    std::int64_t _timestamp = 0;
    double _timestampInMs = 0;
    bool _running = false;
    int _lastHandle = 0;
    // Shared, so that a callback outlives its own call whatever it does to the clock.
    std::vector<std::shared_ptr<Trigger>> _triggers;
    std::vector<std::shared_ptr<Ticker>> _tickers;
    std::vector<PutOff> _putOff;
};

}  // namespace brinvale
