#pragma once

#include "platform/Window.h"

namespace brinvale {

/// Something that the pointer has done, in stage pixels.
struct MouseInput : PointerEvent {
    enum Kind { DOWN, MOVE, UP, WHEEL, LEAVE };

    MouseInput(Kind kind, const PointerEvent& event) : PointerEvent(event), kind(kind) {}

    Kind kind;
    /// Something has taken the pointer here. What lies below isn't found any more, but still hears, so that a press or
    /// a hover can end.
    bool isCovered = false;
};

}  // namespace brinvale
