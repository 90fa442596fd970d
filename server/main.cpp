#include <httplib.h>

#include <charconv>
#include <chrono>
#include <fstream>
#include <iostream>
#include <mutex>
#include <thread>

#include "base/Log.h"
#include "client/config/AppConfig.h"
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
    std::filesystem::path content;
    std::string faults;
};

/// Nothing when the arguments make no sense.
std::optional<Options> parse(int count, char** arguments) {
    Options options{.content = Files::defaultApplication() / "demo"};
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (i + 1 == count) return std::nullopt;
        const std::string_view value = arguments[i + 1];
        if (name == "--port") {
            const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), options.port);
            if (error != std::errc() || end != value.data() + value.size()) return std::nullopt;
        } else if (name == "--content") {
            options.content = value;
        } else if (name == "--faults") {
            options.faults = value;
        } else {
            return std::nullopt;
        }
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
    if (!file) throw Error("There is no " + path.string());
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

int serve(const Options& options) {
    const std::filesystem::path settings = Files::defaultApplication() / "settings.json";
    appConfig().read(readFile(settings), settings.string());
    const std::filesystem::path newGame = options.content / "newgame.xml";
    HarbourServer harbour({.address = "http://127.0.0.1:" + std::to_string(options.port) + "/",
                           .content = options.content,
                           .newGame = XmlDocument::parse(readFile(newGame), newGame.string()),
                           .unixSeconds = unixSeconds,
                           .faults = Fault::parse(options.faults)});
    Gate gate(harbour);
    httplib::Server server;
    server.set_payload_max_length(limits::XML_BYTES);
    server.Get(".*",
               [&](const httplib::Request& request, httplib::Response& response) { gate.pass(request, {}, response); });
    server.Post(".*",
                [&](const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read) {
                    Bytes body;
                    read([&](const char* data, std::size_t size) {
                        body.insert(body.end(), data, data + size);
                        return true;
                    });
                    gate.pass(request, std::move(body), response);
                });
    std::cout << "The harbour is open at http://127.0.0.1:" << options.port << "/ with the content of "
              << options.content << std::endl;
    if (server.listen("127.0.0.1", options.port)) return 0;
    std::cerr << "Port " << options.port << " is taken; try another with --port" << std::endl;
    return 1;
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = parse(count, arguments);
    if (!options) {
        std::cout << HELP;
        return 2;
    }
    try {
        Logging::setTargets({std::make_shared<Terminal>()});
        return serve(*options);
    } catch (const std::exception& error) {
        std::cerr << "The harbour stays closed: " << error.what() << std::endl;
        return 1;
    }
}
