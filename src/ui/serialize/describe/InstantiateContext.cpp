/*
 * Keeps setters that wait for a component by id and runs them, last registered first, once the
 * view is built; then it forgets them.
 */
#include "ui/serialize/describe/InstantiateContext.h"

#include <ranges>

#include "base/Log.h"
#include "ui/serialize/PlacedError.h"

namespace brinvale {

void InstantiateContext::registerReference(std::string id, std::string place, std::function<void(const Value&)> set) {
    _references.push_back({std::move(id), std::move(place), std::move(set)});
}

void InstantiateContext::mapReferences() {
    for (const auto& [id, place, set] : std::views::reverse(_references)) {
        // A missing id is only logged; its setter still runs.
        if (!components->hasKey(id)) log.debug("{0}: There is no component \"{1}\" to refer to", {place, id});
        at([&] { return place; }, [&] { set(components->itemFor(id)); });
    }
    _references.clear();
}

}  // namespace brinvale
