#pragma once

#include <memory_resource>
#include <vector>

#include "ui/base/UIError.h"
#include "ui/base/UIGroup.h"

namespace brinvale {

/// Arranges the children of a container and gives it the size of its content. This base only measures: the children
/// place themselves. A change marks the layout dirty, and it measures before the next frames, so any number of changes
/// costs one measuring.
class UILayout : public Object {
public:
    /// The most rounds in which a size may still change.
    static constexpr int MAX_CYCLES = 200;

    explicit UILayout(UIFramework& framework);

    /// The container, and the group in it that holds the children.
    Ref<UIGroup> target() const { return _target.lock(); }
    void setTarget(const Ref<UIGroup>& target);
    const Ref<Group>& group() const { return _group; }
    /// Refuses a group that has a layout itself: the two could end up placing each other.
    void setGroup(const Ref<Group>& group);

    Ref<IBaseControl> addChildAt(const Ref<IBaseControl>& child, int index);
    Ref<IBaseControl> removeChildAt(int index);

    /// Measures before the next frame.
    void markDirty();
    /// Measures now. A size that doesn't settle is a UIError.
    void measure();
    /// The one that places the control; nullptr when none does.
    static UILayout* around(const IBaseControl& control);

    double paddingTop() const { return _paddingTop; }
    void setPaddingTop(double padding);
    double paddingBottom() const { return _paddingBottom; }
    void setPaddingBottom(double padding);
    double paddingLeft() const { return _paddingLeft; }
    void setPaddingLeft(double padding);
    double paddingRight() const { return _paddingRight; }
    void setPaddingRight(double padding);
    /// Between neighbouring children.
    double gap() const { return _gap; }
    void setGap(double gap) { change(_gap, gap); }
    /// Where the content sits in free space: 0 left or top, 1 right or bottom.
    double horizontalWeight() const { return _horizontalWeight; }
    void setHorizontalWeight(double weight);
    double verticalWeight() const { return _verticalWeight; }
    void setVerticalWeight(double weight);

    /// The container's scale, as it tells it.
    double scaleX() const { return _scaleX; }
    void setScaleX(double scale) { change(_scaleX, scale); }
    double scaleY() const { return _scaleY; }
    void setScaleY(double scale) { change(_scaleY, scale); }

    /// Where a measured size goes: to the target's layout size, else to its measured size, else nowhere.
    bool layoutTarget() const { return _layoutTarget; }
    void setLayoutTarget(bool layout) { _layoutTarget = layout; }
    bool measureTarget() const { return _measureTarget; }
    void setMeasureTarget(bool measure) { _measureTarget = measure; }
    double targetWidth() const;
    void setTargetWidth(double width);
    double targetHeight() const;
    void setTargetHeight(double height);
    /// Which sides this base measures.
    bool doWidthLayout() const { return _doWidthLayout; }
    void setDoWidthLayout(bool measure) { _doWidthLayout = measure; }
    bool doHeightLayout() const { return _doHeightLayout; }
    void setDoHeightLayout(bool measure) { _doHeightLayout = measure; }

    /// Whether the target can be seen, all groups above it included.
    bool isTargetVisible() const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

    /// Computes the size of the content, gives it to the target and places the children.
    virtual void arrange();

    /// The children that have a place, in order.
    std::pmr::vector<UIControl*> includedChildren() const;
    double horizontalPadding() const { return _paddingLeft + _paddingRight; }
    double verticalPadding() const { return _paddingTop + _paddingBottom; }

    /// Repeats a pass until the size that it gives the target settles: a new size may resize the children that are
    /// anchored to it.
    template <class Pass>
    void settle(double (UILayout::*size)() const, const char* cycleError, Pass pass) {
        for (int cycles = 0;; ++cycles) {
            const double before = (this->*size)();
            pass();
            if (cycles == MAX_CYCLES) throw UIError(cycleError);
            if ((this->*size)() == before) return;
        }
    }

    /// Stores a value that the arrangement depends on.
    template <class T>
    void change(T& stored, const T& value) {
        if (stored == value) return;
        stored = value;
        markDirty();
    }

private:
    void onFrame();
    void onTargetResize();
    bool areLayoutChildrenChanged();

    Ref<UIFramework> _framework;
    Ref<Group> _group;
    Weak<UIGroup> _target;
    double _paddingTop = 0, _paddingBottom = 0, _paddingLeft = 0, _paddingRight = 0;
    double _gap = 0;
    double _horizontalWeight = 0.5, _verticalWeight = 0.5;
    double _scaleX = 1, _scaleY = 1;
    bool _layoutTarget = false, _measureTarget = true;
    bool _doWidthLayout = true, _doHeightLayout = true;

    bool _dirty = false;
    int _framesLeft = 0;
    std::vector<int> _included;  // hash codes of the children at the last look
};

}  // namespace brinvale
