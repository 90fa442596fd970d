#pragma once

#include <optional>

#include "base/Object.h"
#include "client/service/touch/IScreenInteractionTarget.h"

namespace brinvale {

class Stage;
class TouchProcessor;
struct MouseInput;
struct TouchData;
struct TouchProcessorEvent;

/// Makes presses, drags and zooms for one target out of what fingers do, or, on a device without touches, the mouse.
class UIInteractionService : public Object {
public:
    explicit UIInteractionService(Ref<Stage> stage);
    void init() override;

    /// An object, which isn't held; or nullptr. A change ends a drag without a word to the target that had it.
    IScreenInteractionTarget* mainTarget() const { return _mainTarget.lock().get(); }
    void setMainTarget(IScreenInteractionTarget* target);

    /// How many stage pixels a press moves, across or down, before it is a drag.
    double dragTolerance() const { return _dragTolerance; }

protected:
    /// Asked once, in init().
    virtual bool useTouchProcessor() const;
    /// Whether a press or the wheel at this point belongs to something else.
    virtual bool isBlocked(double, double) const { return false; }

    void onDispose() override;

private:
    void onMouseDown(const MouseInput& mouse);
    void onMouseMove(const MouseInput& mouse);
    void onMouseUp(const MouseInput& mouse);
    void onMouseWheel(const MouseInput& mouse);

    void onTouches(const TouchProcessorEvent& event);
    void onOneFinger(const TouchData& touch);
    void onTwoFingers(const TouchData& a, const TouchData& b);

    void updateDragging(double x, double y);
    void stopDragging(double x, double y);
    void lift(double x, double y);

    const Ref<Stage> _stage;
    Ref<TouchProcessor> _touchProcessor;
    Weak<IScreenInteractionTarget> _mainTarget;
    const double _dragTolerance;
    std::optional<int> _touchPointID;           // the finger that has pressed
    bool _touchDown = false;                    // the button has pressed, and is still down
    double _touchDownX = -1, _touchDownY = -1;  // of the press, then of the last step of the drag
    bool _dragging = false;
};

}  // namespace brinvale
