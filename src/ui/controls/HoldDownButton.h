#pragma once

#include <cstdint>
#include <random>

#include "ui/controls/Button.h"

namespace brinvale {

/// One step of a hold: how long after the step before it, or after the press, it fires.
class TriggerTime : public Object {
public:
    int ms() const { return _ms; }
    void setMs(int ms) { _ms = ms; }
    /// Fires again and again until the button is let go; steps behind it are never reached.
    bool repeat() const { return _repeat; }
    void setRepeat(bool repeat) { _repeat = repeat; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    int _ms = 0;
    bool _repeat = false;
};

/// A button that fires while it is held, step by step. A click alone fires nothing.
class HoldDownButton : public Button {
public:
    using Button::Button;
    void init() override;

    UISignal<>& onTriggered() override { return _fired; }

    /// Without any, it fires with the press and with every frame. Another plan ends the hold.
    const std::vector<Ref<TriggerTime>>& triggerTimes() const { return _triggerTimes; }
    void setTriggerTimes(const std::vector<Ref<TriggerTime>>& times);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void startHold();
    void stopHold();
    void fireWhenDue();

    struct Step {
        int ms;
        bool repeat;
    };
    Step step() const;

    std::vector<Ref<TriggerTime>> _triggerTimes;
    UISignal0 _fired;
    bool _isHeld = false;
    std::size_t _step = 0;
    std::int64_t _stepStart = 0;  // when the step before it was due
};

/// Shows a random number with every step of a hold.
class TestHoldDownButton : public HoldDownButton {
public:
    using HoldDownButton::HoldDownButton;
    void init() override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    void changeText();

    std::minstd_rand _dice;
};

}  // namespace brinvale
