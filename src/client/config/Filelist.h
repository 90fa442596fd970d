#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "base/Object.h"

namespace brinvale {

class SessionData;
class XmlNode;

/// Which file on the content servers holds an asset. The game asks for assets by logical path; their files have names
/// that change with their content, so that no stale copy is ever taken for the current one.
class Filelist : public Object {
public:
    static constexpr std::string_view HASHED_FILES_DIR = "hashed_files";
    static constexpr std::string_view HASHED_FILES_DIR_SUFFIX = "hashed_files/";

    /// The bare name of a file in the folder of that name, on the device and beside the program; empty for a hash that
    /// makes no plain file name. It has come from the network, and there is much else on the device.
    static std::string fileName(std::string_view hash);

    explicit Filelist(Ref<SessionData> session) : _session(std::move(session)) {}

    /// Adds the entries of a file list; a later one replaces an earlier one of the same path.
    void parseData(const XmlNode& list);

    /// The file of an asset, below the content address and in the device's storage alike; the path itself when no list
    /// names it, and in a debug session.
    std::string getHash(std::string_view path) const;
    /// The check sum that the file must have; 0 for none.
    std::uint32_t getCRC32(std::string_view path) const;

    /// Whether a file of the "hashed_files" folder is still in use.
    bool hasHash(std::string_view name) const { return _names.contains(std::string(name)); }
    /// Without a list, as in a debug session, nobody can say which files are obsolete.
    bool isEmpty() const { return _names.empty(); }

    /// Gives a listed asset another file. Throws when that is no file name.
    void replace(std::string_view path, const std::string& hash, std::uint32_t crc);

    bool enabledCRCChecks() const;

private:
    struct File {
        std::string hash;
        std::uint32_t crc = 0;
    };
    void set(const std::string& path, const std::string& hash, std::uint32_t crc);

    Ref<SessionData> _session;
    std::unordered_map<std::string, File> _files;
    std::unordered_set<std::string> _names;
};

/// The files that came with the application, by their bare names. They outlive restarts.
struct PackagedFiles {
    std::unordered_set<std::string> names;

    static PackagedFiles& instance();
};

}  // namespace brinvale
