#include "server/books/Books.h"

#include "base/Numbers.h"
#include "server/books/Credentials.h"

namespace brinvale {

namespace {

constexpr std::int64_t BOOKS_MARK = 0x4272696E;  // "Brin"
constexpr std::int64_t KEPT_LOGINS = 8;          // sessions and tokens of an account
constexpr std::size_t TOKEN_LENGTH = 32;

// Devices, tokens, session ids and receipts stand here as their digests.
constexpr const char* TABLES = R"(
    CREATE TABLE accounts(pid INTEGER PRIMARY KEY AUTOINCREMENT, device TEXT UNIQUE, email TEXT UNIQUE COLLATE NOCASE,
                          password TEXT, active_session INTEGER NOT NULL DEFAULT 0, game TEXT NOT NULL);
    CREATE TABLE tokens(number INTEGER PRIMARY KEY, pid INTEGER NOT NULL, token TEXT NOT NULL UNIQUE);
    CREATE INDEX tokens_by_player ON tokens(pid);
    CREATE TABLE sessions(number INTEGER PRIMARY KEY AUTOINCREMENT, pid INTEGER NOT NULL, login_id TEXT NOT NULL,
                          game_id TEXT NOT NULL, collection INTEGER NOT NULL DEFAULT 0, answer TEXT NOT NULL DEFAULT '');
    CREATE INDEX sessions_by_player ON sessions(pid);
    CREATE TABLE purchases(pid INTEGER NOT NULL, product TEXT NOT NULL, store_id TEXT NOT NULL, paid_in_session INTEGER,
                           PRIMARY KEY(pid, product));
    CREATE TABLE receipts(receipt TEXT PRIMARY KEY, pid INTEGER NOT NULL, product TEXT NOT NULL);
    CREATE TABLE harbour(founded INTEGER NOT NULL);
    CREATE TABLE repeatable(tokens INTEGER NOT NULL);
    INSERT INTO repeatable VALUES(0);
)";
constexpr const char* CLOCK = R"(
    ALTER TABLE harbour ADD COLUMN ahead INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE harbour ADD COLUMN latest INTEGER NOT NULL DEFAULT 0;
)";
/// Each makes the books of its version from those of the version before.
constexpr const char* VERSIONS[] = {TABLES, CLOCK};
constexpr auto BOOKS_VERSION = std::ssize(VERSIONS);

void bringUpToDate(Database& books) {
    for (auto version = books.number("PRAGMA user_version"); version < BOOKS_VERSION; ++version)
        books.script(std::string("BEGIN;") + VERSIONS[version] + "PRAGMA user_version = " + toText(version + 1) +
                     "; COMMIT");
}

void beginBooks(Database& books) {
    books.script("PRAGMA journal_mode = WAL; PRAGMA application_id = " + toText(BOOKS_MARK));
    bringUpToDate(books);
}

std::filesystem::path booksIn(const std::filesystem::path& home) {
    if (home.empty()) return {};
    std::error_code problem;
    std::filesystem::create_directories(home, problem);
    if (problem)
        throw StorageError("The folder " + home.string() + " can't be made: " + problem.message(),
                           problem == std::errc::no_space_on_device ? StorageError::FULL : StorageError::NO_FOLDER);
    const std::filesystem::path file = home / Books::FILE_NAME;
    if (std::filesystem::exists(file)) {
        // New ones appear whole or not at all.
        if (std::filesystem::file_size(file) == 0)
            throw StorageError(file.string() + " is damaged, since it is empty; it is left as it is",
                               StorageError::DAMAGED);
        return file;
    }

    const std::filesystem::path draft = file.string() + ".new";
    {
        Database books(draft);
        beginBooks(books);
        // Closing would merge the journal, too, but keeps silent about a full disk.
        books.script("PRAGMA wal_checkpoint(TRUNCATE)");
    }
    std::filesystem::create_hard_link(draft, file, problem);  // never in place of those that another program has made
    if (problem && !std::filesystem::exists(file)) std::filesystem::rename(draft, file);
    std::filesystem::remove(draft, problem);
    return file;
}

}  // namespace

Books::Books(const Options& options) : _database(booksIn(options.home)), _isRepeatable(options.isRepeatable) {
    if (options.home.empty()) {
        beginBooks(_database);
        return;
    }
    const std::string name = (options.home / FILE_NAME).string();
    if (_database.number("PRAGMA application_id") != BOOKS_MARK)
        throw StorageError(name + " is not a harbour's books; it is left as it is", StorageError::FOREIGN);
    if (_database.number("PRAGMA user_version") > BOOKS_VERSION)
        throw StorageError(name + " was written by a newer version of the game; it is left as it is",
                           StorageError::NEWER);
    if (firstText("PRAGMA quick_check(1)", {}) != "ok")
        throw StorageError(name + " is damaged; it is left as it is", StorageError::DAMAGED);
    bringUpToDate(_database);
}

std::string Books::firstText(const char* statement, std::initializer_list<Database::Argument> arguments) {
    auto records = _database.run(statement, arguments);
    return records.empty() ? "" : std::move(records.front().texts.front());
}

std::int64_t Books::founded(std::int64_t now) {
    _database.run("INSERT INTO harbour(founded) SELECT ? WHERE NOT EXISTS (SELECT 1 FROM harbour)", {now});
    return _database.number("SELECT founded FROM harbour");
}

HarbourClock::Standing Books::clock() {
    const auto records = _database.run("SELECT ahead, latest FROM harbour");
    if (records.empty()) return {};
    return {records.front().number(0), records.front().number(1)};
}

void Books::setClock(const HarbourClock::Standing& standing) {
    _database.run("UPDATE harbour SET ahead = ?, latest = ?", {standing.ahead, standing.latest});
}

std::string Books::newToken() {
    if (!_isRepeatable) return credentials::randomToken();
    const std::string count = firstText("UPDATE repeatable SET tokens = tokens + 1 RETURNING tokens", {});
    return credentials::digest(count).substr(0, TOKEN_LENGTH);
}

PlayerId Books::addAccount(std::string_view game) {
    return _database.number("INSERT INTO accounts(game) VALUES(?) RETURNING pid", {game});
}

PlayerId Books::accountOfDevice(std::string_view deviceId) {
    return _database.number("SELECT pid FROM accounts WHERE device = ?", {credentials::digest(deviceId)});
}

PlayerId Books::accountOfToken(std::string_view loginToken) {
    return _database.number("SELECT pid FROM tokens WHERE token = ?", {credentials::digest(loginToken)});
}

PlayerId Books::accountOfEmail(std::string_view email) {
    return _database.number("SELECT pid FROM accounts WHERE email = ?", {email});
}

void Books::setDevice(PlayerId pid, std::string_view deviceId) {
    _database.run("UPDATE accounts SET device = nullif(?, '') WHERE pid = ?",
                  {deviceId.empty() ? "" : credentials::digest(deviceId), pid});
}

std::string Books::addLoginToken(PlayerId pid) {
    const std::string token = newToken();
    _database.run("INSERT INTO tokens(pid, token) VALUES(?, ?)", {pid, credentials::digest(token)});
    _database.run(
        "DELETE FROM tokens WHERE number IN "
        "(SELECT number FROM tokens WHERE pid = ? ORDER BY number DESC LIMIT -1 OFFSET ?)",
        {pid, KEPT_LOGINS});
    return token;
}

std::string Books::email(PlayerId pid) { return firstText("SELECT email FROM accounts WHERE pid = ?", {pid}); }

void Books::setEmail(PlayerId pid, std::string_view email, std::string_view password) {
    _database.run("UPDATE accounts SET email = ?, password = ? WHERE pid = ?",
                  {email, credentials::sealPassword(password), pid});
}

bool Books::isPassword(PlayerId pid, std::string_view password) {
    return credentials::isPassword(password, firstText("SELECT password FROM accounts WHERE pid = ?", {pid}));
}

void Books::moveIdentity(PlayerId from, PlayerId to) {
    const auto identity = _database.run("SELECT email, password FROM accounts WHERE pid = ?", {from}).at(0).texts;
    _database.run("UPDATE accounts SET device = NULL, email = NULL, password = NULL WHERE pid = ?", {from});
    _database.run(
        "UPDATE accounts SET device = NULL, email = coalesce(nullif(?, ''), email), "
        "password = coalesce(nullif(?, ''), password) WHERE pid = ?",
        {identity[0], identity[1], to});
    _database.run("UPDATE tokens SET pid = ? WHERE pid = ?", {to, from});
}

bool Books::isGivenUp(PlayerId pid) {
    return _database.number("SELECT 1 FROM accounts WHERE pid = ? AND device IS NULL AND email IS NULL", {pid});
}

std::string Books::game(PlayerId pid) { return firstText("SELECT game FROM accounts WHERE pid = ?", {pid}); }

void Books::setGame(PlayerId pid, std::string_view game) {
    _database.run("UPDATE accounts SET game = ? WHERE pid = ?", {game, pid});
}

std::string Books::addSession(PlayerId pid) {
    const std::string id = newToken();
    _database.run("INSERT INTO sessions(pid, login_id, game_id) VALUES(?, ?, ?)",
                  {pid, credentials::digest(id), credentials::digest(gameIdOf(id))});
    _database.run(
        "DELETE FROM sessions WHERE number != ? AND number IN "
        "(SELECT number FROM sessions WHERE pid = ? ORDER BY number DESC LIMIT -1 OFFSET ?)",
        {activeSession(pid), pid, KEPT_LOGINS});
    return id;
}

std::string Books::gameIdOf(std::string_view loginId) {
    return credentials::digest("game of " + std::string(loginId)).substr(0, TOKEN_LENGTH);
}

std::optional<HarbourSession> Books::session(const char* statement, std::string_view pid, std::string_view id) {
    const auto records = _database.run(statement, {pid, credentials::digest(id)});
    if (records.empty()) return std::nullopt;
    const Database::Record& record = records.front();
    return HarbourSession{record.number(0), record.number(1), record.number(2), record.texts[3]};
}

std::optional<HarbourSession> Books::sessionOfLogin(std::string_view pid, std::string_view loginId) {
    return session("SELECT number, pid, collection, answer FROM sessions WHERE pid = ? AND login_id = ?", pid, loginId);
}

std::optional<HarbourSession> Books::sessionOfGame(std::string_view pid, std::string_view gameId) {
    return session("SELECT number, pid, collection, answer FROM sessions WHERE pid = ? AND game_id = ?", pid, gameId);
}

void Books::save(const HarbourSession& session) {
    _database.run("UPDATE sessions SET collection = ?, answer = ? WHERE number = ?",
                  {session.collectionId, session.answer, session.number});
}

std::int64_t Books::activeSession(PlayerId pid) {
    return _database.number("SELECT active_session FROM accounts WHERE pid = ?", {pid});
}

void Books::activate(const HarbourSession& session) {
    _database.run("UPDATE accounts SET active_session = ? WHERE pid = ?", {session.number, session.pid});
}

PlayerId Books::latestPlayer() { return _database.number("SELECT pid FROM sessions ORDER BY number DESC LIMIT 1"); }

void Books::beginPurchase(PlayerId pid, std::string_view productId, std::string_view storeId) {
    // The same product may be paid already in this session, and the client not know it yet.
    _database.run(
        "INSERT OR REPLACE INTO purchases VALUES(?1, ?2, ?3, "
        "(SELECT paid_in_session FROM purchases WHERE pid = ?1 AND product = ?2))",
        {pid, productId, storeId});
}

std::string Books::productOf(PlayerId pid, std::string_view storeId) {
    return firstText("SELECT product FROM purchases WHERE pid = ? AND store_id = ? ORDER BY rowid DESC",
                     {pid, storeId});
}

void Books::movePurchases(PlayerId from, PlayerId to) {
    _database.run("UPDATE OR REPLACE purchases SET pid = ? WHERE pid = ?", {to, from});
}

bool Books::hasReceipt(std::string_view receipt) {
    return _database.number("SELECT 1 FROM receipts WHERE receipt = ?", {credentials::digest(receipt)});
}

void Books::settlePurchase(PlayerId pid, std::string_view productId, std::string_view receipt) {
    _database.run("INSERT INTO receipts VALUES(?, ?, ?)", {credentials::digest(receipt), pid, productId});
    _database.run("UPDATE purchases SET paid_in_session = ? WHERE pid = ? AND product = ?",
                  {activeSession(pid), pid, productId});
}

bool Books::wasPaidIn(const HarbourSession& session, std::string_view productId) {
    return _database.number("SELECT 1 FROM purchases WHERE pid = ? AND product = ? AND paid_in_session = ?",
                            {session.pid, productId, session.number});
}

}  // namespace brinvale
