/*
 * Forwards login, sharing and activation to the phone's Facebook kit, if there is one. Each call
 * looks the kit up through isSupported() before using it. The caller's callbacks are kept here
 * while the kit works, and its answers come back through onReady() and onLoginAnswer(), which
 * empty the slot before calling.
 */
#include "ext/ExtFB.h"

#include "base/Log.h"
#include "platform/Extension.h"

namespace brinvale {

namespace {

struct FacebookSettings {
    std::string applicationId;
};

const Ref<FacebookExtension>& facebookKit() { return extension<FacebookExtension>(); }

}  // namespace

// Read when initialize() runs, so it has to be set before that.
std::string& ExtFB::applicationId() { return ProcessState::of<FacebookSettings>().applicationId; }
bool ExtFB::isSupported() { return facebookKit() != nullptr; }

void ExtFB::initialize(Callback<> onReady) {
    // Stored before the kit is asked. If the kit is missing or refuses, the callback stays here
    // uncalled.
    _initCallback = std::move(onReady);
    log.debug("Facebook is supported: {0}", {isSupported()});
    if (!isSupported()) return;
    if (!facebookKit()->initialize(applicationId(), on<&ExtFB::onReady>(this)))
        return log.debug("Facebook has refused to initialize");
    // Sent as soon as the kit accepts, without waiting for onReady().
    facebookKit()->logEvent("fb_mobile_activate_app");
}

void ExtFB::onReady() {
    log.debug("Facebook {0} is ready", {facebookKit()->version()});
    // Emptying the slot first ensures a single call, and lets the callback run initialize() again
    // without losing its new callback.
    std::exchange(_initCallback, nullptr)();
}

void ExtFB::logInWithReadPermissions(const std::vector<std::string>& permissions,
                                     Callback<const ExtFBResponse&> callback) {
    log.debug("Logging in for {0}", {Value::List(permissions.begin(), permissions.end())});
    logIn(FacebookExtension::Access::READ, permissions, std::move(callback));
}

void ExtFB::logInWithPublishPermissions(const std::vector<std::string>& permissions,
                                        Callback<const ExtFBResponse&> callback) {
    logIn(FacebookExtension::Access::PUBLISH, permissions, std::move(callback));
}

void ExtFB::logIn(FacebookExtension::Access access, const std::vector<std::string>& permissions,
                  Callback<const ExtFBResponse&> callback) {
    // Here the callback runs before logIn() returns; success and canceled are both false, and only
    // the message tells why.
    if (!isSupported()) return callback({.errorMessage = "Facebook is not supported on this device."});
    // There is one slot for both kinds of login: a second login before the answer replaces the
    // first one's callback, which is then never called.
    _loginCallback = std::move(callback);
    facebookKit()->logIn(access, permissions, on<&ExtFB::onLoginAnswer>(this));
}

void ExtFB::onLoginAnswer(const ExtFBResponse& response) { std::exchange(_loginCallback, nullptr)(response); }

void ExtFB::logOut() {
    if (isSupported()) facebookKit()->logOut();
}

// An empty token stands for a missing kit.
std::string ExtFB::accessToken() const { return isSupported() ? facebookKit()->accessToken() : ""; }

void ExtFB::share(const std::string& contentUrl, const std::string& contentTitle) {
    if (isSupported()) facebookKit()->shareLink(contentUrl, contentTitle);
}

}  // namespace brinvale
