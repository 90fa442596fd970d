/*
 * Writes sheets out as picture and descriptor files, and paints only those it doesn't find in a
 * cache. The sheet's fingerprint names the cache file, so a changed sheet simply looks for another
 * name and nothing has to be invalidated. Reading a kept sheet renews its date, and tidyCache goes
 * by that date.
 */
#include "Press.h"

#include <unistd.h>

#include <fstream>

#include "../../Files.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

constexpr const char* KEPT = ".sheet";

fs::path cacheFolder(const fs::path& target) {
    for (const auto& [variable, below] : {std::pair{"BRINVALE_CACHE", "world"},
                                          {"XDG_CACHE_HOME", "brinvale/world"},
                                          {"HOME", ".cache/brinvale/world"}})
        if (const char* folder = std::getenv(variable); folder && *folder) return fs::path(folder) / below;
    return target.parent_path() / "cache/world";
}

/// A kept sheet is its descriptor, a zero and its picture.
std::optional<Sheet::Painted> recall(const fs::path& file) {
    std::error_code failure;
    // This both marks the sheet as used and finds out whether it is there.
    fs::last_write_time(file, fs::file_time_type::clock::now(), failure);
    if (failure) return {};
    const std::string kept = readFile(file);
    const auto zero = kept.find('\0');
    // These are the last eight bytes of any PNG, so a file that was cut short is painted anew.
    if (zero == kept.npos || !kept.ends_with("IEND\xAE\x42\x60\x82")) return {};
    return Sheet::Painted{kept.substr(zero + 1), kept.substr(0, zero)};
}

/// A cache that can't be written only costs time.
void keep(const fs::path& file, const Sheet::Painted& painted) {
    std::error_code ignored;
    // Each writing thread has a file of its own, and the rename swaps it in whole, so a reader
    // never meets half a sheet.
    const fs::path beside = file.string() + "." + std::to_string(gettid());
    fs::create_directories(file.parent_path(), ignored);
    if (std::ofstream(beside, std::ios::binary) << painted.descriptor << '\0' << painted.png << std::flush)
        fs::rename(beside, file, ignored);
    fs::remove(beside, ignored);
}

}  // namespace

// The cache folder may depend on _target, which therefore has to be declared before _cache.
Press::Press(fs::path target) : _target(std::move(target)), _cache(cacheFolder(_target)) {}

std::string Press::print(const std::string& path, const Sheet& sheet) {
    const fs::path kept = _cache / (sheet.fingerprint() + KEPT);
    std::optional<Sheet::Painted> painted = recall(kept);
    if (!painted) {
        try {
            painted = sheet.painted();
        } catch (const std::runtime_error& error) {
            throw SourceError(path + ": " + error.what());
        }
        keep(kept, *painted);
        ++_painted;
    }
    ++_printed;
    write(path + ".pngq", painted->png);
    if (!painted->descriptor.empty()) write(path + ".xml", painted->descriptor);
    return painted->descriptor;
}

void Press::write(const std::string& path, const std::string& content) const {
    const fs::path file = _target / path;
    if (!fs::exists(file) || readFile(file) != content) writeFile(file, content);
}

void Press::tidyCache() const {
    std::error_code ignored;
    const auto longAgo = fs::file_time_type::clock::now() - std::chrono::weeks(1);
    // The temporary files of keep end in a thread's number and are passed over. Without a cache
    // folder the loop has nothing to do.
    for (const fs::directory_entry& entry : fs::directory_iterator(_cache, ignored))
        if (entry.path().extension() == KEPT && entry.last_write_time(ignored) < longAgo) fs::remove(entry, ignored);
}

}  // namespace brinvale::tools
