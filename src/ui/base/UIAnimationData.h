#pragma once

#include "base/Object.h"

namespace brinvale {

class UIControl;

/// What an animation adds to its control for the time being: a shift, a growth, a turn, a tint. Tweens move these
/// values, and the control keeps its own place.
class UIAnimationData : public Object {
public:
    double x() const { return _x; }
    void setX(double x);
    double y() const { return _y; }
    void setY(double y);
    double width() const { return _width; }
    void setWidth(double width);
    double height() const { return _height; }
    void setHeight(double height);
    double scaleX() const { return _scaleX; }
    void setScaleX(double scale);
    double scaleY() const { return _scaleY; }
    void setScaleY(double scale);

    /// Rotation and colour reach the native part at once, and last until the control's own value changes.
    double rotation() const { return _rotation; }
    void setRotation(double rotation);
    int color() const { return _color; }
    void setColor(int color);

    Ref<UIControl> target() const { return _target.lock(); }
    void setTarget(const Ref<UIControl>& target) { _target = target; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    Weak<UIControl> _target;
    double _x = 0, _y = 0, _width = 0, _height = 0;
    double _scaleX = 1, _scaleY = 1;
    double _rotation = 0;
    int _color = -1;
};

}  // namespace brinvale
