/*
 * Takes a list of steps from start values to goals. Tweens calls update() while a step is under
 * way and arrive() when its time is up; both go through beginStep(), which reads the values that
 * set() then starts from. Callbacks and setters may stop the tween, so arrive() and finish() look
 * at _ended again before going on.
 */
#include "tween/Tween.h"

#include <algorithm>

#include "tween/Tweens.h"

namespace brinvale {

void Tween::stop() { _ended = true; }

void Tween::finish() {
    if (!isRunning()) return;
    for (; !_ended && _step < _steps.size(); ++_step) {
        beginStep();
        set(1);
    }
    if (_onUpdate && !_ended) _onUpdate();
    if (!_ended) complete();
}

template <class Test>
bool Tween::anyGoal(Test test) const {
    return std::ranges::any_of(_steps, [&](const auto& step) { return std::ranges::any_of(step.goals, test); });
}

bool Tween::isRunning() const {
    return !_ended && !anyGoal([](const TweenGoal& goal) { return !goal.property.isAlive(); });
}

bool Tween::belongsTo(const Object* object) const {
    const bool isTimer = !anyGoal([](const TweenGoal&) { return true; });
    return isTimer ? _onComplete.owner() == object
                   : anyGoal([&](const TweenGoal& goal) { return goal.property.object == object; });
}

bool Tween::moves(const TweenProperty& property) const {
    return anyGoal([&](const TweenGoal& goal) { return goal.property == property; });
}

void Tween::update(double now) {
    if (now < _begin || _steps[_step].goals.empty()) return;
    beginStep();
    const double length = _steps[_step].seconds * 1000;
    set(_steps[_step].easing((now - _begin) / length));
    if (_onUpdate) _onUpdate();
}

void Tween::arrive() {
    beginStep();
    set(1);
    if (_onUpdate && !_steps[_step].goals.empty()) _onUpdate();
    if (_ended) return;  // the callback stopped it
    // Taken before _step changes: the next step begins when this one was due, not at the frame's
    // time, so long frames add no drift.
    const double end = due();
    if (_step + 1 < _steps.size()) {
        ++_step;
    } else if (_repeats != 0) {
        if (_repeats > 0) --_repeats;
        rewind();
    } else {
        return complete();
    }
    _begin = end;
}

void Tween::beginStep() {
    // On a repeat the start values of the first run are still there and are used again.
    if (_starts.size() > _step) return;
    auto& starts = _starts.emplace_back();
    for (const auto& goal : _steps[_step].goals) starts.push_back(goal.property.get());
}

/// Puts every property back to where the first step found it.
void Tween::rewind() {
    // Backwards, so that the earliest step has the last word: x that went from 0 to 10 and then to
    // 20 is set to 10, then to 0.
    for (std::size_t step = _steps.size(); step-- > 0;)
        for (std::size_t i = 0; i < _steps[step].goals.size(); ++i)
            _steps[step].goals[i].property.set(_starts[step][i]);
    _step = 0;
}

void Tween::set(double progress) {
    const auto& goals = _steps[_step].goals;
    for (std::size_t i = 0; i < goals.size() && !_ended; ++i)
        goals[i].property.set(goals[i].path.at(_starts[_step][i], progress));
}

void Tween::complete() {
    _ended = true;
    // The copy keeps the callback alive if it calls setOnComplete() while it runs.
    if (const auto told = _onComplete) told();
}

}  // namespace brinvale
