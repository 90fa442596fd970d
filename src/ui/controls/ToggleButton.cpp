/*
 * Flips a flag each time the button is triggered, shows it in the state machine if there is one,
 * and then tells the listeners. Clicks and outside callers both go through setSelected(), which
 * ignores a value that is already set.
 */
#include "ui/controls/ToggleButton.h"

#include "ui/base/UIStateMachine.h"

namespace brinvale {

void ToggleButton::init() {
    Button::init();
    interaction().onTriggered().add(on<&ToggleButton::toggle>(this));
}

void ToggleButton::onDispose() {
    _onSelected.removeAll();
    Button::onDispose();
}

void ToggleButton::setSelected(bool selected) {
    if (isDisposed()) return;  // its group may outlive it
    if (selected == _selected) return;
    _selected = selected;
    showSelected();
    _onSelected.dispatch(selected);
}

void ToggleButton::setInternalState(const Ref<UIStateMachine>& machine) {
    Button::setInternalState(machine);
    // setSelected() tells only the machine present at that time, so a new one has to be given the
    // state here.
    showSelected();
}

void ToggleButton::showSelected() {
    if (internalState()) internalState()->setState(_selected ? SELECTED : UNSELECTED);
}

const ClassTable& ToggleButton::classTable() {
    static const ClassTable table =
        ClassTable::of<ToggleButton>("ToggleButton", Button::classTable())
            .property("selected", "Bool", &ToggleButton::selected, &ToggleButton::setSelected)
            .creatable(madeWithFactory<ToggleButton>);
    return table;
}

}  // namespace brinvale
