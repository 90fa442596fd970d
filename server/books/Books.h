#pragma once

#include <optional>

#include "server/HarbourClock.h"
#include "server/books/Database.h"

namespace brinvale {

/// A player's number.
using PlayerId = std::int64_t;

/// One login of a device, and how far its collections have come.
struct HarbourSession {
    std::int64_t number = 0;  ///< later sessions have higher ones
    PlayerId pid = 0;
    std::int64_t collectionId = 0;  ///< the last one that counted
    std::string answer;             ///< … and what it was told, but for the time
};

/// All that the harbour server remembers: accounts with their games, sessions and purchases. Whoever changes them does
/// so inside a transaction.
class Books {
public:
    static constexpr const char* FILE_NAME = "harbour.db";

    struct Options {
        std::filesystem::path home;  ///< without one they last as long as this object
        bool isRepeatable = false;   ///< gives the same tokens in every run
    };

    /// Opens the books in that folder, or new ones. Throws for books that are damaged, newer than this program or in
    /// use.
    explicit Books(const Options& options);

    Database::Transaction begin() { return Database::Transaction(_database); }
    /// For what no power cut may take: it waits for the disk.
    Database::Transaction beginDurable() { return Database::Transaction(_database, true); }

    /// When the harbour first opened; the first to ask says when that is.
    std::int64_t founded(std::int64_t now);
    HarbourClock::Standing clock();
    void setClock(const HarbourClock::Standing& standing);

    /// 32 hexadecimal digits that were never given before.
    std::string newToken();

    // Accounts. A search that finds nobody answers 0.
    PlayerId addAccount(std::string_view game);
    PlayerId accountOfDevice(std::string_view deviceId);
    PlayerId accountOfToken(std::string_view loginToken);
    PlayerId accountOfEmail(std::string_view email);
    /// The device by which a guest comes in; none for an empty id.
    void setDevice(PlayerId pid, std::string_view deviceId);
    /// A further login token. The last few of an account are good.
    std::string addLoginToken(PlayerId pid);
    std::string email(PlayerId pid);
    void setEmail(PlayerId pid, std::string_view email, std::string_view password);
    bool isPassword(PlayerId pid, std::string_view password);
    /// The tokens of one account lead to another from now on, and so do its e-mail and password, if it has any. No
    /// device alone lets anybody in to either.
    void moveIdentity(PlayerId from, PlayerId to);
    /// Whether nobody can come in to it any more, since its player has chosen another.
    bool isGivenUp(PlayerId pid);

    /// The player's document; empty when there is no such player.
    std::string game(PlayerId pid);
    void setGame(PlayerId pid, std::string_view game);

    // Sessions. Each has two ids: one from the device's login, and one that follows from it for the game.
    std::string addSession(PlayerId pid);
    static std::string gameIdOf(std::string_view loginId);
    std::optional<HarbourSession> sessionOfLogin(std::string_view pid, std::string_view loginId);
    std::optional<HarbourSession> sessionOfGame(std::string_view pid, std::string_view gameId);
    void save(const HarbourSession& session);
    /// The number of the session that plays; 0 before the first.
    std::int64_t activeSession(PlayerId pid);
    void activate(const HarbourSession& session);
    /// Who has logged in last.
    PlayerId latestPlayer();

    // Purchases. An account has one line for each product: how its latest purchase stands.
    void beginPurchase(PlayerId pid, std::string_view productId, std::string_view storeId);
    /// The product that the player last set out to buy under this id of the store; empty for none.
    std::string productOf(PlayerId pid, std::string_view storeId);
    /// What one account has set out to buy is for another from now on.
    void movePurchases(PlayerId from, PlayerId to);
    bool hasReceipt(std::string_view receipt);
    void settlePurchase(PlayerId pid, std::string_view productId, std::string_view receipt);
    bool wasPaidIn(const HarbourSession& session, std::string_view productId);

private:
    std::string firstText(const char* statement, std::initializer_list<Database::Argument> arguments);
    std::optional<HarbourSession> session(const char* statement, std::string_view pid, std::string_view id);

    Database _database;
    bool _isRepeatable;
};

}  // namespace brinvale
