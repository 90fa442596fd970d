#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "server/Wire.h"
#include "server/books/Books.h"

namespace brinvale {

/// Holds up whoever guesses passwords: to look at one takes a tenth of a second, in which the harbour serves nobody.
class Guesses {
public:
    /// The clock tells seconds.
    explicit Guesses(std::function<std::int64_t()> clock) : _clock(std::move(clock)) {}

    /// Counts a try at the account's password. False for one too many within a minute.
    bool mayTry(PlayerId pid);

private:
    struct Lately {
        std::int64_t since = 0;
        int tries = 0;
    };
    std::function<std::int64_t()> _clock;
    std::map<PlayerId, Lately> _lately;
};

/// Who may come in, and as whom. A guest is known by a device, a registered player by e-mail and password, and both by
/// the token of an earlier login. Everything answers the elements of its reply or throws a Refusal.
class Reception {
public:
    /// Where a player is sent for help.
    static constexpr std::string_view HELP_DESK = "https://brinvale.example/help";

    /// The text of a key, in the caller's language.
    using Texts = std::function<std::string(std::string_view key)>;

    /// It opens an account for whoever is new.
    Reception(Books& books, Guesses& guesses, std::function<PlayerId()> openAccount, Texts texts)
        : _books(books), _guesses(guesses), _openAccount(std::move(openAccount)), _texts(std::move(texts)) {}

    struct Login {
        PlayerId pid;
        std::string elements;
    };
    Login login(const Form& form);

    /// Gives the playing account an e-mail address, or finds that the address has an account of its own.
    std::string connect(const Form& form);
    /// Settles which of those two the address leads to. The other stays in the books.
    std::string choose(const Form& form);

    /// A new password would come by mail, which this harbour doesn't send. It says so to everybody, and tells nobody
    /// which addresses it knows.
    [[noreturn]] void forgotten() const;

private:
    PlayerId guest(const std::string& deviceId);
    PlayerId byPassword(const Form& form);
    PlayerId signUp(const Form& form, PlayerId pid);
    bool isPassword(PlayerId pid, std::string_view password);
    PlayerId proven(const Form& form, const std::string& prefix);
    std::string describe(std::string_view name, PlayerId pid, std::string_view sessionId, std::string_view token);

    Books& _books;
    Guesses& _guesses;
    std::function<PlayerId()> _openAccount;
    Texts _texts;
};

}  // namespace brinvale
