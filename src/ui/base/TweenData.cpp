/*
 * Plays one tween at a time on a control's animation data in answer to its hit zone. setTarget
 * hooks up the listeners and plays START; the pointer methods then either call run or set
 * _upFollows or _outFollows, and onCompleted starts what those flags hold back. _playing tells
 * which animation is under way, and stop clears it together with the flags. rest silences the data
 * without taking off its listeners, until setTarget is called again.
 */
#include "ui/base/TweenData.h"

#include "ui/base/IUIFactory.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIHitZone.h"

namespace brinvale {

TweenData::TweenData(UIFramework& framework) : _framework(refOf(&framework)) {}

bool TweenData::enabled() const { return _framework->tweenDataEnabled(); }

void TweenData::setTarget(const Ref<UIControl>& control) {
    const auto before = _control.lock();
    // Resting data goes on even for the same control, which is how it wakes up and plays START
    // again.
    if (before == control && !_isResting) return;
    _isResting = false;
    if (before) listen(*before, false);
    stop();
    _control = control;
    if (!control) return;

    // A button's signals are asked for here: they must be the hit zone's own.
    _isBinding = true;
    listen(*control, true);
    run(START);
    _isBinding = false;
}

// Stops first, so that no tween writes after the reset. The seven values put back are those an
// animation step can move: shifts, growth and rotation go to 0, scales to 1.
void TweenData::rest() {
    stop();
    _isResting = true;
    const auto control = _control.lock();
    if (!control) return;
    const auto& moved = control->animationData();
    for (const auto offset : {&UIAnimationData::setX, &UIAnimationData::setY, &UIAnimationData::setWidth,
                              &UIAnimationData::setHeight, &UIAnimationData::setRotation})
        (*moved.*offset)(0);
    moved->setScaleX(1);
    moved->setScaleY(1);
}

// Only signals whose animation is set at the time of the call are touched, so the animations have
// to be in place before setTarget. With nothing but animationDown set, onDown and onTriggered are
// added and the other three are not.
void TweenData::listen(UIControl& control, bool listens) {
    UIHitZone& zone = control.interaction();
    const auto follow = [&](bool needed, UISignal<>& (UIHitZone::*signal)(), const Callback<>& listener) {
        if (!needed) return;
        if (listens)
            (zone.*signal)().add(listener);
        else
            (zone.*signal)().remove(listener);
    };
    follow(animationDown() != nullptr, &UIHitZone::onMouseDown, on<&TweenData::onDown>(this));
    follow(animationUp() != nullptr, &UIHitZone::onMouseUp, on<&TweenData::onUp>(this));
    follow(animationUp() || animationDown(), &UIHitZone::onTriggered, on<&TweenData::onTriggered>(this));
    follow(animationOver() != nullptr, &UIHitZone::onMouseOver, on<&TweenData::onOver>(this));
    follow(animationOut() != nullptr, &UIHitZone::onMouseOut, on<&TweenData::onOut>(this));
}

void TweenData::onDispose() {
    stop();
    // A press may still be waiting for its release.
    _framework->onMouseUp().remove(on<&TweenData::onPointerUp>(this));
    _control.reset();
    _downFinished.removeAll();
    _upFinished.removeAll();
}

// Playing

void TweenData::run(Animation animation) {
    // START, OVER and OUT give way to whatever plays; DOWN and UP go on and stop it.
    if (isPlaying() && animation != DOWN && animation != UP) return;
    const auto control = _control.lock();
    if (!control || !_animations[animation] || _isResting) return;

    if (_tween) _tween->stop();
    // Set before the tween starts, because one without a duration calls onCompleted from within
    // run, and that reads it.
    _playing = animation;
    const auto tween = _animations[animation]->run(control->animationData(), on<&TweenData::onCompleted>(this));
    if (tween->isRunning()) _tween = tween;  // one without a duration is over by now, and the next may have begun
}

// A stopped tween doesn't call onCompleted, so the state is cleared by hand and nothing held back
// starts.
void TweenData::stop() {
    if (_tween) _tween->stop();
    _tween = nullptr;
    _playing = NONE;
    _upFollows = _outFollows = false;
}

// _playing is cleared before the signals go out, so that run finds nothing playing. A release and
// a leave during DOWN set both flags: DOWN ends and starts UP, the isPlaying test returns, and the
// end of UP starts OUT.
void TweenData::onCompleted() {
    const Animation completed = std::exchange(_playing, NONE);
    _tween = nullptr;
    if (completed == DOWN) {
        _downFinished.dispatch();
        if (std::exchange(_upFollows, false)) run(UP);
    } else if (completed == UP) {
        _upFinished.dispatch();
    }
    if (isPlaying()) return;
    _upFollows = false;
    if (std::exchange(_outFollows, false)) run(OUT);
}

void TweenData::onOver() {
    // The pointer is back before OUT could start, so OUT is dropped.
    _outFollows = false;
    run(OVER);
}

void TweenData::onOut() {
    if (isPlaying())
        _outFollows = true;
    else
        run(OUT);
}

void TweenData::onDown() {
    _framework->onMouseUp().add(on<&TweenData::onPointerUp>(this));
    if (_isResting) return _downFinished.dispatch();
    if (_playing != DOWN) run(DOWN);
}

void TweenData::onUp() {
    if (_isResting) return _upFinished.dispatch();
    if (_playing == DOWN)
        _upFollows = true;
    else
        run(UP);
}

/// A release over another control is told to that one alone.
void TweenData::onPointerUp() {
    _framework->onMouseUp().remove(on<&TweenData::onPointerUp>(this));
    const auto control = _control.lock();
    if (!control || !control->interaction().mouseDown()) return;
    control->interaction().setMouseDown(false);
    onUp();
}

/// The click comes right after the release. Code may also trigger a control that nobody has pressed: it shows both.
void TweenData::onTriggered() {
    if (_playing == UP) return;
    if (_playing != DOWN) run(DOWN);
    _upFollows = animationUp() != nullptr;
}

// Signals for buttons

UISignal<>& TweenData::getDownFinished(UISignal<>& original) {
    // While setTarget binds, the original is given, or onDown would wait for a signal that only
    // the end of DOWN sends.
    return animationDown() && !_isBinding ? _downFinished : original;
}

UISignal<>& TweenData::getUpFinished(UISignal<>& original) {
    return animationUp() && !_isBinding ? _upFinished : original;
}

// The animations are shared, not copied; UIAnimation::run is const and builds new steps for each
// call. The target and what plays stay behind.
Ref<TweenData> TweenData::clone() const {
    const auto copy = make<TweenData>(*_framework);
    copy->_animations = _animations;
    return copy;
}

const ClassTable& TweenData::classTable() {
    static const ClassTable table =
        ClassTable::of<TweenData>("TweenData", Object::classTable())
            .property("animationStart", "Xml", &TweenData::animationStart, &TweenData::setAnimationStart)
            .property("animationOver", "Xml", &TweenData::animationOver, &TweenData::setAnimationOver)
            .property("animationOut", "Xml", &TweenData::animationOut, &TweenData::setAnimationOut)
            .property("animationDown", "Xml", &TweenData::animationDown, &TweenData::setAnimationDown)
            .property("animationUp", "Xml", &TweenData::animationUp, &TweenData::setAnimationUp)
            .creatable(madeWithFramework<TweenData>);
    return table;
}

}  // namespace brinvale
