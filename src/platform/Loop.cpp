#include "platform/Loop.h"

#include <algorithm>

#include "base/Turn.h"
#include "base/Uncaught.h"
#include "platform/Background.h"
#include "platform/Clock.h"
#include "platform/Timers.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

// A call that asks for itself again and again would hold the stepped clock at one moment for good.
constexpr int TURNS_PER_MOMENT = 1000;

}  // namespace

Loop::Loop(Clock& clock, Timers& timers, Background& background)
    : _clock(clock), _timers(timers), _background(background), _lastFrame(clock.millis()) {}

void Loop::run() {
    _lastFrame = _clock.millis();  // what came before isn't part of a frame
    while (!_quits) {
        if (_clock.isStepped()) {
            settle();
            if (!_quits) step(std::max(nextMoment(), _clock.millis() + std::exchange(_leap, 0)));
        } else {
            turn();
            if (_leap && nextMoment() > _clock.millis()) step(_clock.millis() + std::exchange(_leap, 0));
            const auto rest = nextMoment() - _clock.millis();
            if (rest > 0 && !_quits) _background.wait(rest);
        }
    }
    _quits = false;
}

void Loop::turn() {
    if (const Ref<Window> window = _window.lock()) window->deliverInput();
    _background.deliver();
    Turn::runLater();
    _timers.runDue();
    if (const auto now = _clock.millis(); now >= nextFrame()) {
        const int millis = static_cast<int>(now - _lastFrame);
        _lastFrame = now;
        for (auto* step : {&onFrame, &onTweens, &onUpdate, &onDraw}) guarded([&] { step->dispatch(millis); });
    }
    Turn::end();
}

void Loop::advance(std::int64_t millis) {
    const auto until = _clock.millis() + millis;
    settle();
    while (_clock.millis() < until) {
        step(std::min(until, std::max(nextMoment(), _clock.millis() + std::exchange(_leap, 0))));
        settle();
    }
}

void Loop::step(std::int64_t until) { _clock.stepTo(std::max(until, _clock.millis() + 1)); }

void Loop::settle() {
    const auto hasToDo = [this] { return nextMoment() <= _clock.millis() || (window() && window()->hasInput()); };
    for (int turns = 1; turns <= TURNS_PER_MOMENT; ++turns) {
        if (_background.isBusy()) _background.waitForAll(hasToDo() && turns < TURNS_PER_MOMENT);
        turn();
        if (_quits || !(_background.isBusy() || hasToDo())) return;
    }
}

std::int64_t Loop::nextFrame() const {
    // A minimised game only has to keep time, and to notice that it is wanted again.
    constexpr int MINIMISED_FRAME_MS = 125;
    if (const Window* shown = window(); shown && !shown->isActive()) return _lastFrame + MINIMISED_FRAME_MS;
    // Frames stand on a grid of sixtieths, so that being late once doesn't put off all that follow.
    const auto frame = _lastFrame * FRAMES_PER_SECOND / 1000 + 1;
    return (frame * 1000 + FRAMES_PER_SECOND - 1) / FRAMES_PER_SECOND;
}

std::int64_t Loop::nextMoment() const {
    if (Turn::hasLater()) return _clock.millis();
    return std::min(_timers.nextDue(), nextFrame());
}

}  // namespace brinvale
