/*
 * Turns the file lists of a session into a lookup from logical path to stored file name and check
 * sum. parseData() and replace() both test the name with fileName() before set() records it, so an
 * entry that makes no plain name gets into neither container. An unlisted path is no error: it
 * comes back as itself, with check sum 0.
 */
#include "client/config/Filelist.h"

#include "base/Error.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Xml.h"

namespace brinvale {

std::string Filelist::fileName(std::string_view hash) {
    const auto folder = hash.find(HASHED_FILES_DIR_SUFFIX);
    // "hashed_files/ab12.png" becomes "ab12.png"; a further slash, as in
    // "hashed_files/../ab12.png", remains and is refused below.
    if (folder != hash.npos) hash.remove_prefix(folder + HASHED_FILES_DIR_SUFFIX.size());
    // The length 3 is given because the zero character in the literal would otherwise end it.
    const bool isPlain = hash.find_first_of(std::string_view("/\\\0", 3)) == hash.npos && hash != "." && hash != "..";
    return isPlain ? std::string(hash) : "";
}

void Filelist::parseData(const XmlNode& list) {
    const bool keepsCRC = enabledCRCChecks() && !appConfig().DEV;
    for (const XmlNode file : list.child("files").children("file")) {
        const std::string_view entry = file.text();
        const auto comma = entry.find(',');
        // "a/b.png,ab12.png" splits at the first comma into path and name; an entry without a
        // comma is all name and gets an empty path.
        const std::string path(comma == entry.npos ? std::string_view() : entry.substr(0, comma));
        const std::string hash(comma == entry.npos ? entry : entry.substr(comma + 1));
        if (fileName(hash).empty()) {
            log.warn("A file list names \"{0}\" for {1}, which is no file name; the asset can't be loaded",
                     {hash, path});
            continue;
        }
        set(path, hash, keepsCRC ? toUint32(parseReal(file.attribute("crc"))) : 0);
    }
}

std::string Filelist::getHash(std::string_view path) const {
    std::string name(path);
    if (_session->isDebug()) return name;
    const auto file = _files.find(name);
    return file == _files.end() ? name : file->second.hash;
}

std::uint32_t Filelist::getCRC32(std::string_view path) const {
    const auto file = _files.find(std::string(path));
    return file == _files.end() || !enabledCRCChecks() ? 0 : file->second.crc;
}

void Filelist::replace(std::string_view path, const std::string& hash, std::uint32_t crc) {
    if (fileName(hash).empty()) throw Error("\"" + hash + "\" is no file name for " + std::string(path));
    if (!_files.contains(std::string(path))) {
        log.warn("replace: Trying to replace non-existing path {0} hash {1}", {path, hash});
        return;
    }
    set(std::string(path), hash, crc);
}

bool Filelist::enabledCRCChecks() const { return _session && _session->enabledCRCChecks(); }

void Filelist::set(const std::string& path, const std::string& hash, std::uint32_t crc) {
    // The hash may keep its folder while _names holds bare names, so hasHash() must be asked
    // without the folder.
    _files[path] = {hash, crc};
    _names.insert(fileName(hash));
}

PackagedFiles& PackagedFiles::instance() { return ProcessState::of<PackagedFiles>(); }

}  // namespace brinvale
