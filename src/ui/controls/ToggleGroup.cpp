/*
 * Keeps at most one member selected by listening to each member's own signal. A member that
 * becomes selected leads to setIndex(), which unselects the others and then reports the change;
 * one that unselects itself is selected again. These calls come back into the group, and they end
 * because setIndex() ignores the present index and has stored the new one before it touches a
 * member.
 */
#include "ui/controls/ToggleGroup.h"

#include <algorithm>

#include "base/ClassTable.h"

namespace brinvale {

void ToggleGroup::addToggle(const Ref<ICanBeSelected>& control) {
    if (!control || indexOf(control) >= 0) return;
    control->setSelected(false);
    control->onSelected().add(listener(static_cast<int>(_members.size())));
    _members.push_back(control);
}

void ToggleGroup::clearToggles() {
    // Builds the same listener again from the index to remove it, so members must keep their
    // places while they are in the group.
    for (std::size_t i = 0; i < _members.size(); ++i) _members[i]->onSelected().remove(listener(static_cast<int>(i)));
    // Has to come before the list is emptied, as it goes through the members to unselect them.
    setIndex(-1);
    _members.clear();
}

void ToggleGroup::onDispose() {
    _selectedChanged.removeAll();
    _selectedIndexChanged.removeAll();
    clearToggles();
}

Callback<bool> ToggleGroup::listener(int index) {
    return on(this, std::to_string(index), [this, index](bool selected) { onMemberSelected(index, selected); });
}

void ToggleGroup::onMemberSelected(int index, bool selected) {
    if (selected) return setIndex(index);
    // Only another member takes the selection away.
    if (const auto chosen = selectedControl()) chosen->setSelected(true);
}

void ToggleGroup::setIndex(int index) {
    if (index == _index || index < -1 || index >= static_cast<int>(_members.size())) return;
    // Going from 0 to 2, member 0 reports that it is unselected, and onMemberSelected() must
    // already find member 2 as the chosen one. With the old index it would select member 0 again.
    _index = index;
    // A listener may add or clear members during the loop, so it runs over a copy.
    const auto members = _members;
    for (std::size_t i = 0; i < members.size(); ++i) members[i]->setSelected(static_cast<int>(i) == _index);
    _selectedChanged.dispatch(selectedControl());
    _selectedIndexChanged.dispatch(_index);
}

Ref<ICanBeSelected> ToggleGroup::selectedControl() const { return _index < 0 ? nullptr : _members[_index]; }

int ToggleGroup::indexOf(const Ref<ICanBeSelected>& control) const {
    const auto found = std::ranges::find(_members, control);
    return found == _members.end() ? -1 : static_cast<int>(found - _members.begin());
}

const ClassTable& ToggleGroup::classTable() {
    static const ClassTable table = ClassTable::of<ToggleGroup>("ToggleGroup", Object::classTable())
                                        .property("index", "Int", &ToggleGroup::index, &ToggleGroup::setIndex)
                                        .property("selectedControl", "ICanBeSelected", &ToggleGroup::selectedControl,
                                                  &ToggleGroup::setSelectedControl);
    return table;
}

}  // namespace brinvale
