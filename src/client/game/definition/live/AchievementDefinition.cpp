/*
 * Loads an achievement and its levels from the parsed definition, and looks up levels and rank
 * titles. Each level builds itself from its own node, rewards included, while initBy gathers them
 * in file order. Both lookups answer with a fallback, so callers need no check for a missing
 * result.
 */
#include "client/game/definition/live/AchievementDefinition.h"

#include "base/Numbers.h"

namespace brinvale {

// Compares the exact text, so "commander" gives "RNK005" and an unlisted word gives "RNK001". The
// view points at a constant and never expires.
std::string_view AchievementLevelDefinition::getRankLoca(std::string_view rank) {
    for (const auto& [known, key] : RANKS)
        if (known == rank) return key;
    return RANKS[0].second;
}

AchievementLevelDefinition::AchievementLevelDefinition(const Item& level)
    : id(Definition::getValueString(level, "id")),
      amount(Definition::getValueNumber(level, "amount")),
      rank(Definition::getValueString(level, "rank")),
      starsCount(Definition::getValueInt(level, "stars_count")),
      rewards(level.list<RewardDefinition>("rewards", "reward")) {}

void AchievementDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    _nameLoc = getValueString(item, "name_loc");
    _descLoc = getValueString(item, "desc_loc");
    _action = getValueString(item, "action");
    _countedType = getValueString(item, "type");
    _objectId = getValueString(item, "object_id");
    _hide = getValueBoolean(item, "hide");
    _versionId = getValueInt(item, "version_id");
    // Kept as text, since hasEvent compares it with "0"; notifEventId converts it to a number on
    // each call.
    _eventId = getValueString(item, "event_id");
    _levels = item.list<AchievementLevelDefinition>("levels", "level");
    _reqAchievIds = getValueArray(item, "req_achievement_ids");
    _unlocksAchievs = getValueArray(item, "unlocks_achievements");
}

// Level 1 is _levels[0]. Unlike a ship's levels, one out of range isn't moved to the nearest: it
// gets a shared record whose goal is 0 and whose rewards are empty.
const AchievementLevelDefinition& AchievementDefinition::level(std::int32_t level) const {
    static const AchievementLevelDefinition NONE;
    return level >= 1 && level <= totalLevels() ? _levels[level - 1] : NONE;
}

std::int32_t AchievementDefinition::notifId() const { return toInt32(parseReal(defId())); }

std::int32_t AchievementDefinition::notifEventId() const { return toInt32(parseReal(_eventId)); }

}  // namespace brinvale
