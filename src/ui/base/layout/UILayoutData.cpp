/*
 * Holds the distances, offsets and anchors that say where a control sits, and tells listeners when
 * they change. It computes no positions itself: whoever listens reads the values back. The six
 * sides share two arrays indexed by Side, so the named accessors come down to setValue and
 * setAnchor. Setters store first and dispatch afterwards, so a listener finds the new value in
 * place.
 */
#include "ui/base/layout/UILayoutData.h"

#include <algorithm>

#include "base/ClassTable.h"

namespace brinvale {

void UILayoutData::setValue(Side side, double value) {
    // UNSET is not-a-number, which never equals itself: clearing a side that is already clear
    // still dispatches, while setting 5 over 5 doesn't.
    if (value == _values[side]) return;
    _values[side] = value;
    _updated.dispatch();
}

void UILayoutData::setAnchor(Side side, const Ref<IBaseControl>& anchor) {
    // Anchors are held weakly. One that has been destroyed locks to null, so clearing it
    // afterwards counts as no change.
    if (anchor == _anchors[side].lock()) return;
    _anchors[side] = anchor;
    _updated.dispatch();
}

void UILayoutData::setMaxWidth(double width) {
    _maxWidth = width;
    _updated.dispatch();
}

void UILayoutData::setWidthStep(double step) {
    _widthStep = step;
    _updated.dispatch();
}

void UILayoutData::setPercent(bool percent) {
    if (percent == _percent) return;
    _percent = percent;
    _updated.dispatch();
}

bool UILayoutData::hasAnchor() const {
    // A destroyed anchor counts as none; nothing is dispatched at the moment it goes.
    return std::ranges::any_of(_anchors, [](const auto& anchor) { return !anchor.expired(); });
}

Ref<UILayoutData> UILayoutData::clone() const {
    const auto copy = make<UILayoutData>();
    // Fields are written directly, past the setters. The copied anchors are weak too and point to
    // the same siblings. The result is a plain UILayoutData, even for a FillLayoutData.
    copy->_values = _values;
    copy->_anchors = _anchors;
    copy->_maxWidth = _maxWidth;
    copy->_widthStep = _widthStep;
    copy->_percent = _percent;
    return copy;
}

const ClassTable& UILayoutData::classTable() {
    using Data = UILayoutData;
    static const ClassTable table =
        ClassTable::of<Data>("UILayoutData", Object::classTable())
            .property("left", "Float", &Data::left, &Data::setLeft)
            .property("top", "Float", &Data::top, &Data::setTop)
            .property("right", "Float", &Data::right, &Data::setRight)
            .property("bottom", "Float", &Data::bottom, &Data::setBottom)
            .property("horizontal", "Float", &Data::horizontal, &Data::setHorizontal)
            .property("vertical", "Float", &Data::vertical, &Data::setVertical)
            .property("maxWidth", "Float", &Data::maxWidth, &Data::setMaxWidth)
            .property("widthStep", "Float", &Data::widthStep, &Data::setWidthStep)
            .property("percent", "Bool", &Data::percent, &Data::setPercent)
            .property("leftAnchor", "IBaseControl", &Data::leftAnchor, &Data::setLeftAnchor)
            .property("topAnchor", "IBaseControl", &Data::topAnchor, &Data::setTopAnchor)
            .property("rightAnchor", "IBaseControl", &Data::rightAnchor, &Data::setRightAnchor)
            .property("bottomAnchor", "IBaseControl", &Data::bottomAnchor, &Data::setBottomAnchor)
            .property("horizontalAnchor", "IBaseControl", &Data::horizontalAnchor, &Data::setHorizontalAnchor)
            .property("verticalAnchor", "IBaseControl", &Data::verticalAnchor, &Data::setVerticalAnchor)
            .signal("onUpdated", "UISignal<Void -> Void>")
            .creatable();
    return table;
}

FillLayoutData::FillLayoutData() {
    // Zero differs from the initial UNSET, so all four distances count as set; the two centre
    // offsets stay unset.
    setLeft(0);
    setTop(0);
    setRight(0);
    setBottom(0);
}

const ClassTable& FillLayoutData::classTable() {
    static const ClassTable table =
        ClassTable::of<FillLayoutData>("FillLayoutData", UILayoutData::classTable()).creatable();
    return table;
}

}  // namespace brinvale
