#pragma once

#include <string>
#include <string_view>

#include "client/service/login/KorvaneURLLoader.h"

namespace brinvale {

/// The login of a guest, who is known by nothing but the device's id; or of a developer, by any player's id.
class DeviceToken : public LoginRequest {
public:
    static constexpr std::string_view DEVICE_ID = "device_id";

    explicit DeviceToken(const KorvaneAppLogin& login, const std::string& pid = {});

    /// The id that the server has given, else the device's own, else a fixed one for which the server gives a new id.
    static std::string getDeviceId();
    /// Empty where there is none.
    static std::string getDeviceIdFromStorage();
    static std::string getDeviceIdNative();
};

}  // namespace brinvale
