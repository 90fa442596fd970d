#include "ui/serialize/describe/InstantiateContext.h"

#include <ranges>

#include "base/Log.h"

namespace brinvale {

static const Logger log("InstantiateContext");

void InstantiateContext::registerReference(Ref<Object> object, const ClassTable::Property& property,
                                           const std::string& id) {
    _references.push_back({std::move(object), &property, id});
}

void InstantiateContext::mapReferences() {
    for (const auto& [object, property, id] : std::views::reverse(_references)) {
        if (!components->hasKey(id)) log.debug("There is no component \"{0}\" to refer to", {id});
        property->set(*object, components->itemFor(id));
    }
    _references.clear();
}

}  // namespace brinvale
