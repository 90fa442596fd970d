/*
 * Keeps children in a group inside a target control, and fits the target's size to them. A change
 * only marks the layout dirty; the next frame measures it through the virtual arrange(), then the
 * dirty layouts further out. A target that gets a new size passes it, less the padding, to the
 * group, which marks the layout again. The frame listener is there only while frames are left to
 * follow.
 */
#include "ui/base/layout/UILayout.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Uncaught.h"
#include "ui/base/IUIFactory.h"

namespace brinvale {

namespace {

// Counted down at the end of each frame: after the last change come three frames, and the third
// takes the listener away.
constexpr int FRAMES_TO_FOLLOW = 3;  // children that were added or shown may still find their size

}  // namespace

UILayout::UILayout(UIFramework& framework) : _framework(refOf(&framework)), _group(framework.createGroup()) {}

void UILayout::onDispose() {
    // First, so that nothing the children do while they go can reach the target any more.
    setTarget(nullptr);
    while (const int count = _group->numChildren()) {
        const auto child = _group->getChildAt(count - 1);
        // Before dispose(), or a size that changes on the way out would mark the layout dirty.
        child->onResized().remove(on<&UILayout::markDirty>(this));
        child->dispose();
        _group->removeChild(child);  // for one that was disposed before
    }
    // Comes last, so that a markDirty() during the steps above leaves no listener behind.
    _framework->removeFrameListener(on<&UILayout::onFrame>(this));
}

// The container

void UILayout::setTarget(const Ref<UIGroup>& target) {
    const auto listener = on<&UILayout::onTargetResize>(this);
    // The old target must stop reporting, or its bounds would go on resizing the group for the new
    // one.
    if (const auto before = this->target()) {
        before->onRightBoundMoved().remove(listener);
        before->onBottomBoundMoved().remove(listener);
    }
    _target = target;
    if (!target) return;
    target->onRightBoundMoved().add(listener);
    target->onBottomBoundMoved().add(listener);
    onTargetResize();
    // Needed besides the line above, which marks nothing when the group happens to have the right
    // size already.
    markDirty();
}

void UILayout::setGroup(const Ref<Group>& group) {
    // Thrown before anything is assigned, so the layout keeps the group it had.
    if (!group || group->layout()) throw UIError("A layout needs a group without a layout to place its children in");
    _group = group;
}

void UILayout::onTargetResize() {
    const double width = targetWidth() - horizontalPadding(), height = targetHeight() - verticalPadding();
    // An unchanged size ends here without another round of measuring. A target of 110 with 20 of
    // padding wants a group of 90.
    if (width == _group->width() && height == _group->height()) return;
    _group->setWidth(width);
    _group->setHeight(height);
    markDirty();
}

Ref<IBaseControl> UILayout::addChildAt(const Ref<IBaseControl>& child, int index) {
    _group->addChildAt(child, index);
    // From now on a child's own change of size marks the layout too; removeChildAt() undoes this.
    child->onResized().add(on<&UILayout::markDirty>(this));
    markDirty();
    return child;
}

Ref<IBaseControl> UILayout::removeChildAt(int index) {
    const auto child = _group->removeChildAt(index);
    if (!child) return nullptr;
    child->onResized().remove(on<&UILayout::markDirty>(this));
    markDirty();
    return child;
}

double UILayout::targetWidth() const {
    const auto control = target();
    return control ? control->width() : 0;
}

double UILayout::targetHeight() const {
    const auto control = target();
    return control ? control->height() : 0;
}

void UILayout::setTargetWidth(double width) {
    const auto control = target();
    // Setting the layout size wins over setting the measured size. With both switched off the
    // target keeps its size and only children are placed.
    if (control && _layoutTarget)
        control->setLayoutWidth(width);
    else if (control && _measureTarget)
        control->setMeasuredWidth(width);
}

void UILayout::setTargetHeight(double height) {
    const auto control = target();
    if (control && _layoutTarget)
        control->setLayoutHeight(height);
    else if (control && _measureTarget)
        control->setMeasuredHeight(height);
}

// Every control up to the root must be visible. A chain that ends before the root counts as
// hidden, as does a missing target.
bool UILayout::isTargetVisible() const {
    for (Ref<IBaseControl> control = target(); control; control = control->parent()) {
        if (!control->visible()) return false;
        if (_framework->isRoot(*control)) return true;
    }
    return false;
}

// Measuring

void UILayout::markDirty() {
    if (isDisposed()) return;
    if (!_dirty) {
        _dirty = true;
        // Frames left mean that the listener is still there, so it isn't added twice.
        if (_framesLeft <= 0) _framework->addFrameListener(on<&UILayout::onFrame>(this));
    }
    // Each call starts the count anew, even when the layout was dirty already.
    _framesLeft = FRAMES_TO_FOLLOW;
}

UILayout* UILayout::around(const IBaseControl& control) {
    const auto group = control.parent();
    const auto target = group ? group->parent() : nullptr;
    UILayout* layout = target ? target->layout().get() : nullptr;
    // The target may hold other groups too, so its layout counts only if this very group is the
    // one it fills.
    return layout && layout->_group == group ? layout : nullptr;
}

void UILayout::onFrame() {
    // Children that are shown or hidden needn't report it, so a clean frame compares the list
    // itself.
    if (!_dirty) _dirty = areLayoutChildrenChanged();
    // The layouts around this one follow its new size at once, or a window would take a frame for each.
    const auto measureOutwards = [this] {
        // From the inside out: an outer layout needs the inner target's new size. Only those that
        // are dirty by then measure again.
        measure();
        const auto own = target();
        for (auto holder = own ? own->parent() : nullptr; holder; holder = holder->parent())
            if (const auto& outer = holder->layout(); outer && outer->_dirty) outer->measure();
    };
    if (_dirty && !guarded(measureOutwards)) {
        // A layout that can't settle would fail again before every frame: it waits for the next change.
        _dirty = false;
        // Together with the cleared flag this lets the next markDirty() add the listener again.
        _framesLeft = 0;
    }
    if (--_framesLeft <= 0) _framework->removeFrameListener(on<&UILayout::onFrame>(this));
}

bool UILayout::areLayoutChildrenChanged() {
    const auto children = includedChildren();
    // Compares hash codes in order, so swapped children count as a change. A frame that was dirty
    // anyway skips this, so after a child is added the next clean frame finds the difference and
    // measures once more.
    if (std::ranges::equal(children, _included, {}, &UIControl::hashCode)) return false;
    _included.clear();
    for (const UIControl* child : children) _included.push_back(child->hashCode());
    return true;
}

void UILayout::measure() {
    arrange();
    // Cleared after arranging, which drops the marks that arranging itself caused. If arrange()
    // throws, the flag stays up for the caller to deal with.
    _dirty = false;
}

// Moves no child: the target only grows or shrinks to the furthest edges. Children that reach 80
// and 120 with 20 of padding ask for 140. Each direction can be switched off.
void UILayout::arrange() {
    const auto children = includedChildren();
    if (_doWidthLayout)
        settle(&UILayout::targetWidth, "Width layout cycle detected!", [&] {
            // Starting at 0 means that children wholly left of the group's corner add nothing.
            double right = 0;
            for (const UIControl* child : children) right = std::max(right, roundHalfUp(child->x() + child->width()));
            setTargetWidth(right + horizontalPadding());
        });
    if (_doHeightLayout)
        settle(&UILayout::targetHeight, "Height layout cycle detected!", [&] {
            double bottom = 0;
            for (const UIControl* child : children)
                bottom = std::max(bottom, roundHalfUp(child->y() + child->height()));
            setTargetHeight(bottom + verticalPadding());
        });
}

std::pmr::vector<UIControl*> UILayout::includedChildren() const {
    // All layouts share this pool and it has no lock, so they must be used from one thread.
    static std::pmr::unsynchronized_pool_resource pool;  // a button that pulses is laid out in every frame
    std::pmr::vector<UIControl*> children(&pool);
    for (int i = 0; i < _group->numChildren(); ++i) {
        // Children that aren't a UIControl, or ask to be left out, take no room. The pointers own
        // nothing and hold only as long as the group keeps the children.
        auto* child = dynamic_cast<UIControl*>(_group->getChildAt(i).get());
        if (child && child->includeInLayout()) children.push_back(child);
    }
    return children;
}

// Settings

void UILayout::setPaddingLeft(double padding) {
    if (padding == _paddingLeft) return;
    _paddingLeft = padding;
    // The group's position is the padding, which is why arranging can count from 0.
    _group->setX(padding);
}

void UILayout::setPaddingTop(double padding) {
    if (padding == _paddingTop) return;
    _paddingTop = padding;
    _group->setY(padding);
}

void UILayout::setPaddingRight(double padding) {
    if (padding == _paddingRight) return;
    _paddingRight = padding;
    // The group keeps its width and the target is asked to make room for the new padding.
    setTargetWidth(_group->width() + horizontalPadding());
}

void UILayout::setPaddingBottom(double padding) {
    if (padding == _paddingBottom) return;
    _paddingBottom = padding;
    setTargetHeight(_group->height() + verticalPadding());
}

void UILayout::setHorizontalWeight(double weight) {
    // Kept from 0 to 1, so 1.5 becomes 1.
    weight = std::max(0.0, std::min(1.0, weight));
    if (weight == _horizontalWeight) return;
    _horizontalWeight = weight;
    // Measured at once, not in the next frame. Without a target the weight is only stored, as when
    // a row's constructor sets it.
    if (target()) measure();
}

void UILayout::setVerticalWeight(double weight) {
    weight = std::max(0.0, std::min(1.0, weight));
    if (weight == _verticalWeight) return;
    _verticalWeight = weight;
    if (target()) measure();
}

const ClassTable& UILayout::classTable() {
    // The row, the column and the grid take this table as their parent and list only what they
    // add.
    static const ClassTable table =
        ClassTable::of<UILayout>("UILayout", Object::classTable())
            .property("scaleX", "Float", &UILayout::scaleX, &UILayout::setScaleX)
            .property("scaleY", "Float", &UILayout::scaleY, &UILayout::setScaleY)
            .property("paddingTop", "Float", &UILayout::paddingTop, &UILayout::setPaddingTop)
            .property("paddingRight", "Float", &UILayout::paddingRight, &UILayout::setPaddingRight)
            .property("paddingLeft", "Float", &UILayout::paddingLeft, &UILayout::setPaddingLeft)
            .property("paddingBottom", "Float", &UILayout::paddingBottom, &UILayout::setPaddingBottom)
            .property("gap", "Float", &UILayout::gap, &UILayout::setGap)
            .property("horizontalWeight", "Float", &UILayout::horizontalWeight, &UILayout::setHorizontalWeight)
            .property("verticalWeight", "Float", &UILayout::verticalWeight, &UILayout::setVerticalWeight)
            .property("doWidthLayout", "Bool", &UILayout::doWidthLayout, &UILayout::setDoWidthLayout)
            .property("doHeightLayout", "Bool", &UILayout::doHeightLayout, &UILayout::setDoHeightLayout)
            .property("layoutTarget", "Bool", &UILayout::layoutTarget, &UILayout::setLayoutTarget)
            .property("measureTarget", "Bool", &UILayout::measureTarget, &UILayout::setMeasureTarget)
            .property("group", "Group", &UILayout::group, &UILayout::setGroup)
            .property("target", "UIGroup", &UILayout::target, &UILayout::setTarget)
            .creatable(madeWithFramework<UILayout>);
    return table;
}

}  // namespace brinvale
