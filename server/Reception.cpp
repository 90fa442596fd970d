#include "server/Reception.h"

#include "base/Numbers.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/utils/Utils.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr std::string_view NAMELESS_DEVICE = "00000000-0000-0000-0000-00000000";
constexpr std::size_t LONGEST_EMAIL = 254;

[[noreturn]] void refuseLogin(const std::string& why) { throw Refusal(ErrorCode::LOGIN_VALIDATION_ERROR, why); }

}  // namespace

bool Guesses::mayTry(PlayerId pid) {
    constexpr int MOST_TRIES = 10;
    const std::int64_t now = _clock();
    Lately& lately = _lately[pid];
    if (now - lately.since > 60) lately = {.since = now};
    return ++lately.tries <= MOST_TRIES;
}

Reception::Login Reception::login(const Form& form) {
    const std::string_view type = form["login_type"];
    std::string deviceId(form[type == "guest" ? "identity" : "device_id"]);
    // A device without a name of its own gets one, or all such would share one guest.
    if (deviceId.empty() || deviceId == NAMELESS_DEVICE) deviceId = "harbour-" + _books.newToken();

    PlayerId pid = 0;
    if (type == "guest")
        pid = guest(deviceId);
    else if (type == "login_token")
        pid = _books.accountOfToken(form["identity"]);
    else if (type == "email")
        pid = byPassword(form);
    else if (type == "registration")
        pid = signUp(form, 0);
    else
        refuseLogin("This harbour has no login of the kind " + std::string(type));
    if (!pid) refuseLogin("The login token isn't known");

    const std::string token = type == "login_token" ? std::string(form["identity"]) : _books.addLoginToken(pid);
    return {pid, element("pid", toText(pid)) + element("session_id", _books.addSession(pid)) +
                     element("login_token", token) + element("device_id", deviceId)};
}

bool Reception::isPassword(PlayerId pid, std::string_view password) {
    if (!_guesses.mayTry(pid)) refuseLogin(_texts("HARBOUR_TOO_MANY_TRIES"));
    return _books.isPassword(pid, password);
}

PlayerId Reception::guest(const std::string& deviceId) {
    if (const PlayerId known = _books.accountOfDevice(deviceId)) return known;
    const PlayerId pid = _openAccount();
    _books.setDevice(pid, deviceId);
    return pid;
}

PlayerId Reception::byPassword(const Form& form) {
    const PlayerId pid = _books.accountOfEmail(form["identity"]);
    if (!pid || !isPassword(pid, form["credentials"])) refuseLogin(_texts("HARBOUR_WRONG_PASSWORD"));
    return pid;
}

/// Gives the address to that account, or to a new one. A registration that is sent again finds its own account.
PlayerId Reception::signUp(const Form& form, PlayerId pid) {
    const std::string_view email = form["identity"], password = form["credentials"];
    if (email.size() > LONGEST_EMAIL || !Utils::validMail(email)) refuseLogin("That is no e-mail address");
    if (password.empty()) refuseLogin("The password is empty");
    if (const PlayerId owner = _books.accountOfEmail(email)) {
        if ((pid && owner != pid) || !isPassword(owner, password)) refuseLogin(_texts("HARBOUR_EMAIL_TAKEN"));
        return owner;
    }
    if (pid && !_books.email(pid).empty()) refuseLogin("This account has an e-mail address already");
    if (!pid) pid = _openAccount();
    _books.setEmail(pid, email, password);
    _books.setDevice(pid, "");  // from now on the device alone doesn't let anybody in
    return pid;
}

void Reception::forgotten() const { refuseLogin(_texts("HARBOUR_NO_MAIL")); }

PlayerId Reception::proven(const Form& form, const std::string& prefix) {
    const PlayerId pid = _books.accountOfToken(form[prefix + "login_token"]);
    if (!pid || toText(pid) != form[prefix + "pid"])
        throw Refusal(ErrorCode::INVALID_SESSION, "Nobody has logged in like that");
    return pid;
}

std::string Reception::connect(const Form& form) {
    const PlayerId pid = proven(form, "");
    const std::string_view type = form["connect_type"];
    PlayerId owner = 0;
    if (type == "connect-with-registration")
        owner = signUp(form, pid);
    else if (type == "connect-with-email")
        owner = byPassword(form);
    else
        refuseLogin("This harbour has no login of the kind " + std::string(type));

    const std::string actual = describe("actual_player", pid, form["session_id"], form["login_token"]);
    if (owner == pid) return element("status", "ok") + actual;
    // An account has one address, so of two that have one each, neither can take the other's.
    if (!_books.email(pid).empty())
        return element("status", "unable_to_resolve") + element("freshdesk_url", HELP_DESK) + actual;
    return element("status", "conflict") + actual +
           describe("connected_player", owner, _books.addSession(owner), _books.addLoginToken(owner));
}

/// The client goes on with the connected account's token, whichever game it keeps.
std::string Reception::choose(const Form& form) {
    const bool keepsActual = form["actual_selected"] == "1";
    const std::string other = keepsActual ? "connected_" : "actual_";
    const PlayerId kept = proven(form, keepsActual ? "actual_" : "connected_");
    // A choice that is sent again finds that both tokens lead there.
    if (_books.accountOfToken(form[other + "login_token"]) == kept) return element("status", "ok");

    const PlayerId givenUp = proven(form, other);
    if (!_books.email(kept).empty() && !_books.email(givenUp).empty())
        refuseLogin("Both accounts have an e-mail address already");
    _books.moveIdentity(givenUp, kept);
    // Whoever else still plays it hears that there was another login, and comes to the kept game with the next. The
    // caller's own session may go on: before its restart it sends what the player did last.
    const auto own = _books.sessionOfGame(form[other + "pid"], form[other + "session_id"]);
    _books.activate(own ? *own : *_books.sessionOfLogin(toText(givenUp), _books.addSession(givenUp)));
    return element("status", "ok");
}

std::string Reception::describe(std::string_view name, PlayerId pid, std::string_view sessionId,
                                std::string_view token) {
    const XmlDocument game = XmlDocument::parse(_books.game(pid), "a player's game");
    const std::string email = _books.email(pid), tag(name);
    return "<" + tag + ">" + element("pid", toText(pid)) + element("korvane_id", toText(pid)) +
           element("session_id", sessionId) + element("login_token", token) +
           element("level", game.root().textOf("level")) + element("name", email.substr(0, email.find('@'))) + "</" +
           tag + ">";
}

}  // namespace brinvale
