/*
 * Builds a zip archive in memory and returns its bytes. The entries are added to a libzip archive
 * over a growing memory source, closing it does the packing and writing, and the result is then
 * read back from that source.
 */
#include "platform/ZipWriter.h"

#include <zip.h>

#include <memory>
#include <stdexcept>

namespace brinvale {

Bytes zipOf(std::span<const ZipEntry> entries) {
    const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> memory(
        zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
    std::unique_ptr<zip_t, void (*)(zip_t*)> archive(zip_open_from_source(memory.get(), ZIP_TRUNCATE, nullptr),
                                                     zip_discard);
    if (!archive) throw std::runtime_error("An archive can't be begun");
    zip_source_keep(memory.get());  // the archive takes it along otherwise

    for (const ZipEntry& entry : entries) {
        // The content isn't copied, so the entries must stay unchanged until zip_close has read
        // them.
        zip_source_t* source = zip_source_buffer(archive.get(), entry.content.data(), entry.content.size(), 0);
        const zip_int64_t index = zip_file_add(archive.get(), entry.path.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) {
            zip_source_free(source);
            throw std::runtime_error(entry.path + ": " + zip_strerror(archive.get()));
        }
        if (entry.path.ends_with(".png"))  // packed already
            zip_set_file_compression(archive.get(), static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
        // In DOS form this is year 0 after 1980, month 1, day 1: 1 * 32 + 1 = 33. A fixed date
        // keeps the clock out of the bytes.
        constexpr zip_uint16_t FIRST_OF_JANUARY_1980 = 0x21;
        zip_file_set_dostime(archive.get(), static_cast<zip_uint64_t>(index), 0, FIRST_OF_JANUARY_1980, 0);
    }
    if (zip_close(archive.get()) != 0)
        throw std::runtime_error(std::string("An archive can't be written: ") + zip_strerror(archive.get()));
    // A successful zip_close has freed the archive already; after a failure the pointer still
    // discards it.
    static_cast<void>(archive.release());

    zip_stat_t written;
    if (zip_source_stat(memory.get(), &written) != 0 || zip_source_open(memory.get()) != 0) return {};
    Bytes bytes(written.size);
    zip_source_read(memory.get(), bytes.data(), bytes.size());
    zip_source_close(memory.get());
    return bytes;
}

}  // namespace brinvale
