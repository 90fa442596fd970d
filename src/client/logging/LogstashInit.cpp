#include "client/logging/LogstashInit.h"

#include <cstdio>

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/CustomTraceTarget.h"
#include "client/logging/LogstashLogTarget.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

struct TraceOutput {
    std::shared_ptr<LogTarget> target = std::make_shared<CustomTraceTarget>();
};

std::string metrics(const Device::Screen& screen) {
    char text[64];
    std::snprintf(text, sizeof text, "%dx%d DPI: %.2f", screen.width, screen.height, screen.dpi);
    return text;
}

}  // namespace

void LogstashInit::setTrace(std::shared_ptr<LogTarget> target) {
    ProcessState::of<TraceOutput>().target = std::move(target);
}

void LogstashInit::addTarget(std::shared_ptr<LogTarget> target) {
    Logging::setTargets({ProcessState::of<TraceOutput>().target, refOf(&context().logstash()), std::move(target)});
}

void LogstashInit::init() {
    const AppConfig& config = appConfig();
    const Device& device = platform().device();
    const auto reporter = make<LogstashLogTarget>(config.setting(config.DEV ? "error_log_dev" : "error_log"), "BV",
                                                  config.RELEASE_VERSION);
    reporter->setUserAgent(device.manufacturer() + " " + device.system());
    reporter->setMetrics(metrics(device.screen()));

    Logging::setClock([] { return platform().clock().unixSeconds(); });
    Logging::setTargets({ProcessState::of<TraceOutput>().target, reporter});
    GameContext::setValue(reporter);
}

}  // namespace brinvale
