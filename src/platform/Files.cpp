/*
 * Reads, writes, removes and lists files below a folder, either at once or as a task for the
 * Background. A name first becomes a path in locate, or in locateForChange for changes, and both
 * throw when they refuse it; the free functions then work on that path and use the label only in
 * errors. The calls that answer with a promise work out path and label before the task starts, and
 * turn a refusal into a rejected promise. Writing goes through a file with HALF_WRITTEN in its
 * name beside the target, which listing leaves out.
 */
#include "platform/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <system_error>

#include "base/Error.h"
#include "platform/Background.h"
#include "platform/Limits.h"
#include "platform/Memory.h"

namespace brinvale {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view HALF_WRITTEN = ".part~";

[[noreturn]] void fail(const std::string& what, int code) {
    throw Error(what + ": " + std::generic_category().message(code));
}

/// Closes a file whatever happens.
class OpenFile {
public:
    // O_CLOEXEC keeps the file from programs started by exec, and 0600 lets only the owner read a
    // new file. When this throws, the destructor doesn't run, and there is nothing to close.
    OpenFile(const fs::path& path, int flags, const std::string& label)
        : _label(label), _file(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (_file < 0) fail("Can't open " + label, errno);
    }
    ~OpenFile() {
        if (_file >= 0) ::close(_file);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    // For a file of 10 bytes the buffer has 11: the first read brings 10, the second finds the end
    // and the buffer shrinks to 10. Where the size can't be told it starts with one byte and
    // doubles.
    Bytes read() const {
        // One byte more than the file has: an empty read then tells its end without growing.
        const auto expected = std::max<off_t>(::lseek(_file, 0, SEEK_END), 0);
        ::lseek(_file, 0, SEEK_SET);
        Bytes content = largeBytes(std::min<std::size_t>(expected, limits::FILE_BYTES) + 1);
        for (std::size_t filled = 0;;) {
            const auto count = ::read(_file, content.data() + filled, content.size() - filled);
            if (count < 0 && errno != EINTR) fail("Can't read " + _label, errno);
            filled += std::max<ssize_t>(count, 0);
            // Checked while reading too, since the size asked for at the start may be unknown or
            // outgrown by now.
            if (filled > limits::FILE_BYTES) throw Error("Can't read " + _label + ": it is too large");
            if (count == 0) {
                content.resize(filled);
                return content;
            }
            if (filled == content.size()) content.resize(filled * 2);
        }
    }

    // Can be called once only, because it closes the file. A write may take just a part of the
    // content, so the loop goes on from there; an interrupted one counts as 0 bytes and is tried
    // again.
    void write(const Bytes& content, bool surely) {
        for (std::size_t written = 0; written < content.size();) {
            const auto count = ::write(_file, content.data() + written, content.size() - written);
            if (count < 0 && errno != EINTR) fail("Can't write " + _label, errno);
            written += std::max<ssize_t>(count, 0);
        }
        // On the disk before it takes the old file's place, or a power cut could leave neither.
        if (surely && ::fdatasync(_file) != 0 && errno != EINVAL) fail("Can't write " + _label, errno);
        // Closing can still report a failed write, so it is done here and not left to the
        // destructor. The exchange comes first so that the destructor doesn't close the same
        // number again.
        if (::close(std::exchange(_file, -1)) != 0) fail("Can't write " + _label, errno);
    }

private:
    // Only a reference: the label must outlive this object.
    const std::string& _label;
    int _file;
};

Bytes readFile(const fs::path& path, const std::string& label) {
    // Linux opens a folder for reading without complaint and fails only at the read, so it is
    // turned down before.
    if (fs::is_directory(path)) fail("Can't read " + label, EISDIR);
    return OpenFile(path, O_RDONLY, label).read();
}

// For "save.json" the content goes to a name like "save.json.part~812-5", with the process id and
// a counter, so that two writes at once don't share it. It lies in the same folder because a
// rename replaces the old file in one step only within a file system. Until then the old file is
// untouched.
void writeFile(const fs::path& path, const std::string& label, const Bytes& content, bool surely) {
    static std::atomic<unsigned> number = 0;
    fs::path part = path;
    part += HALF_WRITTEN;
    part += std::to_string(::getpid()) + "-" + std::to_string(++number);
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    if (error) fail("Can't make the folder of " + label, error.value());
    try {
        OpenFile(part, O_WRONLY | O_CREAT | O_TRUNC, label).write(content, surely);
        fs::rename(part, path, error);
        if (error) fail("Can't replace " + label, error.value());
    } catch (...) {
        // Takes an error code so that a failure here doesn't hide the one that is thrown on.
        fs::remove(part, error);
        throw;
    }
}

void removeAll(const fs::path& path, const std::string& label) {
    std::error_code error;
    // A path that isn't there is no error for remove_all.
    fs::remove_all(path, error);
    if (error) fail("Can't remove " + label, error.value());
}

std::vector<std::string> listFolder(const fs::path& path, const std::string& label) {
    std::error_code error;
    std::vector<std::string> names;
    // An error ends the loop and is reported below, so a half-read list is never returned.
    for (fs::directory_iterator entry(path, error), end; !error && entry != end; entry.increment(error))
        if (std::string name = entry->path().filename(); name.find(HALF_WRITTEN) == name.npos)
            names.push_back(std::move(name));
    if (error) fail("Can't list " + label, error.value());
    std::sort(names.begin(), names.end());
    return names;
}

// A promise that is already rejected, so that callers hear of a refused name the same way as of a
// failed task.
template <class T>
Promise<T> refused(const Error& error) {
    Deferred<T> deferred;
    deferred.reject(error);
    return deferred.promise();
}

}  // namespace

Folder::Folder(Background& background, fs::path path, std::string label, Access access)
    : _background(background), _path(std::move(path)), _label(std::move(label)), _access(access) {}

// Only a whole part ".." is refused: "a..b" passes, but "a/../b" doesn't, even though it would end
// inside. A leading "/" would make the path operator drop _path, and a zero byte would cut the
// name short in system calls.
fs::path Folder::locate(std::string_view name) const {
    bool leaves = name.starts_with('/') || name.find('\0') != name.npos;
    for (const auto& part : fs::path(name)) leaves = leaves || part == "..";
    if (leaves) throw Error("The name \"" + std::string(name) + "\" leaves the folder " + _label, REFUSED);
    return name.empty() ? _path : _path / name;
}

Folder Folder::folder(std::string_view name) const {
    // "records" in "storage:" gets the label "storage:records/", so errors still show the full
    // way.
    return {_background, locate(name), describe(name) + "/", _access};
}

// Beyond the rules of locate, a change may not aim at the folder itself, or removing "" would take
// everything. The endings are checked separately because "/data/." normalizes to "/data/", which
// differs from "/data".
fs::path Folder::locateForChange(std::string_view name) const {
    if (_access != Access::WRITE) throw Error("Files are only read in " + _label, REFUSED);
    fs::path path = locate(name);
    if (path.lexically_normal() == _path.lexically_normal() || name.ends_with('/') || name.ends_with("/.") ||
        name == ".")
        throw Error("The name \"" + std::string(name) + "\" is no file in " + _label, REFUSED);
    return path;
}

Background::Kind Folder::kind() const {
    // In a folder that can be written, reads and lists go under the same kind as write and remove.
    return _access == Access::READ ? Background::Kind::ANY : Background::Kind::FILES;
}

bool Folder::exists(std::string_view name) const {
    std::error_code error;
    // With the error code, a file system failure answers false; a refused name still throws from
    // locate.
    return fs::exists(locate(name), error);
}

bool Folder::isFolder(std::string_view name) const {
    std::error_code error;
    return fs::is_directory(locate(name), error);
}

Bytes Folder::readNow(std::string_view name) const { return readFile(locate(name), describe(name)); }

void Folder::writeNow(std::string_view name, const Bytes& content) const {
    writeFile(locateForChange(name), describe(name), content, true);
}

void Folder::removeNow(std::string_view name) const { removeAll(locateForChange(name), describe(name)); }

std::vector<std::string> Folder::listNow(std::string_view name) const {
    return listFolder(locate(name), describe(name));
}

Promise<Bytes> Folder::read(std::string_view name) const try {
    // The task holds copies of path and label and nothing of the Folder, which may be gone when it
    // runs.
    return _background.run([path = locate(name), label = describe(name)] { return readFile(path, label); }, kind());
} catch (const Error& error) {
    return refused<Bytes>(error);
}

Promise<Done> Folder::write(std::string_view name, Bytes content) const try {
    return _background.run(
        [path = locateForChange(name), label = describe(name), content = std::move(content)] {
            // Without waiting for the disk, unlike writeNow: the file is still replaced as a
            // whole, but a power cut soon after may lose the change.
            writeFile(path, label, content, false);
            return Done();
        },
        Background::Kind::FILES);
} catch (const Error& error) {
    return refused<Done>(error);
}

Promise<Done> Folder::remove(std::string_view name) const try {
    return _background.run(
        [path = locateForChange(name), label = describe(name)] {
            removeAll(path, label);
            return Done();
        },
        Background::Kind::FILES);
} catch (const Error& error) {
    return refused<Done>(error);
}

Promise<std::vector<std::string>> Folder::list(std::string_view name) const try {
    return _background.run([path = locate(name), label = describe(name)] { return listFolder(path, label); }, kind());
} catch (const Error& error) {
    return refused<std::vector<std::string>>(error);
}

Files::Files(Background& background, fs::path application, fs::path storage)
    : _application(background, std::move(application), "app:", Folder::Access::READ),
      _storage(background, std::move(storage), "storage:", Folder::Access::WRITE) {}

// XDG_DATA_HOME "/data" gives "/data/brinvale"; a relative "data" is passed over and HOME is
// tried. The last resort has the user id in its name, so that users of one machine don't meet in
// it.
fs::path Files::defaultStorage() {
    // Only absolute paths count in these variables.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return fs::path(data) / "brinvale";
    if (const char* home = std::getenv("HOME"); home && *home == '/') return fs::path(home) / ".local/share/brinvale";
    return fs::temp_directory_path() / ("brinvale-" + std::to_string(::getuid()));
}

fs::path Files::defaultApplication() {
    // The link leads to the running program wherever it was started from; without it the current
    // folder has to do.
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error);
    return error ? fs::current_path() : program.parent_path();
}

}  // namespace brinvale
