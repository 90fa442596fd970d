#pragma once

#include "base/Object.h"

namespace brinvale {

/// One slot on the page of a list, or the part of its texture that an image shows.
class Position : public Object {
public:
    /// Marks a side that isn't set.
    static constexpr double DEFAULT_VALUE = -999999999;

    /// The slot that fills from the corner.
    static Ref<Position> getDefault();
    /// The same slot on the following page.
    Ref<Position> cloneOffset() const;

    double x() const { return _x; }
    void setX(double x) { _x = x; }
    double y() const { return _y; }
    void setY(double y) { _y = y; }
    double width() const { return _width; }
    void setWidth(double width) { _width = width; }
    double height() const { return _height; }
    void setHeight(double height) { _height = height; }

    /// Whether x and width, or y and height, are percentages of the user's own size.
    bool percentX() const { return _percentX; }
    void setPercentX(bool percent) { _percentX = percent; }
    bool percentY() const { return _percentY; }
    void setPercentY(bool percent) { _percentY = percent; }
    void setPercent(bool percent) { _percentX = _percentY = percent; }

    /// In pages, along the direction in which the list scrolls.
    double offset() const { return _offset; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    double _x = DEFAULT_VALUE, _y = DEFAULT_VALUE, _width = DEFAULT_VALUE, _height = DEFAULT_VALUE;
    bool _percentX = true, _percentY = true;
    double _offset = 0;
};

}  // namespace brinvale
