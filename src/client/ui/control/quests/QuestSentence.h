#pragma once

#include <string>

namespace brinvale {

struct DailyQuestTaskDefinition;

/// What the task asks for, in the player's language. Empty for a kind of task that has no words, and for one that names
/// something unknown.
std::string questSentence(const DailyQuestTaskDefinition& task, int requiredProgress);

}  // namespace brinvale
