/*
 * Turns finger or mouse input into presses, drags, zooms and lifts for one main target. init()
 * picks one source: batches of fingers from a TouchProcessor, or the stage's four mouse signals.
 * Both sources share _dragging and the point in _touchDownX and _touchDownY, and both go through
 * updateDragging() and lift(), so a drag works alike on either device. The target is held weakly
 * and may vanish during a call to it, so it is looked up again afterwards.
 */
#include "client/service/touch/UIInteractionService.h"

#include <cmath>

#include "client/service/touch/TouchProcessor.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"
#include "ui/UIFactory.h"

namespace brinvale {

UIInteractionService::UIInteractionService(Ref<Stage> stage)
    : _stage(std::move(stage)), _dragTolerance(UIFactory::dpiTolerance()) {}

bool UIInteractionService::useTouchProcessor() const { return platform().device().hasTouch(); }

void UIInteractionService::init() {
    if (useTouchProcessor()) {
        _touchProcessor = make<TouchProcessor>();
        _touchProcessor->addEventListener(TouchProcessorEvent::TOUCH, on<&UIInteractionService::onTouches>(this));
        return;
    }
    _stage->onDown().add(on<&UIInteractionService::onMouseDown>(this));
    _stage->onMove.add(on<&UIInteractionService::onMouseMove>(this));
    _stage->onUp().add(on<&UIInteractionService::onMouseUp>(this));
    _stage->onWheel().add(on<&UIInteractionService::onMouseWheel>(this));
}

// Setting the same target again keeps a running drag. A new one doesn't clear the press, so a
// finger or button that is still down can start a drag on it, measured from the last stored point.
void UIInteractionService::setMainTarget(IScreenInteractionTarget* target) {
    if (target == mainTarget() || isDisposed()) return;
    _mainTarget = weakOf(target);
    _dragging = false;
}

void UIInteractionService::onMouseDown(const MouseInput& mouse) {
    _touchDownX = mouse.x;
    _touchDownY = mouse.y;
    // A blocked press doesn't set _touchDown, so the moves after it can't start a drag.
    if (isBlocked(mouse.x, mouse.y)) return;
    _touchDown = true;
    if (auto* target = mainTarget()) target->touchDown(mouse.x, mouse.y);
}

void UIInteractionService::onMouseMove(const MouseInput& mouse) {
    if (!_touchDown || !mainTarget()) return;
    updateDragging(mouse.x, mouse.y);
    // Taken over after the step: if the button was let go unnoticed, this move still counts and
    // later ones are ignored until the next press.
    _touchDown = mouse.isDown;
}

void UIInteractionService::onMouseUp(const MouseInput& mouse) {
    _touchDown = mouse.isDown;
    lift(mouse.x, mouse.y);
}

void UIInteractionService::onMouseWheel(const MouseInput& mouse) {
    // The wheel keeps the factor at 1 and passes its turn as the second argument, 120 as 1.2. Two
    // fingers do the reverse: a factor, and 0.
    if (mainTarget() && !isBlocked(mouse.x, mouse.y)) mainTarget()->zoom(1, mouse.wheel / 100.0, mouse.x, mouse.y);
}

void UIInteractionService::onTouches(const TouchProcessorEvent& event) {
    const auto& touches = event.touches;
    // Lifted fingers are in the list too, so a frame in which one of two lifts still goes to
    // onTwoFingers(), which ignores it. Three or more do nothing.
    if (touches.size() == 1) onOneFinger(touches[0]);
    if (touches.size() == 2) onTwoFingers(touches[0], touches[1]);
}

void UIInteractionService::onOneFinger(const TouchData& touch) {
    if (_touchPointID != touch.touchPointID) _touchPointID.reset();
    if (!mainTarget()) return;
    const double x = touch.currentX, y = touch.currentY;

    if (touch.currentType == TouchEvent::END) {
        _touchPointID.reset();
        return lift(x, y);
    }
    // Without a press of its own a moving finger falls through and presses below. So does the one
    // that is left after a pinch.
    if (touch.currentType == TouchEvent::MOVE && _touchPointID) return updateDragging(x, y);

    // A finger that slides off a window presses where it leaves it.
    if (isBlocked(x, y)) return;
    _touchPointID = touch.touchPointID;
    // A running drag keeps the point of its last step, and the next move is measured from there.
    if (!_dragging) {
        _touchDownX = x;
        _touchDownY = y;
    }
    mainTarget()->touchDown(x, y);
}

void UIInteractionService::onTwoFingers(const TouchData& a, const TouchData& b) {
    if (a.currentType != TouchEvent::MOVE || b.currentType != TouchEvent::MOVE || !mainTarget()) return;
    _touchPointID.reset();
    stopDragging(a.currentX, a.currentY);

    const double before = std::hypot(a.previousX - b.previousX, a.previousY - b.previousY);
    const double now = std::hypot(a.currentX - b.currentX, a.currentY - b.currentY);
    // Two fingers on one point leave nothing to divide by, and stopDragging() may have cost us the
    // target.
    if (before == 0 || !mainTarget()) return;
    // Fingers that were 100 apart and are now 150 apart give 1.5, around the point midway between
    // them.
    mainTarget()->zoom(now / before, 0, (a.currentX + b.currentX) / 2, (a.currentY + b.currentY) / 2);
}

// Callers make sure that there is a target. Distances run from the new point back to the old one:
// from 100 to 88 is 12. One axis is enough to start: with a tolerance of 10, a move of 10 across
// does, one of 9 across and 9 down doesn't. The step that starts the drag is also its first
// drag().
void UIInteractionService::updateDragging(double x, double y) {
    const double distanceX = _touchDownX - x, distanceY = _touchDownY - y;
    if (!_dragging && (std::abs(distanceX) >= _dragTolerance || std::abs(distanceY) >= _dragTolerance)) {
        _dragging = true;
        mainTarget()->startDragging(x, y);
    }
    // Every call may open a window, which takes the target away.
    if (!_dragging || !mainTarget()) return;
    _touchDownX = x;
    _touchDownY = y;
    mainTarget()->drag(distanceX, distanceY);
}

void UIInteractionService::stopDragging(double x, double y) {
    // The flag falls before the target hears of it, so a call that leads back here doesn't stop
    // the drag twice.
    if (std::exchange(_dragging, false) && mainTarget()) mainTarget()->stopDragging(x, y);
}

void UIInteractionService::lift(double x, double y) {
    stopDragging(x, y);
    if (auto* target = mainTarget()) target->touchUp(x, y);
}

void UIInteractionService::onDispose() {
    _touchProcessor = nullptr;
    _stage->onDown().remove(on<&UIInteractionService::onMouseDown>(this));
    _stage->onMove.remove(on<&UIInteractionService::onMouseMove>(this));
    _stage->onUp().remove(on<&UIInteractionService::onMouseUp>(this));
    _stage->onWheel().remove(on<&UIInteractionService::onMouseWheel>(this));
    _mainTarget.reset();
}

}  // namespace brinvale
