#pragma once

#include "platform/Window.h"

namespace brinvale {

/// Something that the pointer has done, in stage pixels.
struct MouseInput : PointerEvent {
    enum Kind { DOWN, MOVE, UP, WHEEL, LEAVE };

    MouseInput(Kind kind, const PointerEvent& event) : PointerEvent(event), kind(kind) {}

    Kind kind;
    /// Something above has taken the pointer here: nothing below is found any more, but releases and leaving count.
    bool isCovered = false;
};

}  // namespace brinvale
