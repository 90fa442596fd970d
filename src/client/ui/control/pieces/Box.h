#pragma once

#include <algorithm>

#include "engine/Geometry.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

/// Places and sizes a control that has no layout data. A side of less than nothing is nothing.
inline void setBox(IBaseControl& control, const Rect& box) {
    control.setX(box.x);
    control.setY(box.y);
    control.setWidth(std::max(box.width, 0.0));
    control.setHeight(std::max(box.height, 0.0));
}

}  // namespace brinvale
