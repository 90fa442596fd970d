// Makes the town and the chart from content/world; content/world/README.md tells how.
//   pack-world measure CONTENT FILE     what the definitions learn from the pictures
//   pack-world draw CONTENT FOLDER      atlases, textures and layouts, as the game loads them

#include <iostream>

#include "../Files.h"
#include "../Tool.h"
#include "canvas/Together.h"
#include "packing/Measures.h"
#include "packing/Themes.h"
#include "scenes/Buildings.h"
#include "scenes/Effects.h"

namespace brinvale::tools {

namespace {

using Jobs = std::vector<std::function<void()>>;

constexpr Area POSTCARD{0, 0, 360, 280};

// A sheet with a single nameless piece, for pictures that fill a file of their own.
Sheet texture(Coat coat, const Area& frame) { return {{{"", std::move(coat), frame}}}; }

/// As large as it fits, in the middle of the frame.
Sheet fitted(Coat coat, const Area& frame) {
    const Area area = areaOf(coat);
    // The smaller ratio wins, so nothing sticks out. A coat of 720 by 280 in the postcard's 360 by
    // 280 gets the scale .5 and becomes 360 by 140, with 70 left free above and below. The middle
    // is reckoned from the right and bottom edges alone, so the frame must begin at (0, 0).
    const double scale = std::min(frame.width() / area.width(), frame.height() / area.height());
    const Point middle{(area.left + area.right) / 2, (area.top + area.bottom) / 2};
    return texture({placed(std::move(coat), Point{frame.right, frame.bottom} * .5 - middle * scale, scale)}, frame);
}

// Runs before anything is painted, so that a misspelt theme is told at once.
void checkThemes(const Definitions& definitions) {
    for (const auto& [origin, suffix] : definitions.themes)
        if (std::ranges::find(THEMES, suffix, &Theme::suffix) == std::end(THEMES))
            origin.refuse("there is no theme \"" + suffix + "\"; \"Default\" keeps the look as it is");
}

void addBuildings(Jobs& jobs, Press& press, const World& world) {
    // Looks may share a picture: the first one adds the job, and the others are merely compared
    // with its tiles.
    std::map<std::string, Point> footprints;
    const auto add = [&](const std::string& folder, const Definitions::Building& building,
                         const Definitions::Look& look) {
        const auto [known, isNew] = footprints.emplace(look.texture, building.tiles);
        if (distance(known->second, building.tiles) > 0)
            look.origin.refuse("the picture \"" + look.texture + "\" is already used for other tiles");
        if (!isNew) return;
        // The folder is copied because it is a temporary string of the call to add. The building
        // and its look belong to the world's definitions, which outlast the jobs.
        jobs.push_back([&, folder] {
            // The definitions tell one frame for all seasons.
            const Area frame = BuildingPicture(world, building, look).frame;
            for (const Theme& theme : THEMES)
                press.print(theme.folder() + folder + look.texture,
                            {{{"main", BuildingPicture(world, building, look, theme.season).coat, frame}}});
        });
    };
    for (const Definitions::Building& building : world.definitions.buildings) {
        for (const Definitions::Look& level : building.levels) add("atlas/building/", building, level);
        add("atlas/construction_sites/", building, building.site);
    }
}

void printSmallPictures(Press& press, const Definitions& definitions) {
    Sheet moving, fog;
    for (auto& [name, coat] : particles()) moving.addCentred(std::string(name), std::move(coat));
    // Each particle that the definitions name must have a picture here. The reverse isn't asked: a
    // picture that none of them names is packed all the same.
    for (const auto& [origin, name] : definitions.particles)
        if (std::ranges::find(moving.pieces, name, &Sheet::Piece::name) == moving.pieces.end())
            origin.refuse("there is no particle picture \"" + name + '"');
    // Particles turn about their middle, which the game takes from what is packed.
    for (Sheet::Piece& piece : moving.pieces) piece.isTrimmed = false;
    press.print("atlas/particles_new", moving);
    fog.addCentred("cloud", fogCloud());
    press.print("atlas/mapFog1", fog);

    const auto squareOf = [](double side) { return Area{0, 0, side, side}; };
    for (const char* name : {"pattern_1", "pattern_2"})
        press.print(std::string("texture/") + name, texture(wavePattern(name), squareOf(WAVE_PATTERN_SIZE)));
    press.print("texture/water", texture(swell(), squareOf(SWELL_SIZE)));
    press.print("texture/cloud", texture(clouds(), squareOf(CLOUDS_SIZE)));
    // This frame has the origin in its middle, 28 by 28 in all, unlike the squares above, which
    // begin at it.
    press.print("texture/snowflake_ball", texture(snowflake(), {-14, -14, 14, 14}));
}

void draw(const World& world, const std::filesystem::path& target) {
    checkThemes(world.definitions);
    // Plan, water, chart and depth are worked out once and shared by the jobs of all themes. The
    // jobs hold references to them, so they can't be run after this function has returned.
    const TownPlan plan(world);
    const TownWater water(plan);
    const Archipelago chart(world);
    const Depth depth = depthOf(chart);

    Press press(target);
    Jobs jobs;
    for (const Theme& theme : THEMES) {
        jobs.push_back([&] { printTown(press, plan, water, theme); });
        jobs.push_back([&] { printChart(press, world, chart, depth, theme); });
    }
    addBuildings(jobs, press, world);
    // The pointer is copied into the job, since the loop's variable is gone when the job runs. The
    // themes above need no copy: there the variable is a reference to an entry of THEMES.
    for (const Definitions::Place* place : picturedPlaces(world))
        jobs.push_back([&, place] {
            press.print("texture/mapLocation/mobile/" + place->texture, fitted(postcard(world, *place), POSTCARD));
        });
    jobs.push_back([&] { printSmallPictures(press, world.definitions); });
    // No job uses what another one has made; what they share is the press and the things worked
    // out above.
    together(jobs.size(), [&](std::size_t i) { jobs[i](); });
    // Tidying and counting wait until all pictures have gone through the press.
    press.tidyCache();
    std::cout << "Painted " << press.paintedCount() << " of the world's " << press.printedCount() << " pictures\n";
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    using namespace brinvale::tools;
    // With a wrong number of arguments the task stays empty and matches neither word, so arguments
    // that aren't there are never read.
    const std::string_view task = count == 4 ? arguments[1] : "";
    return runTool(task == "measure" || task == "draw",
                   "pack-world measure CONTENT FILE\npack-world draw CONTENT FOLDER", [&] {
                       const World world(arguments[2]);
                       task == "draw" ? draw(world, arguments[3]) : writeFile(arguments[3], measuresOf(world));
                   });
}
