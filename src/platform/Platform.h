#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/Background.h"
#include "platform/Clock.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Http.h"
#include "platform/Images.h"
#include "platform/Loop.h"
#include "platform/Records.h"
#include "platform/Timers.h"

namespace brinvale {

/// The machine that the program runs on. The program makes one at its start; whoever needs it asks platform().
class Platform {
public:
    struct Options {
        Clock::Kind clock = Clock::Kind::MACHINE;
        std::filesystem::path application = Files::defaultApplication();
        std::filesystem::path storage = Files::defaultStorage();
        double steppedUnixStart = Clock::FIRST_STEPPED_SECOND;
    };
    Platform();
    explicit Platform(Options options);
    Platform(const Platform&) = delete;
    Platform& operator=(const Platform&) = delete;
    virtual ~Platform();

    UISignal0 onExit;  ///< the last chance to write what must be kept

    Clock& clock() { return _clock; }
    Timers& timers() { return _timers; }
    Background& background() { return _background; }
    Loop& loop() { return _loop; }
    Http& http() { return _http; }
    Files& files() { return _files; }
    Images& images() { return _images; }
    Device& device() { return _device; }
    SecretStore& secrets() { return *_secrets; }
    void setSecrets(std::unique_ptr<SecretStore> secrets) { _secrets = std::move(secrets); }

    /// The open window, or nullptr.
    Window* window() const { return _loop.window(); }

    /// The record of that name; the same object for the same name.
    Records& records(std::string_view name);

    /// Opens an address outside the game: http, https, mailto or a store link. Tells whether there was somebody to do
    /// it. Other addresses are refused with a warning.
    bool openAddress(std::string_view address);
    /// There was nobody after all: a desktop often learns that only when it tries.
    UISignal0 onAddressUnopened;
    /// What openAddress hands addresses to in place of the desktop.
    const std::function<bool(const std::string&)>& addressOpener() const { return _addressOpener; }
    void setAddressOpener(std::function<bool(const std::string&)> opener) { _addressOpener = std::move(opener); }

private:
    bool openOnDesktop(const std::string& address);

    Clock _clock;
    Timers _timers;
    Background _background;
    Loop _loop;
    Files _files;
    Images _images;
    Http _http;
    Device _device;
    std::unique_ptr<SecretStore> _secrets = std::make_unique<SecretStore>();
    OrderedMap<std::string, Ref<Records>> _records;
    std::function<bool(const std::string&)> _addressOpener;
};

/// The process's machine; one with default options when the program has made none.
Platform& platform();

}  // namespace brinvale
