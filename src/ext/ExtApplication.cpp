/*
 * Answers questions about the device through the phone's extension, which is looked up and
 * initialized on first need. The getters go through isSupported() and mostly through describe(),
 * which turns a missing or failing extension into placeholder values. Each getter asks the
 * extension anew, as no description is kept. Only the first reason for a missing answer is logged.
 */
#include "ext/ExtApplication.h"

#include <cstdio>

#include "base/Log.h"
#include "base/Numbers.h"
#include "platform/Extension.h"

namespace brinvale {

namespace {

// Joins the parts that aren't empty, so no delimiter is doubled: "A", "" and "C" with "/" give
// "A/C".
std::string joinTold(std::initializer_list<std::string_view> parts, std::string_view delimiter) {
    std::string whole;
    for (const std::string_view part : parts)
        if (!part.empty()) whole.append(whole.empty() ? "" : delimiter).append(part);
    return whole;
}

}  // namespace

ExtApplication& ExtApplication::getInstance() {
    auto& instance = ProcessState::of<Ref<ExtApplication>>();
    if (!instance) instance = make<ExtApplication>();
    return *instance;
}

bool ExtApplication::isSupported() {
    if (_ready) return true;
    const Ref<ApplicationExtension> offered = extension<ApplicationExtension>();
    if (!offered) {
        explain("ExtApplication not supported 0");
        return false;
    }
    try {
        offered->initialize();
        // Set only after initialize() has returned, so a failed attempt leaves it null and the
        // next call tries again.
        _ready = offered;
    } catch (...) {
        const Error error = Error::of(std::current_exception());
        explain("ExtApplication initialize error: " + error.message() + " " + toText(error.id()));
    }
    return _ready != nullptr;
}

void ExtApplication::explain(const std::string& reason) {
    // The flag is shared by all reasons: once one is logged, a different one later stays silent.
    if (!std::exchange(_hasExplained, true)) log.info(reason);
}

ApplicationExtension::Description ExtApplication::describe() {
    try {
        if (isSupported()) return _ready->describe();
    } catch (const std::exception& error) {
        explain(std::string("The device can't be described: ") + error.what());
    }
    // The fields left out keep their defaults: the unique id and the system's texts are empty, and
    // the numbers 0.
    return {.manufacturer = "-", .device = "-", .product = "-", .brand = "-", .name = "-", .model = "-", .phone = "-"};
}

std::string ExtApplication::getWholeDeviceOSInfo(std::string_view delimiter) {
    if (!isSupported()) return "-";
    const auto told = describe();
    // When the extension is there but describing fails, these four are empty, and so is the
    // result, not "-".
    return joinTold({told.osType, told.osName, told.osVersion, told.apiLevel}, delimiter);
}

std::string ExtApplication::getWholeDeviceInfo(std::string_view delimiter) {
    if (!isSupported()) return "-";
    try {
        // Asks the extension directly, because describe() would swallow the error that is to be
        // returned here.
        const auto told = _ready->describe();
        return joinTold({told.manufacturer, told.device, told.product, told.brand, told.name, told.model}, delimiter);
    } catch (const std::exception& error) {
        return std::string("Error: ") + error.what();
    }
}

std::string ExtApplication::getWholeDeviceMetricsInfo() {
    if (!isSupported()) return "";
    const auto told = describe();
    char text[160];
    // snprintf() cuts off what exceeds the buffer and still ends the text. After a failed
    // description this reads "Size: 0x0 DPI: 0.00x0.00 DensityDPI: 0".
    std::snprintf(text, sizeof text, "Size: %dx%d DPI: %.2fx%.2f DensityDPI: %d", told.screenWidth, told.screenHeight,
                  told.xDpi, told.yDpi, told.densityDpi);
    return text;
}

void ExtApplication::setDisplayMode(DisplayMode mode) {
    if (!isSupported()) return;
    // The handler is added before the mode is set, so it also hears a change that this very call
    // causes; the flag keeps later calls from adding it again.
    if (!std::exchange(_hasSetMode, true))
        _ready->onNavigationChanged.addOnce(on<&ExtApplication::onNavigationChanged>(this));
    _ready->setDisplayMode(mode);
}

void ExtApplication::onNavigationChanged(const std::string& type, const std::string& option) {
    log.warn("Ext Application changed to full screen. Type: {0} Option: {1}", {type, option});
}

}  // namespace brinvale
