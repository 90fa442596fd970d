/*
 * Measures a start of the game and the opening of its windows against yardsticks from the same
 * machine. For the start, the real program is run and then this benchmark itself as a peer, which
 * opens a window and decodes the files that a game has saved. The child finds an environment
 * variable in startFigure() and ends in bePeer() before any figure is taken. Windows are timed
 * within this process, against a frame of the city.
 */
#include <spawn.h>
#include <spng.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "benches/Bench.h"
#include "client/ui/WindowTable.h"
#include "platform/Xml.h"
#include "platform/Zip.h"
#include "tests/game/PlayedGame.h"

using namespace brinvale;
namespace fs = std::filesystem;

namespace {

// Also handed to the peer as its argument, where it is the filter that leads the child to
// startFigure().
constexpr const char* START = "start to the city";
/// With a folder in it, this program is the peer of a start: it only opens a window and decodes what lies there.
constexpr const char* PEER = "BRINVALE_BENCH_PEER";

// The decoder tells the size first, at four bytes a pixel: a picture of 100 x 50 needs 20,000. The
// buffer isn't cleared, as decoding fills it, and the context is freed even if this throws.
void decodePng(const Bytes& file) {
    const std::unique_ptr<spng_ctx, decltype(&spng_ctx_free)> png(spng_ctx_new(0), &spng_ctx_free);
    std::size_t size = 0;
    spng_set_png_buffer(png.get(), file.data(), file.size());
    spng_decoded_image_size(png.get(), SPNG_FMT_RGBA8, &size);
    const auto pixels = std::make_unique_for_overwrite<std::uint8_t[]>(size);
    if (spng_decode_image(png.get(), pixels.get(), size, SPNG_FMT_RGBA8, 0)) throw Error("A picture can't be read");
}

// Goes by the end of the name alone; other kinds of file cost no more than their reading. An
// archive is unpacked and each file in it comes back here, so archives within archives are decoded
// too.
void decode(const std::string& name, Bytes file) {
    if (name.ends_with(".png") || name.ends_with(".pngq")) decodePng(file);
    if (name.ends_with(".xml")) XmlDocument::parse(asText(file), name);
    if (!name.ends_with(".zip")) return;
    const ZipArchive archive(std::move(file), name);
    for (int i = 0; i < archive.count(); ++i)
        if (!archive.isFolder(i)) decode(archive.name(i), archive.content(i));
}

[[noreturn]] void bePeer(const fs::path& cache) {
    TestEngine machine(1366, 768);
    Engine::instance().capture();
    // An empty folder name asks for the window alone. The exit skips destructors and exit
    // handlers, so that tidying up isn't part of the peer's time.
    if (cache.empty()) ::_exit(0);
    for (const char* name : {"outer-ui.zip", "localizations.zip"})
        decode(name, machine.files().application().readNow(name));
    for (const fs::path& path : fs::directory_iterator(cache)) {
        std::ifstream file(path, std::ios::binary);
        Bytes bytes(file_size(path));
        file.read(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes));
        decode(path.string(), std::move(bytes));
    }
    ::_exit(0);
}

/// The seconds on the wall from a program's start to its end, at their best.
double secondsOf(std::vector<std::string> command) {
    // The pointers lead into the strings of `command`, which is this function's own copy and
    // outlives each spawn. The null pointer ends the list, as posix_spawn expects.
    std::vector<char*> words;
    for (std::string& word : command) words.push_back(word.data());
    words.push_back(nullptr);
    double best = 1e9;
    for (int round = 0; round < 5; ++round) {
        const auto begin = std::chrono::steady_clock::now();
        pid_t process = 0;
        // Starts as a failure, so a program that can't be spawned is reported by the same check as
        // one that ends badly.
        int status = 1;
        if (::posix_spawn(&process, words[0], nullptr, nullptr, words.data(), environ) == 0)
            ::waitpid(process, &status, 0);
        if (status != 0) throw Error(command[0] + " has failed");
        best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
    return best;
}

double secondsOfPeer(const fs::path& cache) {
    ::setenv(PEER, cache.c_str(), 1);
    // An empty path still sets the variable, and the child then reads an empty string instead of a
    // null pointer. That is how it tells a peer with nothing to decode from an ordinary run.
    const double seconds = secondsOf({"/proc/self/exe", START});
    ::unsetenv(PEER);
    return seconds;
}

void startFigure(Bench& bench) {
    // Has to come first: in the child this call never returns, and no game is started there.
    if (const char* cache = std::getenv(PEER)) bePeer(cache);
    // A game with a server elsewhere saves what it needs; that is what its peer decodes.
    PlayedGame visit("veteran");
    if (!visit.enter()) throw Error("The game doesn't start: " + visit.takeComplaints());
    const Folder& storage = visit.files().storage();
    storage.writeNow("start.txt", toBytes("enter\nexpect pixel 0 0\n"));
    const double seconds = secondsOf({Files::defaultApplication() / "brinvale", "--offscreen", "--start", "veteran",
                                      "--home", storage.locate("home"), "--rehearse", storage.locate("start.txt")});
    const double peer = secondsOfPeer(storage.locate("hashed_files")), window = secondsOfPeer("");
    // The first figure allows the game no more time than its peer needs for the window and the
    // decoding. The second allows three times the bare window.
    bench.figure(START, seconds / peer, "of an empty window and decoding the files", 1);
    bench.figure(START + std::string(", in windows"), seconds / window, "of an empty window", 3);
}

void windowFigure(Bench& bench) {
    PlayedGame played("veteran");
    if (!played.enter()) throw Error("The game doesn't start: " + played.takeComplaints());
    played.advance(5000);
    Engine& engine = Engine::instance();
    const double frame = Bench::seconds([&] { engine.update(16), engine.capture(); });

    UIService& ui = context().ui();
    double slowest = 0;
    // Only the slowest window counts, since a mean would hide it among quick ones. The id is made
    // once, when the lambda is, and stays out of the timing.
    for (const auto& [name, controller] : WindowTable::ofGame().mapping())
        slowest = std::max(slowest, Bench::seconds([&, &id = UIView::withId(name)] {
                               ui.showView(id, WindowLayer::WINDOW)->close();
                               Turn::end();
                           }));
    bench.figure("opening a window", slowest / frame, "of a frame of the city, for the slowest", 1);
}

}  // namespace

void startFigures(Bench& bench) {
    if (bench.wants(START)) startFigure(bench);
    if (bench.wants("opening a window")) windowFigure(bench);
}
