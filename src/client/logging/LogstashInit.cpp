/*
 * Builds the error reporter of a run from the configuration and the device's data, makes it a log
 * target beside the trace, and registers it in the context. The trace target lies in the state of
 * the process, so it lasts over restarts, and a change by setTrace() is picked up when init() or
 * addTarget() next hands over the targets.
 */
#include "client/logging/LogstashInit.h"

#include <cstdio>

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/CustomTraceTarget.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/service/login/DeviceToken.h"
#include "ext/ExtApplication.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

struct TraceOutput {
    std::shared_ptr<LogTarget> target = std::make_shared<CustomTraceTarget>();
};

/// As the phone's own extension tells them, where there is one.
std::string userAgent() {
    if (ExtApplication& phone = ExtApplication::getInstance(); phone.isSupported()) return phone.getWholeDeviceInfo();
    return platform().device().manufacturer() + " " + platform().device().system();
}

std::string metrics() {
    Device::Screen screen = platform().device().screen();
    // The density is the mean of both directions: 400 and 420 give 410.
    if (ExtApplication& phone = ExtApplication::getInstance(); phone.isSupported())
        screen = {phone.getScreenWidth(), phone.getScreenHeight(), (phone.getXDPI() + phone.getYDPI()) / 2};
    char text[64];
    std::snprintf(text, sizeof text, "%dx%d DPI: %.2f", screen.width, screen.height, screen.dpi);
    return text;
}

}  // namespace

void LogstashInit::setTrace(std::shared_ptr<LogTarget> target) {
    ProcessState::of<TraceOutput>().target = std::move(target);
}

// Needs init() before it, since the reporter is taken from the context.
void LogstashInit::addTarget(std::shared_ptr<LogTarget> target) {
    Logging::setTargets({ProcessState::of<TraceOutput>().target, refOf(&context().logstash()), std::move(target)});
}

void LogstashInit::init() {
    const AppConfig& config = appConfig();
    const auto reporter = make<LogstashLogTarget>(config.setting(config.DEV ? "error_log_dev" : "error_log"), "BV",
                                                  config.RELEASE_VERSION);
    const std::string nativeId = DeviceToken::getDeviceIdNative();
    // The id in the storage is asked for only when the device has none of its own.
    reporter->setDeviceId(nativeId.empty() ? DeviceToken::getDeviceIdFromStorage() : nativeId);
    reporter->setUserAgent(userAgent());
    reporter->setMetrics(metrics());

    Logging::setClock([] { return platform().clock().unixSeconds(); });
    Logging::setTargets({ProcessState::of<TraceOutput>().target, reporter});
    // Comes last, so that the reporter has its device data and hears the log when the run begins.
    GameContext::setValue(reporter);
}

}  // namespace brinvale
