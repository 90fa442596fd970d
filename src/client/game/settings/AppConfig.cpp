/*
 * Holds the build's flags and named settings, and works out from them and the detected platform
 * what the client runs on. Settings come in as JSON through read, which hands each member to set;
 * set updates the matching public field and also keeps the text for setting to find. The platform
 * is stored separately by setPlatform, and the is… questions combine both sources.
 */
#include "client/game/settings/AppConfig.h"

#include <algorithm>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/game/protocol/Secrets.h"
#include "platform/Json.h"

namespace brinvale {

namespace {

/// Settings with these names never show in a log.
bool isSecret(std::string_view name) {
    // Only the ending counts: "login_key" is secret, "key_login" isn't.
    const auto isNamed = [name](std::string_view ending) { return name.ends_with(ending); };
    return std::ranges::any_of(std::initializer_list<std::string_view>{"_key", "_iv", "_salt", "_secret", "_password"},
                               isNamed);
}

}  // namespace

AppConfig& appConfig() { return ProcessState::of<AppConfig>(); }

std::string_view trackingId(AppConfigPlatform platform) {
    switch (platform) {
        case AppConfigPlatform::FACEBOOK_CANVAS:
            return "facebook_canvas";
        case AppConfigPlatform::PORTAL_CANVAS:
            return "portal_canvas";
        case AppConfigPlatform::DESKTOP:
            return "desktop";
        case AppConfigPlatform::ANDROID:
            return "android";
        case AppConfigPlatform::IOS:
            return "ios";
        case AppConfigPlatform::AMAZON:
            return "amazon";
        case AppConfigPlatform::UNKNOWN_MOBILE:
            return "unknown_mobile";
        case AppConfigPlatform::UNKNOWN:
            break;
    }
    // UNKNOWN leaves the switch and ends here.
    return "unknown";
}

std::string AppConfig::setting(std::string_view name) const {
    const std::string* value = _settings.find(name);
    return value ? *value : std::string();
}

void AppConfig::set(const std::string& name, const std::string& value) {
    struct {
        std::string_view name;
        bool& flag;
    } const flags[] = {{"canvas", CANVAS}, {"desktop", DESKTOP}, {"dev", DEV},       {"amazon", AMAZON},
                       {"ios", IOS},       {"app", APP},         {"mobile", MOBILE}, {"google_play", GOOGLE_PLAY}};
    // A known flag turns false for any text but exactly "1" or "true", so "TRUE" or "yes" switches
    // it off.
    for (const auto& known : flags)
        if (known.name == name) known.flag = value == "1" || value == "true";

    if (name == "ui") UI = value;
    if (name == "mobile_server") MOBILE_SERVER = value;
    if (name == "mobile_cdn") MOBILE_CDN = value;
    if (isSecret(name)) Secrets::add(value);
    // Known names are stored too. A field assigned directly doesn't change what setting returns
    // for its name.
    _settings.set(name, value);
}

void AppConfig::read(std::string_view json, std::string_view file) {
    const Json settings = parseJson(json, file);
    for (const auto& [name, value] : settings.members()) set(name, value.asText());
}

void AppConfig::setPlatform(AppConfigPlatform platform) {
    // Must come before the check, because isIos and its siblings read it. A conflict is only
    // logged; the new platform stays.
    _platform = platform;
    if (!(isIos() && isAndroid()) && !(isDesktop() && (isAndroid() || isIos()))) return;
    log.warn("Multiple platforms detected! isIos: {0} isAndroid: {1} isAmazon: {2} isDesktop: {3}",
             {isIos(), isAndroid(), isAmazon(), isDesktop()});
}

// The first match wins, so the order is the rule. With the default flags DESKTOP answers "desktop"
// even on an Android device; with DESKTOP off, that device gives "android". The canvas names are
// reached only once DESKTOP, MOBILE and APP are all off.
std::string_view AppConfig::getPlatformByConfig() const {
    if (AMAZON) return "amazon";
    if (GOOGLE_PLAY) return "google_play";
    if (IOS) return "ios";
    if (DESKTOP) return "desktop";
    if (_platform == AppConfigPlatform::ANDROID) return "android";
    if (MOBILE) return "unknown_mobile";
    if (APP) return "unknown_app";
    if (_platform == AppConfigPlatform::FACEBOOK_CANVAS) return "facebook_canvas";
    if (_platform == AppConfigPlatform::PORTAL_CANVAS) return "portal_canvas";
    return CANVAS ? "canvas" : "unknown";
}

}  // namespace brinvale
