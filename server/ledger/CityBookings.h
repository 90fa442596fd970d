#pragma once

#include <string_view>

#include "server/ledger/Row.h"

// What other features ask about the city.

namespace brinvale {

class Ledger;
struct BuildingLevelDefinition;

/// The row of the first building of a BuildingType; none when the city has no such.
Row buildingOfType(const Ledger& ledger, std::string_view type);

/// The level at which a building stands, or one above it. Refuses the task when the building doesn't reach it.
const BuildingLevelDefinition& levelOfBuilding(const Ledger& ledger, const Row& building, int above = 0);

/// What all the city's buildings do for sailors.
struct SailorHomes {
    double anHour = 0;
    double capacity = 0;
};
SailorHomes sailorHomesOf(const Ledger& ledger);

}  // namespace brinvale
