#include "Home.h"

#include <stdlib.h>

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

}  // namespace

Home::Home(const std::optional<std::filesystem::path>& folder, bool isOffscreen)
    : _folder(folder.value_or(Files::defaultStorage())), _isTemporary(isOffscreen && !folder) {
    if (!_isTemporary) return;
    std::string path = (std::filesystem::temp_directory_path() / "brinvale-XXXXXX").string();
    if (!::mkdtemp(path.data())) throw Error("there is no room for a home in " + path + "; --home names another");
    _folder = path;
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
