#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/Object.h"
#include "client/game/protocol/AES.h"
#include "platform/Http.h"
#include "platform/Xml.h"
#include "server/ContentShelf.h"
#include "server/Fault.h"
#include "server/HarbourClock.h"

namespace brinvale {

class Books;
class DefinitionsDatabase;
class Form;
class Guesses;
class Json;
class Ledger;
class Reception;
struct HarbourSession;

/// A small game server for playing on one machine and for tests. It books what the players do, by the game's own rules,
/// and offers the packed content. It is asked by function calls, on the main thread; a Gate puts a socket in front.
///
/// A login gives a session. Its collections are numbered from 1, and each number counts once: a collection that comes
/// again gets the answer that it got before. A later login of the same account ends the session. Every request is one
/// transaction, which is in the books before its answer leaves.
class HarbourServer {
public:
    struct Settings {
        std::string address;  ///< how clients reach it: "http://127.0.0.1:8099/"
        std::filesystem::path content;
        /// Where its books lie. Without a folder it forgets everything when it closes.
        std::filesystem::path home;
        /// What a new account begins with: one of the content's starts …
        std::string start = "newgame";
        /// … or this one, in the words of the reply to the game login.
        XmlDocument newGame;
        std::function<double()> unixSeconds;
        /// Milliseconds that nobody can set, if the machine has such a clock.
        std::function<std::int64_t()> steadyMillis;
        /// On the stepped clock: tokens and dice are the same in every run.
        bool isRepeatable = false;
        /// What goes wrong with the first collections of every session.
        std::deque<Fault> faults;
    };

    /// Throws when there is no such start, or the books can't be opened.
    explicit HarbourServer(Settings settings);
    /// With the shelf of that content, for whoever has filled it meanwhile.
    HarbourServer(Settings settings, ContentShelf shelf);
    ~HarbourServer();

    struct Reply {
        int status = 200;
        std::string type = "text/plain; charset=utf-8";
        Bytes body;
        std::optional<Error> trouble = std::nullopt;  ///< why the books can't be kept, with the status 500
    };

    /// What shall go wrong with this request. To be asked once, before its answer.
    Fault nextFault(const HttpRequest& request);
    Reply answer(const HttpRequest& request, const Fault& fault = {});

    /// In place of a player's number: whoever has logged in last.
    static constexpr int LATEST_PLAYER = 0;

    /// Sends these elements along with the next answer that confirms something, and books what they grant:
    /// "<news_count>2</news_count>". Throws when they aren't XML.
    void push(int pid, std::string_view elements);

    /// Replaces what goes wrong with the account's collections.
    void setFaults(int pid, std::deque<Fault> faults);

    /// Opens a player's ledger, and keeps what is changed in it.
    void withLedger(std::int64_t pid, const std::function<void(Ledger&)>& work);

    /// Hears of every task that counts, in order.
    std::function<void(int pid, const XmlNode& task)> onTask;

private:
    Reply respond(const HttpRequest& request, const Fault& fault);
    Reply serveFile(std::string_view path);
    Form openEnvelope(const HttpRequest& request) const;

    // They answer the elements of a reply that is encrypted for the way; nothing for an action that there isn't.
    std::optional<std::string> act(std::string_view action, const Form& form, const Fault& fault);
    std::string mobileLogin(const Form& form);
    std::string gameLogin(const Form& form);
    std::string synchronize(const Form& form, const Fault& fault);
    std::string friendList(const Form& form);

    // Answers that travel as they are.
    Reply payment(const Json& message);
    Reply paymentPing(const Form& query);
    Reply news(const Form& query);

    /// The one that the caller asks for, if the harbour speaks it.
    std::string languageOf(const Form& form) const;
    Reception receptionFor(const Form& form);
    std::int64_t openAccount();
    XmlDocument readStart() const;
    /// The session that a request names, if it is the one that plays.
    HarbourSession playingSession(const Form& form);
    void edit(std::int64_t pid, const std::function<void(Ledger&)>& work);
    const DefinitionsDatabase& definitions();
    std::int64_t now() const { return _clock.seconds(); }

    Settings _settings;
    HarbourClock _clock;
    AES _aes;
    ContentShelf _shelf;
    XmlDocument _start, _figures;
    std::unique_ptr<Books> _books;
    std::unique_ptr<Guesses> _guesses;
    std::int64_t _founded = 0;
    Ref<DefinitionsDatabase> _definitions;
    std::string _definitionsFrom;  // the hashed name of their archive
    std::map<std::int64_t, std::deque<Fault>> _faults;
    std::function<void()> _afterCommit;
};

}  // namespace brinvale
