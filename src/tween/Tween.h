#pragma once

#include <vector>

#include "base/Callback.h"
#include "tween/Easing.h"
#include "tween/MotionPath.h"
#include "tween/TweenProperty.h"

namespace brinvale {

/// Where one property is to go.
struct TweenGoal {
    TweenProperty property;
    MotionPath path;
};

/// One leg of a tween: some properties on their way together, or, without any, a pause.
struct TweenStep {
    std::vector<TweenGoal> goals;
    double seconds;
    Easing easing = easing::expoOut;

    static TweenStep pause(double seconds) { return {{}, seconds, easing::linear}; }
};

/// A motion, fade, timer or sequence under way; the handle to stop it or to hear of its end. Made by Tweens.
class Tween : public Object {
public:
    /// Over once it has ended or been stopped, or when an object that it moves has gone.
    bool isRunning() const;

    /// Ends it where it stands. Nothing is told.
    void stop();
    /// Takes everything to its goal and completes, now.
    void finish();

    void setOnComplete(Callback<> callback) { _onComplete = std::move(callback); }

private:
    friend class Tweens;

    template <class Test>
    bool anyGoal(Test test) const;
    bool belongsTo(const Object* object) const;
    bool moves(const TweenProperty& property) const;
    double due() const { return _begin + _steps[_step].seconds * 1000; }
    void update(double now);
    void arrive();
    void beginStep();
    void rewind();
    void set(double progress);
    void complete();

    std::vector<TweenStep> _steps;
    std::vector<std::vector<double>> _starts;  // of every step that has begun, the values that it found
    std::size_t _step = 0;
    double _begin = 0;  // of the step, in the clock's milliseconds
    int _repeats = 0;
    bool _ended = false;
    Callback<> _onUpdate;
    Callback<> _onComplete;
};

}  // namespace brinvale
