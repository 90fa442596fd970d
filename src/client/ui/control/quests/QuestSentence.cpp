#include "client/ui/control/quests/QuestSentence.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/definition/map/MapLocationDefinition.h"
#include "client/game/utils/Utils.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

namespace {

/// Tells a name; nothing for an id that the game data doesn't have.
using QuestNamer = std::optional<std::string> (*)(std::string_view id);

template <class Named, ObjectType::Kind KIND>
std::optional<std::string> questName(std::string_view id) {
    const auto thing = context().definitions().getDefinition<Named>(KIND, id);
    return thing ? std::optional(localized(thing->nameLoc())) : std::nullopt;
}

/// Of what is one of many.
template <class Named, ObjectType::Kind KIND>
std::optional<std::string> questNoun(std::string_view id) {
    const auto name = questName<Named, KIND>(id);
    return name ? std::optional(withinSentence(*name)) : std::nullopt;
}

std::optional<std::string> questProductName(std::string_view buildingId) {
    const auto building = context().definitions().getDefinition<BuildingDefinition>(ObjectType::BUILDING, buildingId);
    const BuildingLevelDefinition* first = building ? building->getLevelDefinition(1) : nullptr;
    if (!first || first->production.empty()) return std::nullopt;
    return questNoun<MaterialDefinition, ObjectType::MATERIAL>(first->production[0].materialDefId);
}

struct QuestPhrase {
    enum Subject { ANY, ONE, EITHER };  // the object's id is "0", is another, or isn't looked at
    enum Blanks { NONE, AMOUNT, NAME, NAME_AMOUNT, AMOUNT_NAME };

    std::string_view action, type;  // without a type, for all
    Subject subject;
    const char* key;
    Blanks blanks;
    QuestNamer name = nullptr;

    bool fits(const DailyQuestTaskDefinition& task) const {
        return action == task.action && (type.empty() || type == task.type) &&
               (subject == EITHER || (subject == ANY) == (task.objectId == "0"));
    }
};

const QuestPhrase* phraseFor(const DailyQuestTaskDefinition& task) {
    using enum QuestPhrase::Subject;
    using enum QuestPhrase::Blanks;
    constexpr QuestNamer SITE = questName<MapLocationDefinition, ObjectType::UPGRADEABLE>;
    constexpr QuestNamer CONTRACTOR = questName<MapLocationDefinition, ObjectType::CONTRACTOR>;
    constexpr QuestNamer WRECK = questName<MapLocationDefinition, ObjectType::SHIPWRECK>;
    constexpr QuestNamer OUTPOST = questName<MapLocationDefinition, ObjectType::OUTPOST>;
    constexpr QuestNamer MATERIAL = questNoun<MaterialDefinition, ObjectType::MATERIAL>;
    constexpr QuestNamer BUILDING = questNoun<BuildingDefinition, ObjectType::BUILDING>;
    constexpr QuestNamer SHIP = questName<ShipDefinition, ObjectType::SHIP>;
    // The first that fits is taken.
    static constexpr QuestPhrase PHRASES[] = {
        {"send_to_upgradeable", "", ANY, "KTTL001", AMOUNT},
        {"send_to_upgradeable", "", ONE, "KTTL002", NAME_AMOUNT, SITE},
        {"send_to_treasure", "", ANY, "KTTL003", NONE},
        {"send_to_contractor", "", ONE, "KTTL002", NAME_AMOUNT, CONTRACTOR},
        {"send_to_wreck", "", ANY, "KTTL024", AMOUNT},
        {"send_to_wreck", "", ONE, "KTTL002", NAME_AMOUNT, WRECK},
        {"send_to_marketplace", "", ANY, "KTTL006", AMOUNT},
        {"collect", "cargo", ANY, "KTTL004", AMOUNT},
        {"collect", "ship", ANY, "KTTL004", AMOUNT},
        {"collect", "cargo", ONE, "KTTL005", AMOUNT_NAME, MATERIAL},
        {"collect", "ship", ONE, "KTTL005", AMOUNT_NAME, MATERIAL},
        {"collect", "material", EITHER, "KTTL010", AMOUNT_NAME, MATERIAL},
        {"collect", "barrel", EITHER, "KTTL011", AMOUNT},
        {"collect", "building", ONE, "KTTL013", NAME_AMOUNT, questProductName},
        {"collect", "social_contract", ANY, "KTTL025", NONE},
        {"collect_amount_from_ship", "", ONE, "KTTL026", AMOUNT_NAME, MATERIAL},
        {"finished", "outpost", EITHER, "KTTL015", NAME, OUTPOST},
        {"finished", "contractor_quest", ONE, "KTTL007", NAME_AMOUNT, CONTRACTOR},
        {"use", "sailors", ANY, "KTTL009", AMOUNT},
        {"use", "", ANY, "KTTL008", AMOUNT},
        {"have_upgraded", "building", ONE, "KTTL012", NAME_AMOUNT, BUILDING},
        {"have_upgraded", "ship", ONE, "KTTL017", NAME_AMOUNT, SHIP},
        {"total_bought", "building", EITHER, "KTTL014", NAME, BUILDING},
        {"total_bought", "ship", ONE, "KTTL016", NAME, SHIP},
        {"buy", "building", ONE, "KTTL014", NAME, BUILDING},
        {"fully_upgraded", "ship", ONE, "KTTL022", NAME, SHIP},
    };
    const auto* phrase = std::ranges::find_if(PHRASES, [&](const QuestPhrase& one) { return one.fits(task); });
    return phrase == std::end(PHRASES) ? nullptr : phrase;
}

}  // namespace

std::string questSentence(const DailyQuestTaskDefinition& task, int requiredProgress) {
    const QuestPhrase* phrase = phraseFor(task);
    if (!phrase) return {};
    const std::string amount = Utils::formatNumber(requiredProgress);
    if (phrase->blanks == QuestPhrase::NONE) return localized(phrase->key);
    if (phrase->blanks == QuestPhrase::AMOUNT) return localized(phrase->key, {amount});

    const auto name = phrase->name(task.objectId);
    if (!name) return {};
    std::vector<Value> values{*name, amount};
    if (phrase->blanks == QuestPhrase::AMOUNT_NAME) std::swap(values[0], values[1]);
    const std::string sentence = localized(phrase->key, values);
    const std::string_view first = firstCharacters(sentence, 1);
    return upperCase(first) + sentence.substr(first.size());
}

}  // namespace brinvale
