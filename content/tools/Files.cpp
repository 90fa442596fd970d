#include "Files.h"

#include <zip.h>

#include <algorithm>
#include <fstream>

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
    if (!(std::ofstream(beside, std::ios::binary) << content << std::flush))
        throw SourceError(beside.string() + ": can't be written");
    std::filesystem::rename(beside, path);
}

std::vector<std::filesystem::path> filesBelow(const std::filesystem::path& folder, const std::string& ending) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::is_directory(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ending) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

std::string nameBelow(const std::filesystem::path& folder, const std::filesystem::path& file) {
    return file.lexically_relative(folder).replace_extension().generic_string();
}

void ArchiveWriter::write(const std::filesystem::path& target) const {
    const std::filesystem::path beside = target.string() + ".part";
    int error = 0;
    zip_t* archive = zip_open(beside.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    if (!archive) throw SourceError(beside.string() + ": can't be written");
    for (const Entry& entry : _entries) {
        zip_source_t* source = zip_source_buffer(archive, entry.content.data(), entry.content.size(), 0);
        const zip_int64_t index = zip_file_add(archive, entry.path.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) throw SourceError(entry.path + ": " + zip_strerror(archive));
        if (entry.path.ends_with(".png"))  // packed already
            zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
        constexpr zip_uint16_t FIRST_OF_JANUARY_1980 = 0x21;
        zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, FIRST_OF_JANUARY_1980, 0);
    }
    if (zip_close(archive) != 0) throw SourceError(beside.string() + ": " + zip_strerror(archive));
    std::filesystem::rename(beside, target);
}

}  // namespace brinvale::tools
