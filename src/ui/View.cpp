/*
 * Builds the controls of a view from a shared description and tracks the current state of each
 * state set. The list of current states runs parallel to parsedStates(), so an index means the
 * same set in both. A state change is written to the list first and then passed to the state
 * machine; before instantiate() and after disposal there is no machine, and only the list changes.
 * Localized texts are looked up with those same current states.
 */
#include "ui/View.h"

#include <algorithm>

#include "base/Log.h"
#include "ui/base/UIStateMachine.h"
#include "ui/base/UITrace.h"
#include "ui/serialize/PlacedError.h"
#include "ui/serialize/describe/InstantiateContext.h"
#include "ui/utils/LocalizationUtil.h"

namespace brinvale {

// Each set begins in its first state, so a set must not be empty.
View::View(std::shared_ptr<const ViewDescriptor> description) : _description(std::move(description)) {
    for (const auto& set : parsedStates()) _currentStates.push_back(set->front());
}

// The machine gets its sets before the tree is built, because the context carries it to the
// controls. References are mapped last, when the whole tree exists and the root is known to be a
// control.
void View::instantiate(Object& factory) {
    _machine = make<UIStateMachine>();
    for (const auto& set : parsedStates()) _machine->addStates(set);
    InstantiateContext context(factory, _machine);
    _root = _description->root->instantiate(&context).asObject<IBaseControl>();
    if (!_root) throw PlacedError(_description->root->place(), "the root of a view must be a control");
    _components = context.components;
    context.mapReferences();
}

// The first set that contains the name takes it, and later sets with the same name stay as they
// are. An unknown name changes nothing and is only logged.
void View::setCurrentState(const std::string& name) {
    for (std::size_t i = 0; i < _currentStates.size(); ++i) {
        const auto& set = *parsedStates()[i];
        if (std::find(set.begin(), set.end(), name) == set.end()) continue;
        // A state of the first set that is current already isn't applied again; the others are.
        if (i == 0 && _currentStates[i] == name) return;
        _currentStates[i] = name;
        if (_machine) _machine->setState(name);
        return;
    }
    uiTrace.warn("Unknown state: {0}", {name});
}

// Resets the first set alone; the other sets keep their states.
void View::changeStateToDefault() {
    _currentStates.front() = ParsingContext::DEFAULT_STATE_NAME;
    if (_machine) _machine->setState(ParsingContext::DEFAULT_STATE_NAME);
}

bool View::isCurrentState(const std::string& name) const {
    return std::find(_currentStates.begin(), _currentStates.end(), name) != _currentStates.end();
}

void View::updateLocalizedProperty(const Ref<Object>& component, const std::string& property,
                                   const std::vector<Value>& values) {
    // A missing component ends in the same warning as an unknown or read-only property, before
    // anything is dereferenced.
    const ClassTable::Property* access = component ? component->type().property(property) : nullptr;
    if (!access || !access->set) return log.warn("No property \"{0}\" for a text on {1}", {property, component});

    // The component's id is found backwards, by comparing values; the first entry that holds the
    // component wins.
    const auto known = std::find_if(_components->begin(), _components->end(),
                                    [&](const auto& entry) { return entry.second == Value(component); });
    const std::string key = (known == _components->end() ? "null" : known->first) + "_" + property;

    // States that aren't their set's first count, and the more of the sets a text names, the better it fits.
    std::vector<std::string> chosen = _currentStates;
    // With the sets {A, B} and {C, D} and the current states B and C, this leaves B and an empty
    // string.
    for (std::size_t i = 0; i < chosen.size(); ++i)
        if (chosen[i] == parsedStates()[i]->front()) chosen[i].clear();
    const auto& texts = _description->context.localizationMap();
    const std::string* text = nullptr;
    // Goes from the most specific text to the plainest: two sets give tries with 2, 1 and 0
    // states. The break at 0 comes before the unsigned counter could wrap around.
    for (std::size_t sets = chosen.size(); !text; --sets) {
        text = texts.find(key + ParsingContext::getStateSuffix(chosen, sets));
        if (sets == 0) break;
    }
    // Without any text the values themselves are shown.
    access->set(*component, text ? Value(replaceSpecials(*text, values)) : Value(Value(values).asText()));
}

// Each part is checked because a view can be disposed without having been instantiated.
void View::onDispose() {
    if (_root) _root->dispose();
    if (_components) _components->clear();
    if (_machine) _machine->dispose();
    _machine = nullptr;
    Object::onDispose();
}

}  // namespace brinvale
