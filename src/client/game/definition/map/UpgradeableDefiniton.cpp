/*
 * Reads a site and its levels from the game data and looks a level up by its number. initBy lets
 * the base class read its part, then fills the remaining fields and the list of levels. hasLevel
 * decides which numbers count, and getLevel asks it before it touches the list.
 */
#include "client/game/definition/map/UpgradeableDefiniton.h"

namespace brinvale {

UpgradeableLevelDefiniton::UpgradeableLevelDefiniton(const Item& level)
    : defId(Definition::getValueString(level, "id")),
      sailors(Definition::getValueInt(level, "sailors")),
      sailorsFID(Definition::getValueString(level, "sailors_fid")),
      travelTime(Definition::getValueInt(level, "travel_time")),
      materialKoef(Definition::getValueInt(level, "material_koef")),
      materialKoefFID(Definition::getValueString(level, "material_koef_fid")),
      amount(Definition::getValueInt(level, "amount")),
      amountFID(Definition::getValueString(level, "amount_fid")),
      xp(Definition::getValueInt(level, "xp")),
      xpPct(Definition::getValueInt(level, "xp_pct")) {}

void UpgradeableDefiniton::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    MapLocationDefinition::initBy(item, objectType, defId);
    _depletable = getValueBoolean(item, "depletable");
    _materialId = getValueString(item, "material_id");
    _contractorId = getValueString(item, "contractor_id");
    _globalContractorId = getValueString(item, "global_contractor_id");
    _outpostId = getValueString(item, "outpost_id");
    _eventId = getValueString(item, "event_id");
    _givesCommodity = getValueBoolean(item, "gives_commodity");
    _maxLevel = getValueInt(item, "max_level");
    _levels = item.list<UpgradeableLevelDefiniton>("levels", "level");
}

bool UpgradeableDefiniton::hasLevel(std::int32_t level) const {
    // Both upper limits matter: with a _maxLevel of 5 but three levels in the list, level 4 is
    // refused, as getLevel would read past the end.
    return level >= 1 && level <= _maxLevel && level <= std::ssize(_levels);
}

const UpgradeableLevelDefiniton& UpgradeableDefiniton::getLevel(std::int32_t level) const {
    // Static, because the caller gets a reference that must outlive the call.
    static const UpgradeableLevelDefiniton NO_LEVEL;
    // Levels count from 1 and the list from 0, so level 1 is _levels[0].
    return hasLevel(level) ? _levels[level - 1] : NO_LEVEL;
}

}  // namespace brinvale
