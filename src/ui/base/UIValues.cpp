/*
 * Defines the shared scale of 1, the two ways of making a special position, and the tables that
 * let text formats and positions be created and set by property name. The tables are built at
 * their first use and kept from then on.
 */
#include "ui/base/UIValues.h"

#include "base/ClassTable.h"
#include "ui/base/Position.h"
#include "ui/base/UITextFormat.h"

namespace brinvale {

// Each call gives the same object, and scales are told apart by object: another UIFloat that holds
// 1 is not the identity. Its value can be written, so nobody may change it in place, or everyone
// who shares it would be scaled.
const Ref<UIFloat>& UIFloat::identity() {
    static const Ref<UIFloat> one = make<UIFloat>(1);
    return one;
}

const ClassTable& UITextFormat::classTable() {
    static const ClassTable table = ClassTable::of<UITextFormat>("UITextFormat", Object::classTable())
                                        .property("font", "String", &UITextFormat::font, &UITextFormat::setFont)
                                        .property("size", "Int", &UITextFormat::size, &UITextFormat::setSize)
                                        .property("color", "Int", &UITextFormat::color, &UITextFormat::setColor)
                                        .property("bold", "Bool", &UITextFormat::bold, &UITextFormat::setBold)
                                        .property("alpha", "Float", &UITextFormat::alpha, &UITextFormat::setAlpha)
                                        .property("align", "String", &UITextFormat::align, &UITextFormat::setAlign)
                                        .creatable();
    return table;
}

// A new object for each call, so the caller may change it without touching anybody else's.
Ref<Position> Position::getDefault() {
    const auto position = make<Position>();
    position->_x = position->_y = position->_width = position->_height = 0;
    return position;
}

// The percent flags go along with the numbers, since they decide how x and y are to be read.
Ref<Position> Position::cloneOffset() const {
    const auto next = make<Position>();
    next->_x = _x;
    next->_y = _y;
    next->_width = _width;
    next->_height = _height;
    next->_percentX = _percentX;
    next->_percentY = _percentY;
    // A fixed 1, not a count: the clone of a clone has 1 as well.
    next->_offset = 1;
    return next;
}

const ClassTable& Position::classTable() {
    static const ClassTable table = ClassTable::of<Position>("Position", Object::classTable())
                                        .property("x", "Float", &Position::x, &Position::setX)
                                        .property("y", "Float", &Position::y, &Position::setY)
                                        .property("width", "Float", &Position::width, &Position::setWidth)
                                        .property("height", "Float", &Position::height, &Position::setHeight)
                                        .writeOnly("percent", "Bool", &Position::setPercent)
                                        .property("percentX", "Bool", &Position::percentX, &Position::setPercentX)
                                        .property("percentY", "Bool", &Position::percentY, &Position::setPercentY)
                                        .creatable();
    return table;
}

}  // namespace brinvale
