#pragma once

#include <functional>
#include <string>
#include <vector>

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

    /// Something wants the component of that id, which may not exist yet. The place is told in errors.
    void registerReference(std::string id, std::string place, std::function<void(const Value&)> set);
    /// Hands out all such components. An id that the view doesn't have gives none.
    void mapReferences();

private:
    struct Reference {
        std::string id;
        std::string place;
        std::function<void(const Value&)> set;
    };
    std::vector<Reference> _references;
};

}  // namespace brinvale
