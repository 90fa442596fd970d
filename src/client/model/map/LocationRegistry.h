#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// The places of one kind by the ids of their definitions, in the order in which they came.
template <class Location>
class LocationRegistry {
public:
    using List = std::vector<Ref<Location>>;

    /// Takes the place of one with the same id.
    void add(const Ref<Location>& location) { _locations.set(location->defId(), location); }
    void clear() { _locations.clear(); }

    Ref<Location> find(std::string_view defId) const {
        const Ref<Location>* location = _locations.find(defId);
        return location ? *location : nullptr;
    }

    List all() const {
        List list;
        list.reserve(_locations.size());
        for (const auto& [id, location] : _locations) list.push_back(location);
        return list;
    }

    /// Answers all that are here, also those that were hidden before.
    List hide(const DefIds& defIds) {
        List hidden;
        for (const std::string& id : defIds) {
            const Ref<Location> location = find(id);
            if (!location) continue;
            location->setHidden(true);
            hidden.push_back(location);
        }
        return hidden;
    }

    /// Answers those that were hidden.
    List unhide(const DefIds& defIds) {
        List shown;
        for (const std::string& id : defIds) {
            const Ref<Location> location = find(id);
            if (!location || !location->isHidden()) continue;
            location->setHidden(false);
            shown.push_back(location);
        }
        return shown;
    }

    void showPathsForSailorsCount(std::int32_t sailorsCount) {
        for (const auto& [id, location] : _locations) location->setDrawPath(sailorsCount >= location->sailors());
    }

    void showPathForLocation(std::string_view uniqueId, ObjectType objectType) {
        for (const auto& [id, location] : _locations) location->showPathForLocation(uniqueId, objectType);
    }

private:
    OrderedMap<std::string, Ref<Location>> _locations;
};

}  // namespace brinvale
