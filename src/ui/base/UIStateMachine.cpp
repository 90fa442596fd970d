/*
 * Adds one thing to the machine's values: a flag that goes up for good at the first value for the
 * hover state, and a single call to its observers.
 */
#include "ui/base/UIStateMachine.h"

#include <algorithm>

#include "ui/base/UIControl.h"

namespace brinvale {

void UIStateMachine::setValue(const Value& value, const std::vector<std::string>& states) {
    // The base goes first, so observers are told after it has taken the value.
    PellorMachine::setValue(value, states);
    if (_interaction || std::ranges::find(states, UIControl::MOUSE_OVER) == states.end()) return;
    _interaction = true;
    _interactionObservers.dispatch();
}

void UIStateMachine::onDispose() {
    _interactionObservers.removeAll();
    PellorMachine::onDispose();
}

const ClassTable& UIStateMachine::classTable() {
    static const ClassTable table = ClassTable::of<UIStateMachine>("UIStateMachine", Object::classTable());
    return table;
}

}  // namespace brinvale
