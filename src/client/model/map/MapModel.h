#pragma once

#include <array>
#include <limits>
#include <optional>
#include <unordered_map>
#include <vector>

#include "client/model/map/MapLocationModel.h"

namespace brinvale {

class ShipwreckDefinition;

using MapLocations = std::vector<Ref<MapLocationModel>>;

struct MapModelEvent : Event {
    static constexpr std::string_view LOCATIONS_ADDED = "MapModelEvent.LOCATIONS_ADDED";
    static constexpr std::string_view LOCATIONS_CONFIRMED = "MapModelEvent.LOCATIONS_CONFIRMED";
    static constexpr std::string_view LOCATIONS_UPDATED = "MapModelEvent.LOCATIONS_UPDATED";
    static constexpr std::string_view LOCATIONS_REMOVED = "MapModelEvent.LOCATIONS_REMOVED";
    static constexpr std::string_view LOCATIONS_HIDDEN = "MapModelEvent.LOCATIONS_HIDDEN";
    static constexpr std::string_view LOCATIONS_UNHIDDEN = "MapModelEvent.LOCATIONS_UNHIDDEN";
    static constexpr std::string_view LOCATIONS_REFRESHED = "MapModelEvent.LOCATIONS_REFRESHED";
    static constexpr std::string_view LOCATIONS_UNLOCKED = "MapModelEvent.LOCATIONS_UNLOCKED";
    static constexpr std::string_view SHIPWRECKS_REGENERATE = "MapModelEvent.SHIPWRECKS_REGENERATE";
    static constexpr std::string_view SHIPWRECKS_SPOT_ASSIGNED = "MapModelEvent.SHIPWRECKS_SPOT_ASSIGNED";

    explicit MapModelEvent(std::string_view type, MapLocations locations = {}, ObjectType objectType = {})
        : Event(type), locations(std::move(locations)), objectType(objectType) {}

    MapLocations locations;
    ObjectType objectType;  ///< none for refreshes, unlocks and new wrecks
};

/// The places that no other model keeps: sites, crossroads, dealers, marketplaces, wrecks, the home town and the map
/// editor's placeholders. It unlocks and refreshes them when their time has come, and asks for new wrecks. An operation
/// on a place that isn't here does nothing.
class MapModel : public ContextEventDispatcher {
public:
    /// The least seconds before new wrecks are asked for.
    static constexpr std::int32_t REGENERATE_DELAY = 5;

    // What the login knows of: crossroads and sites; wrecks. Nobody is told.
    void initLocations(const XmlNode& reply);
    void initShipwrecks(const XmlNode& reply);

    /// Adds those of the places (without ids: of all of that kind) whose requirements are met, and answers them. Those
    /// that are here already are hidden and locked anew.
    MapLocations addLocations(const std::optional<DefIds>& defIds, ObjectType objectType, bool dispatchAdded = true);
    /// Adds a wreck for every "item".
    void addWrecks(const XmlNode& wrecks, bool dispatchAdded = false);
    void removeLocation(std::string_view uniqueId, ObjectType objectType);

    Ref<MapLocationModel> getLocation(std::string_view uniqueId, ObjectType objectType) const;
    template <class T>
    Ref<T> getLocation(std::string_view uniqueId, ObjectType objectType) const {
        return std::dynamic_pointer_cast<T>(getLocation(uniqueId, objectType));
    }
    /// All, the oldest first.
    MapLocations getLocations() const { return _locations; }
    /// Those of one kind, the newest first.
    MapLocations getLocations(ObjectType objectType) const;
    /// How many wait, in sight, for the player's confirmation.
    std::int32_t getConfirmationCount() const;

    /// Adds to its progress.
    void updateLocation(std::string_view uniqueId, ObjectType objectType, std::int32_t value);
    void confirmLocation(std::string_view uniqueId, ObjectType objectType);
    void speedupRefreshLocation(std::string_view uniqueId, ObjectType objectType);
    /// A hidden wreck leaves its spot to one that waits.
    void hideLocations(const DefIds& uniqueIds, ObjectType objectType);
    void unhideLocations(const DefIds& uniqueIds, ObjectType objectType);
    /// Scales to the player's level the sites at which nothing is fetched or under way.
    void updateLocationStats();

    // Each sets its timer for the place whose time comes first.
    void updateNearestUnlock();
    void updateNearestRefresh();

    /// The server's second of the next wrecks; 0 for none.
    void setNextShipwreck(std::int64_t timestamp) { _nextShipwreck = timestamp; }
    /// Sets the timer that asks for them, five minutes later.
    void setTrigger(std::int32_t minDelay = REGENERATE_DELAY);

    void showPathsForSailorsCount(std::int32_t sailorsCount = std::numeric_limits<std::int32_t>::max());
    /// An empty id shows all.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType);

private:
    template <class Model, class Kind>
    void restore(const XmlNode& items, ObjectType objectType);
    void add(Ref<MapLocationModel> location);
    /// Unless there is nothing to tell of.
    void tell(std::string_view type, MapLocations locations, ObjectType objectType = {});
    std::int32_t freeSpot(const ShipwreckDefinition& definition) const;
    void assignFreeSpots();
    void onUnlock();
    void onRefresh();
    void onRegenerate();

    MapLocations _locations;
    /// By kind and unique id; of two with the same, the newer.
    std::array<std::unordered_map<std::string, Ref<MapLocationModel>>, ObjectType::COUNT> _index;
    std::int64_t _nextShipwreck = 0;
};

}  // namespace brinvale
