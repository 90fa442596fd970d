#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "pellor/PellorMachine.h"
#include "ui/serialize/describe/BaseDescriptor.h"

namespace brinvale {

class UINode;

/// Groups of states of which a view has one each. The first begins with "default"; the first state of each is the one
/// that a view starts with.
using StateSets = std::vector<PellorMachine::States>;

/// What is gathered while a view is read: its states, every value that depends on them, and its texts.
class ParsingContext {
public:
    static constexpr std::string_view DEFAULT_STATE_NAME = "default";

    const StateSets& parsedStates() const { return _parsedStates; }
    void setParsedStates(StateSets sets) { _parsedStates = std::move(sets); }
    static StateSets parseStateSets(const UINode& states);

    /// Every state that a set or a value names, without the controls' own.
    const std::vector<std::string>& allStates() const { return _allStates; }

    /// The values that a property has in certain states.
    StatesMap& getStates(BaseDescriptor& descriptor, std::string_view property);

    /// Texts from the text table and texts with "%s", by component, property and states.
    const OrderedMap<std::string, std::string>& localizationMap() const { return _localizationMap; }
    /// The first text of a key stays.
    void addLocalization(const std::string& key, const std::string& text);
    /// The end of such a key: "_STORE|LOCKED|" for a state of each set, none being empty.
    static std::string getStateSuffix(const std::vector<std::string>& stateOfEachSet, std::size_t maxLength);

    /// All values have been read: states that only they name join the first set.
    void finish();

private:
    struct Stateful {
        std::shared_ptr<const BaseDescriptor> descriptor;  // the view may have no use for it
        const StatesMap* states;
    };

    StateSets _parsedStates;
    std::vector<std::string> _allStates;
    std::vector<Stateful> _statesMaps;
    OrderedMap<std::string, std::string> _localizationMap;
};

}  // namespace brinvale
