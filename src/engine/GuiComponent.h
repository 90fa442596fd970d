#pragma once

#include "engine/GuiElement.h"
#include "engine/NodeComponent.h"

namespace brinvale {

/// Draws a tree of GUI elements on its node and brings them the pointer.
class GuiComponent : public NodeComponent {
public:
    void init() override { _root = make<GuiElement>(); }
    const Ref<GuiElement>& root() const { return _root; }

    /// With culling, what lies outside the bounds isn't drawn.
    const Rect& bounds() const { return _bounds; }
    void setBounds(const Rect& bounds) { _bounds = bounds; }
    void setCulling(bool culls) { _culls = culls; }

    /// Has the next frame drawn even if the elements are as before: something else drew over them.
    void invalidate();

    void render(const Camera& camera, Batcher& batcher) override;
    bool onMouse(const MouseInput& input, const Point& point) override;
    Ref<Object> taker(const Point& point) const override { return _root->pick(point); }

protected:
    void onDispose() override;

private:
    using Priority = std::vector<std::shared_ptr<TextureStorage>>;
    using Path = std::vector<Ref<GuiElement>>;  // from an element up to the root

    static Path pathTo(const Ref<GuiElement>& element);
    static void tell(const Path& path, GuiElement::Signal& (GuiElement::*signal)(), const MouseInput& input);
    void draw(GuiElement& element, Batcher& batcher, const Priority& inherited, Point corner, double alpha);
    void hover(const Path& path, const MouseInput& input);

    Ref<GuiElement> _root;
    Weak<GuiElement> _pressed;
    std::vector<Weak<GuiElement>> _hovered;
    Rect _bounds;
    bool _culls = false;
};

}  // namespace brinvale
