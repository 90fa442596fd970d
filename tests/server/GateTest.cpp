#include "server/Gate.h"

#include <arpa/inet.h>
#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <random>
#include <thread>

#include "Caller.h"
#include "HeadlessPlayer.h"
#include "base/ProcessState.h"

namespace brinvale::gate_test {

/// A connection to a port of this machine.
class Line {
public:
    explicit Line(int port) {
        const sockaddr_in place{.sin_family = AF_INET,
                                .sin_port = htons(static_cast<std::uint16_t>(port)),
                                .sin_addr = {htonl(INADDR_LOOPBACK)}};
        if (::connect(_socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0)
            ::shutdown(_socket, SHUT_RDWR);
    }
    ~Line() { ::close(_socket); }

    void say(std::string_view text) const { ::send(_socket, text.data(), text.size(), MSG_NOSIGNAL); }
    /// All that comes until the other side is done.
    std::string hear(int flags = 0) const {
        std::string text;
        char piece[4096];
        for (ssize_t size; (size = ::recv(_socket, piece, sizeof piece, flags)) > 0;)
            text.append(piece, static_cast<std::size_t>(size));
        return text;
    }

private:
    int _socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};

int portOf(std::string_view address) { return parseLeadingInt(address.substr(address.find("127.0.0.1:") + 10)); }

TEST(Gate, ServesOnlyPlainRequestsOfThisMachineWhoeverDawdles) {
    useTestKeys();
    TestPlatform machine;
    const Folder& content = machine.files().storage();
    content.writeNow("flag.txt", toBytes("red and white"));
    std::filesystem::create_symlink(std::filesystem::absolute("settings.json"), content.locate("link.json"));
    HarbourServer harbour({.content = content.locate(""),
                           .newGame = XmlDocument::parse("<start/>", "a start"),
                           .unixSeconds = [] { return 0.0; }});
    Gate gate(0);
    const int port = portOf(gate.address());
    std::list<Line> dawdlers;
    for (int i = 0; i < 100; ++i) {
        dawdlers.emplace_back(port).say("GET /");
        gate.serve(harbour, {});
    }

    const std::string host = "Host: 127.0.0.1:" + toText(port) + "\r\n", get = "GET /flag.txt HTTP/1.1\r\n",
                      post = "POST /?a=client.login HTTP/1.1\r\n" + host;
    const std::pair<std::string, int> cases[] = {
        {get + host, 200},
        {get + host + "Range: bytes=0-,0-,0-,0-\r\n", 200},
        {"GET /link.json HTTP/1.1\r\n" + host, 404},
        {get + "Host: pirates.example\r\n", 403},
        {get + host + "Origin: http://pirates.example\r\n", 403},
        {get, 400},
        {get + host + "Cookie: " + std::string(20'000, 'x') + "\r\n", 431},
        {"PUT /flag.txt HTTP/1.1\r\n" + host, 405},
        {post + "Content-Length: 5000000\r\n", 413},
        {post + "Content-Length: -1\r\n", 400},
        {post + "Transfer-Encoding: chunked\r\n", 411},
        {post + "Content-Encoding: gzip\r\n", 415},
        {post + "Content-Type: multipart/form-data; boundary=x\r\n", 415},
    };
    for (const auto& [head, status] : cases) {
        const Line line(port);
        line.say(head + "\r\n");
        std::string reply;
        for (int turn = 0; turn < 100 && reply.empty(); ++turn) {
            gate.serve(harbour, std::chrono::milliseconds(10));
            reply = line.hear(MSG_DONTWAIT);
        }
        EXPECT_EQ(reply.substr(0, 12), "HTTP/1.1 " + toText(status)) << head.substr(0, 100);
        EXPECT_TRUE(reply.ends_with(status == 200 ? "\r\n\r\nred and white" : "\r\n\r\n")) << reply;
    }
    EXPECT_EQ(printable("one\ntwo\x1b[2J"), "one?two?[2J");
    EXPECT_EQ(printable("L’été :\xC2\x9B 2J\xC3"), "L’été :? 2J?");
    ProcessState::reset();
}

/// The real program, for as long as this lives.
class Process {
public:
    explicit Process(const std::filesystem::path& home) {
        int ends[2];
        if (::pipe(ends) != 0) throw Error("no pipe");
        _output = ::fdopen(ends[0], "r");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const char* words[] = {"./harbour-server",
                               "--port",
                               "0",
                               "--home",
                               home.c_str(),
                               "--content",
                               (_content = home / "content").c_str(),
                               nullptr};
        const int failure = ::posix_spawn(&_id, words[0], &actions, nullptr, const_cast<char**>(words), environ);
        posix_spawn_file_actions_destroy(&actions);
        ::close(ends[1]);
        char greeting[1000];
        if (failure || !std::fgets(greeting, sizeof greeting, _output)) throw Error("the harbour doesn't open");
        port = portOf(greeting);
    }
    ~Process() {
        kill();
        ::waitpid(_id, nullptr, 0);
        std::fclose(_output);
    }
    void kill() const { ::kill(_id, SIGKILL); }

    int port = 0;

private:
    std::filesystem::path _content;
    std::FILE* _output;
    pid_t _id = 0;
};

TEST(HarbourProgram, KilledAtAnyMomentLosesNoConfirmedCollectionAndCountsNoneTwice) {
    TestPlatform machine;
    std::ifstream settings("settings.json");
    appConfig().read(std::string(std::istreambuf_iterator<char>(settings), {}), "settings.json");
    const std::filesystem::path home = machine.files().storage().locate("");
    std::filesystem::create_directories(home / "content/harbour/starts");
    std::ofstream(home / "content/harbour/starts/newgame.xml")
        << "<start><material><item><def_id>4</def_id><amount>1000000</amount></item></material></start>";
    std::filesystem::copy(DEMO_CONTENT "/definitions.zip", home / "content");

    std::optional<Process> harbour(home);
    Caller player{[&](const HttpRequest& request) {
        const Line line(harbour->port);
        line.say("POST " + request.url + " HTTP/1.1\r\nHost: localhost:" + toText(harbour->port) +
                 "\r\nContent-Length: " + std::to_string(request.body.size()) + "\r\n\r\n" +
                 std::string(asText(request.body)));
        const std::string reply = line.hear();
        return HarbourServer::Reply{.body = toBytes(reply.substr(std::min(reply.find("\r\n\r\n"), reply.size())))};
    }};
    ASSERT_EQ(player.login("guest", "a stubborn device"), 0);

    // Each collection throws one log away. One that isn't confirmed is sent again, as the client would.
    const auto play = [&] {
        return Caller::codeOf(player.synchronize(Caller::task("remove_material def_id=4 amount=1", 1)));
    };
    std::mt19937 random(1);
    for (int moment = 0; moment < 200; ++moment) {
        ASSERT_EQ(play(), 0);
        std::jthread killer([&harbour, pause = random() % 8000] {
            std::this_thread::sleep_for(std::chrono::microseconds(pause));
            harbour->kill();
        });
        EXPECT_THROW(while (play() == 0){}, Error) << "it was refused";
        killer.join();
        harbour.emplace(home);
    }
    ASSERT_EQ(play(), 0);
    const int confirmed = player.confirmed;
    player.login("guest", "a stubborn device");
    EXPECT_EQ(player.stock("4"), 1'000'000 - confirmed);
    ProcessState::reset();
}

}  // namespace brinvale::gate_test
