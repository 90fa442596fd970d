#include "Home.h"

#include <stdlib.h>

#include <algorithm>
#include <cctype>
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
    std::string path = (std::filesystem::temp_directory_path() / "brinvale-XXXXXX").string();
    if (!::mkdtemp(path.data())) throw Error("there is no room for a home in " + path + "; --home names another");
    return path;
}

/// "127-0-0-1-8099"
std::string folderNameOf(std::string_view server) {
    server.remove_prefix(std::min(server.find("://") + 3, server.size()));
    while (server.ends_with('/')) server.remove_suffix(1);
    std::string name(server);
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
    if (_device != _folder) moveEarlierVisit();
}

/// A home without books of its own has served for visits only, and the player is known there by what lies in it.
void Home::moveEarlierVisit() const {
    if (std::filesystem::exists(harbour()) || std::filesystem::exists(_device)) return;
    std::error_code absent;
    std::filesystem::create_directories(_device, absent);
    for (const char* name : {"korvane_app.txt", "gdpr", "records"})
        std::filesystem::rename(_folder / name, _device / name, absent);
}

Home::~Home() {
    std::error_code ignored;
    if (_isTemporary) std::filesystem::remove_all(_folder, ignored);
}

double Home::steppedTime() const {
    std::string text;
    std::ifstream(_folder / CLOCK_FILE) >> text;
    const double seconds = parseReal(text);
    const bool isSound = seconds > Clock::FIRST_STEPPED_SECOND && seconds < LAST_STEPPED_SECOND;
    return isSound ? seconds : Clock::FIRST_STEPPED_SECOND;
}

void Home::keepSteppedTime(double seconds) const {
    std::ofstream(_folder / CLOCK_FILE) << toText(std::ceil(seconds)) << "\n";
}

}  // namespace brinvale
