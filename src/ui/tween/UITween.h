#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/Signal.h"

namespace brinvale {

class UIFramework;

/// Moves one number of one object, by name, frame by frame. The object isn't kept for it.
class UITween : public Object {
public:
    /// Turns the share of time that has passed into the share of the way.
    using Transition = std::function<double(double)>;

    explicit UITween(UIFramework& framework);

    /// Starts fast and comes to rest softly.
    static double defaultUITween(double t);

    void setTarget(const Ref<Object>& target) { _target = target; }
    void setProperty(const std::string& name) { _property = name; }

    /// Ignored while it runs. Without a duration the value is set at once, and nothing is told; without a transition
    /// it moves evenly.
    void start(double targetValue, int milliseconds, Transition transition = nullptr);
    /// Leaves the value where it is.
    void stop();
    /// Sets the target value.
    void finish();
    bool running() const { return _running; }

    UISignal<>& onStop() { return _stopped; }

protected:
    void onDispose() override;

private:
    void updateProgress();
    void setValue(double value);

    Ref<UIFramework> _framework;
    Weak<Object> _target;
    std::string _property;
    Transition _transition;
    double _from = 0, _to = 0;
    std::int64_t _startTime = 0;
    int _duration = 0;
    bool _running = false;
    UISignal0 _stopped;
};

}  // namespace brinvale
