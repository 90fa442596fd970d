/*
 * Walks a tree of GUI elements in two directions: down from the root to draw it, and up from the
 * element under the pointer to tell the path what happened. Drawing hands down the corner, the
 * alpha and the batch priority. Between events, the pressed element and the hovered path are kept,
 * both weakly, so that they keep no element alive.
 */
#include "engine/GuiComponent.h"

#include <algorithm>
#include <ranges>

#include "engine/Engine.h"

namespace brinvale {

void GuiComponent::invalidate() { Engine::instance().batcher().invalidate(); }

void GuiComponent::render(const Camera&, Batcher& batcher) { draw(*_root, batcher, _root->batchPriority(), {}, 1); }

void GuiComponent::draw(GuiElement& element, Batcher& batcher, const Priority& inherited, Point corner, double alpha) {
    if (!element.isVisible()) return;
    Tint tint = element.tint();
    tint.alpha *= alpha;
    // The alpha goes down as a product, 0.5 within 0.5 giving 0.25, so at 0 the children can be
    // left out as well.
    if (tint.alpha <= 0) return;
    corner = {corner.x + element.anchorX(), corner.y + element.anchorY()};
    const Rect area{corner.x, corner.y, element.width(), element.height()};

    const Priority& priority = element.batchPriority().empty() ? inherited : element.batchPriority();
    if (element.isVeil()) batcher.veil();
    if (element.isBatchBreak()) batcher.beginRun(priority);
    std::optional<MaskScope> mask;
    // The mask is held until this call returns, so it is still there while the children are drawn.
    if (element.isMasked()) mask.emplace(batcher, batcher.view().bounds(area));
    // What an element without a size shows lies all around it.
    const bool isSeen = !_culls || area.isEmpty() || _bounds.overlaps(area);
    // Only the skin is culled. A child may reach out of its parent's area, so it is tested by
    // itself.
    if (element.skin() && isSeen) element.skin()->draw(batcher, area, tint);
    for (const auto& child : element.children()) draw(*child, batcher, priority, corner, tint.alpha);
}

bool GuiComponent::onMouse(const MouseInput& input, const Point& point) {
    using enum MouseInput::Kind;
    // Without a target the path is empty: hover() then tells all the elements that were hovered
    // that the pointer is out.
    const Ref<GuiElement> target = input.isCovered || input.kind == LEAVE ? nullptr : _root->pick(point);
    const Path path = pathTo(target);
    if (input.kind != WHEEL) hover(path, input);
    switch (input.kind) {
        case DOWN:
            _pressed = target;
            tell(path, &GuiElement::onDown, input);
            break;
        case UP: {
            const Ref<GuiElement> pressed = std::exchange(_pressed, {}).lock();
            // With a press on A and a release on B, B hears the release and nobody a click. The
            // press has been forgotten by now, whatever the listeners do.
            tell(target ? path : pathTo(pressed), &GuiElement::onUp, input);
            if (target && target == pressed) tell(path, &GuiElement::onClick, input);
            break;
        }
        case WHEEL:
            tell(path, &GuiElement::onWheel, input);
            break;
        case MOVE:
        case LEAVE:
            break;
    }
    return target != nullptr;
}

void GuiComponent::hover(const Path& path, const MouseInput& input) {
    const std::vector<Weak<GuiElement>> before = std::exchange(_hovered, {path.begin(), path.end()});
    Path left, entered = path;
    // What is in both paths is struck from the entered ones and hears nothing. From b to its
    // sibling c, b hears out and c hears over, but their parent neither.
    for (const auto& known : before)
        if (const auto element = known.lock(); element && std::erase(entered, element) == 0) left.push_back(element);
    tell(left, &GuiElement::onOut, input);
    tell(entered, &GuiElement::onOver, input);
}

GuiComponent::Path GuiComponent::pathTo(const Ref<GuiElement>& element) {
    Path path;
    for (Ref<GuiElement> step = element; step; step = step->parent()) path.push_back(step);
    return path;
}

void GuiComponent::tell(const Path& path, GuiElement::Signal& (GuiElement::*signal)(), const MouseInput& input) {
    // A click may close the window that it came from.
    for (const auto& element : path)
        if (!element->isDisposed() && element->hasListeners()) ((*element).*signal)().dispatch(input);
}

void GuiComponent::onDispose() { _root->dispose(); }

}  // namespace brinvale
