/*
 * Opens a zip archive held in memory with libzip and unpacks single entries on request. The
 * Archive constructor reads the directory once into entries and index, and counting, naming and
 * finding use those tables alone. Content goes through unpack, which checks the promised size,
 * then to inflate for deflated entries or straight to read for the others; inflate itself fetches
 * the packed bytes with read. Copies of a ZipArchive share one Archive, whose libzip handle points
 * into the file bytes it holds.
 */
#include "platform/Zip.h"

#include <libdeflate.h>
#include <zip.h>

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "base/Error.h"
#include "platform/Limits.h"
#include "platform/Memory.h"

namespace brinvale {

namespace {

// The text belongs to the error, so it is copied before zip_error_fini releases it. The error
// can't be used again afterwards.
std::string messageOf(zip_error_t& error) {
    std::string message = zip_error_strerror(&error);
    zip_error_fini(&error);
    return message;
}

}  // namespace

struct ZipArchive::Archive {
    struct Entry {
        std::string name;
        std::int64_t size;
        std::size_t packedSize;
        std::uint32_t crc;
        bool isDeflated;
    };

    Archive(Bytes content, std::string_view label) : name(label), file(std::move(content)) {
        if (file.empty()) throw Error("The archive " + name + " is empty");
        zip_error_t error;
        zip_error_init(&error);
        // The 0 leaves the bytes with us: libzip neither copies nor frees them, so file has to
        // live as long as zip does.
        zip_source_t* source = zip_source_buffer_create(file.data(), file.size(), 0, &error);
        if (!source) throw Error("The archive " + name + " can't be read: " + messageOf(error));
        zip = zip_open_from_source(source, ZIP_RDONLY, &error);
        if (!zip) {
            // libzip takes over the source only when opening succeeds; after a failure it is still
            // ours to free.
            zip_source_free(source);
            throw Error("The archive " + name + " can't be read: " + messageOf(error));
        }
        const auto count = zip_get_num_entries(zip, 0);
        if (static_cast<std::size_t>(count) > limits::ARCHIVE_ENTRIES) {
            // The destructor doesn't run for a constructor that throws, so the handle is closed by
            // hand here.
            zip_discard(zip);
            throw Error("The archive " + name + " has too many entries");
        }
        entries.reserve(static_cast<std::size_t>(count));
        for (zip_int64_t i = 0; i < count; ++i) {
            zip_stat_t stat;
            zip_stat_init(&stat);
            zip_stat_index(zip, static_cast<zip_uint64_t>(i), ZIP_FL_ENC_GUESS, &stat);
            // Fields the directory doesn't give become an empty name or a zero size. An empty
            // entry isn't marked as deflated even if it is stored so, which sends it to read
            // instead of inflate.
            entries.push_back({stat.valid & ZIP_STAT_NAME ? stat.name : "",
                               stat.valid & ZIP_STAT_SIZE ? static_cast<std::int64_t>(stat.size) : 0, stat.comp_size,
                               stat.crc, stat.comp_method == ZIP_CM_DEFLATE && stat.size > 0});
            // A later entry of the same name replaces the earlier one. Folders stay out, so find
            // gives files only, though they keep their numbers in entries.
            if (!isFolder(static_cast<int>(i))) index[entries.back().name] = static_cast<int>(i);
        }
    }
    ~Archive() { zip_discard(zip); }
    Archive(const Archive&) = delete;
    Archive& operator=(const Archive&) = delete;

    bool isFolder(int i) const { return entries.at(static_cast<std::size_t>(i)).name.ends_with('/'); }

    Bytes unpack(int i) const {
        const Entry& entry = entries.at(static_cast<std::size_t>(i));
        const std::string label = name + ", entry " + entry.name;
        // The size comes from the archive's own directory, so both checks stand before a buffer of
        // that size is made. With an archive of 1000 bytes, the second lets 1101099 bytes pass and
        // refuses 1101100.
        if (entry.size < 0 || static_cast<std::size_t>(entry.size) > limits::ARCHIVE_ENTRY_BYTES)
            throw Error("Too large to unpack: " + label);
        // The directory may promise more than the archive can hold: no packing is denser than this.
        if (static_cast<std::size_t>(entry.size) / 1100 > file.size())
            throw Error("The archive can't hold what it promises: " + label);
        return entry.isDeflated ? inflate(i, label) : read(i, 0, static_cast<std::size_t>(entry.size), label);
    }

    /// Knowing all of the entry at once, this is several times as fast as libzip's stream.
    Bytes inflate(int i, const std::string& label) const {
        const Entry& entry = entries[static_cast<std::size_t>(i)];
        if (entry.packedSize > file.size()) throw Error("The archive can't hold what it promises: " + label);
        // These are the packed bytes as stored, so the sum of the unpacked content still has to be
        // compared below.
        const Bytes packed = read(i, ZIP_FL_COMPRESSED, entry.packedSize, label);

        const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> inflater(
            libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
        if (!inflater) throw std::bad_alloc();
        Bytes content = largeBytes(static_cast<std::size_t>(entry.size));
        // Without a place for the actual length, libdeflate succeeds only if the output fills
        // content exactly.
        const auto result = libdeflate_deflate_decompress(inflater.get(), packed.data(), packed.size(), content.data(),
                                                          content.size(), nullptr);
        if (result == LIBDEFLATE_SHORT_OUTPUT || result == LIBDEFLATE_INSUFFICIENT_SPACE)
            throw Error("Can't unpack " + label + ": its size isn't what the archive says");
        if (result != LIBDEFLATE_SUCCESS || libdeflate_crc32(0, content.data(), content.size()) != entry.crc)
            throw Error("Can't unpack " + label + ": it is damaged");
        return content;
    }

    Bytes read(int i, zip_flags_t flags, std::size_t size, const std::string& label) const {
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> stream(
            zip_fopen_index(zip, static_cast<zip_uint64_t>(i), flags), &zip_fclose);
        if (!stream) throw Error("Can't unpack " + label + ": " + zip_strerror(zip));

        // One byte more than promised: reading to the end is what checks the sum.
        Bytes content = largeBytes(size + 1);
        std::size_t filled = 0;
        // zip_fread may deliver less than it was asked for, so it is repeated until the buffer is
        // full or the entry ends.
        while (filled < content.size()) {
            const auto count = zip_fread(stream.get(), content.data() + filled, content.size() - filled);
            if (count < 0) throw Error("Can't unpack " + label + ": " + zip_file_strerror(stream.get()));
            if (count == 0) break;
            filled += static_cast<std::size_t>(count);
        }
        // For a promised 10 bytes the buffer has 11: an entry of 8 stops at 8, one of 12 fills all
        // 11, and both are refused.
        if (filled != size) throw Error("Can't unpack " + label + ": its size isn't what the archive says");
        content.resize(filled);
        return content;
    }

    const std::string name;
    const Bytes file;
    zip_t* zip = nullptr;
    std::vector<Entry> entries;
    std::unordered_map<std::string, int> index;
};

ZipArchive::ZipArchive(Bytes file, std::string_view name)
    : _archive(std::make_shared<Archive>(std::move(file), name)) {}

int ZipArchive::count() const { return static_cast<int>(_archive->entries.size()); }

const std::string& ZipArchive::name(int index) const {
    return _archive->entries.at(static_cast<std::size_t>(index)).name;
}

bool ZipArchive::isFolder(int index) const { return _archive->isFolder(index); }

std::int64_t ZipArchive::size(int index) const { return _archive->entries.at(static_cast<std::size_t>(index)).size; }

std::optional<int> ZipArchive::find(std::string_view name) const {
    const auto found = _archive->index.find(std::string(name));
    return found == _archive->index.end() ? std::nullopt : std::optional(found->second);
}

Bytes ZipArchive::content(int index) const { return _archive->unpack(index); }

Bytes ZipArchive::content(std::string_view name) const {
    const auto index = find(name);
    if (!index) throw Error("The archive " + _archive->name + " has no file " + std::string(name));
    return _archive->unpack(*index);
}

const Bytes& ZipArchive::bytes() const { return _archive->file; }

}  // namespace brinvale
