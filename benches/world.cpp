/*
 * Measures the running game as a player sees it: the city, the map, a large fleet and a game left
 * standing. SeenCity opens a prepared game and times its frames, with or without painting. Results
 * are mostly shares, of a few full-window pictures, of a smaller world or of the city alone, so
 * that they say something on any machine. What belongs to a figure is set up in a fixed order:
 * edits of the game's files come before open(), and added sites, buildings and ships after it.
 */
#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/format.h>
#include <sys/resource.h>

#include <ctime>

#include "benches/Bench.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/SourceType.h"
#include "client/game/utils/Texts.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/render/city/CityScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/utils/CameraGroup.h"
#include "tests/game/PlayedGame.h"

using namespace brinvale;

namespace {

// A frame of 17 milliseconds is about a sixtieth of a second.
constexpr int FRAME_MS = 17, TOWNS = 10;
// The two have to change together, since 38 tiles of 100 make the 3800 by which pictures are
// moved.
constexpr int TOWN_WIDTH = 3800, TOWN_TILES = 38;  // a step of a tile along each axis is 100 to the right

/// Until a pixel of it can be read.
void waitForPicture() {
    std::uint32_t pixel = 0;
    // Reading a pixel back makes the processor wait until the drawing before it is done. Without
    // that, a timing could end while the graphics card still works.
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
}

/// The veteran's harbour in motion, with all its pictures.
class SeenCity : public PlayedGame {
public:
    SeenCity() : PlayedGame("veteran") {}

    void open() {
        if (!enter(2)) throw Error("There is no city: " + takeComplaints());
        // The camera goes to the same spot in each game, so that figures from different games show
        // the same part of the city.
        context().cityScreen().tweenCameraToPosition(1900, 1200, 0);
    }

    /// Of a whole frame, or only of the game's own work in it.
    double secondsOfFrame(bool paints) {
        // Twelve seconds of the game pass before the timing starts, unpainted because nobody
        // measures them.
        Engine::instance().setPainting(false);
        advance(12'000);
        Engine::instance().setPainting(paints);
        return Bench::seconds([&] {
            // Together with the line below, this makes each call a full frame; otherwise an
            // unchanged picture could make calls cheaper than what is to be measured.
            Engine::instance().batcher().invalidate();
            Engine::instance().pace().stir();  // no frame may rest
            advance(FRAME_MS);
            if (paints) waitForPicture();
        });
    }
};

class FullQuads : public NodeComponent {
public:
    void render(const Camera&, Batcher& batcher) override {
        // The rectangle serves as both part and target, so the picture of 1366 x 768 keeps its
        // scale in a window of that size.
        const Rect stage{0, 0, double(batcher.width()), double(batcher.height())};
        batcher.setView({});
        for (int i = 0; i < 8; ++i) batcher.drawPart(*_texture, stage, stage);
    }

private:
    Ref<Texture> _texture = Engine::instance().textures().create("", make<Bitmap>(1366, 768, 0x80B4773F));
};

/// Four pictures that fill the window, blended by SDL's renderer.
class PlainPictures {
public:
    PlainPictures(int width, int height) {
        // Attributes set for an earlier window would otherwise hold for this one too.
        SDL_GL_ResetAttributes();
        _window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_ACCELERATED);
        _picture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
        // The count is multiplied as size_t. Each pixel has four bytes, which makes the row length
        // width * 4 below.
        const std::vector<std::uint32_t> pixels(std::size_t(width) * height, 0x80B4773F);
        SDL_UpdateTexture(_picture, nullptr, pixels.data(), width * 4);
        SDL_SetTextureBlendMode(_picture, SDL_BLENDMODE_BLEND);
    }
    ~PlainPictures() {
        // The texture goes first, because destroying a renderer also frees its textures, and the
        // window that the renderer draws to goes last.
        SDL_DestroyTexture(_picture);
        SDL_DestroyRenderer(_renderer);
        SDL_DestroyWindow(_window);
    }

    void draw() {
        SDL_RenderClear(_renderer);
        for (int i = 0; i < 4; ++i) SDL_RenderCopy(_renderer, _picture, nullptr, nullptr);
        // SDL collects its drawing, while the pixel is read with a direct call to OpenGL. The
        // flush hands over the four copies first, so the wait includes them.
        SDL_RenderFlush(_renderer);
        waitForPicture();
    }

private:
    SDL_Window* _window;
    SDL_Renderer* _renderer;
    SDL_Texture* _picture;
};

/// A list of groups of so many numbers, repeated to the right; `x` is that one's place in a group.
std::string repeated(std::string_view list, std::size_t group, std::size_t x) {
    // With a group of 3 and x = 1, the list "7,100,9" keeps its numbers in the first town and
    // continues with "7,3900,9" in the second. The position starts anew in each town, so a list
    // has to consist of whole groups.
    const auto fields = split(list, ',');
    std::string longer;
    for (int town = 0; town < TOWNS; ++town)
        for (std::size_t i = 0; i < fields.size(); ++i)
            longer +=
                (i % group == x ? toText(parseReal(fields[i]) + town * TOWN_WIDTH) : std::string(fields[i])) + ",";
    longer.pop_back();
    return longer;
}

std::string tenTowns(std::string layout) {
    // A piece takes five numbers with x as the second, a sea wave two with x as the first. Only x
    // is moved, as the towns stand side by side.
    for (const auto& [tag, group, x] : {std::tuple{"<pieces>", 5u, 1u}, {"<seaWaves>", 2u, 0u}})
        for (std::size_t at = layout.find(tag); at != layout.npos; at = layout.find(tag, at)) {
            at += std::strlen(tag);
            const std::size_t length = layout.find('<', at) - at;
            // The longer list is complete before the text is changed, so the view into the old
            // text is no longer needed by then. The list holds no tag, so the search can go on
            // from its start.
            layout.replace(at, length, repeated(std::string_view(layout).substr(at, length), group, x));
        }
    // One more digit makes the width ten times as large, 3800 to 38000 for example. That fits only
    // while TOWNS is 10.
    return layout.insert(layout.find("</width>"), "0");
}

double secondsOfTenTowns() {
    SeenCity played;
    // The edit has to be in place before open(), which enters the game.
    played.edit("xml/cityRenderLantern.xml", tenTowns);
    played.open();
    BuildablesModel& city = context().buildablesModel();
    // Each building on the grid gets nine copies, for towns 1 to 9. Equal steps up in x and down
    // in y move it straight to the right: from tile 10, 50 the copy in town 2 goes to 86, -26.
    for (const auto& building : city.getBuildings())
        for (int town = 1; town < TOWNS && building->isOnGrid(); ++town)
            city.addBuilding(building->defId(), true,
                             {.level = building->level(),
                              .tileX = building->tileX() + town * TOWN_TILES,
                              .tileY = building->tileY() - town * TOWN_TILES,
                              .dispatchAdded = true});
    return played.secondsOfFrame(true);
}

/// Of the screen that is shown, which is stopped afterwards. Tells the seconds of its frame.
double frameFigures(Bench& bench, const std::string& name, SeenCity& played) {
    // The painted frames come first. Without painting, the same frames show the processor's work
    // for the game itself.
    const double frame = played.secondsOfFrame(true), own = played.secondsOfFrame(false);
    bench.figure(name + ", draw calls", Engine::instance().batcher().drawCalls(), "besides the models'", 40);

    // The yardstick is drawn by the same engine and timed by the same loop as the screen before
    // it.
    const auto quads = make<Node>();
    quads->setComponent(make<FullQuads>());
    quads->setCameraGroup(CameraGroup::CITY_SCREEN);
    Engine::instance().root()->addChild(quads);
    // Once the screen has stopped, the last timing covers the quads without it. The caller can't
    // measure this screen any more after that.
    BaseScreen::currentScreen()->stop();
    bench.figure(name, frame / played.secondsOfFrame(true), "of eight quads that fill the window", 1);
    // At most a tenth of a frame may be the game's own work; the rest is painting.
    bench.figure(name + ", own work", own / frame, "of its frame", 0.1);
    return frame;
}

void townFigures(Bench& bench) {
    // The large city is opened, measured and closed within this call, so the two games don't exist
    // side by side.
    const double large = secondsOfTenTowns();
    SeenCity played;
    played.open();
    const double frame = frameFigures(bench, "the city drawn", played);
    bench.figure("the city drawn, ten times as large", large / frame, "of the usual one", 1.2);
}

/// From as far away as the player can get, where most is seen.
void chartFigures(Bench& bench) {
    SeenCity played;
    played.open();
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    // Zooms about the point 683, 384, the middle of a window of 1366 x 768.
    BaseScreen::currentScreen()->zoom(0.1, 0, 683, 384);
    frameFigures(bench, "the map drawn", played);
}

/// Sites beyond the right edge, until the map has so many places; answers one of them.
Ref<MapLocationModel> addSites(int places) {
    std::string items;
    DefIds ids;
    const auto overlays = [] { return context().ui().countShownViews(WindowLayer::ALWAYS_ON, WindowLayer::ALWAYS_ON); };
    // At least one site is made even if the map is full enough already, since the first one is the
    // answer.
    for (int i = 0; i < std::max(places - overlays(), 1); ++i) {
        // Twenty sites to a row: number 45 stands at x = 3000 + 5 * 400 = 5000 and y = 2 * 300 =
        // 600.
        const int x = 3000 + i % 20 * 400, y = i / 20 * 300;
        // The id is added to `ids` and put into the text in one step, so the two can't differ. The
        // route in `points` leads from x = 2800 along the site's own height to the site.
        items += fmt::format(
            "<item><def_id>{0}</def_id><name_loc>PLACE_GREY_CLIFFS</name_loc><texture>grey_cliffs</texture>"
            "<map_x>{1}</map_x><map_y>{2}</map_y><iso_width>220</iso_width><iso_height>160</iso_height>"
            "<points>2800,{2},{1},{2}</points><controls>2900,{2}</controls><material_id>5</material_id>"
            "<speedupable>1</speedupable><event_id>0</event_id><outpost_id>0</outpost_id><contractor_id>0</"
            "contractor_id>"
            "<global_contractor_id>0</global_contractor_id><max_level>1</max_level><levels><level id='1'><id>1</id>"
            "<travel_time>9000</travel_time><amount>9000</amount><material_koef>1</material_koef></level></levels></"
            "item>",
            ids.emplace_back(toText(1000 + i)), x, y);
    }
    // The definitions come first, because the map is then given nothing but ids to add.
    context().definitions().updateData(XmlDocument::parse("<items>" + items + "</items>", "sites"),
                                       ObjectType::UPGRADEABLE);
    const auto added = context().mapModel().addLocations(ids, ObjectType::UPGRADEABLE);
    // Counts what is really shown; with fewer places the figure would belong to a smaller map than
    // its name says.
    if (overlays() < places) throw Error("The map has only " + toText(overlays()) + " places");
    return added.front();
}

/// The fleet bar over the map, with all further ships at sea.
double secondsOfFleet(int ships, int places) {
    SeenCity played;
    // Two more digits on the limit of ships make room for the fleet: 9 becomes 900.
    played.edit("harbour/starts/veteran.xml",
                [](std::string start) { return start.insert(start.find("</ship_slot_max>"), "00"); });
    played.open();
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    const Ref<MapLocationModel> site = addSites(places);
    VesselsModel& fleet = context().vesselsModel();
    // Ships that the player has already count towards the number. Each new one is sent at once to
    // the same site, so that it is at sea.
    while (std::ssize(fleet.getShips(true)) < ships)
        fleet.sendShipToMapLocation(
            fleet.addShip("3", SourceType::SHOP)->objectId(),
            {.destination = site, .level = 1, .sentTimestamp = context().synchronizedTime().timestamp()});
    MapScreenUIControl::current()->showFleetOverview();
    return played.secondsOfFrame(true);
}

// A filter matches any name that contains it, so this one also picks STANDING_SMALL, while the
// longer name picks only itself.
constexpr const char* STANDING = "standing in the city";
constexpr const char* STANDING_SMALL = "standing in the city, 640 x 360";
constexpr const char* SHOP = "the ship shop open over the city";

/// The mean of painted frames and of those that rest while nobody touches anything.
void standingFigure(Bench& bench) {
    SeenCity played;
    played.open();
    played.advance(12'000);
    Engine::instance().setPainting(true);
    PlainPictures plain(1366, 768);
    // Unlike secondsOfFrame(), nothing here is invalidated or stirred, so frames may rest as they
    // do for an idle player.
    bench.compare(
        STANDING, "four blended pictures that fill the window, by SDL's renderer", 2,
        [&] {
            played.advance(FRAME_MS);
            waitForPicture();
        },
        [&] { plain.draw(); });
}

/// The processor's seconds for a game that stands so long in a window on the screen; none without a screen.
std::optional<double> secondsInWindow(int seconds) {
    TestPlatform machine;
    machine.files().storage().writeNow("stand.txt", toBytes(fmt::format("enter\nwait {}\n", seconds)));
    const std::string folder = machine.files().storage().locate("stand.txt").parent_path(),
                      programs = Files::defaultApplication();
    // The system counts a child's time here once it has ended and been waited for. The difference
    // of two readings is therefore this one run, with user and system time together.
    const auto used = [] {
        rusage usage{};
        getrusage(RUSAGE_CHILDREN, &usage);
        const auto inSeconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) * 1e-6; };
        return inSeconds(usage.ru_utime) + inSeconds(usage.ru_stime);
    };
    const double before = used();
    // The script is named without its folder, which is why the command changes there first. The
    // quotes keep paths with spaces whole.
    const std::string command = fmt::format(
        "cd '{0}' && '{1}/brinvale' --home '{0}/home' --start veteran --size 640x360 --rehearse stand.txt "
        ">/dev/null 2>&1",
        folder, programs);
    // Any failure gives no value, and smallWindowFigure() then measures off the screen instead.
    if (std::system(command.c_str()) != 0) return std::nullopt;
    return used() - before;
}

/// The processor's seconds for each that the game stands there.
double coresOfStanding(SeenCity& played, int seconds) {
    const std::clock_t before = std::clock();  // of all threads
    played.advance(seconds * 1000);
    // Two seconds of the processor for ten of the game make 0.2. The divisor is the game's time,
    // however fast it passes here.
    return double(std::clock() - before) / CLOCKS_PER_SEC / seconds;
}

void shopFigure(Bench& bench) {
    constexpr int SECONDS = 10;
    SeenCity played;
    played.open();
    played.advance(12'000);
    Engine::instance().setPainting(true);
    // The city is measured first and the shop then opens over it in the same game, so the open
    // shop is the only thing that was changed in between.
    const double city = coresOfStanding(played, SECONDS);
    played.tap("btnShip");
    played.advance(5000);
    bench.figure(SHOP, coresOfStanding(played, SECONDS) / city, "of the city alone", 1);
}

double coresOffScreen(int seconds) {
    SeenCity played;
    played.open();
    // The same size as the real window in secondsInWindow(), so that both ways answer the same
    // question.
    played.window->resize(640, 360);
    played.advance(12'000);
    Engine::instance().setPainting(true);
    return coresOfStanding(played, seconds);
}

void smallWindowFigure(Bench& bench) {
    // The difference of the two runs leaves 20 seconds of standing: 4 and 12 seconds of the
    // processor, for example, make 8 / 20 = 0.4 cores.
    constexpr int SHORT = 5, LONG = 25;  // what the start takes is in both
    // The long run is left out if the short one has failed.
    const auto first = secondsInWindow(SHORT), second = first ? secondsInWindow(LONG) : std::nullopt;
    const double cores = second ? (*second - *first) / (LONG - SHORT) : coresOffScreen(LONG - SHORT);
    bench.figure(STANDING_SMALL, cores, second ? "cores" : "cores, off screen", 0.6);
}

}  // namespace

void worldFigures(Bench& bench) {
    if (bench.wants(STANDING)) standingFigure(bench);
    if (bench.wants(STANDING_SMALL)) smallWindowFigure(bench);
    if (bench.wants(SHOP)) shopFigure(bench);
    if (bench.wants("the city drawn")) townFigures(bench);
    if (bench.wants("the map drawn")) chartFigures(bench);
    // The limit lets 200 ships over 300 places take a fifth more time for a frame than 8 over 30.
    if (const std::string name = "the fleet bar with 200 ships over 300 places"; bench.wants(name)) {
        const double large = secondsOfFleet(200, 300);
        bench.figure(name, large / secondsOfFleet(8, 30), "of 8 over 30", 1.2);
    }
}
