#pragma once

#include "base/Signal.h"
#include "pellor/PellorMachine.h"

namespace brinvale {

/// The states of a view, or those of one control (linked to its view's). Knows whether anything depends on the pointer,
/// so that a control only follows it when there is need.
class UIStateMachine : public PellorMachine {
public:
    void setValue(const Value& value, const std::vector<std::string>& states) override;

    /// Whether there are values for "mouseOver".
    bool interaction() const { return _interaction; }
    /// Told once, when the first of them comes.
    UISignal<>& interactionObservers() { return _interactionObservers; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    bool _interaction = false;
    UISignal0 _interactionObservers;
};

}  // namespace brinvale
