#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/EventMap.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/RepeatLoader.h"

namespace brinvale {

class AppMonitor;
class MobilePushNotificationService;
struct ZCommonEvent;

/// The app service of one run. Making it settles the platform and, on a phone, the first language.
class MobileAppService : public IAppService {
public:
    static constexpr std::string_view INSTALLATION_ID = "INSTALLATION_ID";
    static constexpr int BACKGROUND_RELOAD_TIME = 300;  // seconds

    /// Hands the build's ids and keys to the phone's extensions. Before the first of them is used.
    static void configureExtensions();

    void init() override;

    bool isActive() const override;
    void watchOn() override;
    void watchOff() override;
    void reload() override;
    void openNews(const std::string& defId = {}) override;
    void setUpdateNewsCountCallback(const Callback<int>& callback) override { callback(0); }
    void toggleFullscreen() override;
    void getScreenshot(const Callback<const Ref<Bitmap>&>& callback) override;
    TrackingService& tracking() const override { return *_tracking; }
    bool isIPhoneX() const override { return _isIPhoneX; }
    void requestPushNotificationToken() override;

    /// The id that the server has given this device, or empty.
    std::string deviceId() const;
    /// Asks for the attribution data and the advertising identifier, and reports them.
    void initAppsFlyer();
    /// Sends the reports that have waited for a session.
    void sendQueue();

protected:
    void onDispose() override;

private:
    struct Report {
        std::string_view action;
        UrlVariables fields;
    };

    void meetPhone();
    void onActivate();
    void onDeactivate();
    void onInvoke(const std::string& reason, const std::string& arguments);
    void onMemoryWarning();
    void onIDCompleted(const ZCommonEvent& event);
    void report(std::string_view action, UrlVariables fields);

    Ref<AppMonitor> _monitor;
    Ref<TrackingService> _tracking;
    Ref<MobilePushNotificationService> _push;
    EventMap _listeners;
    std::vector<Report> _queue;
    std::string _notificationData;
    bool _isIPhoneX = false;
    bool _hasAttribution = false;
};

}  // namespace brinvale
