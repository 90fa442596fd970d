#pragma once

#include <string>
#include <vector>

#include "client/game/definition/DefinitionsDatabase.h"

namespace brinvale::tools {

/// Tasks of quests that have no words, and those that ask for what nobody of the quest's level can have yet.
std::vector<std::string> faultsOfQuests(const DefinitionsDatabase& definitions);

}  // namespace brinvale::tools
