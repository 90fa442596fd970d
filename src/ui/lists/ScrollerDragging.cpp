/*
 * Turns presses and moves on a scroller into scroll positions, and the speed left at the release
 * into a glide. A press starts listening to the framework's pointer; onMove() measures steps and
 * follow() applies them, while saveSpeed() collects places and times. stopDrag() then picks a way
 * to rest: back inside an edge, along a glide, or to the nearest snap point. These ways run
 * through scrollTo(), which keeps one tween at a time in _animation. _dragging tells a drag from a
 * tap.
 */
#include "ui/lists/ScrollerDragging.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"
#include "ui/lists/Scroller.h"

namespace brinvale {

ScrollerDragging::ScrollerDragging(Scroller& scroller)
    : _scroller(scroller), _dragTolerance(UIFactory::dpiTolerance()) {}

// Goes without telling onScrollEnded, unlike stopDrag(). The listeners and the tween have to go
// here, since they refer to this object and to the scroller.
void ScrollerDragging::onDispose() {
    leavePointer();
    _dragging = false;
    if (_dragZone) _dragZone->setVisible(false);
    dropAnimation();
}

void ScrollerDragging::setEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    auto& zone = _scroller.interaction();
    if (!enabled) {
        zone.onMouseDown().remove(on<&ScrollerDragging::startDrag>(this));
        zone.onMouseUp().remove(on<&ScrollerDragging::stopDrag>(this));
        return stopDrag();
    }
    // Made at the first enabling and kept afterwards, so _dragZone is null until then and the size
    // setters test for it.
    if (!_dragZone) {
        _dragZone = _scroller.framework().createGroup();
        _dragZone->setSkin(_scroller.framework().quadFrom(0, 0));
        _dragZone->setBlocking(true);
        _scroller.container()->addChild(_dragZone);
    }
    _dragZone->setVisible(false);
    zone.onMouseDown().add(on<&ScrollerDragging::startDrag>(this));
    zone.onMouseUp().add(on<&ScrollerDragging::stopDrag>(this));
}

void ScrollerDragging::setWidth(double width) {
    if (_dragZone) _dragZone->setWidth(width);
}

void ScrollerDragging::setHeight(double height) {
    if (_dragZone) _dragZone->setHeight(height);
}

// The finger

void ScrollerDragging::startDrag() {
    _scroller.framework().onMouseMove().add(on<&ScrollerDragging::onMove>(this));
    _scroller.framework().onMouseUp().add(on<&ScrollerDragging::onRelease>(this));
    // The zone blocks the pointer, so it stays hidden until the tolerance is passed and a tap
    // still reaches the content.
    _dragZone->setVisible(false);
    setWidth(_scroller.container()->width());
    setHeight(_scroller.container()->height());
    // A press that cuts off an animation tells that end before the new start.
    if (dropAnimation()) _scroller.onScrollEnded().dispatch();
    _scroller.onScrollStarted().dispatch();
}

void ScrollerDragging::onMove(double x, double y, bool down) {
    if (!down) return onRelease(x, y, down);

    const double place = _scroller.isHorizontal() ? x : y;
    // The first move after a press only sets the point to measure from, and replaces the samples
    // of the last drag.
    if (!_lastPlace) {
        _lastPlace = place;
        _samples = {{place, platform().clock().millis()}};
    }
    // Positive when the finger moves left or up, which raises the scroll position. Until the drag
    // begins, _lastPlace stays put, so small moves add up: with a tolerance of 10 and a first
    // place of 100, a move to 95 is ignored, and one to 88 starts the drag with a step of 12.
    const int step = toInt32(roundHalfUp(*_lastPlace - place));
    if (!_dragging) {
        if (std::abs(step) < _dragTolerance) return;
        _dragging = true;
        _dragZone->setVisible(true);
        _scroller.framework().addFrameListener(on<&ScrollerDragging::saveSpeed>(this));
    }
    if (step == 0) return;
    _lastPlace = place;
    follow(step);
}

// In page mode only the direction of the step counts. Otherwise an elastic pull beyond an edge is
// damped, twice as much at the end as at the start: with a coefficient of 0.5, a step of 10 moves
// the content by 5 before the start and by 2.5 after the end.
void ScrollerDragging::follow(int step) {
    if (_scroller.scrollMode() == Scroller::PAGE) return _scroller.setPage(_scroller.page() + (step > 0 ? 1 : -1));

    const double pulled = _scroller.wildScrollPosition() + step;
    const double coefficient = _scroller.dragValues()->elasticCoefficient();
    if (_elastic && pulled < 0)
        _scroller.setWildScrollPosition(_scroller.wildScrollPosition() + step * coefficient);
    else if (_elastic && pulled > _scroller.maxScrollPosition())
        _scroller.setWildScrollPosition(_scroller.wildScrollPosition() + step * coefficient * 0.5);
    else
        _scroller.setScrollPosition(_scroller.scrollPosition() + step);
}

void ScrollerDragging::onRelease(double, double, bool down) {
    if (down) return;
    // Has to come before stopDrag(), which clears _lastPlace; without it no last sample is taken.
    // A finger that rested before it left thus lowers the speed.
    saveSpeed();
    stopDrag();
}

// Leaves the samples alone, because glide() still reads them after this.
void ScrollerDragging::leavePointer() {
    _scroller.framework().onMouseMove().remove(on<&ScrollerDragging::onMove>(this));
    _scroller.framework().onMouseUp().remove(on<&ScrollerDragging::onRelease>(this));
    _scroller.framework().removeFrameListener(on<&ScrollerDragging::saveSpeed>(this));
    _lastPlace.reset();
}

/// Whoever heard of a start hears of an end: either now, or when the animation that begins here is over. A bounce tells
/// both.
void ScrollerDragging::stopDrag() {
    leavePointer();
    const bool wasDragging = std::exchange(_dragging, false);
    if (wasDragging) _dragZone->setVisible(false);

    const bool isSnapping = snapStep() > 0;
    // A tap on snapping content skips the bounce, as the scrollTo() below brings it inside the
    // edges as well.
    if ((wasDragging || !isSnapping) && bounceBack()) return _scroller.onScrollEnded().dispatch();
    if (wasDragging)
        glide();
    else if (isSnapping)
        scrollTo(_scroller.scrollPosition(), _bounceDuration);
    // A running tween tells the end itself, in onAnimationStopped().
    if (_animation && _animation->running()) return;
    dropAnimation();
    _scroller.onScrollEnded().dispatch();
}

// Gliding

void ScrollerDragging::saveSpeed() {
    const auto now = platform().clock().millis();
    // Two samples of the same millisecond would make getInertiaStartSpeed() divide by zero.
    if (!_lastPlace || _samples.empty() || now <= _samples.back().time) return;
    _samples.push_back({*_lastPlace, now});
    // One sample more than speeds, since each speed needs two places: 4 speeds take 5 samples.
    if (std::ssize(_samples) > _scroller.dragValues()->maximumSavedVelocityCount() + 1)
        _samples.erase(_samples.begin());
}

// The weighted mean of the speeds between neighbouring samples, the first weight going to the
// oldest pair. Places 0, 10 and 30 at 0, 10 and 20 ms give speeds 1 and 2; weights 1 and 1.5 make
// that 4 / 2.5 = 1.6. Fewer than two samples give 0.
double ScrollerDragging::getInertiaStartSpeed() const {
    const auto& weights = _scroller.dragValues()->velocityWeights();
    double speed = 0, weight = 0;
    for (std::size_t i = 0; i + 1 < _samples.size() && i < weights.size(); ++i) {
        const auto &older = _samples[i], &newer = _samples[i + 1];
        speed += (newer.place - older.place) / static_cast<double>(newer.time - older.time) * weights[i];
        weight += weights[i];
    }
    return weight == 0 ? 0 : speed / weight;
}

// The time in which an exponentially falling speed reaches the minimum. The speed must be above 0
// for the logarithm, so glide() passes its absolute value.
double ScrollerDragging::getInertiaDuration(double startSpeed) const {
    const DragValues& values = *_scroller.dragValues();
    return std::log(values.minimumVelocity() / startSpeed) / values.logDeceleration();
}

double ScrollerDragging::getInertiaDistance(double startSpeed) const {
    const DragValues& values = *_scroller.dragValues();
    const double slowest = startSpeed >= 0 ? values.minimumVelocity() : -values.minimumVelocity();
    // The way is the sum of the falling speed over time. With a logDeceleration of -0.002, a speed
    // of 1 and a minimum of 0.1, the position changes by 0.9 / -0.002 = -450: a finger moving
    // right leads back to the start.
    const double end = _scroller.scrollPosition() + (startSpeed - slowest) / values.logDeceleration();
    return std::clamp(end, 0.0, static_cast<double>(_scroller.maxScrollPosition()));
}

void ScrollerDragging::glide() {
    const double slowest = _scroller.dragValues()->minimumVelocity();
    double speed = getInertiaStartSpeed();
    if (std::abs(speed) < slowest) {
        if (snapStep() <= 0) return;
        speed = speed >= 0 ? 2 * slowest : -2 * slowest;  // enough for the way to a snap point
    }
    scrollTo(toInt32(roundHalfUp(getInertiaDistance(speed))),
             toInt32(roundHalfUp(getInertiaDuration(std::abs(speed)))));
}

int ScrollerDragging::snapStep() const {
    return _snapToPage ? toInt32(roundHalfUp(_scroller.pageSize())) : _snapPosition;
}

void ScrollerDragging::stopInertia() {
    // Read first, because dropAnimation() empties _animation.
    const bool wasMoving = _animation && _animation->running();
    dropAnimation();
    if (wasMoving) _scroller.onScrollEnded().dispatch();
}

void ScrollerDragging::scrollTo(int position, int ms, UITween::Transition easing) {
    if (isDisposed()) return;
    stopInertia();
    // Rounds to the nearest multiple, a tie going down: with a step of 100, 260 becomes 300 and
    // 250 becomes 200. The limits are applied afterwards, so the end is a resting place even where
    // it is no multiple.
    if (const int step = snapStep(); step > 0) {
        const int beyond = position % step;
        position -= beyond;
        if (beyond > step / 2.0) position += step;
    }
    position = std::clamp(position, 0, _scroller.maxScrollPosition());
    if (position == _scroller.wildScrollPosition()) return;

    dropAnimation();  // whoever heard of the end may have begun another
    _animation = make<UITween>(_scroller.framework());
    _animation->setTarget(refOf(&_scroller));
    _animation->setProperty("wildScrollPosition");
    _animation->onStop().add(on<&ScrollerDragging::onAnimationStopped>(this));
    _animation->start(position, ms, std::move(easing));
}

bool ScrollerDragging::bounceBack() {
    const double shown = _scroller.wildScrollPosition();
    const int end = _scroller.maxScrollPosition();
    if (shown >= 0 && shown <= end) return false;
    scrollTo(shown < 0 ? 0 : end, _bounceDuration);
    return true;
}

/// The content stays where it is.
bool ScrollerDragging::dropAnimation() {
    const auto animation = std::exchange(_animation, nullptr);
    if (animation) animation->dispose();
    return animation != nullptr;
}

void ScrollerDragging::onAnimationStopped() {
    // Cleared first, or the scrollTo() in bounceBack() would dispose the tween that is just
    // reporting.
    _animation = nullptr;
    bounceBack();  // the content may have become shorter meanwhile
    _scroller.onScrollEnded().dispatch();
}

const ClassTable& ScrollerDragging::classTable() {
    static const ClassTable table =
        ClassTable::of<ScrollerDragging>("ScrollerDragging", Object::classTable())
            .property("enabled", "Bool", &ScrollerDragging::enabled, &ScrollerDragging::setEnabled)
            .property("dragTolerance", "Float", &ScrollerDragging::dragTolerance, &ScrollerDragging::setDragTolerance)
            .property("elastic", "Bool", &ScrollerDragging::elastic, &ScrollerDragging::setElastic)
            .property("bounceDuration", "Int", &ScrollerDragging::bounceDuration, &ScrollerDragging::setBounceDuration)
            .property("snapToPage", "Bool", &ScrollerDragging::snapToPage, &ScrollerDragging::setSnapToPage)
            .property("snapPosition", "Int", &ScrollerDragging::snapPosition, &ScrollerDragging::setSnapPosition)
            .writeOnly("width", "Float", &ScrollerDragging::setWidth)
            .writeOnly("height", "Float", &ScrollerDragging::setHeight);
    return table;
}

}  // namespace brinvale
