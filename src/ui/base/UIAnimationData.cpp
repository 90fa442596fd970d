/*
 * Keeps what an animation adds to a control and passes changes on in one of two ways. Shifts,
 * sizes and scales go through add to the control's animation transform; rotation and colour are
 * combined with the control's own value and sent straight to its native part. The control is held
 * weakly: when it is gone or not yet set, values are only stored, and setTarget doesn't hand them
 * on later.
 */
#include "ui/base/UIAnimationData.h"

#include "ui/base/UIControl.h"
#include "ui/utils/ColorUtils.h"

namespace brinvale {

namespace {

/// Stores a new value and hands it to the control's transform, when there is a control.
void add(const Weak<UIControl>& target, double& stored, double value, void (UIControlTransform::*apply)(double)) {
    // The start values 0 and 1 count as applied already, so setting them first does nothing.
    if (stored == value) return;
    stored = checkedBound(value);
    if (const auto control = target.lock()) (control->animationTransform().*apply)(value);
}

}  // namespace

void UIAnimationData::setX(double x) { add(_target, _x, x, &UIControlTransform::setX); }
void UIAnimationData::setY(double y) { add(_target, _y, y, &UIControlTransform::setY); }
void UIAnimationData::setWidth(double width) { add(_target, _width, width, &UIControlTransform::setWidth); }
void UIAnimationData::setHeight(double height) { add(_target, _height, height, &UIControlTransform::setHeight); }
void UIAnimationData::setScaleX(double scale) { add(_target, _scaleX, scale, &UIControlTransform::setScaleX); }
void UIAnimationData::setScaleY(double scale) { add(_target, _scaleY, scale, &UIControlTransform::setScaleY); }

// The sum uses the control's rotation at this moment: 30 with an animated 15 sends 45, and going
// back to 0 sends 30.
void UIAnimationData::setRotation(double rotation) {
    if (rotation == _rotation) return;
    _rotation = rotation;
    if (const auto control = target()) control->setNativeRotation(control->rotation() + rotation);
}

void UIAnimationData::setColor(int color) {
    if (color == _color) return;
    _color = color;
    if (const auto control = target()) control->setNativeColor(blendColors(control->color(), color));
}

// Animation steps find their properties by these names and accept only "Float", so a changed name
// or type here changes which animations can be read.
const ClassTable& UIAnimationData::classTable() {
    static const ClassTable table =
        ClassTable::of<UIAnimationData>("UIAnimationData", Object::classTable())
            .property("x", "Float", &UIAnimationData::x, &UIAnimationData::setX)
            .property("y", "Float", &UIAnimationData::y, &UIAnimationData::setY)
            .property("width", "Float", &UIAnimationData::width, &UIAnimationData::setWidth)
            .property("height", "Float", &UIAnimationData::height, &UIAnimationData::setHeight)
            .property("scaleX", "Float", &UIAnimationData::scaleX, &UIAnimationData::setScaleX)
            .property("scaleY", "Float", &UIAnimationData::scaleY, &UIAnimationData::setScaleY)
            .property("rotation", "Float", &UIAnimationData::rotation, &UIAnimationData::setRotation)
            .property("color", "Int", &UIAnimationData::color, &UIAnimationData::setColor)
            .property("target", "UIControl", &UIAnimationData::target, &UIAnimationData::setTarget);
    return table;
}

}  // namespace brinvale
