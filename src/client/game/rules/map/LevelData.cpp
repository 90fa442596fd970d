/*
 * Looks up the figures by which a level scales goals and rewards, and fills the gaps in one set
 * from another. NO_VALUE marks a gap throughout.
 */
#include "client/game/rules/map/LevelData.h"

#include "base/Numbers.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/LevelupDefinition.h"

namespace brinvale {

LevelData LevelData::of(const DefinitionsDatabase& definitions, std::int32_t level) {
    const std::string id = toText(level);
    if (!definitions.hasDefinition(ObjectType::LEVEL_UP, id)) return {level};
    const auto definition = definitions.getDefinition<LevelupDefinition>(ObjectType::LEVEL_UP, id);
    return {level, definition->xp(), definition->medianCapacity(), definition->medianCrew()};
}

// A figure of 0 counts as present and is kept. Where both sides lack one, NO_VALUE remains.
LevelData LevelData::orElse(const LevelData& other) const {
    const auto either = [](std::int32_t own, std::int32_t spare) { return own == NO_VALUE ? spare : own; };
    return {level, either(xpNext, other.xpNext), either(medianCapacity, other.medianCapacity),
            either(medianCrew, other.medianCrew)};
}

}  // namespace brinvale
