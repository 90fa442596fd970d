/*
 * Turns a press that lasts into a series of signals. The press starts a frame listener, which
 * compares the clock with the time of the current step and fires when that is due; letting go,
 * leaving the button, a new plan or the end of the steps takes the listener away again.
 */
#include "ui/controls/HoldDownButton.h"

#include "platform/Platform.h"

namespace brinvale {

void HoldDownButton::init() {
    Button::init();
    // Taken from interaction() and not from Button's own signals, which wait for a press
    // animation: the hold has to start with the press itself.
    interaction().onMouseDown().add(on<&HoldDownButton::startHold>(this));
    interaction().onMouseUp().add(on<&HoldDownButton::stopHold>(this));
    interaction().onMouseOut().add(on<&HoldDownButton::stopHold>(this));
}

void HoldDownButton::onDispose() {
    _fired.removeAll();
    stopHold();
    Button::onDispose();
}

void HoldDownButton::setTriggerTimes(const std::vector<Ref<TriggerTime>>& times) {
    if (times == _triggerTimes) return;
    // Before the list changes, because _step is an index into the old one.
    stopHold();
    _triggerTimes = times;
    std::erase(_triggerTimes, nullptr);
}

// With a plan, _step has to be inside it. After the last step it isn't, but then _isHeld is false
// and fireWhenDue() returns before it asks.
HoldDownButton::Step HoldDownButton::step() const {
    if (_triggerTimes.empty()) return {0, true};
    const TriggerTime& time = *_triggerTimes[_step];
    return {time.ms(), time.repeat()};
}

void HoldDownButton::startHold() {
    _isHeld = true;
    _step = 0;
    _stepStart = platform().clock().millis();
    framework().addFrameListener(on<&HoldDownButton::fireWhenDue>(this));
    // A first step of 0 ms fires with the press, not a frame later.
    if (step().ms == 0) fireWhenDue();
}

void HoldDownButton::stopHold() {
    _isHeld = false;
    framework().removeFrameListener(on<&HoldDownButton::fireWhenDue>(this));
}

/// Once a frame at most. What a slow frame has missed follows with the next ones.
void HoldDownButton::fireWhenDue() {
    if (!_isHeld) return;
    const auto [ms, repeat] = step();
    if (platform().clock().millis() - _stepStart < ms) return;

    // Counts from when the step was due, not from now, so that delays don't add up. With steps of
    // 500 and then 100 repeating, a press at 1000 and a first frame at 1730, this gives 1500, and
    // the next two frames fire for 1600 and 1700.
    _stepStart += ms;
    if (!repeat && ++_step >= _triggerTimes.size()) stopHold();
    // Comes last, when the next step is already set, so that a listener may end the hold or change
    // the plan.
    _fired.dispatch();
}

const ClassTable& TriggerTime::classTable() {
    static const ClassTable table = ClassTable::of<TriggerTime>("TriggerTime", Object::classTable())
                                        .property("ms", "Int", &TriggerTime::ms, &TriggerTime::setMs)
                                        .property("repeat", "Bool", &TriggerTime::repeat, &TriggerTime::setRepeat)
                                        .creatable();
    return table;
}

const ClassTable& HoldDownButton::classTable() {
    static const ClassTable table = ClassTable::of<HoldDownButton>("HoldDownButton", Button::classTable())
                                        .property("triggerTimes", "Array<TriggerTime>", &HoldDownButton::triggerTimes,
                                                  &HoldDownButton::setTriggerTimes)
                                        .creatable(madeWithFactory<HoldDownButton>);
    return table;
}

// For tests of the hold

void TestHoldDownButton::init() {
    HoldDownButton::init();
    onTriggered().add(on<&TestHoldDownButton::changeText>(this));
}

// The dice start from their default seed, so each new button shows the same series.
void TestHoldDownButton::changeText() { setText(std::to_string(std::uniform_int_distribution(0, 1000)(_dice))); }

const ClassTable& TestHoldDownButton::classTable() {
    static const ClassTable table =
        ClassTable::of<TestHoldDownButton>("TestHoldDownButton", HoldDownButton::classTable())
            .creatable(madeWithFactory<TestHoldDownButton>);
    return table;
}

}  // namespace brinvale
