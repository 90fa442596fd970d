#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "base/Error.h"

struct sqlite3;
struct sqlite3_stmt;

namespace brinvale {

/// The file can't be read or written. The client is not to blame, and may ask again.
struct StorageError : Error {
    /// The ids of what a player can do something about.
    enum Reason { IN_USE = 1, DAMAGED, FOREIGN, NEWER, NO_FOLDER, FULL, LOCKED };

    using Error::Error;
};

/// An SQLite file that belongs to this process alone. Every failure is a StorageError.
class Database {
public:
    using Argument = std::variant<std::int64_t, std::string_view>;

    /// One row of an answer. Null reads as "" and 0.
    struct Record {
        std::int64_t number(std::size_t column) const;
        std::vector<std::string> texts;
    };

    /// Opens the file, which only its owner may read; without a name, the database lives in memory.
    explicit Database(const std::filesystem::path& file);
    ~Database();

    /// Runs one statement, which is a literal: it is compiled once, and values only ever come in as its arguments.
    std::vector<Record> run(const char* statement, std::initializer_list<Argument> arguments = {});
    /// The first column of the first row; 0 without one.
    std::int64_t number(const char* statement, std::initializer_list<Argument> arguments = {});
    /// Runs several statements without arguments.
    void script(const std::string& statements);

    /// All or nothing: what isn't committed when this goes is undone. A durable one waits for the disk, with all that
    /// came before it; of the others a power cut may take the latest, though nothing else does.
    class Transaction {
    public:
        explicit Transaction(Database& database, bool isDurable = false);
        ~Transaction();
        Transaction(const Transaction&) = delete;
        Transaction& operator=(const Transaction&) = delete;

        void commit();

    private:
        Database& _database;
    };

private:
    [[noreturn]] void fail() const;

    std::string _name;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> _connection;
    std::unordered_map<const char*, sqlite3_stmt*> _statements;
};

}  // namespace brinvale
