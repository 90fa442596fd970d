/*
 * Turns a configuration item into a place that barters. The base reads what places share, then the
 * dealer adds its parents, event, voyage and trades, and getTradeByDefId searches that list later.
 */
#include "client/game/definition/map/DealerDefinition.h"

#include <algorithm>

namespace brinvale {

// With an input_amount of 3, unitsFor turns a delivery of 10 into 10 / 3 = 3 units; the remainder
// buys nothing.
DealerTradeDefinition::DealerTradeDefinition(const Item& trade)
    : defId(Definition::getValueString(trade, "id")),
      inputId(Definition::getValueString(trade, "input_id")),
      inputType(Definition::getValueType(trade, "input_type")),
      inputAmount(Definition::getValueInt(trade, "input_amount")),
      outputId(Definition::getValueString(trade, "output_id")),
      outputType(Definition::getValueType(trade, "output_type")),
      outputAmount(Definition::getValueInt(trade, "output_amount")) {}

void DealerDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _contractorId = getValueString(item, "contractor_id");
    _outpostId = getValueString(item, "outpost_id");
    _eventId = getValueString(item, "event_id");
    _dealerTexture = getValueString(item, "dealer_texture");
    _sailors = getValueInt(item, "sailors");
    _travelTime = getValueInt(item, "travel_time");
    _trades = item.list<DealerTradeDefinition>("trades", "trade");
}

// The pointer leads into _trades, so it must not be kept across another initBy, which replaces the
// list.
const DealerTradeDefinition* DealerDefinition::getTradeByDefId(std::string_view defId) const {
    const auto found = std::ranges::find(_trades, defId, &DealerTradeDefinition::defId);
    return found == _trades.end() ? nullptr : &*found;
}

}  // namespace brinvale
