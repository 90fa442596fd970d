#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Log.h"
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

    /// The same for one that should be here: a warning when it isn't.
    Ref<Location> expect(std::string_view defId, ObjectType kind) const {
        Ref<Location> location = find(defId);
        if (!location) log.warn("The {0} {1} isn't on the map; nothing changes", {kind.toString(), defId});
        return location;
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
        for (const std::string& id : defIds)
            if (const auto location = find(id)) hidden.emplace_back(location)->setHidden(true);
        return hidden;
    }

    /// Answers those that were hidden.
    List unhide(const DefIds& defIds) {
        List shown;
        for (const std::string& id : defIds)
            if (const auto location = find(id); location && location->isHidden())
                shown.emplace_back(location)->setHidden(false);
        return shown;
    }

    /// When the first of the locked ones opens.
    std::optional<std::int64_t> earliestUnlock() const {
        std::optional<std::int64_t> earliest;
        for (const auto& [id, location] : _locations)
            if (location->isLocked() && (!earliest || location->unlockTime() < *earliest))
                earliest = location->unlockTime();
        return earliest;
    }

    /// Opens and answers those whose time has come.
    List unlock(std::int64_t now) {
        List unlocked;
        for (const auto& [id, location] : _locations)
            if (location->isLocked() && location->unlockTime() <= now)
                unlocked.emplace_back(location)->setLocked(false);
        return unlocked;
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
