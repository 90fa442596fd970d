#pragma once

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "base/ClassTable.h"

namespace brinvale {

class BaseDescriptor;
class InstantiateContext;

/// What a description says that a property shall be: a plain value, an object that is made anew every time, or another
/// component of the view, by its id.
class DescribedValue {
public:
    struct Anew {
        std::shared_ptr<const BaseDescriptor> descriptor;
    };
    struct Reference {
        std::string id;
    };

    DescribedValue(Value value) : _content(std::move(value)) {}
    DescribedValue(Anew object) : _content(std::move(object)) {}
    DescribedValue(Reference component) : _content(std::move(component)) {}

    /// The id of the component that it refers to, or nullptr.
    const std::string* referenceId() const {
        const auto* reference = std::get_if<Reference>(&_content);
        return reference ? &reference->id : nullptr;
    }

    /// The value itself. A reference gives the component if it has been made by now.
    Value resolve(InstantiateContext* context) const;

private:
    std::variant<Value, Anew, Reference> _content;
};

/// The values that one property of an object has in certain states: of its view, or of the control itself.
struct StatesMap {
    struct Entry {
        std::vector<std::string> states;
        DescribedValue value;
    };

    std::string propertyName;
    std::vector<Entry> entries;
    /// Whether one of the states is the control's own, such as "mouseOver".
    bool hasInternalStates = false;

    void add(std::vector<std::string> states, DescribedValue value);
};

/// One object of a view as it is described: its class, its properties, its values in certain states, its children, and
/// the ids that it is known by. A description is read once and makes any number of objects.
class BaseDescriptor : public std::enable_shared_from_this<BaseDescriptor> {
public:
    /// The place is told in errors: "model/panel.txt:12".
    explicit BaseDescriptor(const ClassTable* table, std::string place = {});
    BaseDescriptor(const BaseDescriptor&) = delete;
    BaseDescriptor& operator=(const BaseDescriptor&) = delete;
    virtual ~BaseDescriptor() = default;

    /// Whether descriptions may set the property.
    virtual bool accepts(std::string_view property) const;
    /// One that isn't accepted changes nothing.
    void setValue(std::string property, DescribedValue value);
    void addChild(std::shared_ptr<const BaseDescriptor> child) { _children.push_back(std::move(child)); }
    /// The values of a property in certain states; made at the first request.
    StatesMap& getStates(std::string_view property);
    const std::vector<std::unique_ptr<StatesMap>>& allStates() const { return _states; }
    bool hasValue(std::string_view property) const;

    /// What the object is known by in its view; its texts go by the first.
    std::vector<std::string> modelIDs;

    /// Makes the object with everything that belongs to it. Without a context there are no states, ids, references and
    /// children.
    virtual Value instantiate(InstantiateContext* context) const;

    const std::string& place() const { return _place; }

protected:
    struct Property {
        std::string name;
        DescribedValue value;
        const ClassTable::Property* access;
    };
    const std::vector<Property>& values() const { return _values; }
    void registerIds(const Value& object, InstantiateContext* context) const;

private:
    Ref<Object> makeObject(InstantiateContext* context) const;
    /// Hands the values to the state machines; answers the properties' own values that were made on the way.
    std::vector<std::optional<Value>> instantiateStates(const Ref<Object>& object, InstantiateContext& context) const;

    const ClassTable* _class;
    std::string _place;
    std::vector<Property> _values;
    std::vector<std::shared_ptr<const BaseDescriptor>> _children;
    std::vector<std::unique_ptr<StatesMap>> _states;
};

/// A list of what its values say; their names don't matter.
class ArrayDescriptor : public BaseDescriptor {
public:
    explicit ArrayDescriptor(std::string place = {}) : BaseDescriptor(&Object::classTable(), std::move(place)) {}
    bool accepts(std::string_view) const override { return true; }
    Value instantiate(InstantiateContext* context) const override;
};

/// Stands for the value of its property "value".
class ValueProxyDescriptor : public BaseDescriptor {
public:
    explicit ValueProxyDescriptor(std::string place = {}) : BaseDescriptor(&Object::classTable(), std::move(place)) {}
    bool accepts(std::string_view) const override { return true; }
    Value instantiate(InstantiateContext* context) const override;
};

/// Any values under any names, as a UIStringMap.
class ObjectDescriptor : public BaseDescriptor {
public:
    explicit ObjectDescriptor(std::string place = {}) : BaseDescriptor(&Object::classTable(), std::move(place)) {}
    bool accepts(std::string_view) const override { return true; }
    Value instantiate(InstantiateContext* context) const override;
};

}  // namespace brinvale
