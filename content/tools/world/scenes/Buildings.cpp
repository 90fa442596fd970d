#include "Buildings.h"

#include <algorithm>

namespace brinvale::tools {

namespace {

/// How far eaves and branches may reach beyond a footprint.
constexpr double OVERHANG = 20;

}  // namespace

BuildingPicture::BuildingPicture(const World& world, const Definitions::Building& building,
                                 const Definitions::Look& look, Season season) {
    const Description& description = described(look, world.buildings);
    Picture p(description.name(), season);
    kitWords().draw(p, description);

    const auto [columns, rows] = building.tiles;
    const Point origin = project({-columns * TILE, -rows * TILE, 0});
    const Area footprint{-columns * TILE, origin.y, rows * TILE, 0};
    const Area body = areaOf(Picture(p).withoutShadows()).placed(origin);
    const double excess = std::max({footprint.left - body.left, body.right - footprint.right, body.bottom});
    if (!building.stands && excess > OVERHANG)
        look.origin.refuse("the picture \"" + look.texture + "\" outgrows its tiles by " + std::to_string(int(excess)) +
                           " (" + description.heading.where + ")");

    if (!p.chimneys.empty()) chimney = p.chimneys.front() + origin;
    coat = {placed(std::move(p).finished(), origin)};
    frame = areaOf(coat).whole();
    frame.take(footprint);
    // The game puts the lower left corner of a site on the corners of the footprint.
    if (&look == &building.site && excess <= OVERHANG) frame = {footprint.left, frame.top, frame.right, 0};
}

}  // namespace brinvale::tools
