#include "ui/serialize/describe/InstantiateContext.h"

#include <ranges>

#include "base/Log.h"
#include "ui/serialize/PlacedError.h"

namespace brinvale {

static const Logger log("InstantiateContext");

void InstantiateContext::registerReference(Ref<Object> object, const ClassTable::Property& property,
                                           const std::string& id, const std::string& place) {
    _references.push_back({std::move(object), &property, id, place});
}

void InstantiateContext::mapReferences() {
    for (const auto& [object, property, id, place] : std::views::reverse(_references)) {
        if (!components->hasKey(id)) log.debug("{0}: There is no component \"{1}\" to refer to", {place, id});
        at([&] { return place; }, [&] { property->set(*object, components->itemFor(id)); });
    }
    _references.clear();
}

}  // namespace brinvale
