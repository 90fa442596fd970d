/*
 * Starts the program and chooses what it runs: a single view or the whole game, and either of them
 * under a rehearsal or in the ordinary loop. Control goes from main, which turns errors into exit
 * codes, to play, which builds the machine, the log, the window and the stage, then to showView or
 * playGame, and from there to run. The objects are locals of these functions, so they are taken
 * apart in reverse order when a function is left, also by an exception. What others depend on must
 * therefore be declared before them.
 */
#include <chrono>
#include <cstdio>

#include "GameWords.h"
#include "Home.h"
#include "LogWatch.h"
#include "Options.h"
#include "OwnHarbour.h"
#include "ViewShow.h"
#include "base/Error.h"
#include "base/ProcessState.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/logging/LogstashInit.h"
#include "client/outer_ui/stand_in/StandIns.h"
#include "client/service/login/KorvaneApp.h"
#include "client/start/Game.h"
#include "engine/Engine.h"
#include "engine/Rehearsal.h"
#include "engine/display/Stage.h"
#include "platform/Json.h"
#include "platform/Memory.h"
#include "platform/Platform.h"
#include "tween/Tweens.h"

using namespace brinvale;

namespace {

/// The settings of the build, with its own addresses moved to that server.
void readSettings(const std::string& server) {
    constexpr std::string_view FILE = "settings.json";
    const Folder& application = platform().files().application();
    if (!application.exists(FILE))
        throw Error("there is no settings.json in the game's folder; --data names another one");
    std::string json(asText(application.readNow(FILE)));
    const std::string own = parseJson(json, FILE)["mobile_server"].asText();
    // The search for the slash begins behind the two after the scheme, so the path is cut off and
    // the host stays. The closing slash is part of what gets replaced, so `server` has to bring
    // its own.
    const std::string origin = own.substr(0, own.find('/', own.find("//") + 2)) + "/";
    // Goes on behind the text just put in, or a server that contains the origin would be replaced
    // without end. With an empty address the origin would be a bare slash, and every slash in the
    // file would match.
    for (auto at = json.find(origin); !own.empty() && at != json.npos; at = json.find(origin, at + server.size()))
        json.replace(at, origin.size(), server);
    appConfig().read(json, FILE);
    // Set after the file is read, so that a value in the file can't take its place.
    appConfig().RELEASE_VERSION = BRINVALE_VERSION;
}

/// Nothing opens outside the game while it is rehearsed; scripts may ask what was `opened` last.
void keepAddresses(Platform& machine) {
    // Shared by both lambdas, which outlive this function. It reads "none" until the first address
    // comes.
    const auto last = std::make_shared<std::string>("none");
    machine.setAddressOpener([last](const std::string& address) {
        *last = address;
        return true;
    });
    RehearsalWords::instance().add("opened", [last](RehearsalWords::Words) { return Value(*last); });
}

/// By the wall's clock, since a rehearsal's hours pass between two loads.
void returnMemoryNowAndThen(Platform& machine) {
    using Wall = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds PAUSE(10'000);
    // The timer follows the machine's clock, which may be stepped and run far ahead of the wall's;
    // calls that come too early by the wall return at once. The time is taken again after the
    // work, so the pause counts from its end.
    machine.timers().every(PAUSE.count(), unowned([PAUSE, last = std::make_shared<Wall::time_point>(Wall::now())] {
                               if (Wall::now() - *last < PAUSE) return;
                               returnFreedMemory();
                               *last = Wall::now();
                           }));
}

// The script's size and language are mentioned only where this run departs from them; no language
// counts as English.
int rehearse(const Options& options, const Ref<Window>& window) {
    const auto rehearsal = make<Rehearsal>(options.rehearsal->string(), options.script, window);
    if (options.width != options.writtenWidth || options.height != options.writtenHeight)
        rehearsal->setWrittenSize(options.writtenWidth, options.writtenHeight);
    if (!options.language.empty() && options.language != "EN") rehearsal->setTranslated();
    return rehearsal->play();
}

int run(const Options& options, const Ref<Window>& window) {
    if (options.rehearsal) return rehearse(options, window);
    platform().loop().run();
    // Asked after the loop has ended, and not on the way of a rehearsal. The Error goes up to
    // main, which shows it and exits with 1.
    if (!Engine::instance().isInitialized()) throw Error("this machine has no OpenGL ES 3.0 to draw with");
    return 0;
}

int showView(const Options& options, const Ref<Window>& window) {
    Engine::instance().initialize(window);
    if (!Engine::instance().isInitialized()) return 1;  // the engine has said why
    Engine::instance().setBackground(0x1E7FA8);
    Engine::instance().setPainting(!options.offscreen);
    // Made after the engine is initialized, since the constructor already loads the package. The
    // variable isn't read again, but holds the view until run returns.
    const auto view = make<ViewShow>(*options.view, options.displayList, options.language);
    return run(options, window);
}

int playGame(const Options& options, const Ref<OwnHarbour>& harbour, const Ref<Stage>& stage) {
    // Comes before the other lines that touch appConfig, so that the options win over what the
    // file says.
    readSettings(options.server.empty() ? std::string(OwnHarbour::ADDRESS) : options.server);
    appConfig().KEEPS_DOWNLOADS = !harbour;
    if (options.displayList) appConfig().UI = AppConfig::DISPLAY_FRAMEWORK;
    if (options.rehearsal) keepAddresses(platform());
    // A fixed seed gives offscreen runs the same random numbers each time.
    if (options.offscreen) Utils::seedRandomNumbers(1);
    offerStandIns();
    if (!options.language.empty()) KorvaneApp::login().setLanguage(options.language);

    // `ending` below owns nothing and only calls dispose. As the last local it goes first, while
    // `words`, `game` and the caller's stage still exist, even if start or run throws.
    const auto game = make<Game>(stage);
    const auto words = options.rehearsal ? make<GameWords>(game, harbour) : nullptr;
    // Whatever ends the program, the run is taken apart while the machine is still there.
    const std::unique_ptr<Game, decltype([](Game* over) { over->dispose(); })> ending(game.get());
    game->start();
    return run(options, stage->window());
}

int play(const Options& options) {
    keepFreedMemory();
    // Home comes before the machine, which takes its storage and its stepped start time from it.
    const Home home(options.home, options.offscreen, options.server);
    Platform machine({.clock = options.offscreen ? Clock::Kind::STEPPED : Clock::Kind::MACHINE,
                      .application = options.data.value_or(Files::defaultApplication()),
                      .storage = home.device(),
                      .steppedUnixStart = home.steppedTime()});
    machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
    returnMemoryNowAndThen(machine);

    // Outside rehearsals the LogWatch is replaced before anything logs to it. The same target then
    // serves both Logging and LogstashInit.
    std::shared_ptr<LogTarget> trace = std::make_shared<LogWatch>(options.verbose);
    if (!options.rehearsal)
        trace = std::make_shared<CustomTraceTarget>(options.verbose ? LogLevel::DEBUG : LogLevel::WARN);
    Logging::setTargets({trace});
    LogstashInit::setTrace(trace);

    // Only the whole game without a server of its own choosing gets a harbour. For playGame a null
    // harbour means that downloads are kept.
    const bool ownsHarbour = !options.view && options.server.empty();
    const auto harbour = ownsHarbour ? make<OwnHarbour>(home.harbour(), options.start) : nullptr;
    const auto window =
        make<Window>(Window::Options{.width = options.width, .height = options.height, .offscreen = options.offscreen});
    const auto stage = make<Stage>(window);
    // playGame does this for the game itself; a view doesn't pass through there.
    if (options.view && options.rehearsal) keepAddresses(machine);
    const int exitCode = options.view ? showView(options, window) : playGame(options, harbour, stage);
    // An exception passes this by, so only a run that has returned hands its time on.
    if (options.offscreen) home.keepSteppedTime(machine.clock().unixSeconds());
    return exitCode;
}

}  // namespace

// Exits with 2 for options that can't be read, 0 after help or version, 1 when play throws, and
// otherwise with what play returns.
int main(int count, char** words) {
    Options options;
    try {
        options = Options::read(count, words);
    } catch (const Error& error) {
        std::fprintf(stderr, "brinvale: %s\nSee brinvale --help.\n", error.what());
        return 2;
    }
    if (options.help) return std::fputs(Options::usage().c_str(), stdout), 0;
    if (options.version) return std::puts("Brinvale " BRINVALE_VERSION), 0;
    int exitCode = 1;
    try {
        exitCode = play(options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brinvale: %s\n", error.what());
        // Who starts the game from a menu sees no terminal.
        if (!options.rehearsal) Window::showMessage("Brinvale can't start", error.what());
    }
    // Reached after success and failure alike, when the locals of play are already gone.
    ProcessState::reset();
    return exitCode;
}
