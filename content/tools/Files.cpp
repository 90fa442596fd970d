/*
 * Moves whole files in and out of memory as raw bytes and lists folders, with each write, archives
 * included, going to a .part file first that is renamed to the target once it is complete.
 */
#include "Files.h"

#include <algorithm>
#include <fstream>

#include "platform/ZipWriter.h"

namespace brinvale::tools {

void throwIfAny(const std::vector<std::string>& faults) {
    std::string lines;
    for (const std::string& fault : faults) lines += (lines.empty() ? "" : "\n") + fault;
    if (!faults.empty()) throw SourceError(lines);
}

std::string readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw SourceError(path.string() + ": can't be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

void writeFile(const std::filesystem::path& path, std::string_view content) {
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    const std::filesystem::path beside = path.string() + ".part";
    // The flush brings a late write error, such as a full disk, into the stream's state here, and
    // the temporary stream is closed before the rename.
    if (!(std::ofstream(beside, std::ios::binary) << content << std::flush))
        throw SourceError(beside.string() + ": can't be written");
    std::filesystem::rename(beside, path);
}

std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder, const std::string& ending) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::is_directory(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ending) files.push_back(entry.path());
    // Directory iteration has no fixed order, so without this sort the list could differ from
    // machine to machine.
    std::ranges::sort(files);
    return files;
}

std::string nameBelow(const std::filesystem::path& folder, const std::filesystem::path& file) {
    // For the folder data, data/town/house.xml becomes town/house, with forward slashes on every
    // platform.
    return file.lexically_relative(folder).replace_extension().generic_string();
}

void ArchiveWriter::write(const std::filesystem::path& target) const {
    std::vector<ZipEntry> entries;
    for (const Entry& entry : _entries) entries.push_back({entry.path, entry.content});
    writeFile(target, asText(zipOf(entries)));
}

}  // namespace brinvale::tools
