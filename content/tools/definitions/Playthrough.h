#pragma once

#include <vector>

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/city/BuildingDefinition.h"
#include "platform/Xml.h"

namespace brinvale::tools {

/// What the player had on reaching a level.
struct Milestone {
    int level = 0;
    double minutes = 0;
    int bought = 0;          ///< buildings, upgrades, areas, boats and ships
    double longestWait = 0;  ///< minutes between two purchases on the way there
    double coinsPerMinute = 0;
    double townHallPrice = 0;  ///< of its next level, in coins; 0 when there is none
};

/// Plays the demo's economy without playing the game: a keen player who does one thing after the other, always buys
/// what is cheapest, sends ships for what is lacking, and never spends gems. Quests, barrels, captains and the museum
/// are left out, so people are a little faster. Shows whether an hour of play is still an hour after a change.
std::vector<Milestone> playThrough(const DefinitionsDatabase& definitions, const XmlNode& boats, const XmlNode& ships,
                                   const XmlNode& sites, const XmlNode& newGame, double minutes);

}  // namespace brinvale::tools
