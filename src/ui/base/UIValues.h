#pragma once

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

// In UI units.
using UIPoint = Point;
using UIRectangle = Rect;

/// A real that a group shares with its children.
class UIFloat : public Object {
public:
    explicit UIFloat(double value = 0) : value(value) {}
    double value;

    /// The 1 that stands for "no scale"; known by being this very object.
    static const Ref<UIFloat>& identity();
};

}  // namespace brinvale
