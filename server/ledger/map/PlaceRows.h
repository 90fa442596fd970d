#pragma once

#include <string_view>

#include "client/game/rules/map/PlaceRules.h"
#include "server/ledger/Ledger.h"

// What the ledger's files about the map share.

namespace brinvale {

class MapLocationDefinition;

/// The row of a site, an outpost or any kind of contractor, made with its first figures when it has none. Refuses the
/// task for one that isn't defined.
Row placeRow(const Ledger& ledger, ObjectType kind, std::string_view defId);
/// The same without making one.
Row findPlaceRow(const Ledger& ledger, ObjectType kind, std::string_view defId);
/// Gives a site the figures of its level for the player as they are now.
Row scaleSite(const Ledger& ledger, const Row& site);

/// The objective that a global contractor asks for now: its last.
Row currentObjectiveOf(const Row& contractor);
/// The open contract that activates first at a place of social contracts.
Row currentSocialContract(const Ledger& ledger, std::string_view defId);

/// A place is finished. The client lets all that it unlocks appear by itself; only treasures need the server.
void unlockTreasuresOf(Ledger& ledger, const MapLocationDefinition& finished);

/// The "rewards" of a confirmation, as they were sent.
PlaceRewards rewardsOfTask(const Entry& task);
/// Goods, and one ship or captain for each line that names one.
void grantPlaceRewards(Ledger& ledger, const PlaceRewards& rewards, std::string_view shipSource);

/// What the server scales its own goals and rewards by: the player's level, or the last one that is defined.
LevelData scaleOfFigures(const Ledger& ledger);
/// Draws so many of the "rewards" of an element of harbour.xml by the player's dice. A `bonus` counts shiploads.
PlaceRewards drawFromFigures(const Ledger& ledger, const Row& figures, std::int32_t count);
/// One child of that name for each, with "type", "id" and "amount".
void writePlaceRewards(const Row& row, std::string_view name, const PlaceRewards& rewards);
/// Wrecks, contracts or reports that were pushed by hand join the block of the same name.
void keepPushedItems(Ledger& ledger, const XmlNode& pushed);
/// The ids of wrecks, social contracts and reports, which only the server counts.
std::string nextPlaceId(const Ledger& ledger);

}  // namespace brinvale
