/*
 * Adds travel time, contractor type and the enabled flag to the base's fields; the type is kept as
 * plain text, without a comparison with the known ones.
 */
#include "client/game/definition/map/SocialContractorDefinition.h"

namespace brinvale {

void SocialContractorDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _travelTime = getValueInt(item, "travel_time");
    _contractorType = getValueString(item, "type");
    _enabled = getValueBoolean(item, "enabled");
}

}  // namespace brinvale
