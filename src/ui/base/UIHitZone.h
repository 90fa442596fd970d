#pragma once

#include <memory>

#include "base/Signal.h"
#include "ui/base/UIValues.h"

namespace brinvale {

class UIControl;
class UIFramework;

/// The pointer input of one control. Back-ends report what happens to the control's native part; the zone keeps the
/// state and tells whoever listens. Game code may press a control by itself.
class UIHitZone : public Object {
public:
    enum SignalKind { OVER = 1, OUT = 2, UP = 4, DOWN = 8, TRIGGERED = 16, WHEEL = 32 };

    UIHitZone(UIControl& target, UIFramework& framework);

    UISignal<>& onMouseOver() { return demand(_over, OVER); }
    UISignal<>& onMouseOut() { return demand(_out, OUT); }
    UISignal<>& onMouseDown() { return demand(_down, DOWN); }
    UISignal<>& onMouseUp() { return demand(_up, UP); }
    /// Pressed and let go on the same control.
    UISignal<>& onTriggered() { return demand(_triggered, TRIGGERED); }
    /// How far the wheel turned.
    UISignal<double>& onMouseWheel() { return demand(_wheel, WHEEL); }
    /// Whether anybody has asked for the signal.
    bool hasSignal(SignalKind kind) const { return _made & kind; }

    // What the native part reports. Nothing gets through while the zone is paused.
    virtual void nativeOver();
    virtual void nativeOut();
    void nativeDown();
    void nativeUp();
    void nativeClick();
    void nativeWheel(double delta);

    /// Presses the control as a pointer that comes to it would.
    void fakeDown();
    void fakeUp();
    void fakeTriggered();
    /// The pointer is gone, wherever it went.
    void fakeOut();

    bool mouseOver() const { return _mouseOver; }
    void setMouseOver(bool over) { _mouseOver = over; }
    bool mouseDown() const { return _mouseDown; }
    void setMouseDown(bool down) { _mouseDown = down; }
    /// A disabled control's zone is paused. Any change ends a hover and a press.
    bool paused() const { return _paused; }
    virtual void setPaused(bool paused);

    /// Whether a point of the stage, in UI units, lies in the target's area. Edges belong to it.
    bool hitTest(const UIPoint& point) const;
    Ref<UIControl> target() const { return _target.lock(); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    /// Somebody wants to know about this kind of event for the first time: back-ends begin to hear it. The base hears
    /// the wheel through the framework.
    virtual void listen(SignalKind kind);
    /// Back-ends stop hearing first.
    void onDispose() override;

    UIFramework& framework() const { return *_framework; }

private:
    template <class Signal>
    Signal& demand(Signal& signal, SignalKind kind) {
        if (!hasSignal(kind)) begin(kind);
        return signal;
    }
    void begin(SignalKind kind);

    Weak<UIControl> _target;
    Ref<UIFramework> _framework;
    UISignal0 _over, _out, _down, _up, _triggered;
    UISignal1<double> _wheel;
    int _made = 0;
    bool _paused = false;
    bool _mouseOver = false;
    bool _mouseDown = false;
};

}  // namespace brinvale
