/*
 * Chooses the folder where a run keeps its files, guards a visited server's device folder against
 * a second window, and remembers the stepped clock between runs. The constructor settles the paths
 * and then takes the lock; the destructor gives it back and removes a temporary folder.
 */
#include "Home.h"

#include <fcntl.h>
#include <stdlib.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <cmath>
#include <fstream>

#include "base/Error.h"
#include "base/Numbers.h"
#include "platform/Clock.h"
#include "platform/Files.h"

namespace brinvale {

namespace {

constexpr const char* CLOCK_FILE = "stepped-clock.txt";
constexpr double LAST_STEPPED_SECOND = 4e9;

std::filesystem::path freshFolder() {
    // mkdtemp writes the real name over the six X's in place, so it needs a buffer it may change.
    std::string path = (std::filesystem::temp_directory_path() / "brinvale-XXXXXX").string();
    if (!::mkdtemp(path.data())) throw Error("there is no room for a home in " + path + "; --home names another");
    return path;
}

/// "127-0-0-1-8099"
std::string folderNameOf(std::string_view server) {
    server.remove_prefix(std::min(server.find("://") + 3, server.size()));
    while (server.ends_with('/')) server.remove_suffix(1);
    std::string name(server);
    // std::isalnum is undefined for negative values, hence the unsigned char.
    std::ranges::replace_if(
        name, [](unsigned char c) { return !std::isalnum(c); }, '-');
    return name;
}

}  // namespace

Home::Home(const std::optional<std::filesystem::path>& folder, bool isOffscreen, const std::string& server)
    : _folder(folder        ? *folder
              : isOffscreen ? freshFolder()
                            : Files::defaultStorage()),
      _device(server.empty() ? _folder : _folder / "visits" / folderNameOf(server)),
      _isTemporary(isOffscreen && !folder) {
    if (!server.empty()) beginVisit(server);
}

/// Two windows would write over each other's identity. At home, the books are open in one alone.
void Home::beginVisit(const std::string& server) {
    std::error_code ignored;
    std::filesystem::create_directories(_device, ignored);
    // The lock hangs on this descriptor and goes when it is closed, even by a crash. O_CLOEXEC
    // keeps it from programs started by exec.
    _visit = ::open(_device.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Only EWOULDBLOCK means another holder; where the folder can't be opened or locked for other
    // reasons, the visit goes on without a lock.
    if (_visit >= 0 && ::flock(_visit, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        throw Error("another window of the game visits " + server + " already");
}

Home::~Home() {
    if (_visit >= 0) ::close(_visit);
    std::error_code ignored;
    if (_isTemporary) std::filesystem::remove_all(_folder, ignored);
}

double Home::steppedTime() const {
    std::string text;
    std::ifstream(_folder / CLOCK_FILE) >> text;
    const double seconds = parseReal(text);
    // NaN fails both comparisons and so falls back to the first second, as do values on or beyond
    // the bounds.
    const bool isSound = seconds > Clock::FIRST_STEPPED_SECOND && seconds < LAST_STEPPED_SECOND;
    return isSound ? seconds : Clock::FIRST_STEPPED_SECOND;
}

void Home::keepSteppedTime(double seconds) const {
    // Rounded up, so that the next run doesn't start before this one ended: 1700000000.2 is kept
    // as 1700000001.
    std::ofstream(_folder / CLOCK_FILE) << toText(std::ceil(seconds)) << "\n";
}

}  // namespace brinvale
