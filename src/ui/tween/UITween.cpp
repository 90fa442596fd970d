/*
 * Moves a numeric property of an object to a target value over a span of clock time. start reads
 * the present value, notes the clock and adds updateProgress as a frame listener, which sets the
 * value until finish writes the exact target and stop removes the listener and tells onStop.
 * Target and property have to be set before start.
 */
#include "ui/tween/UITween.h"

#include <algorithm>
#include <cmath>

#include "base/ClassTable.h"
#include "platform/Platform.h"
#include "ui/base/UIError.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

const ClassTable::Property& numberOf(const Object& target, const std::string& name) {
    const auto* property = target.type().property(name);
    // Both accessors are needed: start reads the property and setValue writes it.
    if (!property || !property->get || !property->set)
        throw UIError(target.type().name() + " has no number '" + name + "' to move");
    return *property;
}

}  // namespace

UITween::UITween(UIFramework& framework) : _framework(refOf(&framework)) {}

double UITween::defaultUITween(double t) { return 1 - std::pow(t - 1, 4); }

void UITween::start(double targetValue, int milliseconds, Transition transition) {
    if (_running) return;
    _to = targetValue;
    if (milliseconds == 0) return setValue(targetValue);

    const auto target = _target.lock();
    if (!target) return;
    _from = numberOf(*target, _property).get(*target).asNumber();
    _transition = std::move(transition);
    _startTime = platform().clock().millis();
    _duration = milliseconds;
    _running = true;
    _framework->addFrameListener(on<&UITween::updateProgress>(this));
}

void UITween::updateProgress() {
    if (!_running) return;  // stopped earlier in this frame
    const auto passed = static_cast<double>(platform().clock().millis() - _startTime);
    if (passed >= _duration) return finish();
    double progress = passed / _duration;
    if (_transition) progress = _transition(progress);
    // A transition can end the tween before its time is up: defaultUITween passes this limit just
    // after t = 0.9, where 1 - 0.1^4 is 0.9999.
    if (progress > 0.9999) return finish();
    setValue(_from + (_to - _from) * std::max(progress, 0.0));
}

void UITween::finish() {
    setValue(_to);
    stop();
}

void UITween::stop() {
    if (!_running) return;
    // Cleared before the dispatch, so a listener of onStop can start the tween again.
    _running = false;
    _framework->removeFrameListener(on<&UITween::updateProgress>(this));
    _stopped.dispatch();
}

void UITween::onDispose() {
    _framework->removeFrameListener(on<&UITween::updateProgress>(this));
    _running = false;
    _stopped.removeAll();
}

void UITween::setValue(double value) {
    if (const auto target = _target.lock()) numberOf(*target, _property).set(*target, value);
}

}  // namespace brinvale
