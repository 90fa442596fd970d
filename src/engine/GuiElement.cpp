/*
 * Keeps a tree of elements, in which a parent holds its children and a child knows its parent
 * weakly, and finds the element at a point. Places are added up from the anchors at each call, so
 * moving a parent moves all below it. The search takes the anchors off again on its way down.
 */
#include "engine/GuiElement.h"

#include <algorithm>
#include <ranges>

#include "engine/Texture.h"

namespace brinvale {

void GuiElement::addChildAt(const Ref<GuiElement>& child, std::size_t index) {
    // The child leaves before the index is limited, so the index counts the others alone: in A, B,
    // C, moving A to 2 gives B, C, A.
    child->removeFromParent();
    _children.insert(_children.begin() + std::ptrdiff_t(std::min(index, _children.size())), child);
    child->_parent = weakOf(this);
}

void GuiElement::removeChild(GuiElement& child) {
    const auto place = std::ranges::find(_children, &child, &Ref<GuiElement>::get);
    if (place == _children.end()) return;
    // This comes before the erasing, which may drop the last reference to the child.
    child._parent.reset();
    _children.erase(place);
}

void GuiElement::removeFromParent() {
    if (const auto parent = _parent.lock()) parent->removeChild(*this);
}

double GuiElement::worldLeft() const {
    const auto parent = _parent.lock();
    return parent ? parent->worldLeft() + _anchor.x : _anchor.x;
}

double GuiElement::worldTop() const {
    const auto parent = _parent.lock();
    return parent ? parent->worldTop() + _anchor.y : _anchor.y;
}

void GuiElement::setBatchPriority(const std::vector<Ref<Texture>>& textures) {
    _batchPriority.clear();
    for (const auto& texture : textures) _batchPriority.push_back(texture->storage());
}

void GuiElement::attachSkin(const Ref<Skin>& pattern) {
    if (_skin) _skin->dispose();
    _skin = pattern ? pattern->copy() : nullptr;
}

GuiElement::Signals& GuiElement::signals() {
    if (!_signals) _signals = std::make_unique<Signals>();
    return *_signals;
}

// Looks without calling signals(), which would create them for an element that nobody listens to.
bool GuiElement::hasListeners() const {
    if (!_signals) return false;
    const auto& [over, out, down, up, click, wheel] = *_signals;
    return !(over.isEmpty() && out.isEmpty() && down.isEmpty() && up.isEmpty() && click.isEmpty() && wheel.isEmpty());
}

Ref<GuiElement> GuiElement::pick(const Point& point) {
    const auto parent = _parent.lock();
    // find() wants the point in the parent's coordinates, as it takes off the element's own anchor
    // itself.
    const Point origin = parent ? Point{parent->worldLeft(), parent->worldTop()} : Point{};
    return refOf(find({point.x - origin.x, point.y - origin.y}, true).element);
}

GuiElement::Found GuiElement::find(Point point, bool isReachable) {
    if (!_visible || _tint.alpha == 0) return {};
    point = {point.x - _anchor.x, point.y - _anchor.y};
    // The mask ignores the extra hit size: with a width of 40 and 10 extra, a point at 45 hits
    // only if the element isn't masked.
    if (_masked && !Rect{0, 0, width(), height()}.contains(point)) return {};

    bool countsForAncestor = false;
    for (const auto& child : _children | std::views::reverse) {
        // Children that the pointer can't reach are searched all the same, since their skins may
        // count for an ancestor. A listening button without a skin is thus found through its
        // label, even if the label has the mouse disabled.
        const Found found = child->find(point, isReachable && _mouseChildren);
        if (found.element) return found;
        countsForAncestor |= found.countsForAncestor;
    }
    const Rect area{0, 0, width() + _extraHit.x, height() + _extraHit.y};
    const bool isHit = _skin && area.contains(point), isEnabled = isReachable && _mouseEnabled;
    if (isEnabled && (isHit || (countsForAncestor && hasListeners()))) return {this, false};
    return {nullptr, isHit || countsForAncestor};
}

void GuiElement::onDispose() {
    removeFromParent();
    if (_skin) _skin->dispose();
    // A copy, because each child takes itself out of _children when it is disposed.
    const auto children = _children;
    for (const auto& child : children) child->dispose();
    _children.clear();
}

}  // namespace brinvale
