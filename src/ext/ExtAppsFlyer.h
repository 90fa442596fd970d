#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Signal.h"

namespace brinvale {

/// A phone's kit for attribution: it finds out which advertisement has brought a player.
class AttributionExtension : public Object {
public:
    using Data = std::optional<std::string>;

    /// Starts without debug output, sends its deep-link data and begins to tell the two signals.
    virtual void start(const std::string& developerKey, const std::string& appStoreNumber) = 0;
    virtual void trackAppLaunch() = 0;
    virtual void trackEvent(std::string_view name, const std::string& json) = 0;
    virtual std::string uid() const = 0;

    // What it has found out, or why it couldn't.
    UISignal1<const Data&> onConversion;   ///< about the installation
    UISignal1<const Data&> onRetargeting;  ///< about this opening
};

/// Reports logins, levels and purchases for attribution. Without the extension every report is dropped.
class ExtAppsFlyer : public Object {
public:
    using Data = AttributionExtension::Data;

    struct Settings {
        std::string developerKey, appStoreNumber;
    };
    /// The build's keys; to be set before the first getInstance().
    static Settings& settings();

    /// The first call starts the extension and reports the launch.
    static ExtAppsFlyer& getInstance();
    void init() override;

    void sendTracking();
    void sendTrackingWithEvent(std::string_view eventName, const std::string& eventValue);
    void trackLogin();
    void trackLevelAchieved(int level);
    /// The amount is in US dollars; the type is "Gem" or "Pack".
    void trackInAppPurchase(double amount, const std::string& storeId, std::string_view type);

    std::string getAppsFlyerUID() const;
    /// Both answer at once when the data is there, and with none where there is no extension. A later callback takes
    /// the place of one that waits.
    void getConversionData(const Callback<const Data&>& callback) { ask(_conversion, callback); }
    void getRetargetingData(const Callback<const Data&>& callback) { ask(_retargeting, callback); }
    /// Forgets who waits; the data stays.
    void stop();

private:
    struct Finding {
        Data data;
        Callback<const Data&> waiting;
    };

    void ask(Finding& finding, const Callback<const Data&>& callback);
    void take(Finding& finding, const Data& data);

    Ref<AttributionExtension> _extension;
    Finding _conversion, _retargeting;
};

}  // namespace brinvale
