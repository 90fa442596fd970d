/*
 * Ties the game to the program around it: platform and language at the start, pause or restart
 * when the player comes and goes, and reports to the server. The monitor runs from init to
 * disposal, while watchOn and watchOff decide whether its signals have any effect here. Reports
 * are queued first and leave only when a game context with session data exists; until then
 * sendQueue does nothing and has to be called again later.
 */
#include "client/service/app/MobileAppService.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/app/AppMonitor.h"
#include "client/service/app/Languages.h"
#include "client/service/app/MobilePushNotificationService.h"
#include "client/service/app/ScreenshotGenerator.h"
#include "client/service/app/TrackingService.h"
#include "client/service/login/DeviceToken.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/screens/IGame.h"
#include "client/service/screens/IWindows.h"
#include "client/service/video_rewards/IVideoRewardsService.h"
#include "ext/ExtAppsFlyer.h"
#include "ext/ExtFB.h"
#include "ext/ExtGoogleIdentity.h"
#include "platform/Json.h"
#include "platform/Platform.h"
#include "platform/Window.h"
#include "zcommon/ZCommon.h"

namespace brinvale {

namespace {

constexpr int REPORT_TRIES = 6;

// One hit is enough: the window's size, the screen's size, or a model name within the system text.
// The sizes match only in landscape, 2436 wide and 1125 high.
bool hasNotch() {
    const auto isNotched = [](int width, int height) { return width == 2436 && height == 1125; };
    const Window* window = platform().window();
    const Device& device = platform().device();
    if (window && isNotched(window->width(), window->height())) return true;
    if (isNotched(device.screen().width, device.screen().height)) return true;

    constexpr std::string_view MODELS[] = {"iPhone10,3", "iPhone10,6", "iPhone11,8", "iPhone11,2", "iPhone11,6"};
    const std::string system = device.system();
    return std::ranges::any_of(MODELS, [&](std::string_view model) { return system.find(model) != system.npos; });
}

}  // namespace

void MobileAppService::configureExtensions() {
    const AppConfig& config = appConfig();
    ExtFB::applicationId() = config.setting("facebook_app_id");
    ExtGoogleIdentity::clientId() = config.setting("google_client_id");
    ExtAppsFlyer::settings() = {config.setting("attribution_key"), config.setting("app_store_number")};
}

void MobileAppService::init() {
    _monitor = make<AppMonitor>();
    _tracking = make<TrackingService>();

    // Made on the first run and then kept in storage, so later runs find the same id.
    const std::string key(INSTALLATION_ID);
    if (!KorvaneApp::storage().hasItem(key)) KorvaneApp::storage().setItem(key, Utils::generateRandomID());

    ZCommon& phone = ZCommon::getInstance();
    if (phone.isSupported())
        meetPhone();
    else
        appConfig().setPlatform(AppConfigPlatform::UNKNOWN_MOBILE);
    // Set at each init, so a restart takes the device's language again and replaces what was set
    // in between.
    Languages::setCurrent(
        Languages::ofDevice(phone.isSupported() ? phone.getLanguageCode() : platform().device().language()));
}

void MobileAppService::meetPhone() {
    appConfig().setPlatform(ZCommon::isAndroid() ? AppConfigPlatform::ANDROID
                            : ZCommon::isIOS()   ? AppConfigPlatform::IOS
                                                 : AppConfigPlatform::UNKNOWN_MOBILE);
    _isIPhoneX = ZCommon::isIOS() && hasNotch();
    // Only the first invocation is heard. If none has come by then, onDispose takes the listener
    // away.
    platform().device().onInvoke.addOnce(on<&MobileAppService::onInvoke>(this));

    ZCommon& phone = ZCommon::getInstance();
    phone.setFlagKeepScreenOn(true);
    _listeners.map(phone, ZCommonEvent::MEMORY_WARNING, on<&MobileAppService::onMemoryWarning>(this));
}

void MobileAppService::onDispose() {
    onActivated.removeAll();
    _monitor->dispose();
    _tracking->dispose();
    _push = nullptr;
    _listeners.clear();
    platform().device().onInvoke.remove(on<&MobileAppService::onInvoke>(this));
    // The extension is stopped only if initAppsFlyer has started asking it for data.
    if (_hasAttribution) ExtAppsFlyer::getInstance().stop();
}

// Foreground and background

bool MobileAppService::isActive() const { return _monitor->isActive(); }

// The monitor goes on measuring while the watch is off, so isActive stays right. An activation in
// that time neither reloads, nor resumes the sound, nor dispatches onActivated.
void MobileAppService::watchOn() {
    _monitor->activate.add(on<&MobileAppService::onActivate>(this));
    _monitor->deactivate.add(on<&MobileAppService::onDeactivate>(this));
}

void MobileAppService::watchOff() {
    _monitor->activate.remove(on<&MobileAppService::onActivate>(this));
    _monitor->deactivate.remove(on<&MobileAppService::onDeactivate>(this));
}

void MobileAppService::onDeactivate() {
    // Settings and videos are looked up each time and may be absent from the context.
    if (auto* settings = context().find<GameSettingsModel>()) settings->pauseMusicAndFx();
    if (auto* videos = context().find<IVideoRewardsService>()) videos->setActive(false);
}

void MobileAppService::onActivate() {
    // An absence of exactly 300 seconds resumes the game; 301 seconds restart it. In that case
    // onActivated isn't dispatched and the sound isn't resumed here, as the run is about to end.
    if (_monitor->deactivatedTime() > BACKGROUND_RELOAD_TIME) {
        log.info("MobileAppService.onActivate() - reloading app");
        return reload();
    }
    onActivated.dispatch();
    if (auto* settings = context().find<GameSettingsModel>()) settings->unpauseMusicAndFx();
    if (auto* videos = context().find<IVideoRewardsService>()) videos->setActive(true);
}

void MobileAppService::reload() {
    const auto restart = [] {
        if (auto* game = context().game()) game->start();
    };
    // The timer lets the current handlers finish before the game starts anew. Which game that is,
    // is looked up when the timer fires.
    platform().timers().after(1, on(this, "restart", restart));
}

// What the game asks for

void MobileAppService::openNews(const std::string& defId) {
    if (auto* windows = context().windows())
        windows->show(UIView::NEWS_WINDOW, WindowLayer::WINDOW, NewsWindowData{defId});
}

void MobileAppService::toggleFullscreen() {
    Window* window = platform().window();
    if (window && appConfig().DESKTOP) window->setFullScreen(!window->isFullScreen());
}

void MobileAppService::getScreenshot(const Callback<const Ref<Bitmap>&>& callback) {
    ScreenshotGenerator::take(callback);
}

std::string MobileAppService::deviceId() const { return DeviceToken::getDeviceIdFromStorage(); }

void MobileAppService::requestPushNotificationToken() {
    // The service is kept as the mark that the token was asked for, so further calls do nothing.
    // Disposal clears that mark, hence the second check.
    if (_push || isDisposed()) return;
    _push = make<MobilePushNotificationService>();
    _push->initialize();
}

// What the phone has to tell the server

void MobileAppService::onInvoke(const std::string& reason, const std::string& arguments) {
    ZCommon::getInstance().processInvokeEvent(reason, arguments);
    // Only stored here; the next sendQueue that finds a session puts it into the queue.
    _notificationData = ZCommon::getInstance().getNotificationDataJson();
    log.info("NOTIFICATION DATA: {0}", {_notificationData});
}

void MobileAppService::onMemoryWarning() {
    const Device& device = platform().device();
    log.info("MEMORY_WARNING privateMemory: {0} totalMemory: {1} freeMemory: {2}",
             {device.processMemoryBytes(), device.memoryBytes(), device.freeMemoryBytes()});
}

void MobileAppService::initAppsFlyer() {
    // Makes one callback for each kind of data. The type serves as the listener's key and as a
    // field of the report, and the captured pointer stays valid because the callers pass string
    // literals. Answers without data are dropped.
    const auto reporter = [this](const char* type) {
        return on(this, type, [this, type](const ExtAppsFlyer::Data& data) {
            if (!data) return;
            report("tracking.appsFlyer",
                   {{"uid", ExtAppsFlyer::getInstance().getAppsFlyerUID()}, {"data", *data}, {"type", type}});
        });
    };
    // Set before the first request, so that disposal stops the extension even if no answer has
    // come.
    _hasAttribution = true;
    ExtAppsFlyer::getInstance().getConversionData(reporter("normal"));
    ExtAppsFlyer::getInstance().getRetargetingData(reporter("retargeting"));

    ZCommon& phone = ZCommon::getInstance();
    if (!phone.isSupported()) return;
    // The listener must be in place before getAdId asks for the identifier, or the answer could be
    // missed.
    _listeners.map(phone, ZCommonEvent::AD_IDENTIFIER, on<&MobileAppService::onIDCompleted>(this));
    phone.getAdId();
}

void MobileAppService::onIDCompleted(const ZCommonEvent& event) {
    // One answer is enough, so the listener removes itself whatever the event holds.
    _listeners.unmap(ZCommon::getInstance(), ZCommonEvent::AD_IDENTIFIER, on<&MobileAppService::onIDCompleted>(this));
    if (event.data.empty()) return log.warn("onIDCompleted() - received empty data: ");
    const Json answer = tryParseJson(event.data);
    if (!answer.isObject()) return log.warn("onIDCompleted() - couldnt parse data: {0}", {event.data});

    if (answer.has("type") && answer.has("id"))
        log.info("onIDCompleted() - received id for type: {0}", {answer["type"].asText()});
    else
        log.warn("onIDCompleted() - missing type or id {0}", {event.data});
    // The sense is turned round: a trackingEnabled of "true" is sent as disabled "0", and any
    // other value as "1".
    report("tracking.addIdObtained", {{"id_type", answer["type"].asText()},
                                      {"device_ad_id", answer["id"].asText()},
                                      {"disabled", answer["trackingEnabled"].asText() == "true" ? "0" : "1"}});
}

// The queue holds only a view of the action, perhaps for long, so the text behind it must outlive
// the wait; string literals do.
void MobileAppService::report(std::string_view action, UrlVariables fields) {
    _queue.push_back({action, std::move(fields)});
    sendQueue();
}

void MobileAppService::sendQueue() {
    // The context's existence is checked first, before it is asked for the session. Without a
    // session everything stays queued.
    if (!GameContext::exists() || !context().find<SessionData>()) return;
    // The exchange empties the stored data, so a notification is reported once. It goes behind the
    // reports already waiting.
    if (!_notificationData.empty())
        _queue.push_back({"tracking.notificationAction", {{"data", std::exchange(_notificationData, {})}}});
    // The queue is emptied before sending starts. A report added during the loop lands in the
    // fresh queue and doesn't disturb the one being walked through.
    for (Report& waiting : std::exchange(_queue, {}))
        _tracking->send(waiting.action, std::move(waiting.fields), REPORT_TRIES);
}

}  // namespace brinvale
