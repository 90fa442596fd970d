#pragma once

#include <optional>
#include <string>

namespace brinvale {

class DefinitionsDatabase;
struct DailyQuestTaskDefinition;

/// How a quest's task is worded: a text, and what fills its blanks, in order.
struct QuestPhrase {
    enum Blanks { NONE, AMOUNT, NAME, NAME_AMOUNT, AMOUNT_NAME };

    const char* key;
    Blanks blanks;
    std::string nameKey{};  ///< the text that names what the task is about
    bool isNoun = false;    ///< and that isn't the name of one thing alone
};

/// Nothing for a task that the game has no words for.
std::optional<QuestPhrase> questPhrase(const DefinitionsDatabase& definitions, const DailyQuestTaskDefinition& task);

}  // namespace brinvale
