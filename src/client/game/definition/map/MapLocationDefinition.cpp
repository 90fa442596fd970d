/*
 * Reads what places on the map have in common and gives the default answers that kinds may
 * override. Sailors, travel time, event and parents are only stored here: a derived initBy calls
 * this one first, then fills those it has, and the rest keep 0 or NONE. The route stays as text
 * until getPath first needs it.
 */
#include "client/game/definition/map/MapLocationDefinition.h"

#include <utility>

#include "base/Numbers.h"
#include "client/game/definition/map/MapLocationPath.h"

namespace brinvale {

// When getValueArray yields nothing, one fallback id takes the place of the list, so a loop over
// ids still runs once.
UnlockedLocationsDefinition::UnlockedLocationsDefinition(const Item& locations)
    : objectType(Definition::getValueType(locations, "type")),
      ids(Definition::getValueArray(locations, "ids").value_or(DefIds{""})) {}

RouteDefinition::RouteDefinition(const Item& item)
    : _points(item.textOf("points")), _controls(item.textOf("controls")) {}

const MapLocationPath* RouteDefinition::getPath(const Definition& owner) const {
    // Both texts are needed; with one missing there is no path. The exchanges empty them before
    // the result is known, so later calls skip the parsing, after a failure too, and return the
    // stored path or nullptr.
    if (!_points.empty() && !_controls.empty()) {
        const std::string name = std::string(owner.objectType().toString()) + " " + owner.defId();
        const auto path = BezierPath::parse(std::exchange(_points, {}), std::exchange(_controls, {}), name);
        if (path) _path = std::make_shared<MapLocationPath>(*path);
    }
    return _path.get();
}

void MapLocationDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _unlockTime = getValueInt(item, "unlock_time");
    _refreshTime = getValueInt(item, "refresh_time");
    _nameLoc = getValueString(item, "name_loc");
    _picture = getValueString(item, "picture");
    _atlas = getValueString(item, "atlas");
    _texture = getValueString(item, "texture");
    _mapX = getValueInt(item, "map_x");
    _mapY = getValueInt(item, "map_y");
    _isoWidth = getValueInt(item, "iso_width");
    _isoHeight = getValueInt(item, "iso_height");
    _speedupable = getValueBoolean(item, "speedupable");
    _slots = getValueInt(item, "slots");
    _versionId = getValueInt(item, "version_id");
    // A new route also drops the path built from the old texts.
    _route = RouteDefinition(item);
}

std::int32_t MapLocationDefinition::getSailors(std::int32_t) const { return _sailors; }

std::int32_t MapLocationDefinition::getTravelTime(std::int32_t) const { return _travelTime; }

std::int32_t MapLocationDefinition::getMapX(std::int32_t) const { return _mapX; }

std::int32_t MapLocationDefinition::getMapY(std::int32_t) const { return _mapY; }

const MapLocationPath* MapLocationDefinition::getPath(std::int32_t) const { return _route.getPath(*this); }

// Ids are texts, so the number comes from parsing: "12" becomes 12.
std::int32_t MapLocationDefinition::notifId() const { return toInt32(parseReal(defId())); }

std::int32_t MapLocationDefinition::notifEventId() const { return toInt32(parseReal(_eventId)); }

std::vector<RequiredLocationDefinition> MapLocationDefinition::getRequirements(const Item& item, FieldName field) {
    return item.list(field, "location", [](const Item& location) {
        return RequiredLocationDefinition{getValueString(location, "unique_id"), getValueType(location, "type")};
    });
}

}  // namespace brinvale
