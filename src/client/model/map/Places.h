#pragma once

#include <string_view>
#include <vector>

#include "client/game/definition/map/MapLocationDefinition.h"

// What concerns the map, the outposts and all kinds of contractors together.

namespace brinvale {

class MapLocationModel;

/// None when the player hasn't got it.
Ref<MapLocationModel> findPlace(ObjectType kind, std::string_view uniqueId);

/// Fills them from the reply to the game login, and adds the places that may appear by now. The player, the events and
/// the buildings are filled before, the fleet afterwards.
void fillPlaces(const XmlNode& reply);

/// Lets what a finished place unlocks appear, each kind in its own model.
void unlockLocations(const std::vector<UnlockedLocationsDefinition>& unlocked);

}  // namespace brinvale
