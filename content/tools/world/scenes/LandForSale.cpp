/*
 * Paints one build area with its grass, described things, trees and fence. Ground and shadows go
 * straight into the picture, while all that stands is gathered in Things and planted last, sorted
 * by depth. The described things must be added first, since trees keep clear of their feet. An
 * area without trees or lines gives an empty coat.
 */
#include "Town.h"

namespace brinvale::tools {

namespace {

void fruitTree(Picture& p, double u, double v) {
    // Noise by place lets blossom come in drifts, and the random share frays their edges.
    if (noise(p.onGround(u, v), 50) + p.any(.3) > .42) return tree(p, u, v, p.any(62, 80), BLOSSOM, WHITE);
    const double h = p.any(62, 94);
    const MaybeColour fruit = p.pick<MaybeColour>({RED, RED, Colour(0xFFC845), {}});
    tree(p, u, v, h, p.pick({LEAF, LIME, 0x74AC40, 0x4E9448}), fruit);
}

/// The fence along the two sides that the player sees.
void addFence(Things& things, const Definitions& grid, const Area& tiles) {
    const Area line = tiles.grown(-.15);
    const Outline posts = resample({grid.corner(line.left, line.bottom), grid.corner(line.right, line.bottom),
                                    grid.corner(line.right, line.top)},
                                   56) +
                          Outline{grid.corner(line.right, line.top)};
    for (std::size_t i = 1; i < posts.size(); ++i) {
        // Each length is a thing of its own with its foot at the middle, so trees can stand before
        // or behind it. The ends are captured by value, because the drawing happens after this
        // loop.
        const Vec a = unproject(posts[i - 1]), b = unproject(posts[i]);
        things.add(lerp(posts[i - 1], posts[i], .5),
                   [=](Picture& p, double, double) { fence(p, a.u, a.v, b.u, b.v, 0xF0DDB0, 20, 13); });
    }
}

}  // namespace

Coat landForSale(const TownPlan& plan, const Definitions::BuildArea& area, Season season) {
    const Description* description = plan.source.find("area_" + area.origin.id);
    if (!description) area.origin.refuse("\"area_" + area.origin.id + "\" isn't described in " + plan.source.file());
    const Arguments heading(description->heading, "area trees=none share=1 pines=0");
    const auto trees = heading.get<std::string_view>(0);
    if (trees != "none" && trees != "woods" && trees != "orchard")
        description->heading.refuse("the trees of an area are none, woods or orchard");
    if (trees == "none" && description->lines.empty()) return {};

    const Definitions& grid = plan.definitions;
    const Outline plot = grid.plot(area.tiles);
    Picture p(description->name(), season), shade;
    p.isOnFloor = true;
    p.fill(plot, GRASS, 1, 1);
    for (const Point& at : resample(closed(grid.plot(area.tiles.grown(-.08))), 14))
        tuft(p, at, p.any(7, 13), 5, GRASS, 6);
    patches(p, plot, {0xA9CC5E, 0x7FB050, 0xB5CF66}, 80, 55);
    weeds(p, plot);

    Things things;
    plan.addThings(things, *description);
    // Taken before any tree is added: trees keep 95 away from described things but not from each
    // other.
    const Outline taken = things.feet();
    const double gap = trees == "orchard" ? 1.08 : .66;
    for (const double column : steps(area.tiles.left + .6, area.tiles.right - .45, gap)) {
        for (const double row : steps(area.tiles.top + .6, area.tiles.bottom - .45, gap)) {
            const Point at = grid.corner(column + p.any(.26), row + p.any(.26));
            if (trees == "none" || near(at, taken, 95)) continue;
            // Thin woods stand at the back, so that they hide little.
            const double depth = (at.y - plot[0].y) / (plot[2].y - plot[0].y);
            // Depth runs from 0 at the back corner to 1 at the front. With a share of .5 and noise
            // at 0, trees stand as far forward as .75; beyond that there is a bush now and then.
            if (.2 + .6 * depth + .35 * noise(at, 60) > heading.get<double>(1) + .15) {
                if (p.chance(.14)) things.addBush(at, 7, 13);
                continue;
            }
            trees == "orchard" ? things.add(at, fruitTree) : things.addWoodland(at, 1, heading.get<double>(2));
            if (trees == "orchard") things.addBush(at + Point{p.pick<double>({-30, 30}), p.any(8)}, 7, 12);
            shade.spot(at, {44, 22}, INK);
        }
    }
    // Cut to the plot so that no shadow falls on the ground around it.
    p.add(cutOut({stain(std::move(shade).finished(), p.isWinter() ? 0xB4C6E2 : 0x4F8A48, .6, 8)}, plot));
    p.isOnFloor = false;
    addFence(things, grid, area.tiles);
    things.plant(p);
    return std::move(p).finished();
}

}  // namespace brinvale::tools
