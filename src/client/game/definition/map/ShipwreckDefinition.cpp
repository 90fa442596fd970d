/*
 * Loads a kind of wreck whose position, route and outpost depend on the spot asked for. The
 * getters go through spotAt, which answers an index outside the list with nullptr. The list must
 * exist before they are called: initBy creates it, and takeSpotsOf replaces it with another
 * kind's.
 */
#include "client/game/definition/map/ShipwreckDefinition.h"

namespace brinvale {

ShipwreckSpotDefinition::ShipwreckSpotDefinition(const Item& spot)
    : mapX(Definition::getValueInt(spot, "map_x")),
      mapY(Definition::getValueInt(spot, "map_y")),
      outpostId(Definition::getValueString(spot, "outpost_id")),
      route(spot) {}

void ShipwreckDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _chest = getValueString(item, "chest");
    _travelTime = getValueInt(item, "travel_time");
    _enabled = getValueBoolean(item, "enabled");
    _playerLevel = getValueInt(item, "req_level");
    // Held by a shared pointer, so that takeSpotsOf passes the list on without copying it; another
    // initBy gives this kind its own list again.
    _spots =
        std::make_shared<std::vector<ShipwreckSpotDefinition>>(item.list<ShipwreckSpotDefinition>("spots", "spot"));
}

const ShipwreckSpotDefinition* ShipwreckDefinition::spotAt(std::int32_t index) const {
    return index >= 0 && index < totalSpots() ? &(*_spots)[index] : nullptr;
}

std::int32_t ShipwreckDefinition::getMapX(std::int32_t spot) const { return spotAt(spot) ? spotAt(spot)->mapX : 0; }

std::int32_t ShipwreckDefinition::getMapY(std::int32_t spot) const { return spotAt(spot) ? spotAt(spot)->mapY : 0; }

const MapLocationPath* ShipwreckDefinition::getPath(std::int32_t spot) const {
    // The path is kept inside the shared spot, so kinds that share it parse it once, under the
    // name of the one that asked first.
    return spotAt(spot) ? spotAt(spot)->route.getPath(*this) : nullptr;
}

std::string_view ShipwreckDefinition::getSpotOutpostId(std::int32_t spot) const {
    return spotAt(spot) ? spotAt(spot)->outpostId : NONE;
}

}  // namespace brinvale
