#pragma once

#include <cstdint>

// What the buildings' windows ask before they show a button, and again before they act on it.

namespace brinvale {

struct BuildareaDTO;
struct BuildingProductionDefinition;
struct UpgradeBuildingDTO;

/// Whether the gems suffice is asked when they are paid.
bool mayUpgrade(const UpgradeBuildingDTO& offer, bool forGems);
bool mayBuyLand(const BuildareaDTO& offer, bool forGems);

bool hasInputs(const BuildingProductionDefinition& recipe);
/// The refinery's rule for room: its inputs leave the storage first, and what it makes isn't counted.
bool leavesStorageFull(const BuildingProductionDefinition& recipe, double commoditiesTotal, std::int32_t capacity);

/// Rounded; a full bar when there is no whole.
double percentOf(double part, double whole);

}  // namespace brinvale
