/*
 * Finds the words for a quest's task in a fixed table. A row is chosen by the task's action, its
 * type and whether its object's id is "0"; the row gives the text's key, the order of its blanks
 * and, where the text names something, a function that looks that name up. The phrase holds only
 * keys and the kind of blanks, so putting in the amount and the translated name is left to the
 * caller. A task without a row, or whose name can't be found, gets no phrase.
 */
#include "client/game/rules/QuestPhrase.h"

#include <algorithm>

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

namespace {

/// Tells the key of a name; nothing for an id that the game data doesn't have.
using QuestNamer = std::optional<std::string> (*)(const DefinitionsDatabase& definitions, std::string_view id);

// The kind is a parameter of its own because one class can serve several: sites, contractors,
// wrecks and outposts are all a MapLocationDefinition.
template <class Named, ObjectType::Kind KIND>
std::optional<std::string> questName(const DefinitionsDatabase& definitions, std::string_view id) {
    const auto thing = definitions.getDefinition<Named>(KIND, id);
    return thing ? std::optional(thing->nameLoc()) : std::nullopt;
}

// Names what a building makes rather than the building, going by the first product of its first
// level. An unknown building, one without a level 1 and one that makes nothing there have no name.
std::optional<std::string> questProductName(const DefinitionsDatabase& definitions, std::string_view buildingId) {
    const auto building = definitions.getDefinition<BuildingDefinition>(ObjectType::BUILDING, buildingId);
    const BuildingLevelDefinition* first = building ? building->getLevelDefinition(1) : nullptr;
    if (!first || first->production.empty()) return std::nullopt;
    return questName<MaterialDefinition, ObjectType::MATERIAL>(definitions, first->production[0].materialDefId);
}

// These two have names at this level because the table uses them and questPhrase compares against
// them afterwards.
constexpr QuestNamer QUEST_MATERIAL = questName<MaterialDefinition, ObjectType::MATERIAL>;
constexpr QuestNamer QUEST_BUILDING = questName<BuildingDefinition, ObjectType::BUILDING>;

// One row of the table. An empty type or a null name widens the row: it then takes tasks of all
// types, or has no name to look up.
struct QuestWording {
    enum Subject { ANY, ONE, EITHER };  // the object's id is "0", is another, or isn't looked at

    std::string_view action, type;  // without a type, for all
    Subject subject;
    const char* key;
    QuestPhrase::Blanks blanks;
    QuestNamer name = nullptr;

    // Both sides of the last comparison must agree: an id of "0" fits ANY and not ONE, an id of
    // "7" fits ONE and not ANY.
    bool fits(const DailyQuestTaskDefinition& task) const {
        return action == task.action && (type.empty() || type == task.type) &&
               (subject == EITHER || (subject == ANY) == (task.objectId == "0"));
    }
};

// Special rows must stand before general ones: "use" with "sailors" comes ahead of "use" without a
// type, or such tasks would get KTTL008 instead of KTTL009. The table is static, so the returned
// row stays valid after the call.
const QuestWording* wordingFor(const DailyQuestTaskDefinition& task) {
    using enum QuestWording::Subject;
    using enum QuestPhrase::Blanks;
    constexpr QuestNamer SITE = questName<MapLocationDefinition, ObjectType::UPGRADEABLE>;
    constexpr QuestNamer CONTRACTOR = questName<MapLocationDefinition, ObjectType::CONTRACTOR>;
    constexpr QuestNamer WRECK = questName<MapLocationDefinition, ObjectType::SHIPWRECK>;
    constexpr QuestNamer OUTPOST = questName<MapLocationDefinition, ObjectType::OUTPOST>;
    constexpr QuestNamer SHIP = questName<ShipDefinition, ObjectType::SHIP>;
    // The first that fits is taken.
    static constexpr QuestWording WORDINGS[] = {
        {"send_to_upgradeable", "", ANY, "KTTL001", AMOUNT},
        {"send_to_upgradeable", "", ONE, "KTTL002", NAME_AMOUNT, SITE},
        {"send_to_treasure", "", ANY, "KTTL003", NONE},
        {"send_to_contractor", "", ONE, "KTTL002", NAME_AMOUNT, CONTRACTOR},
        {"send_to_wreck", "", ANY, "KTTL024", AMOUNT},
        {"send_to_wreck", "", ONE, "KTTL002", NAME_AMOUNT, WRECK},
        {"send_to_marketplace", "", ANY, "KTTL006", AMOUNT},
        {"collect", "cargo", ANY, "KTTL004", AMOUNT},
        {"collect", "ship", ANY, "KTTL004", AMOUNT},
        {"collect", "cargo", ONE, "KTTL005", AMOUNT_NAME, QUEST_MATERIAL},
        {"collect", "ship", ONE, "KTTL005", AMOUNT_NAME, QUEST_MATERIAL},
        {"collect", "material", EITHER, "KTTL010", AMOUNT_NAME, QUEST_MATERIAL},
        {"collect", "barrel", EITHER, "KTTL011", AMOUNT},
        {"collect", "building", ONE, "KTTL013", NAME_AMOUNT, questProductName},
        {"collect", "social_contract", ANY, "KTTL025", NONE},
        {"collect_amount_from_ship", "", ONE, "KTTL026", AMOUNT_NAME, QUEST_MATERIAL},
        {"finished", "outpost", EITHER, "KTTL015", NAME, OUTPOST},
        {"finished", "contractor_quest", ONE, "KTTL007", NAME_AMOUNT, CONTRACTOR},
        {"use", "sailors", ANY, "KTTL009", AMOUNT},
        {"use", "", ANY, "KTTL008", AMOUNT},
        {"have_upgraded", "building", ONE, "KTTL012", NAME_AMOUNT, QUEST_BUILDING},
        {"have_upgraded", "ship", ONE, "KTTL017", NAME_AMOUNT, SHIP},
        {"total_bought", "building", EITHER, "KTTL014", NAME, QUEST_BUILDING},
        {"total_bought", "ship", ONE, "KTTL016", NAME, SHIP},
        {"buy", "building", ONE, "KTTL014", NAME, QUEST_BUILDING},
        {"fully_upgraded", "ship", ONE, "KTTL022", NAME, SHIP},
    };
    const auto* wording = std::ranges::find_if(WORDINGS, [&](const QuestWording& one) { return one.fits(task); });
    // Not each action covers both subjects: "send_to_treasure" has a row for "0" only, so with
    // another id it ends here without one.
    return wording == std::end(WORDINGS) ? nullptr : wording;
}

}  // namespace

std::optional<QuestPhrase> questPhrase(const DefinitionsDatabase& definitions, const DailyQuestTaskDefinition& task) {
    const QuestWording* wording = wordingFor(task);
    if (!wording) return std::nullopt;
    // Without a lookup the name key stays empty and isNoun false.
    if (!wording->name) return QuestPhrase{wording->key, wording->blanks};
    // EITHER rows pass the id on unchecked, even "0"; whether there is a name then depends on the
    // game data.
    const auto nameKey = wording->name(definitions, task.objectId);
    // Tells the row's subject by its lookup function: materials, buildings and products count as
    // nouns, places on the map and ships don't. A new lookup function for nouns has to be added
    // here.
    const bool isNoun =
        wording->name == QUEST_MATERIAL || wording->name == QUEST_BUILDING || wording->name == questProductName;
    // A missing name drops the whole phrase, so no text is shown with an unfilled blank.
    return nameKey ? std::optional(QuestPhrase{wording->key, wording->blanks, *nameKey, isNoun}) : std::nullopt;
}

}  // namespace brinvale
