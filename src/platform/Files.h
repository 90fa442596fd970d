#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/Promise.h"
#include "platform/Background.h"
#include "platform/Bytes.h"

namespace brinvale {

using Done = std::monostate;

/// A folder and what lies below it. Names are relative and use "/"; one that would leave the folder is refused. What is
/// asked for without "Now" happens beside the loop, and its promise settles in a later turn.
class Folder {
public:
    enum class Access { READ, WRITE };

    /// The id of the error for a name that would leave the folder, or a change where files are only read.
    static constexpr int REFUSED = 1;

    /// The label stands for the folder in logs and errors: "app:", "storage:".
    Folder(Background& background, std::filesystem::path path, std::string label, Access access);

    bool exists(std::string_view name) const;
    bool isFolder(std::string_view name) const;

    Promise<Bytes> read(std::string_view name) const;
    /// The file appears whole or not at all; missing folders are made.
    Promise<Done> write(std::string_view name, Bytes content) const;
    /// Removes a file, or a folder with all that is in it. One that isn't there is already removed.
    Promise<Done> remove(std::string_view name) const;
    /// The names in a folder ("" is this one), sorted.
    Promise<std::vector<std::string>> list(std::string_view name = "") const;

    Bytes readNow(std::string_view name) const;
    /// On the disk when it returns, for what can't be had again.
    void writeNow(std::string_view name, const Bytes& content) const;
    void removeNow(std::string_view name) const;
    std::vector<std::string> listNow(std::string_view name = "") const;

    /// A folder inside this one, for whoever should find nothing else.
    Folder folder(std::string_view name) const;

    /// How logs call a file: "storage:records/music.json".
    std::string describe(std::string_view name) const { return _label + std::string(name); }
    /// The file's place on this machine. Throws for a name that would leave the folder.
    std::filesystem::path locate(std::string_view name) const;

private:
    std::filesystem::path locateForChange(std::string_view name) const;
    /// What is only read needs no order.
    Background::Kind kind() const;

    Background& _background;
    std::filesystem::path _path;
    std::string _label;
    Access _access;
};

/// The two folders that the game knows: its own files, which it only reads, and the player's storage.
class Files {
public:
    Files(Background& background, std::filesystem::path application, std::filesystem::path storage);

    const Folder& application() const { return _application; }
    const Folder& storage() const { return _storage; }

    /// Where the XDG folders put the player's files.
    static std::filesystem::path defaultStorage();
    /// The folder of the program.
    static std::filesystem::path defaultApplication();

private:
    Folder _application;
    Folder _storage;
};

}  // namespace brinvale
