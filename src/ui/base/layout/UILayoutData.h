#pragma once

#include <array>
#include <limits>

#include "base/Signal.h"
#include "ui/base/IBaseControl.h"

namespace brinvale {

/// Where a control sits in its parent: distances from the edges, or offsets from the centre. With an anchor, a distance
/// is measured from that sibling instead. Not-a-number stands for "not set". Several controls may share one.
class UILayoutData : public Object {
public:
    enum Side { LEFT, TOP, RIGHT, BOTTOM, HORIZONTAL, VERTICAL, SIDES };
    static constexpr double UNSET = std::numeric_limits<double>::quiet_NaN();

    double left() const { return _values[LEFT]; }
    void setLeft(double left) { setValue(LEFT, left); }
    double top() const { return _values[TOP]; }
    void setTop(double top) { setValue(TOP, top); }
    double right() const { return _values[RIGHT]; }
    void setRight(double right) { setValue(RIGHT, right); }
    double bottom() const { return _values[BOTTOM]; }
    void setBottom(double bottom) { setValue(BOTTOM, bottom); }
    /// From centre to centre; positive to the right and downwards.
    double horizontal() const { return _values[HORIZONTAL]; }
    void setHorizontal(double offset) { setValue(HORIZONTAL, offset); }
    double vertical() const { return _values[VERTICAL]; }
    void setVertical(double offset) { setValue(VERTICAL, offset); }

    /// Between a left and a right edge a control grows no wider than this, and then stands in their middle.
    double maxWidth() const { return _maxWidth; }
    void setMaxWidth(double width);
    /// Where there is less room, it falls short of its greatest width by whole steps: by a card, for one.
    double widthStep() const { return _widthStep; }
    void setWidthStep(double step);

    /// Whether the six values are percentages of the parent's size.
    bool percent() const { return _percent; }
    void setPercent(bool percent);

    Ref<IBaseControl> leftAnchor() const { return anchor(LEFT); }
    void setLeftAnchor(const Ref<IBaseControl>& anchor) { setAnchor(LEFT, anchor); }
    Ref<IBaseControl> topAnchor() const { return anchor(TOP); }
    void setTopAnchor(const Ref<IBaseControl>& anchor) { setAnchor(TOP, anchor); }
    Ref<IBaseControl> rightAnchor() const { return anchor(RIGHT); }
    void setRightAnchor(const Ref<IBaseControl>& anchor) { setAnchor(RIGHT, anchor); }
    Ref<IBaseControl> bottomAnchor() const { return anchor(BOTTOM); }
    void setBottomAnchor(const Ref<IBaseControl>& anchor) { setAnchor(BOTTOM, anchor); }
    Ref<IBaseControl> horizontalAnchor() const { return anchor(HORIZONTAL); }
    void setHorizontalAnchor(const Ref<IBaseControl>& anchor) { setAnchor(HORIZONTAL, anchor); }
    Ref<IBaseControl> verticalAnchor() const { return anchor(VERTICAL); }
    void setVerticalAnchor(const Ref<IBaseControl>& anchor) { setAnchor(VERTICAL, anchor); }

    double value(Side side) const { return _values[side]; }
    Ref<IBaseControl> anchor(Side side) const { return _anchors[side].lock(); }
    bool hasAnchor() const;

    /// Told after every change.
    UISignal<>& onUpdated() { return _updated; }

    /// The same values and anchors, without the listeners.
    Ref<UILayoutData> clone() const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override { _updated.removeAll(); }

private:
    void setValue(Side side, double value);
    void setAnchor(Side side, const Ref<IBaseControl>& anchor);

    std::array<double, SIDES> _values{UNSET, UNSET, UNSET, UNSET, UNSET, UNSET};
    std::array<Weak<IBaseControl>, SIDES> _anchors;
    double _maxWidth = UNSET, _widthStep = 0;
    bool _percent = false;
    UISignal0 _updated;
};

/// Covers the whole parent.
class FillLayoutData : public UILayoutData {
public:
    FillLayoutData();

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();
};

}  // namespace brinvale
