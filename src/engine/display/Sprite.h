#pragma once

#include "engine/display/DisplayObject.h"

namespace brinvale {

/// A display object with children, which are drawn above it in their order. It may have a filled rectangle of its own.
class Sprite : public DisplayObject {
public:
    /// An object that has another parent leaves it. The index is limited to the children there are.
    void addChild(const Ref<DisplayObject>& child) { addChildAt(child, _children.size()); }
    void addChildAt(const Ref<DisplayObject>& child, std::size_t index);
    void removeChild(DisplayObject& child);
    void removeChildAt(std::size_t index);
    void removeChildren();
    const std::vector<Ref<DisplayObject>>& children() const { return _children; }

    void setFill(const Rect& area, int color, double alpha = 1);

    /// Says that the sprite dims everything below it.
    void setVeil(bool veil) { _veil = veil; }

    /// Whether the pointer finds what is in the sprite; otherwise it finds the sprite in its place.
    bool hasMouseChildren() const { return _mouseChildren; }
    void setMouseChildren(bool enabled) { _mouseChildren = enabled; }

    /// Shows a hand while the pointer is over the sprite.
    bool isButton() const { return _button; }
    void setButton(bool button) { _button = button; }

    Rect bounds() const override;

protected:
    /// What is in the sprite is disposed as well.
    void onDispose() override;
    void draw(Painter& painter, const Transform& place, const Tint& tint) override;
    Found find(const Point& point) override;

private:
    std::vector<Ref<DisplayObject>> _children;
    Rect _fillArea;
    Tint _fill;
    bool _mouseChildren = true, _button = false, _veil = false;
};

}  // namespace brinvale
