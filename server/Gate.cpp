#include "server/Gate.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>

#include "base/Error.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/game/utils/Texts.h"

namespace brinvale {

namespace {

constexpr std::size_t MOST_VISITORS = 64;
constexpr std::size_t LONGEST_HEAD = 16 * 1024;
constexpr std::size_t LONGEST_BODY = 512 * 1024;
constexpr std::chrono::seconds TIME_TO_ASK{10};
constexpr std::chrono::seconds TIME_TO_HEAR{5};   // each piece of an answer
constexpr std::chrono::seconds LONG_SILENCE{60};  // longer than any client waits

}  // namespace

struct Gate::Visitor {
    /// Each stage ends at its deadline at the latest.
    enum Stage { ASKING, REQUEST_ON_ITS_WAY, REPLY_ON_ITS_WAY, HEARING, LEAVING, IGNORED, GONE };

    explicit Visitor(int socket) : socket(socket) { enter(ASKING, TIME_TO_ASK); }
    ~Visitor() { ::close(socket); }
    Visitor(const Visitor&) = delete;
    Visitor& operator=(const Visitor&) = delete;

    void enter(Stage next, std::chrono::milliseconds lasting = {}) {
        stage = next;
        deadline = std::chrono::steady_clock::now() + lasting;
    }

    void tell(const HarbourServer::Reply& reply) {
        text = "HTTP/1.1 " + toText(reply.status) + (reply.status == 200 ? " OK" : " Refused") +
               "\r\nContent-Type: " + reply.type + "\r\nContent-Length: " + std::to_string(reply.body.size()) +
               "\r\nConnection: close\r\n\r\n";
        text += asText(reply.body);
        enter(REPLY_ON_ITS_WAY, std::chrono::milliseconds(fault.replyDelay));
    }

    /// Adds what has arrived to the text; a visitor who has hung up is gone.
    void receive() {
        char piece[64 * 1024];
        const ssize_t size = ::recv(socket, piece, sizeof piece, 0);
        if (size > 0) text.append(piece, static_cast<std::size_t>(size));
        if (size == 0 || (size < 0 && errno != EAGAIN && errno != EINTR)) enter(GONE);
    }

    void send() {
        const ssize_t size = ::send(socket, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
        if (size < 0 && errno != EAGAIN && errno != EINTR) return enter(GONE);
        if (size > 0) {
            sent += static_cast<std::size_t>(size);
            enter(HEARING, TIME_TO_HEAR);
        }
        if (sent < text.size()) return;
        // Closing on what the visitor still sends would tear off the end of the reply.
        ::shutdown(socket, SHUT_WR);
        enter(LEAVING, TIME_TO_ASK);
    }

    const int socket;
    Stage stage = ASKING;
    Time deadline;
    std::string text;  // what has come, later what is to go
    std::size_t sent = 0;
    std::optional<std::size_t> bodySize;  // known once the head is read
    HttpRequest request;
    Fault fault;
};

Gate::Gate(int port) : _socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
    const int yes = 1;
    ::setsockopt(_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in place{.sin_family = AF_INET,
                      .sin_port = htons(static_cast<std::uint16_t>(port)),
                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* address = reinterpret_cast<sockaddr*>(&place);
    socklen_t size = sizeof place;
    if (::bind(_socket, address, size) != 0 || ::listen(_socket, SOMAXCONN) != 0 ||
        ::getsockname(_socket, address, &size) != 0) {
        ::close(_socket);
        throw Error("port " + toText(port) + " is taken");
    }
    _port = ntohs(place.sin_port);
}

Gate::~Gate() { ::close(_socket); }

std::string Gate::address() const { return "http://127.0.0.1:" + toText(_port) + "/"; }

void Gate::serve(HarbourServer& harbour, std::chrono::milliseconds patience) {
    const Time now = std::chrono::steady_clock::now();
    std::vector<pollfd> sockets{{_socket, POLLIN}};
    for (const Visitor& visitor : _visitors) {
        patience = std::min(patience, std::chrono::ceil<std::chrono::milliseconds>(visitor.deadline - now));
        if (visitor.stage == Visitor::ASKING || visitor.stage == Visitor::LEAVING)
            sockets.push_back({visitor.socket, POLLIN});
        if (visitor.stage == Visitor::HEARING) sockets.push_back({visitor.socket, POLLOUT});
    }
    ::poll(sockets.data(), sockets.size(), static_cast<int>(std::max<std::int64_t>(patience.count(), 0)));

    admit();
    for (Visitor& visitor : _visitors)
        for (auto before = Visitor::GONE; std::exchange(before, visitor.stage) != visitor.stage;)
            advance(visitor, harbour);
    _visitors.remove_if([](const Visitor& visitor) { return visitor.stage == Visitor::GONE; });
}

/// When the house is full, who lets an answer lie makes room; otherwise who has been in it longest.
void Gate::admit() {
    for (std::size_t count = 0; count < MOST_VISITORS / 4; ++count) {
        const int socket = ::accept4(_socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0) return;
        if (_visitors.size() == MOST_VISITORS) {
            const auto deaf = std::ranges::find(_visitors, Visitor::HEARING, &Visitor::stage);
            _visitors.erase(deaf == _visitors.end() ? _visitors.begin() : deaf);
        }
        _visitors.emplace_back(socket);
    }
}

void Gate::advance(Visitor& visitor, HarbourServer& harbour) {
    const bool isDue = std::chrono::steady_clock::now() >= visitor.deadline;
    switch (visitor.stage) {
        case Visitor::ASKING:
            return isDue ? visitor.tell({.status = 408}) : listenTo(visitor, harbour);
        case Visitor::REQUEST_ON_ITS_WAY:
            if (!isDue) return;
            if (visitor.fault.breaks) return visitor.enter(Visitor::GONE);
            if (!visitor.fault.losesRequest) visitor.tell(harbour.answer(visitor.request, visitor.fault));
            if (visitor.fault.repeats) harbour.answer(visitor.request, visitor.fault);
            if (visitor.fault.losesRequest || visitor.fault.losesReply) visitor.enter(Visitor::IGNORED, LONG_SILENCE);
            return;
        case Visitor::REPLY_ON_ITS_WAY:
            if (isDue) visitor.enter(Visitor::HEARING, TIME_TO_HEAR);
            return;
        case Visitor::HEARING:
            visitor.send();
            break;
        case Visitor::LEAVING:
            visitor.text.clear();
            visitor.receive();
            break;
        case Visitor::IGNORED:
        case Visitor::GONE:
            break;
    }
    if (isDue) visitor.enter(Visitor::GONE);
}

void Gate::listenTo(Visitor& visitor, HarbourServer& harbour) {
    visitor.receive();
    if (visitor.stage == Visitor::GONE) return;
    if (!visitor.bodySize) {
        const std::size_t end = visitor.text.find("\r\n\r\n");
        if (std::min(end, visitor.text.size()) > LONGEST_HEAD) return visitor.tell({.status = 431});
        if (end == std::string::npos) return;
        if (const int status = readHead(visitor, std::string_view(visitor.text).substr(0, end)); status != 200)
            return visitor.tell({.status = status});
        visitor.text.erase(0, end + 4);
    }
    if (visitor.text.size() < *visitor.bodySize) return;
    visitor.request.body = toBytes(std::string_view(visitor.text).substr(0, *visitor.bodySize));
    visitor.fault = harbour.nextFault(visitor.request);
    visitor.enter(Visitor::REQUEST_ON_ITS_WAY, std::chrono::milliseconds(visitor.fault.requestDelay));
}

/// Answers 200 for a request that may go on. Ranges are passed over, as HTTP allows.
int Gate::readHead(Visitor& visitor, std::string_view head) const {
    const auto lines = split(head, '\n');
    const auto words = split(trimmed(lines.front()), ' ');
    if (words.size() != 3 || !words[1].starts_with("/") || !words[2].starts_with("HTTP/1.")) return 400;
    if (words[0] != "GET" && words[0] != "POST") return 405;

    std::size_t bodySize = 0;
    bool namesUs = false;
    for (const std::string_view line : std::span(lines).subspan(1)) {
        const auto halves = split(line, ':', 2);
        if (halves.size() != 2) return 400;
        const std::string name = lowerCase(halves[0]), value = lowerCase(trimmed(halves[1]));
        // A page from elsewhere in the player's browser can reach this port, but can't hide where it comes from.
        if (name == "host" && !(namesUs = isOurs(value))) return 403;
        if (name == "origin" && !(value.starts_with("http://") && isOurs(value.substr(7)))) return 403;
        if (name == "transfer-encoding") return 411;
        if (name == "content-encoding" || (name == "content-type" && value.starts_with("multipart/"))) return 415;
        if (name != "content-length") continue;
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), bodySize);
        if (error != std::errc() || end != value.data() + value.size()) return 400;
        if (bodySize > LONGEST_BODY) return 413;
    }
    if (!namesUs) return 400;
    visitor.request = {.method = std::string(words[0]), .url = std::string(words[1])};
    visitor.bodySize = bodySize;
    return 200;
}

bool Gate::isOurs(std::string_view host) const {
    const std::string port = ":" + toText(_port);
    return host == "127.0.0.1" + port || host == "localhost" + port;
}

}  // namespace brinvale
