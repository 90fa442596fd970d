#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "base/Signal.h"
#include "base/Value.h"
#include "platform/Bytes.h"

namespace brinvale {

/// A service of the device that is reached by name, such as a store or a sign-in: calls answer a value or none, and
/// status events (code, text) come back on the loop.
class DeviceService : public Object {
public:
    UISignal2<const std::string&, const std::string&> onStatus;
    virtual Value call(std::string_view name, const std::vector<Value>& arguments) = 0;
};

/// What the program can know about the machine it runs on.
class Device {
public:
    std::string manufacturer() const;  ///< "Linux"; on a phone it contains "Android" or "iOS"
    std::string system() const;        ///< name and release of the system
    std::string language() const;      ///< two small letters, "en" when the system doesn't say
    std::int64_t memoryBytes() const;  ///< 0 when unknown
    std::int64_t freeMemoryBytes() const;
    std::int64_t processMemoryBytes() const;
    bool isOnBattery() const;

    struct Screen {
        int width = 0, height = 0;
        double dpi = 0;
    };
    /// The main screen; zeros without one.
    Screen screen() const;
    bool isAndroid() const { return manufacturer().find("Android") != std::string::npos; }
    bool isIOS() const { return manufacturer().find("iOS") != std::string::npos; }

    struct Identity {
        std::string manufacturer, system;
        Screen screen;
    };
    /// A port, or a test that plays a phone, says here what the device is.
    void setIdentity(Identity identity) { _identity = std::move(identity); }

    /// The program was called from outside: the reason, such as "notification", and its arguments as a JSON list.
    UISignal2<const std::string&, const std::string&> onInvoke;

    /// A desktop window's touches arrive as the mouse.
    bool hasTouch() const { return false; }

    /// The service with this id, or none where the device doesn't have it. This system has none of its own.
    Ref<DeviceService> service(std::string_view id) const;
    void offerService(std::string_view id, std::function<Ref<DeviceService>()> make);

private:
    std::optional<Identity> _identity;
    OrderedMap<std::string, std::function<Ref<DeviceService>()>> _services;
};

/// The store for secrets that some devices have. Where it isn't supported, nothing is kept and every call says so.
class SecretStore {
public:
    virtual ~SecretStore() = default;
    virtual bool isSupported() const { return false; }
    virtual std::optional<Bytes> get(std::string_view) const { return std::nullopt; }
    virtual bool set(std::string_view, const Bytes&) { return false; }
    virtual bool remove(std::string_view) { return false; }
};

}  // namespace brinvale
