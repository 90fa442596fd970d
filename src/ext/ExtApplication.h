#pragma once

#include <string>
#include <string_view>

#include "base/Signal.h"

namespace brinvale {

/// A phone's kit that describes the device and sets how much of the screen the game gets.
class ApplicationExtension : public Object {
public:
    enum class DisplayMode {
        NORMAL,
        FULL_SCREEN,
        FULL_SCREEN_WITH_STATUS_BAR,
        IMMERSIVE,
        NAVIGATION_LOW_PROFILE,
        NAVIGATION_HIDE,
        NAVIGATION_VISIBLE,
    };

    struct Description {
        std::string uniqueId, manufacturer, device, product, brand, name, model, phone;
        std::string osType, osName, osVersion, apiLevel;
        int screenWidth = 0, screenHeight = 0, densityDpi = 0;
        double xDpi = 0, yDpi = 0;
    };

    /// Both may throw.
    virtual void initialize() = 0;
    virtual Description describe() const = 0;
    virtual void setDisplayMode(DisplayMode mode) = 0;

    UISignal2<const std::string&, const std::string&> onNavigationChanged;  ///< type, option
};

/// What the phone says about itself. Without the extension, texts are "-" and numbers 0.
class ExtApplication : public Object {
public:
    using DisplayMode = ApplicationExtension::DisplayMode;

    static ExtApplication& getInstance();

    bool isSupported();
    void setDisplayMode(DisplayMode mode);

    std::string getUniqueDeviceID() { return describe().uniqueId; }  ///< empty without the extension
    std::string getDeviceName() { return describe().name; }
    std::string getDeviceBrand() { return describe().brand; }
    std::string getDeviceManufacturer() { return describe().manufacturer; }
    std::string getDeviceDevice() { return describe().device; }
    std::string getDeviceModel() { return describe().model; }
    std::string getDeviceProduct() { return describe().product; }
    std::string getDevicePhone() { return describe().phone; }
    std::string getWholeDeviceOSInfo(std::string_view delimiter = " ");
    std::string getWholeDeviceInfo(std::string_view delimiter = " ");

    int getDensityDPI() { return describe().densityDpi; }
    double getXDPI() { return describe().xDpi; }
    double getYDPI() { return describe().yDpi; }
    int getScreenWidth() { return describe().screenWidth; }
    int getScreenHeight() { return describe().screenHeight; }
    std::string getWholeDeviceMetricsInfo();

private:
    ApplicationExtension::Description describe();
    void onNavigationChanged(const std::string& type, const std::string& option);
    /// Says why there are no answers, once.
    void explain(const std::string& reason);

    Ref<ApplicationExtension> _ready;
    bool _hasExplained = false;
    bool _hasSetMode = false;
};

}  // namespace brinvale
