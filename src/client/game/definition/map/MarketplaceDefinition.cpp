/*
 * Loads a place that buys loads, together with its list of offers. The base goes first, then
 * parents, voyage and the offers, whose order in the item is the index that getMaterialByIndex
 * uses.
 */
#include "client/game/definition/map/MarketplaceDefinition.h"

#include <algorithm>

namespace brinvale {

MarketplaceOutputDefinition::MarketplaceOutputDefinition(const Item& material)
    : defId(Definition::getValueString(material, "id")),
      descLoc(Definition::getValueString(material, "desc_loc")),
      inputId(Definition::getValueString(material, "input_id")),
      inputKoef(Definition::getValueInt(material, "input_koef")),
      outputId(Definition::getValueString(material, "output_id")),
      outputType(Definition::getValueType(material, "output_type")),
      ratio(Definition::getValueInt(material, "amount")),
      contractorId(Definition::getValueString(material, "contractor_id")),
      eventId(Definition::getValueString(material, "event_id")) {}

// The place itself reads no event_id and keeps NONE; events belong to the single offers, where
// hasEvent compares with the same "0".
void MarketplaceDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _contractorId = getValueString(item, "contractor_id");
    _outpostId = getValueString(item, "outpost_id");
    _sailors = getValueInt(item, "sailors");
    _travelTime = getValueInt(item, "travel_time");
    _materials = item.list<MarketplaceOutputDefinition>("materials", "material");
}

// Despite the parameter's name, the search goes by the offer's own "id", not by its output_id.
const MarketplaceOutputDefinition* MarketplaceDefinition::getOutputByDefId(std::string_view outputDefId) const {
    const auto found = std::ranges::find(_materials, outputDefId, &MarketplaceOutputDefinition::defId);
    return found == _materials.end() ? nullptr : &*found;
}

}  // namespace brinvale
