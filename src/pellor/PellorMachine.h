#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/ClassTable.h"

namespace brinvale {

/// Groups of states of which one each is current, and the properties that depend on them.
///
/// For every property of a target there is a default value and values for combinations of states. After a change, the
/// combination that holds and names the most significant state wins: earlier groups count for more than later ones,
/// and within a group the later state counts for more. A group's first state is its default and selects nothing.
///
/// All current states are packed into one 32-bit word, so whether a combination holds is one AND and one comparison.
/// A machine can link others: it follows their states and may use them in its own combinations.
class PellorMachine : public Object {
public:
    /// Shared with whoever gave it; a group is known by being this very list.
    using States = std::shared_ptr<const std::vector<std::string>>;
    using Key = std::uint32_t;

    /// Adds a group, which starts at its first state.
    void addStates(const States& states);
    void removeStates(const States& states);

    /// Follows another machine. Groups come first, then links, then values.
    void addMachine(PellorMachine& machine);
    void removeMachine(PellorMachine& machine);

    /// Choose what the next values are for.
    void setTarget(const Ref<Object>& target);
    void setTargetProperty(std::string_view name) { _propertyName = name; }
    /// The value outside of all combinations. Nothing is set on the target now.
    void setDefaultValue(const Value& value);
    /// The value while all of these states are current. Set at once when they are.
    virtual void setValue(const Value& value, const std::vector<std::string>& states);

    /// Makes a state of one of the machine's own groups current.
    void setState(std::string_view state);
    Key currentState() const { return _word; }

    /// The bits that stand for a state, or for several at once; 0 for defaults and unknown ones.
    Key getStateValue(std::string_view state) const;
    Key getStatesValue(const std::vector<std::string>& states) const;
    /// The whole range of bits of all groups and links that a key names.
    Key getMask(Key key) const;
    /// The number of the group that holds the state; -1 when none does.
    int getStateGroup(std::string_view state) const;
    /// The key whose value the property has now; 0 for the default.
    Key getStateFor(const Object* target, std::string_view property) const;

    /// How many bits a group of that many states takes.
    static int requiredBits(std::size_t states);

    using Object::dispose;
    /// With true, the machines that follow this one forget it and its states.
    void dispose(bool removeFromObservers);

protected:
    void onDispose() override;

private:
    /// A run of bits in the word: the current state of a group, or the whole word of a linked machine.
    struct Field {
        States states;
        PellorMachine* machine = nullptr;
        int size = 0;
        int shift = 0;
    };
    struct StateValue {
        Key key;
        Key mask;
        Value value;
    };
    struct Property {
        Weak<Object> target;
        std::string name;
        const ClassTable::Property* access;
        std::optional<Value> normal;
        std::vector<StateValue> values;  // greatest key first
        Key applied = 0;
    };

    int totalSize() const { return _fields.empty() ? 0 : _fields.front().size + _fields.front().shift; }
    Field* linkOf(const PellorMachine& machine);
    void checkRoom(int growth) const;
    void appendField(Field field, int size, Key state);
    void removeField(Field& field);
    bool resizeField(Field& field, int size);

    void checkChosen() const;
    Property& chosenProperty();
    Property* find(const Object* target, std::string_view name) const;

    void updateLinkedState(PellorMachine& machine);
    void setField(const Field& field, Key state);
    void updateValues();
    void update(Property& property);

    Key _word = 0;
    std::vector<Field> _fields;  // from the most significant bits down
    std::vector<PellorMachine*> _observers;
    std::vector<std::shared_ptr<Property>> _properties;
    std::unordered_multimap<const Object*, Property*> _byTarget;
    Weak<Object> _target;
    std::string _propertyName;
};

}  // namespace brinvale
