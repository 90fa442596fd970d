#pragma once

#include <string>
#include <vector>

#include "base/ClassTable.h"
#include "ui/collections/UIStringMap.h"

namespace brinvale {

class UIStateMachine;

/// One view while it is being built.
class InstantiateContext {
public:
    /// The factory, as classes are made with it; and the view's state machine. A single object has none.
    explicit InstantiateContext(Object& factory, Ref<UIStateMachine> stateMachine = nullptr)
        : factory(factory), stateMachine(std::move(stateMachine)) {}

    Object& factory;
    const Ref<UIStateMachine> stateMachine;
    /// Everything that has an id, in the order in which it was made. The first object of an id keeps it.
    const Ref<UIStringMap> components = make<UIStringMap>();

    /// The object's property shall be the component of that id, which may not exist yet. The place is that of the
    /// object in its description.
    void registerReference(Ref<Object> object, const ClassTable::Property& property, const std::string& id,
                           const std::string& place);
    /// Sets all such properties. An id that the view doesn't have gives none.
    void mapReferences();

private:
    struct Reference {
        Ref<Object> object;
        const ClassTable::Property* property;
        std::string id;
        std::string place;
    };
    std::vector<Reference> _references;
};

}  // namespace brinvale
