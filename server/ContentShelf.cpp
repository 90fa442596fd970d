/*
 * Keeps an index of a folder's files and hands them out by their own name or by one made from the
 * MD5 of their content. refresh builds the index and digest fills in the hashes. read gives a
 * file's bytes, or an XML list that ties each name to its hashed name and CRC. Asking for a main
 * list refreshes the index first; the other lists take it as it stands. Once a season is set, the
 * definitions are dated before they are hashed or sent.
 */
#include "server/ContentShelf.h"

#include <atomic>
#include <fstream>
#include <future>

#include "base/Error.h"
#include "base/Numbers.h"
#include "platform/Codecs.h"
#include "platform/Memory.h"
#include "platform/Xml.h"
#include "server/Season.h"

namespace brinvale {

namespace {

constexpr std::string_view OWN_FOLDER = "harbour/";
constexpr std::string_view DEFINITIONS_FILE = "definitions.zip";

// A file that has shrunk since its size was taken fails here instead of giving a partly filled
// buffer.
Bytes readFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    Bytes content = largeBytes(std::filesystem::file_size(path));
    file.read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(content.size()));
    if (!file) throw Error(path.string() + " can't be read");
    return content;
}

/// A file is known to the game by its place in the folder; only the UI package has another name there.
std::string knownAs(std::string name) { return name == "ui-package.zip" ? "ui/ui-pkg-mobile.zip" : name; }

std::string_view listOf(std::string_view name) {
    if (name.starts_with("CSV/")) return ContentShelf::LOCALIZATION_LIST;
    if (name.starts_with("definitions")) return ContentShelf::DEFINITION_LIST;
    return ContentShelf::MAIN_LIST;
}

}  // namespace

std::string ContentShelf::mainListOf(std::string_view theme) {
    return std::string(theme) + (theme.empty() ? "" : "/") + std::string(MAIN_LIST);
}

ContentShelf::ContentShelf(std::filesystem::path folder) : _folder(std::move(folder)) { refresh(); }

void ContentShelf::refresh() {
    if (_folder.empty()) return;
    // Sorted by name, since a folder is walked in no set order and the lists should keep theirs.
    std::map<std::string, std::filesystem::directory_entry> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder)) {
        const std::string name = entry.path().lexically_relative(_folder).generic_string();
        if (entry.is_regular_file() && !entry.is_symlink() && !name.starts_with(OWN_FOLDER))
            found.emplace(knownAs(name), entry);
    }

    OrderedMap<std::string, File> files;
    std::vector<std::string> changed;
    for (const auto& [name, entry] : found) {
        const File file{.path = entry.path(), .changed = entry.last_write_time(), .size = entry.file_size()};
        const File* before = _files.find(name);
        // Time and size stand for the content: if neither has changed, the old hash and CRC are
        // kept and the file isn't read.
        const bool isKnown = before && before->changed == file.changed && before->size == file.size;
        files.set(name, isKnown ? *before : file);
        if (!isKnown) changed.push_back(name);
    }
    // This can throw, so _files and _names are replaced only afterwards, and a failed refresh
    // leaves the old index in use.
    digest(files, changed);

    _files = std::move(files);
    _names.clear();
    for (const auto& [name, file] : _files) _names[file.hashedName] = name;
}

/// Side by side: a game that has its harbour inside waits for this.
void ContentShelf::digest(OrderedMap<std::string, File>& files, const std::vector<std::string>& names) const {
    constexpr std::size_t HANDS = 4;
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        // The counter gives out each index once, so no two threads write to the same File. Nothing
        // may be added to files or taken out meanwhile.
        for (std::size_t i = next++; i < names.size(); i = next++) {
            File& file = *files.find(names[i]);
            const Bytes content = contentOf(names[i], file.path);
            file.hashedName = "hashed_files/" + md5Hex(content) + file.path.extension().string();
            file.crc = crc32(content);
        }
    };
    // The caller works too, so ten files start three threads and a single one none. If its own
    // work throws, these futures are destroyed before next and work, and wait for the threads that
    // still use them.
    std::vector<std::future<void>> others;
    while (others.size() + 1 < std::min(HANDS, names.size())) others.push_back(std::async(std::launch::async, work));
    work();
    // get also passes on what was thrown in another thread.
    for (auto& other : others) other.get();
}

std::optional<Bytes> ContentShelf::read(std::string_view name) {
    if (name == LOCALIZATION_LIST || name == DEFINITION_LIST) return toBytes(list(name));
    // Without a slash this is the whole name, which then matches no themed list.
    const std::string_view theme = name.substr(0, name.find('/'));
    if (name == MAIN_LIST || name == mainListOf(theme)) {
        refresh();
        return toBytes(list(MAIN_LIST, name == MAIN_LIST ? "" : theme));
    }
    if (const auto hashed = _names.find(name); hashed != _names.end()) name = hashed->second;
    const File* file = _files.find(name);
    if (!file || std::filesystem::is_symlink(file->path)) return std::nullopt;
    return contentOf(name, file->path);
}

void ContentShelf::setSeason(std::int64_t start) {
    // The file on disk stays the same when the season changes, so refresh would keep the old hash.
    // Once erased, it counts as new.
    if (std::exchange(_season, start) != start) _files.erase(DEFINITIONS_FILE);
    refresh();
}

// digest and read both come through here, so the hash belongs to the bytes that are sent.
Bytes ContentShelf::contentOf(std::string_view name, const std::filesystem::path& path) const {
    return name == DEFINITIONS_FILE && _season ? Season::dated(readFile(path), *_season) : readFile(path);
}

std::optional<std::string> ContentShelf::readOwn(const std::string& name) const {
    const std::filesystem::path path = _folder / OWN_FOLDER / name;
    if (_folder.empty() || !std::filesystem::is_regular_file(path)) return std::nullopt;
    return std::string(asText(readFile(path)));
}

std::string ContentShelf::list(std::string_view which, std::string_view theme) const {
    std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<filelist>\n<files>\n";
    for (const auto& [name, usual] : _files) {
        if (listOf(name) != which) continue;
        // A themed file stands in under the usual name: with the theme "x", a.png is listed with
        // the hash of x/a.png. Without a theme the key begins with a slash and finds nothing, as
        // names are relative to the folder.
        const File* const themed = _files.find(std::string(theme) + "/" + name);
        const File& file = themed ? *themed : usual;
        text += "<file crc=\"" + toText(std::int64_t{file.crc}) + "\">" + escapeXml(name + "," + file.hashedName) +
                "</file>\n";
    }
    return text + "</files>\n</filelist>\n";
}

}  // namespace brinvale
