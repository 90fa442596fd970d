#pragma once

#include "World.h"

namespace brinvale::tools {

/// Islands and landmarks are drawn at the kit's size and shown at this.
constexpr double CHART_SCALE = .7;

struct Island {
    enum class Woods { MIXED, PINES, PALMS, NONE };

    /// The one under a place, as the heading of its landmark and the chart's climates tell it.
    Island(const World& world, const Definitions::Place& itsPlace);
    /// One that is only scenery; it lies nowhere yet.
    explicit Island(const Line& line);

    Outline coast() const;
    Season seasonIn(Season theme) const { return isWarm ? Season::SUMMER : theme; }

    std::string name;
    Point middle;
    double r = 0;        ///< half its width
    bool isLand = true;  ///< or it only keeps the room for something that floats
    MaybeColour turf;    ///< none on a sandbank
    Woods woods = Woods::MIXED;
    Colour rock = CRAG;
    double mountain = 0;
    bool isWarm = false;  ///< no snow falls in the climate of palms
    const Definitions::Place* place = nullptr;

private:
    void setGround(const Line& line, std::string_view ground, std::string_view itsWoods);
};

/// Where everything lies on the chart: the places of the definitions, and scenery wherever they and their routes leave
/// most room.
struct Archipelago {
    explicit Archipelago(const World& world);

    Area size;
    std::vector<Island> islands;
    Outline routes;  ///< points along all of them
};

}  // namespace brinvale::tools
