#pragma once

#include "../scenes/Chart.h"
#include "../scenes/Town.h"
#include "Press.h"

namespace brinvale::tools {

/// A look of the town and of the chart. Events ask for it by its suffix.
struct Theme {
    std::string_view suffix;
    Season season;

    /// Holds what the game knows by one name in all themes; the server offers it in place of the usual.
    std::string folder() const { return season == Season::SUMMER ? "" : std::string(suffix) + "/"; }
};
constexpr Theme THEMES[] = {{"Default", Season::SUMMER}, {"Lantern", Season::WINTER}};

/// Each prints a screen's atlases and its layout.
void printTown(Press& press, const TownPlan& plan, const TownWater& water, const Theme& theme);
void printChart(Press& press, const World& world, const Archipelago& chart, const Depth& depth, const Theme& theme);

}  // namespace brinvale::tools
