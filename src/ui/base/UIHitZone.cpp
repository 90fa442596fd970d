/*
 * Turns reports about one control's pointer into signals and remembers hover and press between
 * them. Asking for a signal runs begin() on first demand, so a back-end hears only the kinds that
 * somebody wants. The native and fake calls share the same two flags and the same signals, and
 * pausing or disposing closes an open hover or press.
 */
#include "ui/base/UIHitZone.h"

#include "base/ClassTable.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

UIHitZone::UIHitZone(UIControl& target, UIFramework& framework)
    : _target(weakOf(&target)), _framework(refOf(&framework)) {}

void UIHitZone::begin(SignalKind kind) {
    if (isDisposed()) return;
    // Marked before listen(), since demand() reads this bit to decide whether to begin again.
    _made |= kind;
    // Where letting go counts as leaving, a release anywhere ends the hover, even if the control
    // hears nothing of it.
    if (kind == OUT && _framework->upEqualsOut()) _framework->onMouseUp().add(on<&UIHitZone::fakeOut>(this));
    listen(kind);
}

void UIHitZone::listen(SignalKind kind) {
    if (kind == WHEEL) _framework->addWheelListener(*this);
}

void UIHitZone::onDispose() {
    // Has to come before the signals are emptied: listeners still get the out and the up that end
    // a hover and a press.
    setPaused(true);
    for (auto* signal : {&_over, &_out, &_down, &_up, &_triggered}) signal->removeAll();
    _wheel.removeAll();
    _framework->onMouseUp().remove(on<&UIHitZone::fakeOut>(this));
    _framework->removeWheelListener(*this);
}

// Input

void UIHitZone::nativeOver() {
    if (_paused || _mouseOver) return;
    _mouseOver = true;
    _over.dispatch();
}

void UIHitZone::nativeOut() {
    if (!_paused) fakeOut();
}

void UIHitZone::nativeDown() {
    if (_paused) return;
    _mouseDown = true;
    _down.dispatch();
}

void UIHitZone::nativeUp() {
    if (_paused) return;
    _mouseDown = false;
    _up.dispatch();
}

void UIHitZone::nativeClick() {
    if (!_paused) _triggered.dispatch();
}

void UIHitZone::nativeWheel(double delta) {
    if (!_paused) _wheel.dispatch(delta);
}

void UIHitZone::fakeDown() {
    // A zone that is hovered already takes no fake press, so the over signal isn't sent twice.
    if (_paused || _mouseOver) return;
    _mouseOver = true;
    _over.dispatch();
    nativeDown();
}

void UIHitZone::fakeUp() {
    if (_paused) return;
    nativeUp();
    _mouseOver = false;
    _out.dispatch();
}

void UIHitZone::fakeTriggered() { nativeClick(); }

void UIHitZone::fakeOut() {
    if (!_mouseOver) return;
    _mouseOver = false;
    _out.dispatch();
}

void UIHitZone::setPaused(bool paused) {
    if (paused == _paused) return;
    // Set before the signals go out, so a native report made by a listener meets the new state.
    _paused = paused;
    fakeOut();
    if (!_mouseDown) return;
    _mouseDown = false;
    // Sent directly, because nativeUp() is silent once the zone is paused.
    _up.dispatch();
}

bool UIHitZone::hitTest(const UIPoint& point) const {
    const auto control = target();
    if (!control) return false;
    // With the corner at 10 and a width of 100, x from 10 to 110 hits, both ends included.
    const UIPoint corner = control->localToGlobal({});
    return point.x >= corner.x && point.y >= corner.y && point.x <= corner.x + control->width() &&
           point.y <= corner.y + control->height();
}

const ClassTable& UIHitZone::classTable() {
    static const ClassTable table = ClassTable::of<UIHitZone>("UIHitZone", Object::classTable())
                                        .property("mouseOver", "Bool", &UIHitZone::mouseOver, &UIHitZone::setMouseOver)
                                        .property("mouseDown", "Bool", &UIHitZone::mouseDown, &UIHitZone::setMouseDown)
                                        .property("paused", "Bool", &UIHitZone::paused, &UIHitZone::setPaused);
    return table;
}

}  // namespace brinvale
