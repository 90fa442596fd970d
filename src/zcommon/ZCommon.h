#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/EventDispatcher.h"
#include "base/Value.h"
#include "zcommon/ZCommonEvent.h"

namespace brinvale {

class ExtensionWrapper;

/// What only a phone's own code knows or can do: identifiers, its language and memory, push notifications. Without the
/// extension, and on the platform that a call isn't meant for, answers are empty, false or 0.
class ZCommon : public EventDispatcher {
public:
    static constexpr std::string_view VERSION = "1.5.2";
    static constexpr std::string_view EXTENSION_ID = "zentrix.ZCommon";
    static constexpr std::string_view NOTIFICATION_ACTION_START = "start";

    static ZCommon& getInstance();
    void init() override;

    bool isSupported() const;
    static bool isIOS();
    static bool isAndroid();

    std::string getLanguageCode();
    double getMemorySize();  ///< bytes
    /// The answer is an event, AD_IDENTIFIER.
    void getAdId();
    void initFirebase();
    std::string getFCMToken();

    // iOS only.
    std::string getIDFV();
    std::optional<ZCommonIDFA> getIDFA();
    bool canOpenSettings();
    void openSettings();
    bool isRemoteNotificationsEnabled();
    void registerForRemoteNotifications();

    // Android only.
    std::string getAndroidId();
    std::string getAmazonAdID();  ///< JSON
    void getAAID();
    void getManifestMetadata(const std::string& name);
    void getResourceString(const std::string& id);
    void cancelAllNotifications();
    void setFlagKeepScreenOn(bool value);
    std::string getInstallerPackageName();
    bool immersiveMode(bool isSticky = true);
    std::string getDeviceInfoJson();

    /// The notification that has started the program. On iOS it is known from processInvokeEvent() on.
    std::optional<NotificationData> getNotificationData();
    std::string getNotificationDataJson();
    /// The arguments are a JSON list.
    void processInvokeEvent(const std::string& reason, const std::string& arguments);

    /// The same with and without the extension.
    std::uint32_t crc32(std::span<const std::uint8_t> bytes);
    /// Goes on over a stretch; length 0 stands for that of all bytes. Throws when the stretch passes their end.
    std::uint32_t xcrc32(std::uint32_t crc, std::span<const std::uint8_t> bytes, std::size_t offset = 0,
                         std::size_t length = 0);
    /// Throws without the extension.
    std::string sha1(std::span<const std::uint8_t> bytes);

    Value call(std::string_view name, const std::vector<Value>& arguments = {});

    void setLogEnabled(bool wrapperLog, bool nativeLog, bool debugLog = false);
    /// Writes into the logs that are switched on.
    void trace(const std::string& message);

private:
    Value callIf(bool isMeant, std::string_view name, const std::vector<Value>& arguments = {});
    void onStatus(const std::string& code, const std::string& data);
    void tellOfAAID(const std::string& data);

    Ref<ExtensionWrapper> _extension;
    std::optional<NotificationData> _iosNotification;
    bool _wrapperLog = false;
    bool _nativeLog = false;
};

}  // namespace brinvale
