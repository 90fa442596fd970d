#pragma once

#include "Archipelago.h"
#include "Terrain.h"

namespace brinvale::tools {

/// Beyond this depth the chart's ground has nothing, and the game's plain sea shows.
constexpr double CHART_SHELF = 315;
constexpr Colour PLAIN_SEA = 0x187BA7;

Depth depthOf(const Archipelago& chart);
/// The shallows and all islands, without the landmarks that the game puts on them.
Coat chartGround(const World& world, const Archipelago& chart, const Depth& depth, Season season);

/// A place for each picture that places name.
std::vector<const Definitions::Place*> picturedPlaces(const World& world);
/// What stands on a place, around the place's middle, at the size of the chart.
Coat landmark(const World& world, const Definitions::Place& place, Season season);
/// A landmark on its island in a patch of sea, for windows.
Coat postcard(const World& world, const Definitions::Place& place);

Coat routeDot();
Coat padlock();
/// One cloud, which the game lays on every covered cell, half of them mirrored.
Coat fogCloud();

}  // namespace brinvale::tools
