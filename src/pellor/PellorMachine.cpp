/*
 * Packs the current state of each group and linked machine into one word, and gives each property
 * the value of its greatest matching key. A change runs from setState() or a linked machine
 * through setField() to updateValues(), which tells the observers first and then looks at the
 * properties again. A new field takes the lowest bits and pushes the older ones up, so
 * resizeField() has to rewrite word, keys and masks together. Keys are worked out from the fields
 * present at the time, so groups and links must come before values.
 */
#include "pellor/PellorMachine.h"

#include <algorithm>
#include <bit>

#include "base/Error.h"
#include "base/Log.h"

namespace brinvale {

namespace {

constexpr int WORD_SIZE = 32;

/// The lowest bits of the word, all 32 included.
PellorMachine::Key lowBits(int count) { return static_cast<PellorMachine::Key>((std::uint64_t{1} << count) - 1); }

void check(const PellorMachine::States& states) {
    if (!states) throw Error("States are null.");
    if (states->empty()) throw Error("States are empty.");
}

}  // namespace

// Three or four states take 2 bits, since bit_width(2) and bit_width(3) are 2; five take 3. Even a
// single state takes one bit.
int PellorMachine::requiredBits(std::size_t states) {
    return states <= 2 ? 1 : static_cast<int>(std::bit_width(states - 1));
}

void PellorMachine::addStates(const States& states) {
    check(states);
    appendField({.states = states}, requiredBits(states->size()), 0);
}

void PellorMachine::removeStates(const States& states) {
    check(states);
    const auto field = std::ranges::find(_fields, states, &Field::states);
    if (field != _fields.end()) removeField(*field);
}

// The observer is registered last: when appendField() throws for lack of room, neither machine has
// changed. Linking the same machine twice does nothing.
void PellorMachine::addMachine(PellorMachine& machine) {
    if (linkOf(machine)) return;
    appendField({.machine = &machine}, machine.totalSize(), machine._word);
    machine._observers.push_back(this);
}

void PellorMachine::removeMachine(PellorMachine& machine) {
    Field* link = linkOf(machine);
    if (!link) return;
    std::erase(machine._observers, this);
    removeField(*link);
}

PellorMachine::Field* PellorMachine::linkOf(const PellorMachine& machine) {
    const auto field = std::ranges::find(_fields, &machine, &Field::machine);
    return field == _fields.end() ? nullptr : &*field;
}

// Asks before anything is altered, and asks the observers too, because their link grows along.
// With 30 bits taken, a growth of 2 passes and 3 throws.
void PellorMachine::checkRoom(int growth) const {
    if (totalSize() + growth > WORD_SIZE) throw Error("Too many states");
    for (const PellorMachine* observer : _observers) observer->checkRoom(growth);
}

void PellorMachine::appendField(Field field, int size, Key state) {
    checkRoom(size);
    _fields.push_back(std::move(field));
    resizeField(_fields.back(), size);
    _word |= state;
}

// The field shrinks to nothing while it is still in the list, as resizeField() needs its place
// there to find the fields above it.
void PellorMachine::removeField(Field& field) {
    const bool keysChanged = resizeField(field, 0);
    _fields.erase(_fields.begin() + (&field - _fields.data()));
    if (keysChanged) updateValues();
}

/// Gives a field another size and clears it, in the word and in every key, and lets the observers make the same room.
/// Tells whether any key has changed.
bool PellorMachine::resizeField(Field& field, int size) {
    const int shift = field.shift;
    const int oldEnd = shift + field.size;
    const int newEnd = shift + size;
    // Drops the field's own bits, keeps those below and moves those above. When a field with shift
    // 2 and size 3 goes to 0, 110111 becomes 111: the top bit comes down to bit 2, the lower 11
    // stays. It takes 64 bits because an end may be 32, too far to shift a 32-bit value.
    const auto rewritten = [&](Key bits) {
        const std::uint64_t above = static_cast<std::uint64_t>(bits) >> oldEnd << newEnd;
        return static_cast<Key>(above | (bits & lowBits(shift)));
    };

    _word = rewritten(_word);
    field.size = size;
    for (Field* older = _fields.data(); older != &field; ++older) older->shift += newEnd - oldEnd;

    bool changed = false;
    for (const auto& property : _properties) {
        for (StateValue& value : property->values) {
            // A combination that named nothing but this field ends up with key 0, sorts last and
            // counts as the default in update().
            changed |= rewritten(value.key) != value.key;
            value.key = rewritten(value.key);
            value.mask = rewritten(value.mask);
        }
        property->applied = rewritten(property->applied);
        // Keys that only differed in the lost bits are one now; the value that would have won stays.
        std::ranges::stable_sort(property->values, std::greater(), &StateValue::key);
        const auto doubles = std::ranges::unique(property->values, {}, &StateValue::key);
        property->values.erase(doubles.begin(), doubles.end());
    }

    for (PellorMachine* observer : _observers) observer->resizeField(*observer->linkOf(*this), totalSize());
    return changed;
}

void PellorMachine::setTarget(const Ref<Object>& target) { _target = target; }

void PellorMachine::checkChosen() const {
    if (_target.expired()) throw Error("Target must be set.");
    if (_propertyName.empty()) throw Error("Property name must be set.");
}

void PellorMachine::setDefaultValue(const Value& value) {
    checkChosen();
    chosenProperty().normal = value;
}

void PellorMachine::setValue(const Value& value, const std::vector<std::string>& states) {
    checkChosen();
    Property& property = chosenProperty();
    const Key key = getStatesValue(states);
    const auto place = std::ranges::lower_bound(property.values, key, std::greater(), &StateValue::key);
    if (place != property.values.end() && place->key == key)
        place->value = value;
    else
        property.values.insert(place, {key, getMask(key), value});
    update(property);
}

// Entries are found by address, which may be used again once an object is gone. Passing over
// expired targets keeps a new object from inheriting the old one's values.
PellorMachine::Property* PellorMachine::find(const Object* target, std::string_view name) const {
    const auto [begin, end] = _byTarget.equal_range(target);
    for (auto entry = begin; entry != end; ++entry)
        if (entry->second->name == name && !entry->second->target.expired()) return entry->second;
    return nullptr;
}

PellorMachine::Property& PellorMachine::chosenProperty() {
    const Ref<Object> target = _target.lock();
    if (Property* known = find(target.get(), _propertyName)) return *known;

    const ClassTable::Property* access = target->type().property(_propertyName);
    if (!access || !access->set)
        log.warn("{0} has no property '{1}' that states can set", {target->type().name(), _propertyName});
    _properties.push_back(std::make_shared<Property>(Property{target, _propertyName, access}));
    _byTarget.emplace(target.get(), _properties.back().get());
    return *_properties.back();
}

void PellorMachine::setState(std::string_view state) {
    for (const Field& field : _fields) {
        if (!field.states) continue;
        const auto found = std::ranges::find(*field.states, state);
        if (found != field.states->end()) return setField(field, static_cast<Key>(found - field.states->begin()));
    }
    throw Error("New state unknown.");
}

void PellorMachine::updateLinkedState(PellorMachine& machine) {
    if (const Field* link = linkOf(machine)) setField(*link, machine._word);
}

void PellorMachine::setField(const Field& field, Key state) {
    const Key word = (_word & ~(lowBits(field.size) << field.shift)) | (state << field.shift);
    if (word == _word) return;
    _word = word;
    updateValues();
}

/// Setting a property may run anything: it may change states again, add values, or end the whole view.
void PellorMachine::updateValues() {
    // A copy, since a setter further on may link or unlink machines while this loop runs.
    const auto observers = _observers;
    for (PellorMachine* observer : observers) observer->updateLinkedState(*this);
    for (std::size_t i = 0; i < _properties.size(); ++i) {
        // This pointer keeps the property alive if its setter disposes the machine and so clears
        // the list. The index also stands up to properties that are added meanwhile.
        const auto property = _properties[i];
        update(*property);
    }
}

void PellorMachine::update(Property& property) {
    const Ref<Object> target = property.target.lock();
    if (!target || target->isDisposed()) return;

    // The greatest key comes first, so the first match wins. Take a group of 3 states, then one of
    // 2, with shifts 1 and 0. The third state of the first has key 4 and mask 6; joined with the
    // second state of the other it is key 5 and mask 7. The word 5 fits both and key 5 wins; the
    // word 4 fits only key 4.
    const auto winner =
        std::ranges::find_if(property.values, [&](const auto& value) { return (_word & value.mask) == value.key; });
    const Key key = winner == property.values.end() ? 0 : winner->key;
    if (key == property.applied) return;

    property.applied = key;
    if (!key && !property.normal)
        throw Error("Default property missing for " + property.name + " on target " + Value(target).asText());
    // A copy, because the setter may add values and move the list that winner points into.
    const Value value = key ? winner->value : *property.normal;
    if (property.access && property.access->set) property.access->set(*target, value);
}

PellorMachine::Key PellorMachine::getStateValue(std::string_view state) const {
    for (const Field& field : _fields) {
        if (!field.states) continue;
        const auto found = std::ranges::find(*field.states, state);
        if (found != field.states->end()) return static_cast<Key>(found - field.states->begin()) << field.shift;
    }
    // A default state and an unknown one both have the value 0, so getStateGroup() has to tell
    // whether the linked machine knows the state.
    for (const Field& field : _fields)
        if (field.machine && field.machine->getStateGroup(state) >= 0)
            return field.machine->getStateValue(state) << field.shift;
    return 0;
}

PellorMachine::Key PellorMachine::getStatesValue(const std::vector<std::string>& states) const {
    Key key = 0;
    for (const std::string& state : states) key |= getStateValue(state);
    return key;
}

PellorMachine::Key PellorMachine::getMask(Key key) const {
    Key mask = 0;
    for (const Field& field : _fields) {
        // A link is one range: a key that names one state of a linked machine also demands that
        // its unnamed groups are at their defaults.
        const Key range = lowBits(field.size) << field.shift;
        if (key & range) mask |= range;
    }
    return mask;
}

int PellorMachine::getStateGroup(std::string_view state) const {
    int group = 0;
    for (const Field& field : _fields) {
        if (!field.states) continue;
        if (std::ranges::find(*field.states, state) != field.states->end()) return group;
        ++group;
    }
    return -1;
}

PellorMachine::Key PellorMachine::getStateFor(const Object* target, std::string_view property) const {
    const Property* known = find(target, property);
    return known ? known->applied : 0;
}

void PellorMachine::dispose(bool removeFromObservers) {
    if (removeFromObservers)
        for (const auto observers = _observers; PellorMachine * observer : observers) observer->removeMachine(*this);
    dispose();
}

// The followed machines forget this one, so they no longer call it. Observers that remain lose
// only the pointer; the link's bits stay in their word with the last state.
void PellorMachine::onDispose() {
    for (Field& field : _fields)
        if (field.machine) std::erase(field.machine->_observers, this);
    for (PellorMachine* observer : _observers)
        if (Field* link = observer->linkOf(*this)) link->machine = nullptr;
    _fields.clear();
    _observers.clear();
    _properties.clear();
    _byTarget.clear();
}

}  // namespace brinvale
