/*
 * Answers the game's requests within the process. init puts a transport in place that leads each
 * request to take, which makes sure that there is a server and sends the request on to it, with
 * the faults that weatherOf chooses and with explain to report trouble. The server is built when
 * it is first asked for, from content that a second thread has been reading since the constructor.
 * Harbour addresses meant for a browser go through a Gate instead, which a timer serves.
 */
#include "OwnHarbour.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/service/connection/ErrorTexts.h"
#include "client/service/localization/Localization.h"
#include "client/service/screens/IGame.h"
#include "platform/Platform.h"
#include "server/Gate.h"
#include "server/HarbourTransport.h"
#include "server/books/Books.h"

namespace brinvale {

namespace {

constexpr int STEPPED_LOGIN_MS = 50;
constexpr int GATE_ROUND_MS = 20;

bool isLogin(const HttpRequest& request) { return request.url.ends_with(".login"); }

/// The game asks for an asset by its own name when no list has it.
bool asksForMissingAsset(const HttpRequest& request) {
    const auto has = [&](std::string_view part) { return request.url.find(part) != std::string::npos; };
    return request.url.starts_with(OwnHarbour::ADDRESS) && !has("?a=") && !has("/hashed_files/") &&
           !has("filelist.xml") && !has(".json") && !has("/friends/");
}

/// In the player's language, if there is something they can do about it.
std::string reasonOf(const Error& problem, const std::filesystem::path& home) {
    static constexpr std::pair<int, const char*> KEYS[] = {
        {StorageError::IN_USE, "HARBOUR_IN_USE"},       {StorageError::DAMAGED, "HARBOUR_DAMAGED"},
        {StorageError::FOREIGN, "HARBOUR_FOREIGN"},     {StorageError::NEWER, "HARBOUR_NEWER"},
        {StorageError::NO_FOLDER, "HARBOUR_NO_FOLDER"}, {StorageError::FULL, "HARBOUR_FULL"},
        {StorageError::LOCKED, "HARBOUR_LOCKED"},
    };
    // A problem that isn't in the table keeps its own message. The others get a translated text
    // with the path of the books in it.
    const auto* known = std::ranges::find(KEYS, problem.id(), &std::pair<int, const char*>::first);
    if (known == std::end(KEYS)) return problem.message();
    return localized(known->second, {(home / Books::FILE_NAME).string()});
}

/// Told before the game opens, and not when it asks for its login.
void checkStart(const std::filesystem::path& content, const std::string& start) {
    const std::filesystem::path folder = content / "harbour/starts";
    if (exists(folder / (start + ".xml"))) return;
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().stem().string());
    // A directory is listed in no fixed order, so the names are sorted for the message.
    std::ranges::sort(names);
    throw Error("there is no start " + start + "; there are " +
                Value(Value::List(names.begin(), names.end())).asText());
}

}  // namespace

struct OwnHarbour::Transport : HttpTransport {
    explicit Transport(Callback<HttpRequest, HttpAnswer> take) : take(std::move(take)) {}
    void send(HttpRequest request, HttpAnswer answer) override { take(std::move(request), answer); }

    Callback<HttpRequest, HttpAnswer> take;
};

OwnHarbour::OwnHarbour(std::filesystem::path home, const std::string& start)
    : _settings{.address = std::string(ADDRESS),
                .content = platform().files().application().locate("demo"),
                .home = std::move(home),
                .unixSeconds = [] { return platform().clock().unixSeconds(); },
                .steadyMillis = [] { return platform().clock().millis(); },
                .isRepeatable = platform().clock().isStepped()} {
    // An unknown start throws here, before the thread below is started.
    if (!start.empty()) {
        checkStart(_settings.content, start);
        if (exists(_settings.home / Books::FILE_NAME))
            std::fputs("There is a game in this home already; --start counts for new ones.\n", stderr);
        _settings.start = start;
    }
    // The folder is copied into the task, so the thread touches nothing of this object. Without
    // launch::async the reading could be put off until get(). The future of such a task waits for
    // it when it is destroyed, so an early end of the program still sees the reading through.
    _shelf = std::async(std::launch::async, [content = _settings.content] { return ContentShelf(content); });
}

// Defined here because the header only declares Gate, and a unique_ptr can't delete a type that is
// incomplete.
OwnHarbour::~OwnHarbour() = default;

void OwnHarbour::init() {
    platform().http().setTransport(std::make_unique<Transport>(on<&OwnHarbour::take>(this)));
    // Wraps the opener that was there before. It holds this object weakly: once the harbour is
    // gone, addresses go to the former opener unchanged.
    platform().setAddressOpener([self = weakOf(this), open = platform().addressOpener()](const std::string& address) {
        const auto harbour = self.lock();
        return open(harbour && address.starts_with(ADDRESS) ? harbour->forBrowser(address) : address);
    });
}

const std::shared_ptr<HarbourServer>& OwnHarbour::server() {
    if (_server) return _server;
    if (_inUse) throw StorageError(*_inUse);
    try {
        // get() waits for the thread and can be called only once, since it leaves the future
        // invalid. A later attempt, after the books have failed, therefore reads the content again
        // on the spot.
        _server =
            std::make_shared<HarbourServer>(_settings, _shelf.valid() ? _shelf.get() : ContentShelf(_settings.content));
    } catch (const StorageError& problem) {
        if (problem.id() == StorageError::IN_USE) _inUse = problem;
        throw;
    }
    return _server;
}

void OwnHarbour::take(HttpRequest request, const HttpAnswer& answer) {
    try {
        server();
    } catch (const std::exception&) {
        // The lambda owns copies of all it needs, since take has long returned when it runs. The
        // timer lets send come back to its caller before the answer fails.
        const auto refuse = [this, request, answer, problem = Error::of(std::current_exception())] {
            explain(request, problem);
            answer.fail(problem.message());
        };
        platform().timers().after(0, on(this, "refuse", refuse));
        return;
    }
    // This only leaves a warning; the request is still sent on.
    if (asksForMissingAsset(request))
        log.warn("The harbour has no {0}", {request.url.substr(0, request.url.find('?'))});
    if (request.url.ends_with("client.login")) _knownTrouble.clear();
    HarbourTransport(
        _server, [this](const HttpRequest& sent) { return weatherOf(sent); },
        [this](const HttpRequest& sent, const Error& problem) { explain(sent, problem); })
        .send(std::move(request), answer);
}

Fault OwnHarbour::weatherOf(const HttpRequest& request) const {
    // Away breaks the connection, silent just loses the request. Either one outranks the delayed
    // login and leaves nextFault unasked.
    if (_presence != Presence::THERE) return {.breaks = _presence == Presence::AWAY, .losesRequest = true};
    // Otherwise the stepped clock would play the whole start-up between two frames.
    if (platform().clock().isStepped() && isLogin(request)) return {.replyDelay = STEPPED_LOGIN_MS};
    return _server->nextFault(request);
}

/// Whatever fails is sent again, so once is enough; but who starts anew wants to know why it still doesn't work.
void OwnHarbour::explain(const HttpRequest& request, const Error& problem) {
    const bool isClosed = isLogin(request);
    if (!isClosed && !request.url.ends_with("client.synchronize")) return;
    // exchange stores the new message and returns the former one. If two synchronizations fail
    // with the same message, the first one is logged and shown and the second passes quietly,
    // while a failed login is shown each time.
    const bool isKnown = std::exchange(_knownTrouble, problem.message()) == problem.message();
    if (!isKnown) log.warn("The harbour can't keep its books: {0}", {problem.message()});
    if (isKnown && !isClosed) return;
    if (IGame* game = GameContext::exists() ? context().game() : nullptr)
        game->showErrorScreenWithData(
            ErrorCode::getTitle(),
            localized(isClosed ? "HARBOUR_CLOSED" : "HARBOUR_UNSAVED", {reasonOf(problem, _settings.home)}), isClosed);
}

std::string OwnHarbour::forBrowser(std::string address) {
    // Gate and timer are made together and once, however many pages are opened.
    if (!_gate) {
        _gate = std::make_unique<Gate>(0);
        platform().timers().every(GATE_ROUND_MS, on(this, "serve", [this] { _gate->serve(*server(), {}); }));
    }
    // Cuts off as many characters as ADDRESS has without looking at them, so the caller must have
    // checked that the address begins with it.
    return address.replace(0, ADDRESS.size(), _gate->address());
}

}  // namespace brinvale
