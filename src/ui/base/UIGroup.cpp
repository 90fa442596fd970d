/*
 * Holds a group's children and hands them its size and scale. Without a layout they are in the
 * group's own list and the back-end attaches each one natively; with a layout the list is empty,
 * the child methods forward to the layout's inner group, and that group is the only native child.
 * setLayout carries the children from one arrangement to the other. Measuring flags and scale are
 * kept here too, so that a layout that comes later can be given them.
 */
#include "ui/base/UIGroup.h"

#include <algorithm>
#include <cmath>

#include "ui/base/UIError.h"
#include "ui/base/UIFramework.h"
#include "ui/base/layout/UILayout.h"

namespace brinvale {

// Children

Ref<IBaseControl> UIGroup::addChildAt(const Ref<IBaseControl>& child, int index) {
    // Children hold the group's own UIFloat object, not a copy of its number, so it is the
    // pointers that are compared.
    const auto giveScale = [&] {
        auto* control = dynamic_cast<UIControl*>(child.get());
        if (control && control->upScaleX() != _downScaleX) control->setUpScaleX(_downScaleX);
        if (control && control->upScaleY() != _downScaleY) control->setUpScaleY(_downScaleY);
    };
    if (_layout) {
        _layout->addChildAt(child, index);
        giveScale();  // the layout's inner group has none
        return child;
    }

    // Comes before any change, so a refused child leaves the group as it was.
    refuseHolder(*child);
    // Among 4 children, -3 becomes 0 and 99 becomes 4, which is the end.
    index = std::clamp(index, 0, numChildren());
    _children.insert(_children.begin() + index, child);
    child->setLayerBounds(width(), height());
    child->setParent(refOf(this));
    giveScale();
    addChildNative(*child, index);
    return child;
}

/// A group inside itself would be measured for ever. A composite control has the native part of its container.
void UIGroup::refuseHolder(const IBaseControl& child) const {
    // Looks at this group and every holder above it. A child without a native part can't be
    // recognised and passes.
    const auto part = child.nativePart();
    for (const ICanHaveChildren* holder = this; holder; holder = holder->parent().get())
        if (part && holder->nativePart() == part) throw UIError("A control can't lie inside itself");
}

Ref<IBaseControl> UIGroup::removeChild(const Ref<IBaseControl>& child) {
    return removeChildAt(getChildIndex(child.get()));
}

Ref<IBaseControl> UIGroup::removeChildAt(int index) {
    if (index < 0 || index >= numChildren()) return nullptr;
    if (_layout) return _layout->removeChildAt(index);

    // Holds the child through the erase, which may drop the last other reference. An unknown child
    // arrives here as index -1 and has already returned null.
    const Ref<IBaseControl> child = _children[index];
    _children.erase(_children.begin() + index);
    child->setParent(nullptr);
    removeChildNative(*child, index);
    return child;
}

void UIGroup::removeChildren() {
    for (int i = numChildren() - 1; i >= 0; --i) removeChildAt(i);
}

Ref<IBaseControl> UIGroup::getChildAt(int index) const {
    if (_layout) return _layout->group()->getChildAt(index);
    return index >= 0 && index < numChildren() ? _children[index] : nullptr;
}

int UIGroup::getChildIndex(const IBaseControl* child) const {
    if (_layout) return _layout->group()->getChildIndex(child);
    const auto found = std::ranges::find(_children, child, &Ref<IBaseControl>::get);
    return found == _children.end() ? -1 : static_cast<int>(found - _children.begin());
}

int UIGroup::numChildren() const {
    return _layout ? _layout->group()->numChildren() : static_cast<int>(_children.size());
}

void UIGroup::onDispose() {
    if (_layout) _layout->dispose();
    leaveLayout();
    // Looks at the end of the list afresh each time, because a child's disposal may take it or
    // others out.
    while (!_children.empty()) {
        const Ref<IBaseControl> child = _children.back();
        child->dispose();
        removeChild(child);  // for one that was disposed before, or that no longer finds its parent
    }
    UIControl::onDispose();
}

// Layout

void UIGroup::setLayout(const Ref<UILayout>& layout) {
    if (layout == _layout) return;
    if (layout && (layout->group().get() == this || layout->group()->layout()))
        throw UIError("A layout can't place a group that it lies in");
    std::vector<Ref<IBaseControl>> children;
    // The order matters: children are noted and removed while the old layout still answers for
    // them, and added once _layout has changed, so that addChild puts them in the new place.
    for (int i = 0; i < numChildren(); ++i) children.push_back(getChildAt(i));
    removeChildren();
    leaveLayout();
    _layout = layout;
    for (const auto& child : children) addChild(child);
    if (!layout) return;

    // Catches the layout up with what was set before it came; later changes are forwarded by the
    // setters and the scale handlers.
    layout->setDoWidthLayout(_measureWidthNeeded);
    layout->setDoHeightLayout(_measureHeightNeeded);
    layout->setScaleX(scaleX() * upScaleX()->value);
    layout->setScaleY(scaleY() * upScaleY()->value);
    layout->setTarget(refOf(this));
    layout->group()->setParent(refOf(this));
    addChildNative(*layout->group(), 0);
}

/// The layout ends with its last holder: a state may bring it back.
void UIGroup::leaveLayout() {
    if (!_layout) return;
    _layout->group()->setParent(nullptr);
    removeChildNative(*_layout->group(), 0);
    _layout->setTarget(nullptr);
    _layout = nullptr;
}

// Size and scale

void UIGroup::setWidth(double width) {
    // Ends the measuring first, so that whatever the new width sets off already finds it ended.
    setMeasureWidthNeeded(false);
    UIControl::setWidth(width);
}

void UIGroup::setHeight(double height) {
    setMeasureHeightNeeded(false);
    UIControl::setHeight(height);
}

void UIGroup::setLayoutWidth(double width) {
    setMeasureWidthNeeded(false);
    UIControl::setLayoutWidth(width);
}

void UIGroup::setLayoutHeight(double height) {
    setMeasureHeightNeeded(false);
    UIControl::setLayoutHeight(height);
}

void UIGroup::setMeasureWidthNeeded(bool needed) {
    _measureWidthNeeded = needed;
    if (_layout) _layout->setDoWidthLayout(needed);
}

void UIGroup::setMeasureHeightNeeded(bool needed) {
    _measureHeightNeeded = needed;
    if (_layout) _layout->setDoHeightLayout(needed);
}

void UIGroup::setNativeWidth(double width) {
    _nativeWidth = width;
    updateSkinSize();
    updateLayerBounds();
}

void UIGroup::setNativeHeight(double height) {
    _nativeHeight = height;
    updateSkinSize();
    updateLayerBounds();
}

// Goes backwards and shrinks with the list: if the last of 5 children removes three, min(4, 2)
// goes on with the second. The temporary Ref keeps a child alive during its own call.
void UIGroup::updateLayerBounds() {
    // A child that hears of it may remove others.
    for (std::size_t left = _children.size(); left > 0; left = std::min(left - 1, _children.size()))
        Ref<IBaseControl>(_children[left - 1])->setLayerBounds(width(), height());
}

void UIGroup::onScaleXUpdated() {
    UIControl::onScaleXUpdated();
    // Scales multiply on the way down: 0.5 here under 3 from above gives the children 1.5.
    const double scale = scaleX() * upScaleX()->value;
    shareScale(_downScaleX, scale, &UIControl::setUpScaleX);
    if (_layout) _layout->setScaleX(scale);
}

void UIGroup::onScaleYUpdated() {
    UIControl::onScaleYUpdated();
    const double scale = scaleY() * upScaleY()->value;
    shareScale(_downScaleY, scale, &UIControl::setUpScaleY);
    if (_layout) _layout->setScaleY(scale);
}

// The identity object is shared beyond this group, so its value must not be written. The first
// scale other than 1 gets an object of its own, later ones change that in place, and 1 goes back
// to the identity.
void UIGroup::shareScale(Ref<UIFloat>& shared, double scale, void (UIControl::*give)(const Ref<UIFloat>&)) {
    if (scale == 1)
        shared = UIFloat::identity();
    else if (shared == UIFloat::identity())
        shared = make<UIFloat>(scale);
    else
        shared->value = scale;
    // Runs even when the object is the same, since its value may have changed. getChildAt also
    // reaches the children inside a layout, whose inner group is not given this scale itself.
    for (int i = 0; i < numChildren(); ++i)
        if (auto* child = dynamic_cast<UIControl*>(getChildAt(i).get())) (child->*give)(shared);
}

const ClassTable& UIGroup::classTable() {
    static const ClassTable table =
        ClassTable::of<UIGroup>("UIGroup", UIControl::classTable())
            .property("blocking", "Bool", &UIGroup::blocking, &UIGroup::setBlocking)
            .property("clipContent", "Bool", &UIGroup::clipContent, &UIGroup::setClipContent)
            .property("layout", "UILayout", &UIGroup::layout, &UIGroup::setLayout)
            .property("skin", "UITexture", &UIGroup::skin, &UIGroup::setSkin);
    return table;
}

}  // namespace brinvale
