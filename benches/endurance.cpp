#include <fmt/format.h>
#include <unistd.h>

#include <cstdio>
#include <ctime>

#include "benches/Bench.h"
#include "engine/NodeComponent.h"
#include "platform/Memory.h"
#include "tests/game/PlayedGame.h"

using namespace brinvale;

namespace {

constexpr const char* MEMORY = "memory after an hour";
constexpr const char* MINIMISED = "minimised";
/// With this set, the program is the peer: it only opens a window, and tells what it holds.
constexpr const char* EMPTY_WINDOW = "BRINVALE_BENCH_EMPTY_WINDOW";

/// Minutes are counted in a player's frames, of which a step of the roamer takes a quarter of a second. The hours that
/// it skips come on top.
constexpr int STEPS_A_MINUTE = 240;

[[noreturn]] void beEmptyWindow() {
    TestEngine machine(1366, 768);
    Engine::instance().capture();
    returnFreedMemory();
    std::printf("memory: %f\n", double(machine.device().processMemoryBytes()) / 1e6);
    std::fflush(stdout);
    ::_exit(0);
}

/// What the command prints as its `memory`, each time. A driver in software that draws with several threads would keep
/// what some earlier pictures were drawn on, more or less of it by chance: here it has none.
std::vector<double> megabytesOf(const std::string& command) {
    FILE* output = ::popen(("export LP_NUM_THREADS=0; " + command).c_str(), "r");
    if (!output) throw Error(command + " can't be started");
    std::vector<double> figures;
    std::string printed;
    for (char line[4096]; std::fgets(line, sizeof line, output); printed += line)
        if (double figure = 0; std::sscanf(line, "memory: %lf", &figure) == 1) figures.push_back(figure);
    if (::pclose(output) != 0) throw Error(command + " has failed:\n" + printed);
    return figures;
}

void memoryFigures(Bench& bench) {
    if (std::getenv(EMPTY_WINDOW)) beEmptyWindow();
    TestPlatform machine;
    // A roam ends in the city, so like is compared with like.
    const std::string measuring = "resize 1366 768\nwait 5\npaint\nprint memory\n";
    const std::string script =
        fmt::format("roam 1 {}\n{}roam 2 {}\n{}", 5 * STEPS_A_MINUTE, measuring, 55 * STEPS_A_MINUTE, measuring);
    machine.files().storage().writeNow("hour.txt", toBytes(script));

    const std::string programs = Files::defaultApplication(),
                      folder = machine.files().storage().locate("hour.txt").parent_path();
    const double window = megabytesOf(fmt::format("{}=1 '{}/bench' '{}'", EMPTY_WINDOW, programs, MEMORY)).at(0);
    const auto game = megabytesOf(
        fmt::format("cd '{}' && '{}/brinvale' --offscreen --start veteran --rehearse hour.txt", folder, programs));
    bench.figure(MEMORY, game.at(1) / game.at(0), "of that after five minutes of roaming", 1.1);
    bench.figure(MEMORY + std::string(", in all"), game.at(1) - window, "MB more than an empty window", 250);
}

struct FrameCounter : NodeComponent {
    void render(const Camera&, Batcher&) override { ++frames; }
    int frames = 0;
};

/// On the stepped clock: what the game does, without what waking up costs the system.
void minimisedFigures(Bench& bench) {
    constexpr int SECONDS = 120;
    PlayedGame played("veteran");
    if (!played.enter()) throw Error("The game doesn't start: " + played.takeComplaints());
    const auto node = make<Node>();
    node->setCameraGroup(~0);
    Engine::instance().root()->addChild(node);
    const auto counter = node->setComponent(make<FrameCounter>());
    played.advance(5000);
    if (counter->frames == 0) throw Error("The frames of a game that shows aren't counted");

    played.window->setActive(false);
    played.advance(1);
    counter->frames = 0;
    const std::clock_t before = std::clock();  // of all threads
    played.advance(SECONDS * 1000);
    bench.figure(MINIMISED, 100.0 * double(std::clock() - before) / CLOCKS_PER_SEC / SECONDS, "% of a core", 2);
    bench.figure(MINIMISED + std::string(", drawing"), counter->frames, "frames in two minutes", 0);
}

}  // namespace

void enduranceFigures(Bench& bench) {
    if (bench.wants(MEMORY)) memoryFigures(bench);
    if (bench.wants(MINIMISED)) minimisedFigures(bench);
}
