/*
 * Loads an outpost: its goal, its experience, the fog it lifts and the places tied to it.
 * Requirements arrive grouped by kind and are flattened into single ones, while unlocked places
 * stay grouped.
 */
#include "client/game/definition/map/OutpostDefinition.h"

namespace brinvale {

namespace {

/// Outposts list what they require like what they unlock: several ids to a kind.
std::vector<RequiredLocationDefinition> requirementsByKind(const Item& item, FieldName field) {
    std::vector<RequiredLocationDefinition> requirements;
    // A kind with the ids 4 and 7 becomes two requirements of that kind. An entry without an id
    // list still adds one, with the fallback id that UnlockedLocationsDefinition puts in.
    for (const auto& locations : item.list<UnlockedLocationsDefinition>(field, "location"))
        for (const std::string& id : locations.ids) requirements.push_back({id, locations.objectType});
    return requirements;
}

}  // namespace

void OutpostDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _isGenerated = item.textOf("type") == GENERATED;
    _crew = getValueInt(item, "crew");
    _difficulty = getValueInt(item, "difficulty");
    _round = getValueInt(item, "round");
    _playerLevel = getValueInt(item, "req_level");
    _xp = getValueInt(item, "xp");
    _xpPct = getValueInt(item, "xp_pct");
    _eventId = getValueString(item, "event_id");
    _sailors = getValueInt(item, "sailors");
    _travelTime = getValueInt(item, "travel_time");
    _titleLoc = getValueString(item, "title_loc");
    _flavourLoc = getValueString(item, "flavour_loc");
    // Without a value the list stays empty; no fallback id is put in here.
    _unlockedFogKeys = getValueArray(item, "unlocked_fog").value_or(std::vector<std::string>());
    _requiredOne = requirementsByKind(item, "required_one");
    _requiredLocations = requirementsByKind(item, "required_locations");
    _unlockedLocations = item.list<UnlockedLocationsDefinition>("unlocked_locations", "location");
}

}  // namespace brinvale
