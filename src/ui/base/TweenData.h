#pragma once

#include <array>

#include "base/Signal.h"
#include "ui/base/UIAnimation.h"

namespace brinvale {

class UIControl;
class UIFramework;

/// Short animations that follow the pointer on one control: it comes, leaves, presses and lets go. One plays at a time.
/// A press and a release interrupt whatever plays; the release waits for the press to be seen, and leaving waits for
/// everything.
///
/// A button hands out the signals of this class in place of its hit zone's, so that a press is told when its animation
/// has been seen. Animations move the control's animation data and leave its own place alone.
class TweenData : public Object {
public:
    explicit TweenData(UIFramework& framework);

    /// Played once, when the control gets this data.
    const Ref<UIAnimation>& animationStart() const { return _animations[START]; }
    void setAnimationStart(const Ref<UIAnimation>& animation) { _animations[START] = animation; }
    const Ref<UIAnimation>& animationOver() const { return _animations[OVER]; }
    void setAnimationOver(const Ref<UIAnimation>& animation) { _animations[OVER] = animation; }
    const Ref<UIAnimation>& animationOut() const { return _animations[OUT]; }
    void setAnimationOut(const Ref<UIAnimation>& animation) { _animations[OUT] = animation; }
    const Ref<UIAnimation>& animationDown() const { return _animations[DOWN]; }
    void setAnimationDown(const Ref<UIAnimation>& animation) { _animations[DOWN] = animation; }
    const Ref<UIAnimation>& animationUp() const { return _animations[UP]; }
    void setAnimationUp(const Ref<UIAnimation>& animation) { _animations[UP] = animation; }

    /// Whether the framework plays such animations at all.
    bool enabled() const;

    /// Follows the control's hit zone from now on; none lets go of it.
    void setTarget(const Ref<UIControl>& control);

    /// Other data has taken its place. It plays nothing until it is the control's again, but still tells those who
    /// listen.
    void rest();

    /// What a button tells instead of its hit zone's signal, where there is an animation to wait for.
    UISignal<>& getDownFinished(UISignal<>& original);
    UISignal<>& getUpFinished(UISignal<>& original);

    /// The same animations for another control.
    Ref<TweenData> clone() const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    enum Animation { START, OVER, OUT, DOWN, UP, NONE };

    void onOver();
    void onOut();
    void onDown();
    void onUp();
    void onPointerUp();
    void onTriggered();
    void onCompleted();

    void listen(UIControl& control, bool listens);
    void run(Animation animation);
    void stop();
    bool isPlaying() const { return _playing != NONE; }

    Ref<UIFramework> _framework;
    std::array<Ref<UIAnimation>, NONE> _animations;
    Weak<UIControl> _control;
    Animation _playing = NONE;
    Ref<Tween> _tween;
    bool _upFollows = false;
    bool _outFollows = false;
    bool _isBinding = false;
    bool _isResting = false;
    UISignal0 _downFinished, _upFinished;
};

}  // namespace brinvale
