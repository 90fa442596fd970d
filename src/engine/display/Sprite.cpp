/*
 * Keeps an ordered list of children and passes drawing, measuring and pointer searches down to
 * them. A child's _parent and its place in the list change together, so the list is altered
 * through addChildAt() and removeChildAt(). Drawing goes from first to last and the search from
 * last to first, so the topmost object is found first.
 */
#include "engine/display/Sprite.h"

#include <algorithm>

#include "engine/display/Painter.h"

namespace brinvale {

void Sprite::addChildAt(const Ref<DisplayObject>& child, std::size_t index) {
    for (const DisplayObject* above = this; above; above = above->parent().get())
        if (above == child.get()) throw Error("A display object can't be its own child");
    // Leaving the old parent comes before the index is limited, as that may be this sprite:
    // addChild() of the first of three children passes 3, which becomes 2.
    child->removeFromParent();
    _children.insert(_children.begin() + static_cast<std::ptrdiff_t>(std::min(index, _children.size())), child);
    child->_parent = weakOf(this);
    changed();
}

void Sprite::removeChild(DisplayObject& child) {
    const auto found = std::ranges::find(_children, &child, &Ref<DisplayObject>::get);
    if (found != _children.end()) removeChildAt(static_cast<std::size_t>(found - _children.begin()));
}

void Sprite::removeChildAt(std::size_t index) {
    if (index >= _children.size()) return;
    // This copy keeps the child alive after the list lets go of it.
    const auto child = _children[index];
    _children.erase(_children.begin() + static_cast<std::ptrdiff_t>(index));
    child->_parent.reset();
    changed();
}

void Sprite::removeChildren() {
    while (!_children.empty()) removeChildAt(_children.size() - 1);
}

void Sprite::setFill(const Rect& area, int color, double alpha) {
    _fillArea = area;
    _fill = Tint::of(color, alpha);
    changed();
}

Rect Sprite::bounds() const {
    Rect all = _fillArea;
    for (const auto& child : _children) {
        const Rect area = child->transform().bounds(child->bounds());
        // An empty area would otherwise stretch the result towards its corner.
        if (area.isEmpty() || !child->isVisible()) continue;
        if (all.isEmpty()) {
            all = area;
            continue;
        }
        const double left = std::min(all.x, area.x), top = std::min(all.y, area.y);
        all = {left, top, std::max(all.right(), area.right()) - left, std::max(all.bottom(), area.bottom()) - top};
    }
    return all;
}

void Sprite::draw(Painter& painter, const Transform& place, const Tint& tint) {
    if (_veil) painter.veil();
    if (!_fillArea.isEmpty()) painter.fill(_fillArea, place, tint * _fill);
    for (const auto& child : _children) child->render(painter, place, tint);
}

DisplayObject::Found Sprite::find(const Point& point) {
    if (!isVisible() || _isMask || isMaskedAt(point)) return {};
    Found found{nullptr, _fillArea.contains(point)};
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) {
        const Found inChild = (*child)->find((*child)->transform().inverse().apply(point));
        found.counts |= inChild.counts;
        found.object = inChild.object;
        if (found.object) break;
    }
    if (found.object && _mouseChildren) return found;
    // The point hit something here, but no object inside may be named. The sprite answers itself,
    // or, if the mouse is disabled for it, lets its parent count the hit.
    if (found.object || found.counts) return isMouseEnabled() ? Found{this, false} : Found{nullptr, true};
    return {};
}

void Sprite::onDispose() {
    // Empties the list first, so nothing that happens in dispose() can change it during the loop.
    for (const auto& child : std::exchange(_children, {})) child->dispose();
    DisplayObject::onDispose();
}

}  // namespace brinvale
