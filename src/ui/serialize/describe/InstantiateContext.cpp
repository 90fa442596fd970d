#include "ui/serialize/describe/InstantiateContext.h"

#include <ranges>

namespace brinvale {

void InstantiateContext::registerReference(Ref<Object> object, const ClassTable::Property& property,
                                           const std::string& id) {
    _references.push_back({std::move(object), &property, id});
}

void InstantiateContext::mapReferences() {
    for (const auto& [object, property, id] : std::views::reverse(_references))
        property->set(*object, components->itemFor(id));
    _references.clear();
}

}  // namespace brinvale
