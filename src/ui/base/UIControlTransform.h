#pragma once

#include <utility>

#include "ui/base/UIValues.h"

namespace brinvale {

class UIControl;

/// One link of the chain that turns what a control has been told into where it ends up. The links are: what layouts and
/// setters say, what an animation adds, and the final rectangle. A value read from a link is that of the whole chain
/// down to it.
class UIControlTransform {
public:
    enum Change : unsigned { HORIZONTAL = 1, VERTICAL = 2, COLOR = 4, ROTATION = 8, ALPHA = 16 };

    virtual ~UIControlTransform() = default;
    void setChild(UIControlTransform& child) {
        _child = &child;
        child._parent = this;
    }

    double x() const { return _parent ? _parent->x() + _x : _x; }
    double y() const { return _parent ? _parent->y() + _y : _y; }
    double width() const { return _parent ? _parent->width() + _width : _width; }
    double height() const { return _parent ? _parent->height() + _height : _height; }
    double scaleX() const { return _parent ? _parent->scaleX() * _scaleX : _scaleX; }
    double scaleY() const { return _parent ? _parent->scaleY() * _scaleY : _scaleY; }
    double rotation() const { return _parent ? _parent->rotation() + _rotation : _rotation; }
    double alpha() const { return _parent ? _parent->alpha() * _alpha : _alpha; }
    int color() const;

    /// Places and sizes refuse not-a-number with a UIError, before anything has changed.
    void setX(double x) { place(_x, x, HORIZONTAL); }
    void setY(double y) { place(_y, y, VERTICAL); }
    void setWidth(double width) { place(_width, width, HORIZONTAL); }
    void setHeight(double height) { place(_height, height, VERTICAL); }
    void setScaleX(double scale) { place(_scaleX, scale, HORIZONTAL); }
    void setScaleY(double scale) { place(_scaleY, scale, VERTICAL); }
    void setRotation(double rotation) { set(_rotation, rotation, ROTATION); }
    void setAlpha(double alpha) { set(_alpha, alpha, ALPHA); }
    void setColor(int color) { set(_color, color, COLOR); }

    /// Passes changes down the chain.
    virtual void update(unsigned changes);

    /// Lets changes wait, so that they pass in one go.
    template <class Changes>
    void inOneGo(Changes&& changes) {
        _paused = true;
        try {
            changes();
        } catch (...) {
            _paused = false;
            throw;
        }
        _paused = false;
        if (const unsigned pending = std::exchange(_pending, 0)) update(pending);
    }

private:
    template <class T>
    void set(T& stored, T value, Change change) {
        if (stored == value) return;
        stored = value;
        update(change);
    }
    void place(double& stored, double value, Change change);

    UIControlTransform* _parent = nullptr;
    UIControlTransform* _child = nullptr;
    double _x = 0, _y = 0, _width = 0, _height = 0;
    double _scaleX = 1, _scaleY = 1;
    double _rotation = 0, _alpha = 1;
    int _color = 0xFFFFFF;
    unsigned _pending = 0;
    bool _paused = false;
};

/// The end of the chain: where the control is. Scales around the centre, and tells the native part and the control
/// what has changed.
class UIControlFinalRect : public UIControlTransform {
public:
    explicit UIControlFinalRect(UIControl& target) : _target(target) {}

    /// Rounded to thousandths.
    const UIRectangle& bounds() const { return _bounds; }
    void update(unsigned changes) override;

private:
    void updateHorizontal();
    void updateVertical();

    UIControl& _target;
    UIRectangle _bounds;
    UIRectangle _native;  // what the native part was last told
};

/// The value; a UIError for not-a-number, which no place, size or scale may have.
double checkedBound(double value);

}  // namespace brinvale
