/*
 * Reads a crossroad on the map: its story, the options to choose from with their destinations and
 * rewards, and its requirements. getOptionIdx finds an option by its destination.
 */
#include "client/game/definition/map/CrossroadDefinition.h"

#include <algorithm>

namespace brinvale {

CrossroadOptionDefinition::CrossroadOptionDefinition(const Item& option)
    : destType(Definition::getValueString(option, "dest_type")),
      destDefId(Definition::getValueString(option, "dest_id")),
      rewardType(Definition::getValueString(option, "reward_type")),
      rewardDefId(Definition::getValueString(option, "reward_def_id")),
      rewardAmount(Definition::getValueInt(option, "reward_amount")),
      quoteLoc(Definition::getValueString(option, "quote_loc")) {}

void CrossroadDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _storyTitleLoc = getValueString(item, "story_title_loc");
    _storyLoc = getValueString(item, "story_loc");
    _eventId = getValueString(item, "event_id");
    // The order of the entries matters, because getOptionIdx hands out positions in this list.
    _options = item.list<CrossroadOptionDefinition>("options", "option");
    _requiredOne = getRequirements(item, "required_one");
}

std::int32_t CrossroadDefinition::getOptionIdx(std::string_view destDefId) const {
    // Only the id is compared, not destType, and the first match wins. The position counts from 0,
    // so a caller must check for -1 before using it as an index.
    const auto found = std::ranges::find(_options, destDefId, &CrossroadOptionDefinition::destDefId);
    return found == _options.end() ? -1 : static_cast<std::int32_t>(found - _options.begin());
}

}  // namespace brinvale
