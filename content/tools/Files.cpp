#include "Files.h"

#include <zip.h>

#include <fstream>

namespace brinvale::tools {

std::string readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw SourceError(path.string() + ": can't be read");
    return {std::istreambuf_iterator<char>(file), {}};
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
        constexpr zip_uint16_t FIRST_OF_JANUARY_1980 = 0x21;
        zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, FIRST_OF_JANUARY_1980, 0);
    }
    if (zip_close(archive) != 0) throw SourceError(beside.string() + ": " + zip_strerror(archive));
    std::filesystem::rename(beside, target);
}

}  // namespace brinvale::tools
