#pragma once

#include <cstdint>

#include "base/Signal.h"

namespace brinvale {

class Background;
class Clock;
class Timers;
class Window;

/// The one thread's turns. A turn takes window events, finished background work, calls put off until later, timers that
/// are due and, sixty times a second, a frame; then it lets go of disposed objects. Whatever escapes a callback goes to
/// the uncaught-error handler, and the loop goes on.
class Loop {
public:
    static constexpr int FRAMES_PER_SECOND = 60;

    Loop(Clock& clock, Timers& timers, Background& background);

    // A frame's steps, in this order. Each tells the milliseconds since the last frame, never 0.
    UISignal1<int> onFrame;   ///< the game clock: triggers, then tickers
    UISignal1<int> onTweens;  ///< animated properties
    UISignal1<int> onUpdate;  ///< the engine, then the UI's frame listeners
    UISignal1<int> onDraw;

    /// Turns until somebody quits. The stepped clock doesn't wait: it runs as fast as the work allows.
    void run();
    void quit() { _quits = true; }
    bool isQuitting() const { return _quits; }

    /// One turn, now. Doesn't move a stepped clock.
    void turn();

    /// With the stepped clock: plays the next milliseconds, frames and all. Time stands still while background work is
    /// under way. 0 plays what can happen at this moment.
    void advance(std::int64_t millis);

    /// Once this moment is played out, time leaps ahead with no frame between; timers that are passed come late. The
    /// machine's clock keeps the lead that it gets.
    void leap(std::int64_t millis) { _leap = millis; }

    /// The window whose input the turns take, or nullptr.
    Window* window() const { return _window.lock().get(); }

private:
    friend class Window;

    /// Plays one moment of the stepped clock to its end.
    void settle();
    void step(std::int64_t until);
    std::int64_t nextFrame() const;
    std::int64_t nextMoment() const;

    Clock& _clock;
    Timers& _timers;
    Background& _background;
    Weak<Window> _window;
    std::int64_t _lastFrame;
    std::int64_t _leap = 0;
    bool _quits = false;
};

}  // namespace brinvale
