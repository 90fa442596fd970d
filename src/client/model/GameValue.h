#pragma once

#include <cstdint>
#include <string_view>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class BuildingModel;
class XmlNode;
struct BuildablesModelEvent;

namespace GameValueEvent {
inline constexpr std::string_view BOAT_LEVEL_CHANGED = "GameValueEvent.BOAT_LEVEL_CHANGED";
inline constexpr std::string_view STORAGE_CAPACITY_CHANGED = "GameValueEvent.STORAGE_CAPACITY_CHANGED";
inline constexpr std::string_view SHIP_SLOTS_CHANGED = "GameValueEvent.SHIP_SLOTS_CHANGED";
}  // namespace GameValueEvent

/// What the city as a whole grants. The login gives the values; from then on they follow what is built and upgraded. A
/// building that is given up before it was paid for takes its share with it.
class GameValue : public ContextEventDispatcher {
public:
    // Up to these levels the windows help beginners.
    static constexpr std::int32_t BUILDING_MENU_LEVEL = 5;
    static constexpr std::int32_t DEPOT_BUTTON_LEVEL = 5;
    static constexpr std::int32_t WORKSHOP_INFO_TOOLTIP = 5;
    static constexpr std::int32_t SHIP_CONTEXT_TOOLTIP_LEVEL = 5;

    void read(const XmlNode& reply);

    std::int32_t boatLevel() const { return _values.boatLevel; }
    /// How many ships may be out at a time.
    std::int32_t shipSlots() const { return _values.shipSlots; }
    std::int32_t storageCapacity() const { return _values.storageCapacity; }
    /// For the experience of voyages.
    double xpMultiplier() const { return _xpMultiplier; }

    /// The depot is for players who know their way, and for those with more ships than slots.
    bool showDepotButton(std::int32_t totalShips) const;

private:
    struct Values {
        std::int32_t boatLevel = 0;
        std::int32_t shipSlots = 0;
        std::int32_t storageCapacity = 0;
    };
    void onBuilt(const BuildablesModelEvent& event);
    void onRemoved(const BuildablesModelEvent& event);
    void update();

    Values _atLogin;
    OrderedMap<const BuildingModel*, Values> _since;  // what each building has added
    Values _values;
    double _xpMultiplier = 0;
};

}  // namespace brinvale
