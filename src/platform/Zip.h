#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/Bytes.h"

namespace brinvale {

/// A zip archive in memory. Entries are unpacked when they are asked for. Errors name the archive and the entry.
class ZipArchive {
public:
    ZipArchive(Bytes file, std::string_view name);

    /// All entries as they are stored, folders too.
    int count() const;
    const std::string& name(int index) const;
    bool isFolder(int index) const;
    /// Bytes when unpacked.
    std::int64_t size(int index) const;

    /// The file of that exact name; of several, the last.
    std::optional<int> find(std::string_view name) const;

    Bytes content(int index) const;
    /// Throws when there is no such file.
    Bytes content(std::string_view name) const;

    /// The archive itself.
    const Bytes& bytes() const;

private:
    struct Archive;
    std::shared_ptr<Archive> _archive;
};

}  // namespace brinvale
