/*
 * Carries changes of place, size, scale and looks down a chain of links to the final rectangle. A
 * setter stores its value and sends on a mask of what changed; a paused link collects the masks,
 * any other hands them to its child. The last link reads the values of the whole chain through its
 * parents, rounds places and sizes, and tells the native part and the control only of those that
 * differ.
 */
#include "ui/base/UIControlTransform.h"

#include <cmath>

#include "base/Numbers.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIError.h"
#include "ui/utils/ColorUtils.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

namespace {

double thousandths(double value) { return checkedBound(NumberUtils::correct(value, 1000)); }

/// What the size grows by when it is scaled around its centre, to each side.
double growth(double size, double scale) { return (size * scale - size) * 0.5; }

bool changed(double& stored, double value) {
    if (stored == value) return false;
    stored = value;
    return true;
}

}  // namespace

double checkedBound(double value) {
    if (std::isnan(value)) throw UIError("Bound value should not be NaN.");
    return value;
}

int UIControlTransform::color() const { return _parent ? blendColors(_parent->color(), _color) : _color; }

void UIControlTransform::place(double& stored, double value, Change change) {
    set(stored, checkedBound(value), change);
}

void UIControlTransform::update(unsigned changes) {
    if (_paused)
        _pending |= changes;
    else if (_child)
        _child->update(changes);
}

void UIControlFinalRect::update(unsigned changes) {
    if (changes & HORIZONTAL) updateHorizontal();
    if (changes & VERTICAL) updateVertical();
    if (changes & COLOR) _target.setNativeColor(color());
    if (changes & ROTATION) _target.setNativeRotation(rotation());
    if (changes & ALPHA) _target.setNativeAlpha(alpha());
}

// The native part is in its new place before anybody hears of it; a listener may move the control again at once.

void UIControlFinalRect::updateHorizontal() {
    // Half of the growth goes to each side: x 100 and width 50 at scale 2 become x 75 and width
    // 100, with the middle still at 125. Both values are checked before either is stored.
    const double x = thousandths(this->x() - growth(width(), scaleX()));
    const double width = thousandths(this->width() * scaleX());
    const bool moved = changed(_bounds.x, x);
    const bool resized = changed(_bounds.width, width);
    // Compared with what the native part was last told, and read from _bounds again, because a
    // native setter may cause another update in between; this one then does not send an outdated
    // value.
    if (changed(_native.x, _bounds.x)) _target.setNativeX(_bounds.x);
    if (changed(_native.width, _bounds.width)) _target.setNativeWidth(_bounds.width);
    if (resized) _target.onFinalWidth();
    if (moved) _target.onFinalX();
}

void UIControlFinalRect::updateVertical() {
    const double y = thousandths(this->y() - growth(height(), scaleY()));
    const double height = thousandths(this->height() * scaleY());
    const bool moved = changed(_bounds.y, y);
    const bool resized = changed(_bounds.height, height);
    if (changed(_native.y, _bounds.y)) _target.setNativeY(_bounds.y);
    if (changed(_native.height, _bounds.height)) _target.setNativeHeight(_bounds.height);
    if (resized) _target.onFinalHeight();
    if (moved) _target.onFinalY();
}

}  // namespace brinvale
