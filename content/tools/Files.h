#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

namespace brinvale::tools {

/// A fault in what people edit, told as "file:line: reason" so that an editor can jump there.
struct SourceError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string readFile(const std::filesystem::path& path);

/// A zip archive that is written beside its place and moved there when it is whole. The same entries give the same
/// bytes, whenever they are packed.
class ArchiveWriter {
public:
    void add(std::string path, std::string content) { _entries.push_back({std::move(path), std::move(content)}); }
    void write(const std::filesystem::path& target) const;

private:
    struct Entry {
        std::string path;
        std::string content;
    };
    std::vector<Entry> _entries;
};

}  // namespace brinvale::tools
