/*
 * Turns a daily quest task into a localized sentence. questPhrase() picks the text key and says
 * which blanks it has, and the switch fills them with the required amount, the localized name or
 * both.
 */
#include "client/ui/control/quests/QuestSentence.h"

#include "client/config/GameContext.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/rules/QuestPhrase.h"
#include "client/game/utils/Utils.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

std::string questSentence(const DailyQuestTaskDefinition& task, int requiredProgress) {
    const auto phrase = questPhrase(context().definitions(), task);
    if (!phrase) return {};
    const std::string amount = Utils::formatNumber(requiredProgress);
    std::string name = phrase->nameKey.empty() ? "" : localized(phrase->nameKey);
    // Only nouns are adapted to stand inside a sentence; other names go in as they were localized.
    if (phrase->isNoun) name = withinSentence(name);
    switch (phrase->blanks) {
        case QuestPhrase::NONE:
            return localized(phrase->key);
        case QuestPhrase::AMOUNT:
            return localized(phrase->key, {amount});
        case QuestPhrase::NAME:
            return localized(phrase->key, {name});
        // The values fill the blanks by position, so their order here has to match the name of the
        // case.
        case QuestPhrase::NAME_AMOUNT:
            return localized(phrase->key, {name, amount});
        case QuestPhrase::AMOUNT_NAME:
            return localized(phrase->key, {amount, name});
    }
    return {};
}

}  // namespace brinvale
