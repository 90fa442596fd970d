#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <thread>

#include "base/Numbers.h"
#include "doubles/TestPlatform.h"
#include "platform/CurlTransport.h"

using namespace brinvale;

namespace {

/// A server that says exactly what a test wants, right or wrong, and hangs up.
class RawServer {
public:
    explicit RawServer(std::map<std::string, std::string> answers) : _answers(std::move(answers)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(_socket, 8);
        ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        _address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        _thread = std::thread([this] {
            for (int client; (client = ::accept(_socket, nullptr, nullptr)) >= 0; ::close(client)) answer(client);
        });
    }
    ~RawServer() {
        ::shutdown(_socket, SHUT_RDWR);
        _thread.join();
        ::close(_socket);
    }

    std::string url(const std::string& path) const { return _address + path; }

private:
    void answer(int client) const {
        std::string request;
        char piece[1024];
        std::size_t head = request.npos, body = 0;
        while (head == request.npos || request.size() < head + 4 + body) {
            const auto count = ::recv(client, piece, sizeof piece, 0);
            if (count <= 0) return;
            request.append(piece, static_cast<std::size_t>(count));
            head = request.find("\r\n\r\n");
            if (const auto length = request.find("Content-Length: "); length != request.npos)
                body = static_cast<std::size_t>(parseLeadingInt(request.substr(length + 16)));
        }
        const auto path = request.find(' ') + 1;
        const auto known = _answers.find(request.substr(path, request.find_first_of(" ?", path) - path));
        const std::string reply =
            known != _answers.end() ? known->second : "HTTP/1.1 200 OK\r\n\r\n" + request.substr(head + 4);
        ::send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
    }

    std::map<std::string, std::string> _answers;
    std::string _address;
    int _socket = ::socket(AF_INET, SOCK_STREAM, 0);
    std::thread _thread;
};

struct HttpTest : testing::Test {
    HttpTest() { machine.http().setTransport(std::make_unique<CurlTransport>(machine.background())); }

    Ref<HttpCall> send(HttpRequest request) {
        auto call = machine.http().send(std::move(request));
        call->onStatus.add(unowned([this](int status) { heard += std::to_string(status) + " "; }));
        call->onProgress.add(unowned([this](std::int64_t loaded, std::int64_t) {
            if (loaded) heard += std::to_string(loaded) + "b ";
        }));
        call->onComplete.add(unowned([this](const Bytes& body) { heard += "\"" + std::string(asText(body)) + "\""; }));
        call->onError.add(unowned([this](const Error& error) {
            heard += "error " + std::to_string(error.id());
            message = error.message();
        }));
        return call;
    }

    TestPlatform machine;
    RawServer server{{
        {"/ship", "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nship"},
        {"/gone", "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone"},
        {"/moved", "HTTP/1.1 302 Found\r\nLocation: /ship\r\nContent-Length: 5\r\n\r\nmoved"},
        {"/outside", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n"},
        {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"},
        {"/nonsense", "ahoy\r\n\r\n"},
        {"/silent", ""},
    }};
    std::string heard, message;
};

TEST_F(HttpTest, EndsEveryRequestWithItsAnswerOrAnError) {
    const struct {
        HttpRequest request;
        const char* expected;
    } cases[] = {
        {{.url = server.url("/ship?key=secret")}, "200 4b \"ship\""},
        {{.url = server.url("/gone")}, "404 4b \"gone\""},
        {{.url = server.url("/moved")}, "200 4b \"ship\""},
        {HttpRequest::form(server.url("/echo"), {{"name", "Old & new"}, {"pid", "7"}}),
         "200 26b \"name=Old%20%26%20new&pid=7\""},
        {{.url = server.url("/outside")}, "error 2032"},
        {{.url = server.url("/cut")}, "200 4b error 2032"},
        {{.url = server.url("/nonsense?key=secret")}, "error 2032"},
        {{.url = server.url("/silent")}, "error 2032"},
        {{.url = "http://127.0.0.1:1/nobody"}, "error 2032"},
        {{.url = "http://192.0.2.1/in-the-clear"}, "error 0"},
        {{.url = "http://127.0.0.1@127.0.0.1.example/in-the-clear"}, "error 0"},
        {{.url = "file:///etc/hostname"}, "error 0"},
        {{.url = "http"}, "error 0"},
        {{.url = server.url("/ship"), .headers = {{"X-Name", "a\r\nX-Other: b"}}}, "error 0"},
    };
    for (const auto& c : cases) {
        heard.clear();
        const auto call = send(c.request);
        EXPECT_EQ(heard, "") << "inside the call";
        machine.advance(0);
        EXPECT_EQ(heard, c.expected) << c.request.url << ": " << message;
        EXPECT_EQ(message.find("secret"), message.npos) << message;
    }
}

TEST_F(HttpTest, IsSilentOnceClosedOrForgotten) {
    const auto closed = send({.url = server.url("/ship")});
    send({.url = server.url("/gone")});  // nobody holds it
    const auto heldOn = send({.url = server.url("/ship")});
    closed->close();
    machine.advance(1000);
    EXPECT_EQ(heard, "200 4b \"ship\"");
}

}  // namespace
