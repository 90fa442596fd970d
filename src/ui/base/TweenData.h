#pragma once

#include "base/Signal.h"
#include "ui/base/UIAnimation.h"

namespace brinvale {

class UIControl;
class UIFramework;
class UIHitZone;

/// Short animations that follow the pointer on one control: it comes, leaves, presses and lets go. One plays at a time.
/// A press and a release interrupt whatever plays; the release waits for the press, and leaving waits for everything.
///
/// A button hands out the signals of this class in place of its hit zone's, so that a press is told when its animation
/// has been seen.
class TweenData : public Object {
public:
    explicit TweenData(UIFramework& framework);

    /// Played once, when the control gets this data.
    const Ref<UIAnimation>& animationStart() const { return _start; }
    void setAnimationStart(const Ref<UIAnimation>& animation) { _start = animation; }
    const Ref<UIAnimation>& animationOver() const { return _over; }
    void setAnimationOver(const Ref<UIAnimation>& animation) { _over = animation; }
    const Ref<UIAnimation>& animationOut() const { return _out; }
    void setAnimationOut(const Ref<UIAnimation>& animation) { _out = animation; }
    const Ref<UIAnimation>& animationDown() const { return _down; }
    void setAnimationDown(const Ref<UIAnimation>& animation) { _down = animation; }
    const Ref<UIAnimation>& animationUp() const { return _up; }
    void setAnimationUp(const Ref<UIAnimation>& animation) { _up = animation; }

    /// Whether the framework plays such animations at all.
    bool enabled() const;

    /// Follows the control's hit zone from now on; none lets go of it.
    void setTarget(const Ref<UIControl>& control);

    /// What a button tells instead of its hit zone's signal, where there is an animation to wait for.
    UISignal<>& getDownFinished(UISignal<>& original);
    UISignal<>& getUpFinished(UISignal<>& original);
    UISignal<>& getTriggeredFinished(UISignal<>& original);

    /// The same animations for another control.
    Ref<TweenData> clone() const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void onOver();
    void onOut();
    void onDown();
    void onUp();
    void onTriggered();
    void onCompleted();

    void bindButtonEvents(UIHitZone& zone);
    void unbindButtonEvents();
    void runTween(const Ref<UIAnimation>& animation);
    void stopTween();
    bool isPlaying() const { return _playing != nullptr; }

    Ref<UIFramework> _framework;
    Ref<UIAnimation> _start, _over, _out, _down, _up;
    Weak<UIControl> _control;
    Ref<Tween> _tween;
    Ref<UIAnimation> _playing;
    bool _upFollows = false;
    bool _outFollows = false;
    bool _binding = false;
    UISignal0 _downFinished, _upFinished, _triggeredFinished;
};

}  // namespace brinvale
