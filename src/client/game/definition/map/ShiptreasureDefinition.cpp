/*
 * Adds travel time, parent, event, cargo model and UI texture to what the base reads; no sailors
 * are read, so getSailors gives 0.
 */
#include "client/game/definition/map/ShiptreasureDefinition.h"

namespace brinvale {

void ShiptreasureDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _travelTime = getValueInt(item, "travel_time");
    _outpostId = getValueString(item, "outpost_id");
    _eventId = getValueString(item, "event_id");
    _cargoModel = getValueString(item, "cargo_model");
    _uiTexture = getValueString(item, "ui_texture");
}

}  // namespace brinvale
