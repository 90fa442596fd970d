#include <httplib.h>

#include <charconv>
#include <chrono>
#include <fstream>
#include <iostream>
#include <mutex>
#include <thread>

#include "base/Log.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Files.h"
#include "platform/Limits.h"
#include "server/HarbourServer.h"

using namespace brinvale;

namespace {

constexpr const char* HELP = R"(A harbour server for playing on one machine.

  harbour-server [--port N] [--content FOLDER] [--faults SCRIPT]

  --port N          where it listens, for this machine only (8099)
  --content FOLDER  the packed content that it offers (demo, beside the program)
  --faults SCRIPT   what goes wrong with the first task collections of each login, such as "ok, drop, late:3000".
                    Words: ok cut drop mute delay:MS late:MS repeat status:CODE refuse:CODE refuse-task:CODE
                    garble no-time wrong-id
)";

struct Options {
    int port = 8099;
    std::filesystem::path content = Files::defaultApplication() / "demo";
    std::deque<Fault> faults;
    bool help = false;
};

int readPort(std::string_view text) {
    int port = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), port);
    if (error != std::errc() || end != text.data() + text.size() || port < 1 || port > 65535)
        throw Error("--port needs a number from 1 to 65535");
    return port;
}

/// Throws when the arguments make no sense.
Options readOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        const auto value = [&] {
            if (i + 1 == count) throw Error(name + " needs a value");
            return arguments[++i];
        };
        if (name == "--help")
            options.help = true;
        else if (name == "--port")
            options.port = readPort(value());
        else if (name == "--content")
            options.content = value();
        else if (name == "--faults")
            options.faults = Fault::parse(value());
        else
            throw Error("there is no option " + name);
    }
    return options;
}

struct Terminal : LogTarget {
    void log(const LogEntry& entry) override {
        if (entry.level <= LogLevel::INFO) std::cout << entry.line() << std::endl;
    }
};

double unixSeconds() {
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::string readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("there is no " + path.string());
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void sleepFor(std::int64_t millis) { std::this_thread::sleep_for(std::chrono::milliseconds(millis)); }

/// Puts sockets in front of the harbour, which takes one request at a time.
class Gate {
public:
    explicit Gate(HarbourServer& harbour) : _harbour(harbour) {}

    void pass(const httplib::Request& request, Bytes body, httplib::Response& response) {
        const HttpRequest inner{.method = request.method, .url = request.target, .body = std::move(body)};
        const Fault fault = locked([&] { return _harbour.nextFault(inner); });
        sleepFor(fault.requestDelay);
        if (fault.breaks) return hangUp(response);
        if (fault.losesRequest) return keepSilent(response);
        HarbourServer::Reply reply = locked([&] { return _harbour.answer(inner, fault); });
        if (fault.repeats) locked([&] { return _harbour.answer(inner, fault); });
        if (fault.losesReply) return keepSilent(response);
        sleepFor(fault.replyDelay);
        response.status = reply.status;
        response.set_content(std::string(asText(reply.body)), reply.type);
    }

private:
    template <class Work>
    std::invoke_result_t<Work> locked(Work work) {
        const std::lock_guard lock(_mutex);
        return work();
    }

    /// Longer than any client waits.
    static void keepSilent(httplib::Response& response) {
        sleepFor(60'000);
        hangUp(response);
    }

    /// Ends the connection before anything was said.
    static void hangUp(httplib::Response& response) {
        response.set_content_provider(1, "text/plain",
                                      [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    }

    HarbourServer& _harbour;
    std::mutex _mutex;
};

/// Takes the port for itself alone; two harbours on one port would each hear half of what is said.
void takePort(httplib::Server& server, int port) {
    server.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (!server.bind_to_port("127.0.0.1", port))
        throw Error("port " + std::to_string(port) + " is taken; try another with --port");
}

int serve(const Options& options) {
    httplib::Server server;
    takePort(server, options.port);
    const std::filesystem::path settings = Files::defaultApplication() / "settings.json";
    appConfig().read(readFile(settings), settings.string());
    if (!std::filesystem::is_directory(options.content))
        throw Error("there is no content folder " + options.content.string());
    const std::filesystem::path newGame = options.content / "newgame.xml";
    HarbourServer harbour({.address = "http://127.0.0.1:" + std::to_string(options.port) + "/",
                           .content = options.content,
                           .newGame = XmlDocument::parse(readFile(newGame), newGame.string()),
                           .unixSeconds = unixSeconds,
                           .faults = options.faults});
    Gate gate(harbour);
    server.set_payload_max_length(limits::XML_BYTES);
    server.Get(".*",
               [&](const httplib::Request& request, httplib::Response& response) { gate.pass(request, {}, response); });
    server.Post(".*",
                [&](const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read) {
                    Bytes body;
                    const bool isWhole = read([&](const char* data, std::size_t size) {
                        if (body.size() + size > limits::XML_BYTES) return false;  // nobody said how much would come
                        body.insert(body.end(), data, data + size);
                        return true;
                    });
                    if (!isWhole) return;  // too large or broken off; the answer says so already
                    gate.pass(request, std::move(body), response);
                });
    std::cout << "The harbour is open at http://127.0.0.1:" << options.port << "/ with the content of "
              << options.content << std::endl;
    return server.listen_after_bind() ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    Options options;
    try {
        options = readOptions(count, arguments);
    } catch (const Error& error) {
        std::cerr << "harbour-server: " << error.what() << "\nSee harbour-server --help." << std::endl;
        return 2;
    }
    if (options.help) return std::cout << HELP, 0;
    try {
        Logging::setTargets({std::make_shared<Terminal>()});
        return serve(options);
    } catch (const std::exception& error) {
        std::cerr << "The harbour stays closed: " << error.what() << std::endl;
        return 1;
    }
}
