/*
 * Copies a seasonal event's times, texts and lists of ids out of its parsed definition. Nothing is
 * compared or checked here, so the order of the three times is left as written.
 */
#include "client/game/definition/live/EventDefinition.h"

namespace brinvale {

void EventDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _startTime = getValueTime(item, "start_time");
    _endTime = getValueTime(item, "end_time");
    _sleepTime = getValueTime(item, "sleep_time");
    _playerLevel = getValueInt(item, "player_level");
    _nameLoc = getValueString(item, "name_loc");
    _barrel = getValueString(item, "barrel");
    _tokenUpgrade = getValueBoolean(item, "token_upgrade");
    _city = getValueString(item, "city");
    _map = getValueString(item, "map");
    // Each of these lists is an optional, so callers must test it before going through the ids.
    _contractors = getValueArray(item, "contractors");
    _upgradeables = getValueArray(item, "upgradeables");
    _dealers = getValueArray(item, "dealers");
    _outposts = getValueArray(item, "outposts");
    _shiptreasures = getValueArray(item, "treasures");
    _globalContractors = getValueArray(item, "global_contractors");
    _crossroads = getValueArray(item, "crossroads");
}

}  // namespace brinvale
