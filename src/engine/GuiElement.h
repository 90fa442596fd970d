#pragma once

#include <memory>
#include <vector>

#include "base/Signal.h"
#include "engine/Input.h"
#include "engine/Skin.h"

namespace brinvale {

class Texture;
class TextureStorage;

/// A piece of the interface: a rectangle with a skin and children, which are drawn above it in their order. Elements
/// are moved, not scaled or turned; that is the skin's business.
class GuiElement : public Object {
public:
    using Signal = UISignal1<const MouseInput&>;

    /// An element that has another parent leaves it. The index is limited to the children there are.
    void addChild(const Ref<GuiElement>& child) { addChildAt(child, _children.size()); }
    void addChildAt(const Ref<GuiElement>& child, std::size_t index);
    void removeChild(GuiElement& child);
    void removeFromParent();
    const std::vector<Ref<GuiElement>>& children() const { return _children; }
    Ref<GuiElement> parent() const { return _parent.lock(); }

    /// The top left corner, from the parent's.
    double anchorX() const { return _anchor.x; }
    double anchorY() const { return _anchor.y; }
    void setAnchorX(double x) { _anchor.x = x; }
    void setAnchorY(double y) { _anchor.y = y; }

    /// 0 takes the skin's own size.
    void setPreferredWidth(double width) { _preferredWidth = width; }
    void setPreferredHeight(double height) { _preferredHeight = height; }

    double width() const { return _preferredWidth || !_skin ? _preferredWidth : _skin->width(); }
    double height() const { return _preferredHeight || !_skin ? _preferredHeight : _skin->height(); }

    /// In the interface's coordinates, at this moment.
    double worldLeft() const;
    double worldTop() const;
    Rect worldArea() const { return {worldLeft(), worldTop(), width(), height()}; }

    /// Colours the element's own skin. Alpha multiplies down the tree.
    void setTint(double red, double green, double blue) { _tint = {red, green, blue, _tint.alpha}; }
    const Tint& tint() const { return _tint; }
    void setAlpha(double alpha) { _tint.alpha = alpha; }
    double alpha() const { return _tint.alpha; }

    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }

    /// Cuts off what the element and its children draw outside its rectangle; the pointer doesn't reach it either.
    bool isMasked() const { return _masked; }
    void setMasked(bool masked) { _masked = masked; }

    /// Everything before this element is drawn before everything in it; without it, textures may be drawn in turn.
    bool isBatchBreak() const { return _batchBreak; }
    void setBatchBreak(bool breaks) { _batchBreak = breaks; }

    /// Says that the element's skin dims everything below it.
    bool isVeil() const { return _veil; }
    void setVeil(bool veil) { _veil = veil; }

    /// Textures that are drawn first, in this order, between two batch breaks below this element.
    void setBatchPriority(const std::vector<Ref<Texture>>& textures);
    const std::vector<std::shared_ptr<TextureStorage>>& batchPriority() const { return _batchPriority; }

    /// Gives the element a copy of the skin and returns it; none takes the present skin away.
    template <class T>
    Ref<T> setSkin(const Ref<T>& pattern) {
        attachSkin(pattern);
        return std::static_pointer_cast<T>(_skin);
    }
    void setSkin(std::nullptr_t) { attachSkin(nullptr); }
    const Ref<Skin>& skin() const { return _skin; }

    /// Whether the pointer finds the element itself, and its children. Until it does, the element blocks nothing: it
    /// only adds its area to its nearest ancestor that listens.
    bool isMouseEnabled() const { return _mouseEnabled; }
    void setMouseEnabled(bool enabled) { _mouseEnabled = enabled; }
    bool hasMouseChildren() const { return _mouseChildren; }
    void setMouseChildren(bool enabled) { _mouseChildren = enabled; }

    /// Lets the pointer find the element beyond its right and bottom edge.
    void setExtraHitWidth(double width) { _extraHit.x = width; }
    void setExtraHitHeight(double height) { _extraHit.y = height; }

    /// What the pointer does to the element or anything in it; the innermost element hears first. A click is a press
    /// and a release on the same element. A release over nothing goes to the element that was pressed.
    Signal& onOver() { return signals().over; }
    Signal& onOut() { return signals().out; }
    Signal& onDown() { return signals().down; }
    Signal& onUp() { return signals().up; }
    Signal& onClick() { return signals().click; }
    Signal& onWheel() { return signals().wheel; }
    bool hasListeners() const;

    /// The topmost element that the pointer finds here, in the interface's coordinates.
    Ref<GuiElement> pick(const Point& point);

protected:
    /// Leaves its parent; the children and the skin are disposed as well.
    void onDispose() override;

private:
    struct Signals {
        Signal over, out, down, up, click, wheel;
    };
    struct Found {
        GuiElement* element = nullptr;
        bool countsForAncestor = false;  // nothing found, but there is something to see
    };
    Signals& signals();
    void attachSkin(const Ref<Skin>& pattern);
    Found find(Point point, bool isReachable);

    std::vector<Ref<GuiElement>> _children;
    Weak<GuiElement> _parent;
    Ref<Skin> _skin;
    std::unique_ptr<Signals> _signals;
    std::vector<std::shared_ptr<TextureStorage>> _batchPriority;
    Point _anchor, _extraHit;
    double _preferredWidth = 0, _preferredHeight = 0;
    Tint _tint;
    bool _visible = true, _masked = false, _batchBreak = false, _veil = false, _mouseEnabled = true,
         _mouseChildren = true;
};

}  // namespace brinvale
