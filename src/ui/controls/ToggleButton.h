#pragma once

#include "ui/controls/Button.h"

namespace brinvale {

/// A button that stays selected until the next click. Descriptions give it other values for "selected".
class ToggleButton : public Button, public virtual ICanBeSelected {
public:
    using Button::Button;
    void init() override;

    bool selected() const override { return _selected; }
    void setSelected(bool selected) override;
    UISignal<bool>& onSelected() override { return _onSelected; }

    void setInternalState(const Ref<UIStateMachine>& machine) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void toggle() { setSelected(!_selected); }
    void showSelected();

    bool _selected = false;
    UISignal1<bool> _onSelected;
};

}  // namespace brinvale
