#pragma once

namespace brinvale {

/// What the player drags and zooms. Positions and distances are stage pixels.
class IScreenInteractionTarget {
public:
    virtual ~IScreenInteractionTarget() = default;

    /// A pinch gives a factor and adds 0; the wheel gives the factor 1 and something to add.
    virtual void zoom(double scaleMul, double scaleAdd, double focusX, double focusY) = 0;

    virtual void touchDown(double x, double y) = 0;
    /// Every release, also that of a press which began on a window.
    virtual void touchUp(double x, double y) = 0;

    virtual void startDragging(double x, double y) = 0;
    /// Where the pointer was, less where it is: above 0 when it moves left or up.
    virtual void drag(double distanceX, double distanceY) = 0;
    virtual void stopDragging(double x, double y) = 0;
};

}  // namespace brinvale
