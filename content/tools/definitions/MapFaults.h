#pragma once

#include <string>
#include <vector>

#include "client/game/definition/DefinitionsDatabase.h"

namespace brinvale::tools {

/// What is wrong with the world map: a place that never appears or appears under fog, a route that doesn't lead from
/// home to its place or runs over another, a contract that can't be finished.
std::vector<std::string> faultsOfMap(const DefinitionsDatabase& definitions);

}  // namespace brinvale::tools
