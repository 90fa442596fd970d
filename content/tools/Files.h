#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace brinvale::tools {

/// A fault in what people edit, told as "file:line: reason" so that an editor can jump there.
struct SourceError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Throws one SourceError with a line for each fault.
void throwIfAny(const std::vector<std::string>& faults);

std::string readFile(const std::filesystem::path& path);
/// Makes the file's folder, writes beside its place and moves it there.
void writeFile(const std::filesystem::path& path, std::string_view content);

/// All files below a folder with that ending, by name; none when there is no such folder.
std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder, const std::string& ending);
/// The name that the game knows a file by: its path below the folder, without the ending.
std::string nameBelow(const std::filesystem::path& folder, const std::filesystem::path& file);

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
