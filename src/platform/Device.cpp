#include "platform/Device.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>

#define SDL_MAIN_HANDLED
#include <SDL.h>

#include "base/Numbers.h"

namespace brinvale {

namespace {

constexpr std::int64_t KIBIBYTE = 1024;

/// A figure of the system's memory table, in bytes.
std::int64_t memoryFigure(const char* file, std::string_view name) {
    std::ifstream table(file);
    for (std::string line; std::getline(table, line);)
        if (line.starts_with(name))
            return static_cast<std::int64_t>(parseLeadingReal(line.substr(name.size()))) * KIBIBYTE;
    return 0;
}

}  // namespace

std::string Device::manufacturer() const { return _identity ? _identity->manufacturer : "Linux"; }

std::string Device::system() const {
    if (_identity) return _identity->system;
    utsname system{};
    return ::uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : manufacturer();
}

std::string Device::language() const {
    for (const char* variable : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string_view value = std::getenv(variable) ? std::getenv(variable) : "";
        const std::string_view language = value.substr(0, value.find_first_of("_.@:"));
        if (language.size() == 2) return std::string(language);
        if (!value.empty()) break;  // "C" and the like
    }
    return "en";
}

std::int64_t Device::memoryBytes() const { return memoryFigure("/proc/meminfo", "MemTotal:"); }

std::int64_t Device::freeMemoryBytes() const { return memoryFigure("/proc/meminfo", "MemAvailable:"); }

std::int64_t Device::processMemoryBytes() const { return memoryFigure("/proc/self/status", "VmRSS:"); }

bool Device::isOnBattery() const { return SDL_GetPowerInfo(nullptr, nullptr) == SDL_POWERSTATE_ON_BATTERY; }

Device::Screen Device::screen() const {
    if (_identity) return _identity->screen;
    SDL_DisplayMode mode{};
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_GetDesktopDisplayMode(0, &mode) != 0) return {};
    float dpi = 0;
    if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) != 0) dpi = 96;
    return {mode.w, mode.h, dpi};
}

Ref<DeviceService> Device::service(std::string_view id) const {
    const auto* make = _services.find(id);
    return make ? (*make)() : nullptr;
}

void Device::offerService(std::string_view id, std::function<Ref<DeviceService>()> make) {
    _services.set(std::string(id), std::move(make));
}

}  // namespace brinvale
