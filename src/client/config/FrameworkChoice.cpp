/*
 * Reads and flips a tester's choice of UI back-end, kept in the device's records and falling back
 * to the build's setting.
 */
#include "client/config/FrameworkChoice.h"

#include "client/game/settings/AppConfig.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr const char* TESTER_SETTINGS_SO = "testerSettings";
constexpr std::string_view UI_FRAMEWORK_KEY = "ui_framework";

}  // namespace

std::string FrameworkChoice::getFramework() {
    const auto choice = platform().records(TESTER_SETTINGS_SO).get(UI_FRAMEWORK_KEY);
    // Only the two known names count, so a missing or different record falls through to the
    // build's own; *choice is read only after a match.
    return choice == AppConfig::GPU_FRAMEWORK || choice == AppConfig::DISPLAY_FRAMEWORK ? *choice : appConfig().UI;
}

std::string FrameworkChoice::otherFramework() {
    return std::string(getFramework() == AppConfig::GPU_FRAMEWORK ? AppConfig::DISPLAY_FRAMEWORK
                                                                  : AppConfig::GPU_FRAMEWORK);
}

void FrameworkChoice::switchFramework() {
    Records& records = platform().records(TESTER_SETTINGS_SO);
    records.set(UI_FRAMEWORK_KEY, otherFramework());
    records.flush();
}

}  // namespace brinvale
