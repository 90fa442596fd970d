#pragma once

#include <memory>
#include <vector>

#include "base/Signal.h"
#include "engine/Geometry.h"
#include "engine/Input.h"

namespace brinvale {

class DisplayFilter;
class Painter;
class Sprite;
class Stage;

/// Something on the display list, the layer of plain pictures and texts over the engine's scene: the screens before the
/// game, texts with links, text input, error boxes and the tester console.
///
/// An object has coordinates of its own; position, scale and rotation place them in the parent's.
class DisplayObject : public Object {
public:
    using Signal = UISignal1<const MouseInput&>;

    Ref<Sprite> parent() const;
    void removeFromParent();
    /// The stage that shows it; none while it is on no stage.
    Ref<Stage> stage();

    double x() const { return _x; }
    double y() const { return _y; }
    void setX(double x) { change(_x, x); }
    void setY(double y) { change(_y, y); }
    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    void setScaleX(double scale) { change(_scaleX, scale); }
    void setScaleY(double scale) { change(_scaleY, scale); }
    /// Degrees, clockwise around the object's origin.
    double rotation() const { return _rotation; }
    void setRotation(double degrees) { change(_rotation, degrees); }

    Transform transform() const;
    /// Takes position, scale and rotation from a transform; it can't slant.
    void setTransform(const Transform& transform);

    /// The size in the parent's coordinates. Setting it stretches the object; an empty one stays as it is.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    /// The area that it fills, in its own coordinates.
    virtual Rect bounds() const = 0;

    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { change(_alpha, alpha); }
    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { change(_visible, visible); }

    /// Shows only what lies in the area of the other object, which isn't drawn itself any more.
    const Ref<DisplayObject>& mask() const { return _mask; }
    void setMask(Ref<DisplayObject> mask);

    const std::vector<Ref<DisplayFilter>>& filters() const { return _filters; }
    void setFilters(std::vector<Ref<DisplayFilter>> filters);

    Point toStage(const Point& point) const { return toStage().apply(point); }
    Point fromStage(const Point& point) const { return toStage().inverse().apply(point); }

    /// Whether the pointer finds the object. One that it doesn't find blocks nothing: its area counts for the nearest
    /// ancestor that the pointer finds.
    bool isMouseEnabled() const { return _mouseEnabled; }
    void setMouseEnabled(bool enabled) { _mouseEnabled = enabled; }

    /// The pointer comes over the object or anything in it, and leaves it.
    Signal& onRollOver() { return signals().rollOver; }
    Signal& onRollOut() { return signals().rollOut; }
    /// What it does to the object or anything in it; the innermost object hears first. A click is a press and a release
    /// on the same object. A release over nothing goes to the object that was pressed.
    Signal& onDown() { return signals().down; }
    Signal& onUp() { return signals().up; }
    Signal& onClick() { return signals().click; }
    Signal& onWheel() { return signals().wheel; }

protected:
    void onDispose() override;

    /// Draws the object as it is, without its filters.
    virtual void draw(Painter& painter, const Transform& place, const Tint& tint) = 0;
    /// Whether a point of the object's own coordinates belongs to it.
    virtual bool covers(const Point& point) const { return bounds().contains(point); }

    /// Something that can be seen has changed: pictures that filters made of it are made again.
    void changed();

    struct Found {
        DisplayObject* object = nullptr;
        bool counts = false;  ///< nothing found, but something here counts for an ancestor
    };
    virtual Found find(const Point& point);

    template <class T>
    void change(T& field, const T& value) {
        if (field == value) return;
        field = value;
        changed();
    }

private:
    friend class Sprite;
    friend class Stage;

    struct Signals {
        Signal rollOver, rollOut, down, up, click, wheel;
    };
    struct Filtered;

    Signals& signals();
    Transform toStage() const;
    void render(Painter& painter, const Transform& parent, const Tint& tint);
    void drawFiltered(Painter& painter, const Transform& place, const Tint& tint);
    bool isMaskedAt(const Point& point) const;

    Weak<Sprite> _parent;
    Ref<DisplayObject> _mask;
    std::vector<Ref<DisplayFilter>> _filters;
    std::shared_ptr<Filtered> _filtered;
    std::unique_ptr<Signals> _signals;
    double _x = 0, _y = 0, _scaleX = 1, _scaleY = 1, _rotation = 0, _alpha = 1;
    bool _visible = true, _mouseEnabled = true, _isMask = false;
};

}  // namespace brinvale
