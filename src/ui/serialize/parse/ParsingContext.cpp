/*
 * Gathers the states of a view and the values that depend on them. Declared sets come from
 * parseStateSets, and getStates notes each map of state values that it causes to be made. finish
 * must come after the last value has been read: it goes through those maps, adds states that no
 * set declares to the first set, and lets the descriptors go.
 */
#include "ui/serialize/parse/ParsingContext.h"

#include <algorithm>

#include "base/Log.h"
#include "ui/base/UIControl.h"
#include "ui/serialize/UINode.h"

namespace brinvale {

namespace {

using Names = std::vector<std::string>;

bool contains(const Names& names, std::string_view name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

Names textsOf(const UINode& node, std::string_view childName = {}) {
    Names texts;
    for (const UINode& child : node.children())
        if (childName.empty() || child.name() == childName) texts.emplace_back(child.text().value_or(""));
    return texts;
}

}  // namespace

StateSets ParsingContext::parseStateSets(const UINode& states) {
    Names first = textsOf(states, "state");
    // A missing default is put in front: "open", "closed" become "default", "open", "closed". One
    // that is named later, as in "open", "default", is an error instead.
    if (!contains(first, DEFAULT_STATE_NAME)) first.insert(first.begin(), std::string(DEFAULT_STATE_NAME));
    if (first.front() != DEFAULT_STATE_NAME) states.fail("Default state must be first.");
    StateSets sets{std::make_shared<const Names>(std::move(first))};
    for (const UINode& set : states.children()) {
        if (set.name() != "set") continue;
        Names names = textsOf(set);
        if (names.empty()) set.fail("A set of states is empty.");
        sets.push_back(std::make_shared<const Names>(std::move(names)));
    }
    return sets;
}

StatesMap& ParsingContext::getStates(BaseDescriptor& descriptor, std::string_view property) {
    const std::size_t known = descriptor.allStates().size();
    StatesMap& states = descriptor.getStates(property);
    // A grown count means that the map was made just now, so repeated requests note it once. The
    // shared pointer keeps the descriptor, and with it the map, alive until finish.
    if (descriptor.allStates().size() > known) _statesMaps.push_back({descriptor.shared_from_this(), &states});
    return states;
}

void ParsingContext::addLocalization(const std::string& key, const std::string& text) {
    if (!_localizationMap.contains(key)) _localizationMap.set(key, text);
}

std::string ParsingContext::getStateSuffix(const Names& stateOfEachSet, std::size_t maxLength) {
    // "STORE", "" and "LOCKED" give "_STORE|LOCKED|"; with a maxLength of 1 they give "_STORE|".
    std::string suffix;
    for (std::size_t i = 0; i < std::min(maxLength, stateOfEachSet.size()); ++i)
        if (!stateOfEachSet[i].empty()) suffix += stateOfEachSet[i] + "|";
    return suffix.empty() ? suffix : "_" + suffix;
}

void ParsingContext::finish() {
    const auto isNew = [&](const std::string& state) {
        return !UIControl::isInternalState(state) && !contains(_allStates, state);
    };
    // isNew looks at the list while it grows, so a name that two sets share is added once.
    for (const auto& set : _parsedStates) std::copy_if(set->begin(), set->end(), std::back_inserter(_allStates), isNew);

    Names first = _parsedStates.empty() ? Names{std::string(DEFAULT_STATE_NAME)} : *_parsedStates.front();
    for (const auto& [descriptor, statesMap] : _statesMaps) {
        for (const StatesMap::Entry& entry : statesMap->entries) {
            for (const std::string& state : entry.states) {
                if (!isNew(state)) continue;
                _allStates.push_back(state);
                first.push_back(state);
            }
        }
        if (!descriptor->hasValue(statesMap->propertyName))
            log.debug("{0}: Missing default value: {1}", {descriptor->place(), statesMap->propertyName});
    }
    _statesMaps.clear();
    // Without declared sets there is no front to replace, so an empty place is made first.
    if (_parsedStates.empty()) _parsedStates.emplace_back();
    _parsedStates.front() = std::make_shared<const Names>(std::move(first));
}

}  // namespace brinvale
