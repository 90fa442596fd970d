/*
 * Sends small reports to the session's server: the device after the login, the time that loading
 * took, and what happens to the gem window. The reporting methods gather fields; send() adds the
 * session's own, starts a RepeatLoader and hands it to _requests, which is disposed with the
 * service. init() has to come before the first report, because send() needs _requests, and
 * startLoading() before finishedLoading(), whose loading time counts from it.
 */
#include "client/service/app/TrackingService.h"

#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/connection/Underway.h"
#include "ext/AndroidDeviceBuildInfo.h"
#include "platform/Codecs.h"
#include "platform/Platform.h"
#include "zcommon/ZCommon.h"

namespace brinvale {

namespace {

constexpr int TRACKING_TRIES = 2;

std::string deviceDescription() {
    // The build info of Android is preferred, but only when it has data; otherwise the common
    // description is used, as on other platforms.
    if (ZCommon::isAndroid())
        if (const AndroidDeviceBuildInfo build; build.hasData) return build.toJson();
    return ZCommon::getInstance().getDeviceInfoJson();
}

std::string capabilityReport() {
    const Device& device = platform().device();
    const Device::Screen screen = device.screen();
    return formEncode({{"M", device.manufacturer()},
                       {"OS", device.system()},
                       {"L", device.language()},
                       {"R", toText(screen.width) + "x" + toText(screen.height)},
                       {"DP", toText(screen.dpi)},
                       {"_DI", deviceDescription()},
                       {"_DDI", toText(TrackingService::diagonalDimensionInches())}});
}

}  // namespace

void TrackingService::init() { _requests = make<Underway>(); }
void TrackingService::onDispose() { _requests->dispose(); }

// Divides both sides by the dots per inch and takes the hypotenuse: 1440 x 1080 at 360 dpi is 4 by
// 3 inches, so 5. A density of 0 gives 0 rather than a division by zero.
double TrackingService::diagonalDimensionInches() {
    const Device::Screen screen = platform().device().screen();
    return screen.dpi > 0 ? std::hypot(screen.width / screen.dpi, screen.height / screen.dpi) : 0;
}

void TrackingService::startLoading() { _loadingStart = platform().clock().millis(); }

void TrackingService::loginFinished() {
    const AppConfig& config = appConfig();
    if (config.CANVAS || config.DESKTOP) return;

    const Device::Screen screen = platform().device().screen();
    UrlVariables fields{{"capabilities", capabilityReport()},
                        {"app_version_client", config.RELEASE_VERSION},
                        {"language", lowerCase(ZCommon::getInstance().getLanguageCode())},
                        {"os", std::string(trackingId(config.platform()))},
                        {"resolution_x", toText(screen.width)},
                        {"resolution_y", toText(screen.height)}};
    // A size of 0 or less is left out of the report rather than sent.
    if (const double memory = ZCommon::getInstance().getMemorySize(); memory > 0)
        fields.set("memory_size", toText(memory));
    send("tracking.deviceInfo", std::move(fields), TRACKING_TRIES);
}

void TrackingService::finishedLoading(const std::vector<std::pair<std::string, int>>& times) {
    if (appConfig().DESKTOP) return;

    std::string steps = "<times>\n";
    // The names become tags as they stand, without escaping, so they have to be valid XML names.
    for (const auto& [name, millis] : times) steps += "<" + name + ">" + toText(millis) + "</" + name + ">\n";
    steps += "\n</times>";
    send("tracking.finishedLoading",
         {{"loading_time", toText(platform().clock().millis() - _loadingStart)}, {"step_times", steps}},
         TRACKING_TRIES);
}

void TrackingService::intermediaryScreenHandle(std::string_view action, int amount, std::string_view origin,
                                               std::int64_t popUpId) {
    send("tracking.gemPopup",
         {{"action", std::string(action)},
          {"amount", toText(amount)},
          {"origin", std::string(origin)},
          {"pop_up_id", toText(popUpId)}},
         TRACKING_TRIES);
}

void TrackingService::send(std::string_view action, UrlVariables fields, int tries) {
    // Reports that come after the disposal are dropped without a word.
    if (isDisposed()) return;
    // An Error is logged and goes no further, so a failed report doesn't disturb the caller.
    try {
        const SessionData& session = context().sessionData();
        fields.set("pid", toText(session.pid()));
        fields.set("session_id", session.sessionId());
        const auto request = make<RepeatLoader>(session.serverURL() + "?a=" + std::string(action), false);
        request->setFails(tries);
        request->start(std::move(fields));
        _requests->hold(request);
    } catch (const Error& error) {
        log.warnVerbose("Tracking failed.", {}, {}, &error);
    }
}

}  // namespace brinvale
