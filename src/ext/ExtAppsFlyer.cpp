/*
 * Passes launches, logins, levels and purchases to the attribution extension and keeps what it
 * finds out about the player's origin. Reports go through sendTrackingWithEvent(), apart from the
 * launch, and vanish without an extension. The two findings arrive by signal: take() stores each
 * and hands it to whoever waits, while ask() answers from the store or starts waiting.
 */
#include "ext/ExtAppsFlyer.h"

#include "base/Log.h"
#include "platform/Extension.h"
#include "platform/Json.h"
#include "platform/Platform.h"

namespace brinvale {

ExtAppsFlyer::Settings& ExtAppsFlyer::settings() { return ProcessState::of<Settings>(); }

ExtAppsFlyer& ExtAppsFlyer::getInstance() {
    auto& instance = ProcessState::of<Ref<ExtAppsFlyer>>();
    if (!instance) {
        instance = make<ExtAppsFlyer>();
        // Needs the extension that init() finds; before that the launch would be dropped.
        instance->sendTracking();
    }
    return *instance;
}

void ExtAppsFlyer::init() {
    const Device& device = platform().device();
    if (device.isAndroid() || device.isIOS()) _extension = extension<AttributionExtension>();
    if (!_extension) return;

    // Only the first finding of each kind counts.
    _extension->onConversion.addOnce(on(this, "conversion", [this](const Data& data) { take(_conversion, data); }));
    _extension->onRetargeting.addOnce(on(this, "retargeting", [this](const Data& data) { take(_retargeting, data); }));
    _extension->start(settings().developerKey, device.isIOS() ? settings().appStoreNumber : "");
}

void ExtAppsFlyer::sendTracking() {
    if (_extension) _extension->trackAppLaunch();
}

void ExtAppsFlyer::sendTrackingWithEvent(std::string_view eventName, const std::string& eventValue) {
    if (_extension) _extension->trackEvent(eventName, eventValue);
}

// An event without details still carries a JSON object, if an empty one.
void ExtAppsFlyer::trackLogin() { sendTrackingWithEvent("af_login", "{}"); }

void ExtAppsFlyer::trackLevelAchieved(int level) {
    sendTrackingWithEvent("af_level_achieved", Json().set("af_level", level).write());
}

void ExtAppsFlyer::trackInAppPurchase(double amount, const std::string& storeId, std::string_view type) {
    const Json purchase = Json::Members{
        {"af_revenue", amount}, {"af_content_id", storeId}, {"af_content_type", type}, {"af_currency", "USD"}};
    // The event and the amount inside it bear the same name.
    sendTrackingWithEvent("af_revenue", purchase.write());
}

std::string ExtAppsFlyer::getAppsFlyerUID() const { return _extension ? _extension->uid() : ""; }

void ExtAppsFlyer::ask(Finding& finding, const Callback<const Data&>& callback) {
    // Without an extension the data is empty, and the callback gets that at once instead of
    // waiting forever.
    if (!_extension || finding.data) return callback(finding.data);
    finding.waiting = callback;
}

void ExtAppsFlyer::take(Finding& finding, const Data& data) {
    finding.data = data;
    // The slot is emptied before the call, so a callback that asks again from inside isn't wiped
    // out afterwards.
    std::exchange(finding.waiting, nullptr)(data);
}

// The signal handlers stay, so a finding that arrives later is still stored for the next ask.
void ExtAppsFlyer::stop() { _conversion.waiting = _retargeting.waiting = nullptr; }

}  // namespace brinvale
