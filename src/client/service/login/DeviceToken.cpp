/*
 * Builds the login request for a guest or for a given player id. A guest's id is looked for in the
 * storage, then on the device, and a fixed text stands in when both are empty.
 */
#include "client/service/login/DeviceToken.h"

#include "client/game/settings/AppConfig.h"
#include "client/service/login/KorvaneApp.h"
#include "zcommon/ZCommon.h"

namespace brinvale {

DeviceToken::DeviceToken(const KorvaneAppLogin& login, const std::string& pid)
    : LoginRequest(login, pid.empty() ? "guest" : "kt_dev_by_player_id", pid.empty() ? getDeviceId() : pid) {}

std::string DeviceToken::getDeviceId() {
    // The stored id goes first, so the device isn't asked again once there is one.
    if (std::string stored = getDeviceIdFromStorage(); !stored.empty()) return stored;
    if (std::string native = getDeviceIdNative(); !native.empty()) return native;
    return "00000000-0000-0000-0000-00000000";
}

std::string DeviceToken::getDeviceIdFromStorage() {
    return KorvaneApp::storage().getItem(std::string(DEVICE_ID)).value_or("");
}

std::string DeviceToken::getDeviceIdNative() {
    // Elsewhere the empty text sends getDeviceId() on to the fixed id.
    return appConfig().isAndroid() ? ZCommon::getInstance().getAndroidId() : "";
}

}  // namespace brinvale
