#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/game/protocol/AES.h"
#include "platform/Http.h"
#include "platform/Xml.h"
#include "server/ContentShelf.h"
#include "server/Fault.h"

namespace brinvale {

/// A small game server for playing on one machine and for tests. It keeps its accounts in memory, confirms whatever the
/// players do, and offers the packed content. It is asked by function calls; the program puts a socket in front.
///
/// A login gives a session. Its collections are numbered from 1, and each number counts once: a collection that comes
/// again gets the answer that it got before. A later login of the same account ends the session.
class HarbourServer {
public:
    struct Settings {
        std::string address;  ///< how clients reach it: "http://127.0.0.1:8099/"
        std::filesystem::path content;
        /// What a new player begins with, in the words of the reply to the game login.
        XmlDocument newGame;
        std::function<double()> unixSeconds;
        /// What goes wrong with the first collections of every session.
        std::deque<Fault> faults;
    };

    explicit HarbourServer(Settings settings);

    struct Reply {
        int status = 200;
        std::string type = "text/plain; charset=utf-8";
        Bytes body;
    };

    /// What shall go wrong with this request. To be asked once, before its answer.
    Fault nextFault(const HttpRequest& request);
    Reply answer(const HttpRequest& request, const Fault& fault = {});

    /// Sends these elements along with the next answer that confirms something: "<news_count>2</news_count>".
    void push(int pid, std::string_view elements);

    /// Hears of every task that counts, in order.
    std::function<void(int pid, const XmlNode& task)> onTask;

    /// Replaces what goes wrong with the account's collections.
    void setFaults(int pid, std::deque<Fault> faults);

private:
    using Fields = OrderedMap<std::string, std::string>;

    struct Session {
        int pid = 0;
        std::string loginId;   ///< from the login of the device
        std::string gameId;    ///< from the game login that followed
        int collectionId = 0;  ///< the last one that counted
        std::string answer;    ///< … and what it was told, but for the time
        std::deque<Fault> faults;
    };
    struct Account {
        int pid = 0;
        std::string deviceId, loginToken;
        std::string email, passwordSalt, passwordDigest;
        std::string settings;                            ///< as the player last saved them
        std::string push;                                ///< what waits to be told
        std::size_t activeSession = 0;                   ///< how many sessions there were when it began
        OrderedMap<std::string, std::string> purchases;  ///< from the store's ids to the game's
        std::vector<std::string> paid;
    };

    Reply respond(const HttpRequest& request, const Fault& fault);
    Fields openForm(const HttpRequest& request) const;
    Reply serveFile(std::string_view path);

    // Answers in plain text, encrypted for the way.
    std::string mobileLogin(const Fields& fields);
    std::string gameLogin(const Fields& fields);
    std::string synchronize(const Fields& fields, const Fault& fault);

    // Answers that travel as they are.
    Reply payment(std::string_view body);
    Reply paymentPing(const Fields& query);

    Account* findAccount(const Fields& fields, std::string& refusal);
    Account& addAccount(std::string deviceId);
    Session* findSession(std::string_view id, std::string_view pid, std::string Session::*kind);
    void apply(Account& account, const XmlNode& task);
    /// The last level that the definitions know; 0 without definitions.
    int highestLevel();
    std::string now() const;

    Settings _settings;
    AES _aes;
    ContentShelf _shelf;
    int _highestLevel = 0;
    std::string _levelsFrom;
    std::vector<std::unique_ptr<Account>> _accounts;  // player n is the nth
    std::vector<std::unique_ptr<Session>> _sessions;  // in the order of their logins
};

}  // namespace brinvale
