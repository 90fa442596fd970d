// The part of UIControl that follows its layout data.

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIError.h"
#include "ui/base/layout/UILayout.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

namespace {

using Side = UILayoutData::Side;

/// One direction of the layout: along x and width, or along y and height.
struct Axis {
    // Near is left or top, far is right or bottom. Anchors are measured through the public
    // getters, so for an anchor that is a UIControl its final rectangle counts, with scale and
    // animations in it.
    Side near, far, centre;
    double (IBaseControl::*position)() const;
    double (IBaseControl::*size)() const;
};
const Axis HORIZONTAL{Side::LEFT, Side::RIGHT, Side::HORIZONTAL, &IBaseControl::x, &IBaseControl::width};
const Axis VERTICAL{Side::TOP, Side::BOTTOM, Side::VERTICAL, &IBaseControl::y, &IBaseControl::height};

struct Place {
    // An empty start or size means that the data does not decide it; the update methods then leave
    // that bound as it is.
    std::optional<double> start, size;
};

/// Where the data puts a control of this size in a layer of that size.
Place place(const UILayoutData& data, const Axis& axis, double layer, double size) {
    // An anchor without a value is enough to set a side: the offset is then 0 and the control
    // touches the anchor's edge.
    const auto isSet = [&](Side side) { return !std::isnan(data.value(side)) || data.anchor(side); };
    const auto offset = [&](Side side) {
        const double value = data.value(side);
        if (std::isnan(value)) return 0.0;
        // Percentages are taken of the layer even when the side has an anchor: 10 percent in a
        // layer of 800 is 80.
        return data.percent() ? value / 100 * layer : value;
    };
    const auto near = [&](const Ref<IBaseControl>& control) { return (control.get()->*axis.position)(); };
    const auto extent = [&](const Ref<IBaseControl>& control) { return (control.get()->*axis.size)(); };

    Place place;
    // The order of the three steps matters. A near side replaces the start that the centre gave,
    // and the far side stretches the control only if one of the two has set a start. A control of
    // 100 centred in a layer of 800 with an offset of 5 starts at 400 - 50 + 5 = 355.
    if (isSet(axis.centre)) {
        const auto anchor = data.anchor(axis.centre);
        const double centre = anchor ? near(anchor) + extent(anchor) / 2 : layer / 2;
        place.start = centre - size / 2 + offset(axis.centre);
    }
    if (isSet(axis.near)) {
        const auto anchor = data.anchor(axis.near);
        place.start = offset(axis.near) + (anchor ? near(anchor) + extent(anchor) : 0);
    }
    if (isSet(axis.far)) {
        const auto anchor = data.anchor(axis.far);
        const double end = (anchor ? near(anchor) : layer) - offset(axis.far);
        // With left 10 and right 20 in a layer of 800, the end is 780 and the size becomes 770.
        // With right 20 alone, a control of 100 keeps its size and starts at 680. Where the end
        // lies before the start, the size is held at 0.
        if (place.start)
            place.size = std::max(NumberUtils::correct(end - *place.start), 0.0);
        else
            place.start = NumberUtils::correct(end - size);
    }
    return place;
}

/// Keeps a stretched place within the data's greatest width.
Place narrowed(const Place& place, const UILayoutData& data) {
    // Only a stretched place is narrowed, and place() gives a size only together with a start, so
    // the start can be read below without a check.
    if (!place.size || std::isnan(data.maxWidth())) return place;
    double lacking = std::max(data.maxWidth() - *place.size, 0.0);
    // Steps are counted down from the greatest width and rounded up, so the result never exceeds
    // the stretched size. With a greatest width of 500, a step of 50 and a size of 430, 70 is
    // lacking, which becomes 100, and the width is 400.
    if (data.widthStep() > 0) lacking = std::ceil(lacking / data.widthStep()) * data.widthStep();
    const double width = std::max(data.maxWidth() - lacking, 0.0);
    // What is cut off is shared by both sides, which keeps the middle in place: a start of 10 with
    // 430 narrowed to 400 becomes 25.
    return {*place.start + (*place.size - width) / 2, width};
}

/// Counts how deep the updates of one control are nested: controls that are anchored to each other may never settle.
class Nesting {
public:
    explicit Nesting(int& depth) : _depth(depth) {
        // Throws before counting. The destructor does not run for an object whose constructor
        // threw, so the depth stays balanced.
        if (_depth >= UILayout::MAX_CYCLES) throw UIError("Anchor cycle detected!");
        ++_depth;
    }
    ~Nesting() { --_depth; }

private:
    int& _depth;
};

}  // namespace

void UIControl::setLayoutData(const Ref<UILayoutData>& data) {
    // Giving the same data again adds no second listener, but still works out the place anew.
    if (data != _layoutData) {
        leaveLayoutData();
        _layoutData = data;
        if (data) data->onUpdated().add(on<&UIControl::onLayoutDataUpdated>(this));
    }
    if (data) return onLayoutDataUpdated();

    // Without data, the bounds that a layout had given fall back to the measured values. Fixed
    // bounds keep their priority and are not touched.
    for (const Bound bound : {X, Y, WIDTH, HEIGHT}) {
        if (boundPriority(bound) != PRIORITY_LAYOUT) continue;
        _priorities[bound] = PRIORITY_MEASURED;
        applyBound(bound, getBound(bound));
    }
}

void UIControl::onLayoutDataUpdated() {
    // Anchors are watched before the bounds are worked out, so a move that the update itself sets
    // off in an anchor is already heard.
    watchAnchors();
    updateHorizontalBounds();
    updateVerticalBounds();
}

void UIControl::leaveLayoutData() {
    if (_layoutData) _layoutData->onUpdated().remove(on<&UIControl::onLayoutDataUpdated>(this));
    // Has to be cleared before watchAnchors(), which then finds no anchor on any side and removes
    // the remaining listeners.
    _layoutData = nullptr;
    watchAnchors();
}

/// Listens to the edges of the anchors that face this control, and leaves those that stay the same alone.
void UIControl::watchAnchors() {
    using Edge = UISignal<IBaseControl&>& (IBaseControl::*)();
    // The edges match what place() reads: the left side hangs on the anchor's right edge, the
    // right side on its left one. A centred control needs both edges, since either of them shifts
    // the anchor's middle.
    static constexpr std::pair<Side, Edge> EDGES[] = {
        {Side::LEFT, &IBaseControl::onRightBoundMoved},      {Side::TOP, &IBaseControl::onBottomBoundMoved},
        {Side::RIGHT, &IBaseControl::onLeftBoundMoved},      {Side::BOTTOM, &IBaseControl::onTopBoundMoved},
        {Side::HORIZONTAL, &IBaseControl::onLeftBoundMoved}, {Side::HORIZONTAL, &IBaseControl::onRightBoundMoved},
        {Side::VERTICAL, &IBaseControl::onTopBoundMoved},    {Side::VERTICAL, &IBaseControl::onBottomBoundMoved},
    };
    if (_anchors.empty() && (!_layoutData || !_layoutData->hasAnchor())) return;

    const auto watches = [](const std::vector<AnchorWatch>& list, const IBaseControl* anchor, Edge edge) {
        // An anchor that is gone locks to null and so matches no living control.
        return std::ranges::any_of(list, [&](auto& w) { return w.edge == edge && w.anchor.lock().get() == anchor; });
    };
    const auto listener = on<&UIControl::onAnchorResized>(this);

    std::vector<AnchorWatch> before;
    // The new list is built from nothing and compared with the old one. An anchor used for both
    // LEFT and HORIZONTAL asks for its right edge twice, but is entered and listened to once.
    before.swap(_anchors);
    for (const auto& [side, edge] : EDGES) {
        const auto anchor = _layoutData ? _layoutData->anchor(side) : nullptr;
        if (!anchor || watches(_anchors, anchor.get(), edge)) continue;
        _anchors.push_back({anchor, edge});
        if (!watches(before, anchor.get(), edge)) (anchor.get()->*edge)().add(listener);
    }
    for (const AnchorWatch& old : before)
        if (const auto anchor = old.anchor.lock(); anchor && !watches(_anchors, anchor.get(), old.edge))
            (anchor.get()->*old.edge)().remove(listener);
}

void UIControl::onAnchorResized(IBaseControl& anchor) {
    if (!_layoutData) return;
    const auto isAnchor = [&](Side side) { return _layoutData->anchor(side).get() == &anchor; };
    if (isAnchor(Side::LEFT) || isAnchor(Side::RIGHT) || isAnchor(Side::HORIZONTAL)) updateHorizontalBounds();
    // The horizontal update may reach listeners that take the layout data away, so it is checked
    // again before the vertical one.
    if (!_layoutData) return;
    if (isAnchor(Side::TOP) || isAnchor(Side::BOTTOM) || isAnchor(Side::VERTICAL)) updateVerticalBounds();
}

void UIControl::setLayerBounds(double width, double height) {
    // The new size is stored before the update, so an update nested in this one already reckons
    // with it. Only the direction that changed is worked out.
    if (width != _layerWidth) {
        _layerWidth = width;
        updateHorizontalBounds();
    }
    if (height != _layerHeight) {
        _layerHeight = height;
        updateVerticalBounds();
    }
}

// The size before scaling counts, so that a control grows around the place that the layout gives it.

void UIControl::updateHorizontalBounds() {
    if (!_layoutData) return;
    const Nesting nesting(_layoutDepth);
    const Place to = narrowed(place(*_layoutData, HORIZONTAL, _layerWidth, _animationTransform.width()), *_layoutData);
    // Changes to width and x wait in the transform and pass down together, so no listener sees the
    // new width at the old x. They pass while the nesting still counts; anchors that answer each
    // other therefore come back here one level deeper each time, until the limit throws.
    _layoutTransform.inOneGo([&] {
        if (to.size) setLayoutWidth(*to.size);
        if (to.start) setLayoutX(*to.start);
    });
}

void UIControl::updateVerticalBounds() {
    if (!_layoutData) return;
    const Nesting nesting(_layoutDepth);
    // The greatest width and its step have no counterpart here, so a stretched height is used as
    // it comes.
    const Place to = place(*_layoutData, VERTICAL, _layerHeight, _animationTransform.height());
    _layoutTransform.inOneGo([&] {
        if (to.size) setLayoutHeight(*to.size);
        if (to.start) setLayoutY(*to.start);
    });
}

std::string UIControl::describeLayout() const {
    const auto number = [](double value) { return toText(NumberUtils::correct(value)); };
    std::string text = type().name() + " #" + std::to_string(_hashCode) + " [" + number(x()) + ", " + number(y()) +
                       ", " + number(width()) + ", " + number(height()) + "]";
    if (!_layoutData) return text;
    // Sides without a value are left out, even if they have an anchor.
    for (const auto& [side, letter] : {std::pair{Side::LEFT, " L"},
                                       {Side::TOP, " T"},
                                       {Side::RIGHT, " R"},
                                       {Side::BOTTOM, " B"},
                                       {Side::HORIZONTAL, " H"},
                                       {Side::VERTICAL, " V"}})
        if (const double value = _layoutData->value(side); !std::isnan(value))
            text += letter + number(value) + (_layoutData->percent() ? "%" : "");
    return text;
}

}  // namespace brinvale
