#pragma once

#include <vector>

#include "tween/Tween.h"

namespace brinvale {

struct TweenOptions {
    /// Seconds that have already passed; less than 0 waits first. The start values are read when the motion begins.
    double passed = 0;
    /// Runs beside other tweens of the same properties, which are stopped otherwise, those that still wait included.
    bool beside = false;
    /// How often it starts over from the first values.
    int repeats = 0;
    Callback<> onUpdate;
    Callback<> onComplete;

    static constexpr int FOREVER = -1;
};

/// Everything that moves by itself: numeric properties, motions along paths, sequences and one-shot timers, on the time
/// that advance() is given. What is over as soon as it starts completes inside the starting call. After a long frame
/// the ends are told in order of their time, and what one of them starts begins at that time.
class Tweens {
public:
    Ref<Tween> to(TweenProperty property, MotionPath goal, double seconds, Easing easing = easing::expoOut,
                  TweenOptions options = {});
    /// Several properties in step, as the x and y of a ship.
    Ref<Tween> to(std::vector<TweenGoal> goals, double seconds, Easing easing = easing::expoOut,
                  TweenOptions options = {});
    Ref<Tween> sequence(std::vector<TweenStep> steps, TweenOptions options = {});
    /// A one-shot timer; it belongs to the owner of the callback.
    Ref<Tween> after(double seconds, Callback<> done, double passed = 0);

    /// Stops everything that moves a property of the object, and its timers. Nothing completes.
    void stop(const Object* object);
    void stop(const TweenProperty& property);

    /// Time stands still until the next reset or resume.
    void pause() { _paused = true; }
    void resume() { _paused = false; }
    /// Forgets all tweens and starts afresh.
    void reset();

    void advance(double ms);

    /// Whether something is on a way of its own that takes a second at most, such as a window that opens. Ships sail
    /// for longer, and what bobs begins anew.
    bool isAnythingQuick() const;

private:
    Ref<Tween> earliestDue(double until) const;
    void sweep();

    std::vector<Ref<Tween>> _running;
    double _now = 0;
    bool _paused = false;
};

/// The process's tweens, moved on once a frame.
Tweens& tweens();

}  // namespace brinvale
