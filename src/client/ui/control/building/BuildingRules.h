#pragma once

// What the buildings' windows ask before they show a button, and again before they act on it.

namespace brinvale {

struct BuildareaDTO;
struct BuildingProductionDefinition;
struct BuildingProductionInput;
struct UpgradeBuildingDTO;

/// Whether the gems suffice is asked when they are paid.
bool mayUpgrade(const UpgradeBuildingDTO& offer, bool forGems);
bool mayBuyLand(const BuildareaDTO& offer, bool forGems);

bool isAtHand(const BuildingProductionInput& input);
bool hasInputs(const BuildingProductionDefinition& recipe);

/// What the storage says to a production. The town hall's own room counts, too.
enum class StorageRoom { ENOUGH, FULL, NONE };
/// The inputs leave the storage first, and what is made isn't counted.
StorageRoom storageRoomFor(const BuildingProductionDefinition& recipe);

}  // namespace brinvale
