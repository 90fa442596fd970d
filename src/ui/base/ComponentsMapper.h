#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/base/UIError.h"
#include "ui/collections/UIStringMap.h"

namespace brinvale {

/// A field of a controller that holds a component of its view. To use one that the view doesn't have is a UIError that
/// names it.
template <class T>
class Component {
public:
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!_object) throw UIError("The view has no component '" + _id + "'");
        return *_object;
    }
    explicit operator bool() const { return _object != nullptr; }

    const Ref<T>& ref() const { return _object; }
    template <class U>
    requires std::convertible_to<Ref<T>, Ref<U>>
    operator Ref<U>() const { return _object; }

private:
    friend class ComponentsMapper;
    std::string _id = "(not bound)";
    Ref<T> _object;
};

/// Fills a controller's fields with the components of its view:
/// `components.bind("btnClose", _btnClose);` once, then createReferences() for every view that it gets.
class ComponentsMapper {
public:
    /// A view without it is worth a warning.
    template <class T>
    void bind(std::string id, Component<T>& field) {
        add(std::move(id), field, false);
    }
    template <class T>
    void bindOptional(std::string id, Component<T>& field) {
        add(std::move(id), field, true);
    }

    /// Fields whose component is missing or of another kind are empty afterwards.
    void createReferences(const UIStringMap& components) const;
    void clear() const;

private:
    struct Field {
        std::string id;
        bool optional;
        std::function<bool(const Value&)> fill;  // tells whether it fits
    };

    template <class T>
    void add(std::string id, Component<T>& field, bool optional) {
        field._id = id;
        _fields.push_back({std::move(id), optional, [&field](const Value& component) {
                               field._object = component.asObject<T>();
                               return field._object != nullptr;
                           }});
    }

    std::vector<Field> _fields;
};

}  // namespace brinvale
