#pragma once

#include <string>
#include <string_view>

#include "base/OrderedMap.h"

namespace brinvale {

/// The platforms that a run can find itself on.
enum class AppConfigPlatform { FACEBOOK_CANVAS, PORTAL_CANVAS, DESKTOP, ANDROID, IOS, AMAZON, UNKNOWN_MOBILE, UNKNOWN };

/// The platform's name, as tracking sends it.
std::string_view trackingId(AppConfigPlatform platform);

/// What this build is made for, and its settings. It outlives restarts. The flags are those of the Linux build unless
/// the settings say otherwise; a test may set them as it likes.
class AppConfig {
public:
    bool CANVAS = false;
    bool DESKTOP = true;
    bool DEV = false;  ///< a development build
    bool AMAZON = false;
    bool IOS = false;
    bool APP = true;
    bool MOBILE = true;
    bool GOOGLE_PLAY = false;

    static constexpr std::string_view DISPLAY_FRAMEWORK = "display";
    static constexpr std::string_view GPU_FRAMEWORK = "gpu";
    std::string UI{GPU_FRAMEWORK};  ///< which UI back-end players get

    bool KEEPS_DOWNLOADS = true;  ///< off where the content server reads them from beside the program

    std::string RELEASE_VERSION = "unknown";  ///< the client's version; start-up sets it

    /// Base addresses of the game server's mobile endpoint and of the content servers; both end in a slash.
    std::string MOBILE_SERVER;
    std::string MOBILE_CDN;

    /// Any other address, key or id of the build, by its name in the settings. Empty when the build has none.
    std::string setting(std::string_view name) const;
    void set(const std::string& name, const std::string& value);
    /// Takes over the settings of a build, a JSON object of texts: {"mobile_server": "https://…/public/", …}.
    void read(std::string_view json, std::string_view file);

    AppConfigPlatform platform() const { return _platform; }
    void setPlatform(AppConfigPlatform platform);

    bool isAndroid() const { return _platform == AppConfigPlatform::ANDROID || isAmazon() || isGooglePlay(); }
    bool isIos() const { return IOS || _platform == AppConfigPlatform::IOS; }
    bool isAmazon() const { return AMAZON || _platform == AppConfigPlatform::AMAZON; }
    bool isGooglePlay() const { return GOOGLE_PLAY; }
    bool isDesktop() const { return _platform == AppConfigPlatform::DESKTOP; }

    /// The platform's name in error reports; the build decides before the device does.
    std::string_view getPlatformByConfig() const;

private:
    AppConfigPlatform _platform = AppConfigPlatform::UNKNOWN;
    OrderedMap<std::string, std::string> _settings;
};

AppConfig& appConfig();

}  // namespace brinvale
