#pragma once

#include "base/Signal.h"

namespace brinvale {

/// Where the UI appears and where its frames and its input come from: the engine's window, or a stand-in in tests.
/// Everything here is in device pixels.
class UIStage : public Object {
public:
    /// The part of the screen that may be drawn on; 0 while there is none.
    virtual double width() const = 0;
    virtual double height() const = 0;

    /// Fingers don't hover: on a touch screen, letting go anywhere counts as leaving.
    virtual bool hasTouchScreen() const = 0;

    UISignal0 frame;  ///< before each drawing
    UISignal0 resized;
    UISignal0 activated;
    UISignal0 deactivated;

    /// x, y, and whether the button is down. Controls have heard of the same event before.
    UISignal3<double, double, bool> pressed, moved, released;
    /// x, y, and how far the wheel turned.
    UISignal3<double, double, double> wheeled;
};

}  // namespace brinvale
