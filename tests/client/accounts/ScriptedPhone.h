/*
 * Replaces a phone's device services and SDK extensions with scripted objects, so that a test can
 * read which calls the game made and choose the replies. Each object appends its calls as text to
 * its own Notes, where take() reads and empties them. Replies come from fields that the test fills
 * in, or from callbacks that it keeps and fires itself. becomePhone() sets the device identity and
 * build flags, plugIn() installs an extension, and both return the object for the test to hold.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "billing/StoreExtension.h"
#include "client/game/settings/AppConfig.h"
#include "ext/ExtAppsFlyer.h"
#include "ext/ExtFB.h"
#include "ext/ExtGoogleIdentity.h"
#include "ext/VideoExtension.h"
#include "platform/Extension.h"
#include "platform/Platform.h"
#include "zcommon/ZCommon.h"

/// What a phone would bring. Each notes what it is asked, and answers only when the test does it for it.

namespace brinvale::scripted {

struct Notes {
    // Notes keep the order of the calls: "signIn" and then "signOut" read as "signIn; signOut".
    void note(const std::string& what) { asked += (asked.empty() ? "" : "; ") + what; }
    /// What it was asked since the last look.
    std::string take() { return std::exchange(asked, ""); }

    std::string asked;
};

struct DeviceServices : DeviceService, Notes {
    Value call(std::string_view name, const std::vector<Value>&) override {
        // Answered before the note is taken, so a support check never shows up in what the test
        // reads.
        if (name == "isSupported") return true;
        note(std::string(name));
        // A name without a scripted answer gets a default Value, which operator[] also adds to the
        // map.
        return answers[std::string(name)];
    }

    std::map<std::string, Value> answers;
};

struct Facebook : FacebookExtension, Notes {
    bool initialize(const std::string& id, Callback<> onReady) override {
        // onReady is only stored here; the test fires ready when initialization should finish.
        return note("initialize " + id), ready = onReady, true;
    }
    std::string version() const override { return "1"; }
    void logEvent(std::string_view name) override { note(std::string(name)); }
    void logIn(Access, const std::vector<std::string>& permissions, Callback<const ExtFBResponse&> onAnswer) override {
        note("logIn " + Value(Value::List(permissions.begin(), permissions.end())).asText());
        // Only the latest callback is held, so a second logIn replaces an unanswered first one.
        answer = onAnswer;
    }
    void logOut() override { note("logOut"); }
    std::string accessToken() const override { return token; }
    void shareLink(const std::string&, const std::string&) override {}

    Callback<> ready;
    Callback<const ExtFBResponse&> answer;
    std::string token = "facebook-access";
};

struct Google : GoogleIdentityExtension, Notes {
    void setUp(const std::string&) override {
        // Deferred, so that onSetUp is not dispatched inside setUp() itself. The lambda holds a
        // bare this, so the object must still exist when its turn comes.
        Turn::later([this] { onSetUp.dispatch(); });
    }
    void signIn() override { note("signIn"); }
    void signOut() override { note("signOut"); }
};

struct Attribution : AttributionExtension, Notes {
    void start(const std::string& key, const std::string& number) override { note("start " + key + " " + number); }
    void trackAppLaunch() override { note("launch"); }
    void trackEvent(std::string_view name, const std::string& json) override { note(std::string(name) + " " + json); }
    std::string uid() const override { return "installation-7"; }
};

struct Videos : VideoExtension, Notes {
    void start(const std::string& key) override { note("start " + key); }
    std::string version() const override { return "1"; }
    void setActive(bool active) override { note(active ? "resume" : "pause"); }
    bool isReady() const override { return true; }
    void show(const std::string& placement) override { note("show " + placement); }
};

struct Store : StoreExtension, Notes {
    void initialize() override { note("initialize"); }
    void close() override { note("close"); }
    void getProducts(const std::vector<std::string>& ids) override {
        note("products " + Value(Value::List(ids.begin(), ids.end())).asText());
    }
    void buyProduct(const std::string& id, const std::string&) override { note("buy " + id); }
    void restorePurchases() override { note("restore"); }
    void consume(const StorePurchase& purchase) override { note("consume " + purchase.storeId); }
};

/// Gives the device this extension.
template <class Interface, class Scripted>
Ref<Scripted> plugIn() {
    const auto made = make<Scripted>();
    // The device and the test share this one object, which is how the test sees the game's calls.
    extension<Interface>() = made;
    return made;
}

/// Makes the machine a phone, and the build one for it.
inline Ref<DeviceServices> becomePhone(const std::string& manufacturer, const std::string& system = "a system") {
    platform().device().setIdentity({manufacturer, system, {1920, 1080, 480}});
    appConfig().DESKTOP = false;
    // The spelling must match exactly; another manufacturer leaves both GOOGLE_PLAY and IOS false.
    appConfig().GOOGLE_PLAY = manufacturer == "Android";
    appConfig().IOS = manufacturer == "iOS";
    const auto services = make<DeviceServices>();
    // The factory captures the Ref and returns the same object each time, so answers that the test
    // sets later still reach the game.
    platform().device().offerService(ZCommon::EXTENSION_ID, [services] { return services; });
    return services;
}

}  // namespace brinvale::scripted
