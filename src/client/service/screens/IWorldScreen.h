#pragma once

#include "base/Signal.h"

namespace brinvale {

/// The city or the map, as the windows that hang over it see it.
class IWorldScreen {
public:
    virtual ~IWorldScreen() = default;

    virtual bool isRendered() const = 0;
    /// True when the screen starts, false when it stops.
    virtual UISignal<bool>& onStarted() = 0;

    /// The point of the world in the middle of the stage.
    virtual double cameraX() const = 0;
    virtual double cameraY() const = 0;
    /// Stage pixels for one unit of the world, and the most that there may be.
    virtual double cameraZoom() const = 0;
    virtual double maxScale() const = 0;
    /// x, y and zoom at every move. While it is told, cameraX() and cameraY() still answer the place before.
    virtual UISignal<double, double, double>& onCameraUpdate() = 0;

    /// The screen takes no input while a modal window is open.
    virtual void pauseInteraction() = 0;
    virtual void resumeInteraction() = 0;
};

}  // namespace brinvale
