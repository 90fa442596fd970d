#pragma once

#include "ui/base/Behaviours.h"

namespace brinvale {

/// Whether the control is visible, and every group above it as well.
inline bool isOnShow(const IBaseControl& control) {
    const auto parent = control.parent();
    return control.visible() && (!parent || isOnShow(*parent));
}

}  // namespace brinvale
