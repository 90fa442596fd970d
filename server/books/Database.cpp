/*
 * Keeps one SQLite connection with its compiled statements. run() binds the arguments, steps
 * through the rows and copies them as text, which Record::number() parses back. Errors from
 * opening, compiling and stepping end in fail(), which turns them into a StorageError with a
 * reason. A Transaction begins in its constructor, and its destructor rolls back whatever commit()
 * hasn't closed.
 */
#include "server/books/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cerrno>
#include <charconv>

namespace brinvale {

// Text without a leading number, or with one too large, leaves 0; "12.7" gives 12. A column that
// the row lacks throws std::out_of_range.
std::int64_t Database::Record::number(std::size_t column) const {
    std::int64_t value = 0;
    const std::string& text = texts.at(column);
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

Database::Database(const std::filesystem::path& file)
    : _name(file.empty() ? ":memory:" : std::filesystem::absolute(file).string()), _connection(nullptr, sqlite3_close) {
    // SQLite would let everybody read a new file. Its journal takes the rights of the file.
    if (!file.empty())
        if (const int made = ::open(_name.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0600); made >= 0)
            ::close(made);
    // SQLite can hand out a connection even when opening fails. It is taken over before the check,
    // so that fail() can ask it for the error and it still gets closed.
    sqlite3* connection = nullptr;
    const int result = sqlite3_open_v2(_name.c_str(), &connection, SQLITE_OPEN_READWRITE, nullptr);
    _connection.reset(connection);
    if (result != SQLITE_OK) fail();
    // In this mode SQLite keeps its lock after the COMMIT. The empty transaction takes it right
    // away, so a second program fails on opening and not in the middle of its work.
    script("PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT");
}

Database::~Database() {
    // sqlite3_close() refuses a connection that still has statements, so they go before the
    // members do.
    for (const auto& [text, statement] : _statements) sqlite3_finalize(statement);
}

std::vector<Database::Record> Database::run(const char* text, std::initializer_list<Argument> arguments) {
    // The key is the address of the text, not its content: a buffer filled with other words would
    // get the old statement. After a failed compilation the entry stays null, and the next call
    // tries again.
    sqlite3_stmt*& statement = _statements[text];
    if (!statement && sqlite3_prepare_v2(_connection.get(), text, -1, &statement, nullptr) != SQLITE_OK) fail();
    // Resets the statement however the call ends, even when fail() throws, so that it can be bound
    // and run again.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> running(statement, sqlite3_reset);

    int place = 0;
    for (const Argument& argument : arguments) {
        // SQLITE_STATIC makes no copy, so the caller's text must last until the rows are read. An
        // empty view may hold a null pointer, which SQLite would bind as NULL and not as "".
        if (const auto* value = std::get_if<std::string_view>(&argument))
            sqlite3_bind_text64(statement, ++place, value->empty() ? "" : value->data(), value->size(), SQLITE_STATIC,
                                SQLITE_UTF8);
        else
            sqlite3_bind_int64(statement, ++place, std::get<std::int64_t>(argument));
    }

    std::vector<Record> records;
    for (int result = 0; (result = sqlite3_step(statement)) != SQLITE_DONE;) {
        if (result != SQLITE_ROW) fail();
        Record& record = records.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column) {
            const auto* value = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            record.texts.emplace_back(value ? value : "");
        }
    }
    return records;
}

std::int64_t Database::number(const char* statement, std::initializer_list<Argument> arguments) {
    const auto records = run(statement, arguments);
    return records.empty() ? 0 : records.front().number(0);
}

void Database::script(const std::string& statements) {
    if (sqlite3_exec(_connection.get(), statements.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) fail();
}

void Database::fail() const {
    // The system's error comes first because it is more exact: a full disk may reach SQLite as a
    // mere I/O error, but ENOSPC gives FULL here.
    const int problem = sqlite3_system_errno(_connection.get());
    int result = problem == ENOSPC || problem == EDQUOT  ? SQLITE_FULL
                 : problem == EROFS || problem == EACCES ? SQLITE_READONLY
                                                         : sqlite3_errcode(_connection.get());
    // Books on a disk that can only be read have no room for their journal.
    if (result == SQLITE_IOERR && sqlite3_db_readonly(_connection.get(), "main") == 1) result = SQLITE_READONLY;
    switch (result) {
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
            throw StorageError(_name + " is in use by another program", StorageError::IN_USE);
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
            throw StorageError(_name + " is damaged; it is left as it is", StorageError::DAMAGED);
        case SQLITE_FULL:
            throw StorageError("There is no room on the disk for " + _name, StorageError::FULL);
        case SQLITE_READONLY:
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
            throw StorageError(_name + " can't be written", StorageError::LOCKED);
        default:
            throw StorageError(_name + ": " + sqlite3_errmsg(_connection.get()));
    }
}

Database::Transaction::Transaction(Database& database, bool isDurable) : _database(database) {
    // SQLite doesn't let synchronous change inside a transaction, so it is set before BEGIN. It
    // stays with the connection, hence both kinds set it.
    database.script(isDurable ? "PRAGMA synchronous = FULL; BEGIN" : "PRAGMA synchronous = NORMAL; BEGIN");
}

Database::Transaction::~Transaction() {
    sqlite3* connection = _database._connection.get();
    // Autocommit is back on after a COMMIT, or when SQLite has rolled back by itself; then nothing
    // is left to undo. script() could throw, which a destructor must not, so the result is ignored
    // here.
    if (!sqlite3_get_autocommit(connection)) sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::commit() { _database.run("COMMIT"); }

}  // namespace brinvale
