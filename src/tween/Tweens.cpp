/*
 * Keeps the running tweens on one clock, _now, in milliseconds. Starts go through sequence(),
 * which stops rivals, completes what is already over and puts the rest into _running. advance()
 * first lets due steps arrive in order of time, then updates what still runs to the frame's time.
 * Stopping only marks a tween; a later advance() sweeps it out, so a stop inside a callback
 * doesn't upset the loops.
 */
#include "tween/Tweens.h"

#include <algorithm>

#include "base/ProcessState.h"
#include "base/Uncaught.h"

namespace brinvale {

Ref<Tween> Tweens::to(TweenProperty property, MotionPath goal, double seconds, Easing easing, TweenOptions options) {
    return to({TweenGoal{std::move(property), std::move(goal)}}, seconds, easing, std::move(options));
}

Ref<Tween> Tweens::to(std::vector<TweenGoal> goals, double seconds, Easing easing, TweenOptions options) {
    return sequence({TweenStep{std::move(goals), seconds, easing}}, std::move(options));
}

Ref<Tween> Tweens::after(double seconds, Callback<> done, double passed) {
    return sequence({TweenStep::pause(seconds)}, {.passed = passed, .onComplete = std::move(done)});
}

Ref<Tween> Tweens::sequence(std::vector<TweenStep> steps, TweenOptions options) {
    if (!options.beside)
        for (const auto& step : steps)
            for (const auto& goal : step.goals) stop(goal.property);

    if (steps.empty()) steps.push_back(TweenStep::pause(0));
    double length = 0;
    for (auto& step : steps) length += step.seconds = std::max(step.seconds, 0.0);

    auto tween = make<Tween>();
    tween->_steps = std::move(steps);
    // With 0.5 seconds passed the first step began 500 ms ago; with -2 it begins 2000 ms from now.
    tween->_begin = _now - options.passed * 1000;
    // A tween without length would stay due after every rewind, and with FOREVER the loop below
    // would not end.
    tween->_repeats = length > 0 ? options.repeats : 0;
    tween->_onUpdate = std::move(options.onUpdate);
    tween->_onComplete = std::move(options.onComplete);

    while (tween->isRunning() && tween->due() <= _now) tween->arrive();
    if (!tween->isRunning()) return tween;
    if (options.passed > 0) tween->update(_now);
    _running.push_back(tween);
    return tween;
}

void Tweens::stop(const Object* object) {
    for (const auto& tween : _running)
        if (tween->belongsTo(object)) tween->stop();
}

void Tweens::stop(const TweenProperty& property) {
    for (const auto& tween : _running)
        if (tween->moves(property)) tween->stop();
}

void Tweens::reset() {
    for (const auto& tween : _running) tween->stop();
    _paused = false;
}

void Tweens::advance(double ms) {
    if (_paused) return;
    sweep();
    const double frame = _now + ms;
    while (const auto tween = earliestDue(frame)) {
        // The clock stands at the due time during the callbacks, so that what they start begins
        // there and not at the end of the frame.
        _now = std::max(_now, tween->due());
        // A tween whose arrive() failed may still be due; unless stopped, it would be picked again
        // and again.
        if (!guarded([&] { tween->arrive(); })) tween->stop();
        if (_paused) return;  // a callback stopped the game
    }
    _now = frame;
    // What a callback starts now has nothing to show before the next frame.
    for (std::size_t i = 0, end = _running.size(); i < end && !_paused; ++i) {
        // A copy, because a callback that starts a tween may make _running move its elements.
        const auto tween = _running[i];
        if (tween->isRunning() && !guarded([&] { tween->update(frame); })) tween->stop();
    }
}

bool Tweens::isAnythingQuick() const {
    return std::ranges::any_of(_running, [this](const Ref<Tween>& tween) {
        if (!tween->isRunning() || tween->_repeats != 0 || _now < tween->_begin) return false;
        double seconds = 0;
        for (const TweenStep& step : tween->_steps) seconds += step.seconds;
        return seconds <= 0.5 && !tween->_steps[tween->_step].goals.empty();
    });
}

/// The running tween whose step ends first; of several at once, the one that started first.
Ref<Tween> Tweens::earliestDue(double until) const {
    // The strict comparison below keeps the first of several that are due at the same time.
    Ref<Tween> earliest;
    for (const auto& tween : _running)
        if (tween->isRunning() && tween->due() <= until && (!earliest || tween->due() < earliest->due()))
            earliest = tween;
    return earliest;
}

void Tweens::sweep() {
    std::erase_if(_running, [](const auto& tween) { return !tween->isRunning(); });
}

Tweens& tweens() { return ProcessState::of<Tweens>(); }

}  // namespace brinvale
