/*
 * Makes objects from descriptions. instantiate wraps makeObject to give errors a place; makeObject
 * creates the object, feeds its states to the state machines, sets its values, hands references to
 * the context, registers ids and makes the children in turn. Without a context it leaves out
 * states, references, ids and children. The other descriptors give a list, a single value or a map
 * instead of an object of a class.
 */
#include "ui/serialize/describe/BaseDescriptor.h"

#include <algorithm>

#include "ui/base/Behaviours.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIStateMachine.h"
#include "ui/serialize/PlacedError.h"
#include "ui/serialize/describe/InstantiateContext.h"

namespace brinvale {

namespace {

/// A machine for the states that a control has by itself, linked to that of its view.
Ref<UIStateMachine> makeInternalMachine(const Ref<UIStateMachine>& view) {
    using Names = std::vector<std::string>;
    // Static, so these lists are built once and shared by the machines made here.
    static const PellorMachine::States GROUPS[] = {
        std::make_shared<const Names>(Names{UIControl::ENABLED, UIControl::DISABLED}),
        std::make_shared<const Names>(Names{UIControl::UNSELECTED, UIControl::SELECTED}),
        std::make_shared<const Names>(Names{UIControl::MOUSE_OUT, UIControl::MOUSE_OVER})};
    auto machine = make<UIStateMachine>();
    for (const auto& group : GROUPS) machine->addStates(group);
    if (view) machine->addMachine(*view);
    return machine;
}

}  // namespace

// A fixed value is returned as it is, a descriptor makes a new object at each call, and a
// reference asks the context's components. A caller that needs the same object twice must
// therefore keep the result. Without a context a reference gives an empty Value.
Value DescribedValue::resolve(InstantiateContext* context) const {
    if (const auto* value = std::get_if<Value>(&_content)) return *value;
    if (const auto* object = std::get_if<Anew>(&_content)) return object->descriptor->instantiate(context);
    return context ? context->components->itemFor(*referenceId()) : Value();
}

void StatesMap::add(std::vector<std::string> states, DescribedValue value) {
    // Must run before states is moved away. The flag stays once set, so a single internal state
    // puts all entries of the property on the internal machine.
    hasInternalStates |= std::any_of(states.begin(), states.end(), UIControl::isInternalState);
    entries.push_back({std::move(states), std::move(value)});
}

BaseDescriptor::BaseDescriptor(const ClassTable* table, std::string place) : _class(table), _place(std::move(place)) {
    if (!table) throw UIError("NO CLASS DEFINED");
}

bool BaseDescriptor::accepts(std::string_view property) const {
    const ClassTable::Property* access = _class->property(property);
    return access && access->set;
}

// A property that the class lacks or can't set is dropped silently; accepts tells beforehand. The
// name is copied, not moved, because the lookup after it still needs it.
void BaseDescriptor::setValue(std::string property, DescribedValue value) {
    if (accepts(property)) _values.push_back({property, std::move(value), _class->property(property)});
}

bool BaseDescriptor::hasValue(std::string_view property) const {
    return std::any_of(_values.begin(), _values.end(), [&](const Property& value) { return value.name == property; });
}

StatesMap& BaseDescriptor::getStates(std::string_view property) {
    for (const auto& states : _states)
        if (states->propertyName == property) return *states;
    // Each map has its own allocation, so references given out earlier stay valid when _states
    // grows.
    _states.push_back(std::make_unique<StatesMap>());
    _states.back()->propertyName = property;
    return *_states.back();
}

std::vector<std::optional<Value>> BaseDescriptor::instantiateStates(const Ref<Object>& object,
                                                                    InstantiateContext& context) const {
    // One slot for each of _values, by index, filled where the value was already made as a
    // default.
    std::vector<std::optional<Value>> made(_values.size());
    Ref<UIStateMachine> internal;
    for (const auto& states : _states) {
        if (states->hasInternalStates && !internal) {
            internal = makeInternalMachine(context.stateMachine);
            if (auto* control = dynamic_cast<IHaveInternalState*>(object.get())) control->setInternalState(internal);
        }
        const Ref<UIStateMachine>& machine = states->hasInternalStates ? internal : context.stateMachine;
        // The states belong to the view, but the context has no machine for them; makeObject still
        // sets the plain value.
        if (!machine) continue;

        Value normal;
        for (std::size_t i = 0; i < _values.size(); ++i) {
            if (_values[i].name != states->propertyName) continue;
            normal = _values[i].value.resolve(&context);
            // The property itself gets this very object, so that its ids name what is shown.
            if (!_values[i].value.referenceId()) made[i] = normal;
            break;
        }
        // An object among the values may use the machine for itself: they are all made before they are handed over.
        std::vector<Value> values;
        for (const StatesMap::Entry& entry : states->entries) values.push_back(entry.value.resolve(&context));
        // Target and property come first, since the default and the values that follow are given
        // without them.
        machine->setTarget(object);
        machine->setTargetProperty(states->propertyName);
        machine->setDefaultValue(normal);
        for (std::size_t i = 0; i < values.size(); ++i) machine->setValue(values[i], states->entries[i].states);
        machine->setTarget(nullptr);
    }
    return made;
}

Value BaseDescriptor::instantiate(InstantiateContext* context) const {
    Ref<Object> object;
    // An error from a child already has the child's place and passes unchanged, so the innermost
    // place is the one reported.
    at([&] { return _place; }, [&] { object = makeObject(context); });
    return object;
}

Ref<Object> BaseDescriptor::makeObject(InstantiateContext* context) const {
    const Ref<Object> object = _class->make(context ? &context->factory : nullptr);
    if (!object) throw UIError("a " + _class->name() + " can't be made by a description");

    std::vector<std::optional<Value>> made;
    if (context && !_states.empty()) made = instantiateStates(object, *context);
    // In the order of the file, but for the two that bring the control into a state whose values count more.
    for (const bool changesState : {false, true})
        for (std::size_t i = 0; i < _values.size(); ++i) {
            const auto& [name, value, access] = _values[i];
            // With enabled, width and selected in the file, the first round sets width, the second
            // enabled and then selected. References wait for the loop further down.
            if (value.referenceId() || (name == "enabled" || name == "selected") != changesState) continue;
            // Resolving a value from made again could create a second object, other than the one
            // the machine has as its default.
            access->set(*object, i < made.size() && made[i] ? *made[i] : value.resolve(context));
        }
    if (!context) return object;

    // The callback holds the object and the access by value, so it doesn't depend on this call's
    // variables.
    for (const auto& [name, value, access] : _values)
        if (value.referenceId())
            context->registerReference(*value.referenceId(), _place, [object, access = access](const Value& component) {
                access->set(*object, component);
            });
    // Comes before the children are made, so a child whose states refer to this object asks for an
    // id that was already added.
    registerIds(object, context);
    if (_children.empty()) return object;

    auto* container = dynamic_cast<ICanHaveChildren*>(object.get());
    if (!container) throw UIError("a " + _class->name() + " can't have children");
    for (const auto& child : _children) {
        const auto control = child->instantiate(context).asObject<IBaseControl>();
        // Thrown with the child's place, which the at in instantiate leaves alone; a plain UIError
        // would get the parent's.
        if (!control) throw PlacedError(child->place(), "only a control can be the child of a " + _class->name());
        container->addChild(control);
    }
    return object;
}

void BaseDescriptor::registerIds(const Value& object, InstantiateContext* context) const {
    if (!context) return;
    for (const std::string& id : modelIDs) context->components->add(id, object);
}

// The names of the values play no part; the list follows their order.
Value ArrayDescriptor::instantiate(InstantiateContext* context) const {
    Value::List items;
    for (const Property& item : values()) items.push_back(item.value.resolve(context));
    const Value list(std::move(items));
    registerIds(list, context);
    return list;
}

Value ValueProxyDescriptor::instantiate(InstantiateContext* context) const {
    // The first entry named "value" counts; without one the result is an empty Value.
    for (const Property& property : values())
        if (property.name == "value") return property.value.resolve(context);
    return {};
}

Value ObjectDescriptor::instantiate(InstantiateContext* context) const {
    const auto object = make<UIStringMap>();
    for (const Property& property : values()) {
        // The name enters the map at once, even when its value is a reference; the callback later
        // replaces what stands there with the component.
        object->replaceFor(property.name, property.value.resolve(context));
        if (context && property.value.referenceId())
            context->registerReference(
                *property.value.referenceId(), place(),
                [object, name = property.name](const Value& component) { object->replaceFor(name, component); });
    }
    registerIds(object, context);
    return object;
}

}  // namespace brinvale
