/*
 * Runs the harbour server as a console program. The arguments become Options, the log is sent to
 * the terminal, and serve opens the gate, reads the settings and answers requests without end.
 * Problems travel as exceptions to main, which turns them into exit codes: 2 for arguments that
 * make no sense, 1 for a server that can't start or go on, and 0 after the help.
 */
#include <charconv>
#include <chrono>
#include <fstream>
#include <iostream>

#include "base/Log.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "server/Gate.h"

using namespace brinvale;

namespace {

constexpr const char* HELP = R"(A harbour server for playing on one machine.

  harbour-server [--port N] [--content FOLDER] [--home FOLDER] [--start NAME] [--faults SCRIPT]

  --port N          where it listens, for this machine only (8099); 0 takes a free one
  --content FOLDER  the packed content that it offers (demo, beside the program)
  --home FOLDER     where it keeps its books; without one it forgets all games when it ends
  --start NAME      what a new account begins with: newgame, unguided, veteran, tester … (newgame)
  --faults SCRIPT   what goes wrong with the first task collections of each login, such as "ok, drop, late:3000".
                    Words: ok cut drop mute delay:MS late:MS repeat status:CODE refuse:CODE refuse-task:CODE
                    garble no-time wrong-id
)";

struct Options {
    int port = 8099;
    std::filesystem::path content = Files::defaultApplication() / "demo";
    std::filesystem::path home;
    std::string start = "newgame";
    std::deque<Fault> faults;
    bool help = false;
};

// The whole text must be a number: "80x" fails because the parser stops before the end, an empty
// text because it finds no digits, and "70000" because of the range.
int readPort(std::string_view text) {
    int port = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
    if (error != std::errc() || end != text.data() + text.size() || port < 0 || port > 65535)
        throw Error("--port needs a number from 0 to 65535");
    return port;
}

/// Throws when the arguments make no sense.
Options readOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        // Takes the next argument and moves the loop's index past it, so it may be called only
        // once for an option. For "--port 8100" at index 1 it returns argument 2, and the loop
        // goes on at 3. Whatever follows is taken, even if it looks like an option.
        const auto value = [&] {
            if (i + 1 == count) throw Error(name + " needs a value");
            return arguments[++i];
        };
        // Reading goes on after this, so a wrong argument further on is still reported instead of
        // the help.
        if (name == "--help")
            options.help = true;
        else if (name == "--port")
            options.port = readPort(value());
        else if (name == "--content")
            options.content = value();
        else if (name == "--home")
            options.home = value();
        else if (name == "--start")
            options.start = value();
        else if (name == "--faults")
            options.faults = Fault::parse(value());
        else
            throw Error("there is no option " + name);
    }
    return options;
}

struct Terminal : LogTarget {
    void log(const LogEntry& entry) override {
        // Each line is flushed, so that it shows at once even when the output goes to a pipe.
        if (entry.level <= LogLevel::INFO) std::cout << entry.line() << std::endl;
    }
};

std::string readFile(const std::filesystem::path& path) {
    // Binary, so that line ends aren't translated on any platform.
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("there is no " + path.string());
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// Leaves only by an exception. The gate comes first because the harbour needs its address, which
// for port 0 isn't known from the options.
[[noreturn]] void serve(const Options& options) {
    Gate gate(options.port);
    const std::filesystem::path settings = Files::defaultApplication() / "settings.json";
    appConfig().read(readFile(settings), settings.string());
    if (!std::filesystem::is_directory(options.content))
        throw Error("there is no content folder " + options.content.string());
    // The harbour's two time functions hold references to this clock, so it must be declared
    // before the harbour and thus outlive it.
    const Clock clock;
    HarbourServer harbour({.address = gate.address(),
                           .content = options.content,
                           .home = options.home,
                           .start = options.start,
                           .unixSeconds = [&] { return clock.unixSeconds(); },
                           .steadyMillis = [&] { return clock.millis(); },
                           .faults = options.faults});
    std::cout << "The harbour is open at " << gate.address() << " with the content of " << options.content << std::endl;
    // Whatever was answered is in the books, so any signal may end it.
    while (true) gate.serve(harbour, std::chrono::minutes(1));
}

}  // namespace

int main(int count, char** arguments) {
    // Declared outside the first try block because the second one needs it too.
    Options options;
    try {
        options = readOptions(count, arguments);
    } catch (const Error& error) {
        std::cerr << "harbour-server: " << error.what() << "\nSee harbour-server --help." << std::endl;
        return 2;
    }
    if (options.help) return std::cout << HELP, 0;
    try {
        // Set before serving, so that the log of the start reaches the terminal as well.
        Logging::setTargets({std::make_shared<Terminal>()});
        serve(options);
    } catch (const std::exception& error) {
        std::cerr << "The harbour stays closed: " << error.what() << std::endl;
        return 1;
    }
}
