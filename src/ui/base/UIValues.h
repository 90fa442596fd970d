#pragma once

#include "base/Object.h"

namespace brinvale {

/// A point in UI units.
struct UIPoint {
    double x = 0, y = 0;
    bool operator==(const UIPoint&) const = default;
};

/// An area in UI units; as a nine-slice, the sizes of the left, top, right and bottom edges.
struct UIRectangle {
    double x = 0, y = 0, width = 0, height = 0;
    bool operator==(const UIRectangle&) const = default;
};

/// A real that a group shares with its children.
class UIFloat : public Object {
public:
    explicit UIFloat(double value = 0) : value(value) {}
    double value;

    /// The 1 that stands for "no scale"; known by being this very object.
    static const Ref<UIFloat>& identity();
};

}  // namespace brinvale
