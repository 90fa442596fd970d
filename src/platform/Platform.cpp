#include "platform/Platform.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <vector>

#include "base/Error.h"
#include "base/Log.h"
#include "base/ProcessState.h"
#include "base/Text.h"
#include "platform/Codecs.h"
#include "platform/CurlTransport.h"
#include "platform/Limits.h"

extern char** environ;

namespace brinvale {

namespace {

constexpr int OPENER_CHECK_MS = 250;

/// The machines that exist, the last one made at the end. They enter and leave by themselves, so this stands outside
/// ProcessState.
std::vector<Platform*>& machines() {
    static std::vector<Platform*> machines;
    return machines;
}

struct DefaultMachine {
    std::unique_ptr<Platform> platform;
};

/// The address in a form that no program on its way can take for anything else; empty when it may not be opened.
std::string openable(std::string_view address) {
    const auto colon = address.find(':');
    if (colon == address.npos || address.size() > limits::ADDRESS_BYTES) return "";
    std::string safe = lowerCase(address.substr(0, colon));
    constexpr std::string_view SCHEMES[] = {"http", "https", "mailto", "market", "amzn", "itms-apps"};
    if (std::find(std::begin(SCHEMES), std::end(SCHEMES), safe) == std::end(SCHEMES)) return "";
    for (const char c : address.substr(colon)) {
        const auto byte = static_cast<unsigned char>(c);
        if (byte < ' ' || byte == 127) return "";
        if (std::isalnum(byte) || std::string_view("-_.~:/?#[]@!$&()*+,;=%").find(c) != std::string_view::npos)
            safe += c;
        else
            safe += urlEncode(std::string_view(&c, 1));
    }
    return safe;
}

}  // namespace

Platform::Platform() : Platform(Options()) {}

Platform::Platform(Options options)
    : _clock(options.clock, options.steppedUnixStart),
      _timers(_clock),
      _background(_clock.isStepped()),
      _loop(_clock, _timers, _background),
      _files(_background, std::move(options.application), std::move(options.storage)),
      _images(_background),
      _http(std::make_unique<CurlTransport>(_background)),
      _addressOpener([this](const std::string& address) { return openOnDesktop(address); }) {
    machines().push_back(this);
}

Platform::~Platform() {
    guarded([this] { onExit.dispatch(); });
    for (auto& [name, records] : _records) records->dispose();
    std::erase(machines(), this);
}

Platform& platform() {
    if (machines().empty()) ProcessState::of<DefaultMachine>().platform = std::make_unique<Platform>();
    return *machines().back();
}

Records& Platform::records(std::string_view name) {
    if (const auto* known = _records.find(name)) return **known;
    return *(_records[std::string(name)] = make<Records>(_files.storage(), _timers, name));
}

bool Platform::openAddress(std::string_view address) {
    const std::string safe = openable(address);
    if (safe.empty()) {
        log.warn("An address was not opened, since it is neither a web page, a mail address nor a store link");
        return false;
    }
    return _addressOpener(safe);
}

bool Platform::openOnDesktop(const std::string& address) {
    std::string program = "xdg-open", argument = address;
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    // What it and the browser print would fill the game's terminal, with the address and the session in it.
    posix_spawn_file_actions_t silence;
    ::posix_spawn_file_actions_init(&silence);
    ::posix_spawn_file_actions_addopen(&silence, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    ::posix_spawn_file_actions_adddup2(&silence, STDOUT_FILENO, STDERR_FILENO);
    const int failure = ::posix_spawnp(&process, program.c_str(), &silence, nullptr, arguments, environ);
    ::posix_spawn_file_actions_destroy(&silence);
    if (failure != 0) return false;
    // It may live as long as the browser that it starts. Without one it soon ends with an error.
    const auto check = std::make_shared<TimerId>();
    *check = _timers.every(OPENER_CHECK_MS, unowned([this, process, check] {
                               int status = 0;
                               if (::waitpid(process, &status, WNOHANG) == 0) return;
                               _timers.cancel(*check);
                               if (status != 0) onAddressUnopened.dispatch();
                           }));
    return true;
}

}  // namespace brinvale
