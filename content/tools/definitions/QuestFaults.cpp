/*
 * Walks through the tasks of the daily quest lines and writes down two kinds of fault: a task
 * without a phrase, and one that asks for a thing above the level its quest has. For the second,
 * LevelNeeded follows the task to its ship, outpost, contractor or building, and from there
 * through the buildings that are required in turn, keeping the highest player level it meets. A
 * fault is a line of text in the result and doesn't stop the walk.
 */
#include "QuestFaults.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/rules/QuestPhrase.h"

namespace brinvale::tools {

namespace {

/// Which level a player needs for a thing, whatever else it costs.
class LevelNeeded {
public:
    explicit LevelNeeded(const DefinitionsDatabase& definitions) : _definitions(definitions) {}

    // An object id of "0" and the kinds of task that aren't handled here give 0, so they ask
    // nothing of the player's level.
    std::int32_t forTask(const DailyQuestTaskDefinition& task) const {
        if (task.objectId == "0") return 0;
        if (task.type == "building") {
            // For "have_upgraded" the goal is the level of the building to reach. For other
            // actions the first level is enough.
            const bool isUpgrade = task.action == "have_upgraded";
            return forBuilding(task.objectId, isUpgrade ? task.goal : 1);
        }
        if (task.type == "outpost") return forOutpost(task.objectId);
        if (task.action == "send_to_contractor" || task.type == "contractor_quest")
            return definition<ContractorDefinition>(ObjectType::CONTRACTOR, task.objectId, [&](const auto& person) {
                return std::max(person.playerLevel(), forOutpost(person.outpostId()));
            });
        if (task.type != "ship") return 0;
        return definition<ShipDefinition>(ObjectType::SHIP, task.objectId, [&](const auto& ship) {
            return std::max(ship.playerLevel(), forBuilding(ship.requirementDefId(), ship.requirementLevel()));
        });
    }

private:
    // An id that the database doesn't know gives 0 instead of a failure. This also ends the
    // recursion of forBuilding at a price that requires no known building.
    template <class Kind, class Level>
    std::int32_t definition(ObjectType kind, std::string_view id, Level levelOf) const {
        return _definitions.hasDefinition(kind, id) ? levelOf(*_definitions.getDefinition<Kind>(kind, id)) : 0;
    }

    std::int32_t forOutpost(std::string_view id) const {
        return definition<OutpostDefinition>(ObjectType::OUTPOST, id,
                                             [](const auto& outpost) { return outpost.playerLevel(); });
    }

    // The levels below the wanted one must be passed too, so the highest demand counts: player
    // levels 2, 5 and 4 for the levels 1 to 3 give 5. The loop ends early when the building has
    // fewer levels.
    std::int32_t forBuilding(std::string_view id, std::int32_t level) const {
        return definition<BuildingDefinition>(ObjectType::BUILDING, id, [&](const BuildingDefinition& building) {
            std::int32_t needed = 0;
            for (std::int32_t n = 1; n <= level && building.getLevelDefinition(n); ++n) {
                const PriceDefinition& price = building.getLevelDefinition(n)->price;
                // To buy the first level of a building that isn't hidden, the required building
                // must also grant a slot for it, which may come later than the level in the price.
                const bool isBought = n == 1 && !building.hide();
                const std::int32_t required = isBought
                                                  ? firstGranting(price.requirementDefId, id, price.requirementLevel)
                                                  : price.requirementLevel;
                needed = std::max(needed, price.playerLevel);
                // A building that requires itself is passed over, since the recursion would come
                // back to it.
                if (price.requirementDefId != id)
                    needed = std::max(needed, forBuilding(price.requirementDefId, required));
            }
            return needed;
        });
    }

    /// The level of one building at which another may be bought.
    std::int32_t firstGranting(std::string_view id, std::string_view bought, std::int32_t level) const {
        // Climbs from the given level until a slot is granted: from 2, with no slot at 2 and 3 and
        // one at 4, the answer is 4. If no level grants one, it stops at the highest.
        return definition<BuildingDefinition>(ObjectType::BUILDING, id, [&](const BuildingDefinition& building) {
            while (level < building.maxLevel() &&
                   building.getLevelDefinition(level)->price.getSlotCount(ObjectType::BUILDING, bought) < 1)
                ++level;
            return level;
        });
    }

    const DefinitionsDatabase& _definitions;
};

}  // namespace

std::vector<std::string> faultsOfQuests(const DefinitionsDatabase& definitions) {
    std::vector<std::string> faults;
    const LevelNeeded levelNeeded(definitions);
    for (const auto& line : definitions.listOf<DailyQuestLineDefinition>(ObjectType::DAILY_QUEST)) {
        // Only rises along the line, because the quests before have been reached already: a line
        // of level 4 with quests of 5, 3 and 8 is judged at 5, 5 and 8.
        std::int32_t level = line->reqLevel();
        for (const DailyQuestDefinition& quest : line->quests()) {
            level = std::max(level, quest.reqLevel);
            for (const DailyQuestTaskDefinition& task : quest.tasks) {
                const std::string place = "quest_line.xml: item " + line->defId() + " (" + line->name() + "): quest " +
                                          quest.defId + ", task " + task.defId + ": ";
                if (!questPhrase(definitions, task))
                    faults.push_back(place + "there are no words for " + task.action + " " + task.type + " " +
                                     task.objectId + " (see QuestPhrase.cpp)");
                if (const std::int32_t needed = levelNeeded.forTask(task); needed > level)
                    faults.push_back(place + "asks at level " + toText(level) + " for what comes at level " +
                                     toText(needed));
            }
        }
    }
    return faults;
}

}  // namespace brinvale::tools
