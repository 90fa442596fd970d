#pragma once

#include <vector>

#include "ui/base/Behaviours.h"

namespace brinvale {

/// Lets one of several controls be selected, such as tabs: selecting another one takes the selection over, and nothing
/// but the group can take it away. It neither owns nor ends its members.
class ToggleGroup : public Object {
public:
    /// The control comes unselected. One that is a member already stays as it is.
    void addToggle(const Ref<ICanBeSelected>& control);
    /// Nothing is selected afterwards.
    void clearToggles();

    /// -1 while nothing is selected. An index without a member changes nothing.
    int index() const { return _index; }
    void setIndex(int index);
    /// Selects nothing when it isn't a member.
    Ref<ICanBeSelected> selectedControl() const;
    void setSelectedControl(const Ref<ICanBeSelected>& control) { setIndex(indexOf(control)); }

    /// The selected control, or none.
    UISignal<const Ref<ICanBeSelected>&>& onSelectedChanged() { return _selectedChanged; }
    UISignal<int>& onSelectedIndexChanged() { return _selectedIndexChanged; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    int indexOf(const Ref<ICanBeSelected>& control) const;
    void onMemberSelected(int index, bool selected);
    Callback<bool> listener(int index);

    std::vector<Ref<ICanBeSelected>> _members;
    int _index = -1;
    UISignal1<const Ref<ICanBeSelected>&> _selectedChanged;
    UISignal1<int> _selectedIndexChanged;
};

}  // namespace brinvale
