#include "client/service/login/KorvaneAppLogin.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogTag.h"
#include "client/service/connection/LoginPage.h"
#include "client/service/connection/Underway.h"
#include "client/service/login/DeviceToken.h"
#include "client/service/login/FBToken.h"
#include "client/service/login/GDPRConsent.h"
#include "client/service/login/KorvaneAccountConnect.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/MobilePlatformLoginHandler.h"
#include "client/service/login/storage/TokenStorage.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr const char* LANGUAGE_KEY = "language";
constexpr const char* DEVICE_PID_KEY = "device_pid";
// Earlier installations have left their token in the storage file.
constexpr const char* LOGIN_TOKEN_KEY = "login_token";
constexpr const char* LOGIN_PLATFORM_KEY = "login_platform";

std::string storedText(const std::string& key) { return KorvaneApp::storage().getItem(key).value_or(""); }

void forgetEarlierToken() {
    for (const char* key : {LOGIN_TOKEN_KEY, LOGIN_PLATFORM_KEY})
        if (KorvaneApp::storage().hasItem(key)) KorvaneApp::storage().setItem(key, std::nullopt);
}

/// The beginning of a reply that couldn't be read, as far as nothing in it can let anybody in.
std::string quotable(std::string_view reply) {
    const std::string_view beginning = firstCharacters(reply, 50);
    const std::size_t secret = std::min({beginning.find("session"), beginning.find("token"), beginning.find("device")});
    return secret == beginning.npos ? std::string(beginning) : std::string(beginning.substr(0, secret)) + "***";
}

}  // namespace

void KorvaneAppLogin::init() {
    _underway = make<Underway>();
    _connect = make<KorvaneAccountConnect>(*this);
}

void KorvaneAppLogin::setServer(const std::string& mobileServer) {
    url = mobileServer + "?a=mobile.login";
    forgottenUrl = mobileServer + "?a=mobile.forgotten";
    _connect->connectUrl = mobileServer + "?a=mobile.connect";
    _connect->chooseUrl = mobileServer + "?a=mobile.choose";
}

// Logins

KorvaneAppLogin::Result KorvaneAppLogin::device(const std::string& pid) {
    if (!pid.empty() && !appConfig().DEV)
        return rejected<Ref<KorvaneSessionData>>(Error("Only a development build logs in by a player's id."));
    return run(DEVICE, [&] { return _underway->hold(make<DeviceToken>(*this, pid)); });
}

KorvaneAppLogin::Result KorvaneAppLogin::loginTokenSession() {
    return run(loginPlatform(), [&] { return _underway->hold(make<LoginTokenLoader>(*this)); });
}

KorvaneAppLogin::Result KorvaneAppLogin::portal(const std::string& username, const std::string& password) {
    return run(PORTAL, [&] { return _underway->hold(make<PortalToken>(*this, username, password)); });
}

KorvaneAppLogin::Result KorvaneAppLogin::registerAccount(const std::string& username, const std::string& password) {
    return run(PORTAL, [&] { return _underway->hold(make<RegisterToken>(*this, username, password)); });
}

KorvaneAppLogin::Result KorvaneAppLogin::facebook() {
    return run(FACEBOOK, [&] {
        if (_isSwapping) logoutFacebook();
        return _underway->then<Bytes>(_underway->hold(make<FBToken>(*this)), [this](const std::string& accessToken) {
            return _underway->hold(make<LoginRequest>(*this, "facebook", accessToken));
        });
    });
}

KorvaneAppLogin::Result KorvaneAppLogin::mobilePlatformLogin(bool force) {
    const auto request = [&] {
        const auto signIn = [this](bool) { return MobilePlatformLoginHandler::login(*this, true); };
        if (!_isSwapping || !isMobilePlatformLogged()) return signIn(true);
        return _underway->then<Bytes>(MobilePlatformLoginHandler::logout(*this, true), signIn);
    };
    return run(MOBILE_PLATFORM_LOGIN, request, force);
}

void KorvaneAppLogin::abandon() {
    if (std::exchange(_runningType, {})) _underway = make<Underway>();
}

Promise<XmlDocument> KorvaneAppLogin::resetPassword(const std::string& username) {
    const auto request = make<KorvaneURLLoader>(*this, forgottenUrl, UrlVariables{{"email", username}});
    return _underway->then<XmlDocument>(_underway->hold(request), processXML);
}

KorvaneAppLogin::Result KorvaneAppLogin::run(std::string_view type, const std::function<Promise<Bytes>()>& request,
                                             bool force) {
    if (_runningType && !force)
        return rejected<Ref<KorvaneSessionData>>(Error("Login already running: " + *_runningType));

    _runningType = type;
    Promise<Bytes> reply = request();
    // The run ends with its reply, whatever the caller has done with the result by then.
    reply.always(on(this, "ended", [this, run = ++_runs] {
        if (run == _runs) _runningType.reset();
    }));
    return _underway->then<Ref<KorvaneSessionData>>(
        reply, [this, type = std::string(type)](const Bytes& text) { return createSession(text, type); });
}

// The reply

XmlDocument KorvaneAppLogin::processXML(const Bytes& reply) {
    const std::string_view text = asText(reply);
    XmlDocument document;
    try {
        document = XmlDocument::parse(text, "the server's reply");
    } catch (const Error&) {
        // Told below, without what the parser may quote.
    }
    if (!document || isWebPage("<" + std::string(document.root().name()))) {
        log.warnVerbose("Server response is malformed:\n{0}", {quotable(text)}, {LogTag::APP_INIT});
        if (isWebPage(firstCharacters(text, 255))) throw Error("Check internet connection.", HttpCall::NETWORK_ERROR);
        throw Error("Server response is malformed.");
    }

    const XmlNode root = document.root();
    if (root.textOf("result") == "ERROR")
        throw Error(std::string(root.textOf("desc")), parseLeadingInt(root.textOf("error_code")));
    return document;
}

Ref<KorvaneSessionData> KorvaneAppLogin::createSession(const Bytes& reply, const std::string& type) {
    if (!sessionDataFactory) throw Error("Session data factory not set up!");
    const XmlDocument document = processXML(reply);
    const Ref<KorvaneSessionData> session = sessionDataFactory();
    session->parseFrom(document);
    if (session->gdprOk()) GDPRConsent::clearSends();
    if (!session->errorMessage().empty()) throw Error(session->errorMessage());

    _session = session;
    remember(*session, type);
    const bool staysWithGoogle = !_isSwapping || type == MOBILE_PLATFORM_LOGIN;
    if (_isSwapping) endSwapping(type);
    if (staysWithGoogle && isMobilePlatformLogged() && !MobilePlatformLoginHandler::isLogged())
        MobilePlatformLoginHandler::signInWithoutGameLogin(*this, true);
    return session;
}

void KorvaneAppLogin::remember(const KorvaneSessionData& session, const std::string& type) {
    // The device id first: it is all that a guest has when the token is lost.
    if (!session.deviceId().empty()) {
        const std::string pid = toText(session.pid());
        KorvaneApp::storage().setItem(std::string(DeviceToken::DEVICE_ID), session.deviceId());
        if (type == DEVICE)
            KorvaneApp::storage().setItem(DEVICE_PID_KEY, pid);
        else if (storedText(DEVICE_PID_KEY) == pid)
            clearDeviceProgress();  // who has a login of their own isn't this device's guest any more
    }
    if (session.loginToken().empty())
        setLogged(type, true);
    else
        setLoginToken(session.loginToken(), type);
    if (type != DEVICE) return;
    for (const std::string_view platform : {FACEBOOK, PORTAL, MOBILE_PLATFORM_LOGIN}) setLogged(platform, false);
}

void KorvaneAppLogin::endSwapping(const std::string& type) {
    if (type != FACEBOOK) logoutFacebook();
    if (type != MOBILE_PLATFORM_LOGIN && isMobilePlatformLogged()) MobilePlatformLoginHandler::logout(*this, true);
    if (type != PORTAL) setPortalLogged(false);
    _isSwapping = false;
}

void KorvaneAppLogin::logoutFacebook() {
    if (!isFacebookLogged()) return;
    FBToken::logout();
    setFacebookLogged(false);
}

// What the device remembers

bool KorvaneAppLogin::hasToken() const {
    if (_isSwapping) return false;
    return KorvaneApp::storage().hasItem(LOGIN_TOKEN_KEY) || TokenStorage::isLogged() || TokenStorage::hasStoredLogin();
}

std::string KorvaneAppLogin::token() const {
    const std::string earlier = storedText(LOGIN_TOKEN_KEY);
    Secrets::add(earlier);
    return earlier.empty() ? TokenStorage::token() : earlier;
}

std::string KorvaneAppLogin::loginPlatform() const {
    const std::string earlier = storedText(LOGIN_PLATFORM_KEY);
    return earlier.empty() ? TokenStorage::tokenPlatform() : earlier;
}

void KorvaneAppLogin::setLoginToken(const std::string& token, std::string_view platform) {
    if (!token.empty()) setLogged(platform, true);
    TokenStorage::store(token, std::string(platform));
    // It would hide this one for ever, and bring back the account that the player has left.
    if (TokenStorage::isLogged() && TokenStorage::hasStoredLogin()) forgetEarlierToken();
}

void KorvaneAppLogin::clearToken() {
    forgetEarlierToken();
    _session = nullptr;
    TokenStorage::clear();
}

std::string KorvaneAppLogin::deviceId() const { return DeviceToken::getDeviceIdFromStorage(); }
std::string KorvaneAppLogin::language() const { return storedText(LANGUAGE_KEY); }
void KorvaneAppLogin::setLanguage(const std::string& code) { KorvaneApp::storage().setItem(LANGUAGE_KEY, code); }
bool KorvaneAppLogin::hasDeviceProgress() const { return KorvaneApp::storage().hasItem(DEVICE_PID_KEY); }
void KorvaneAppLogin::clearDeviceProgress() { KorvaneApp::storage().setItem(DEVICE_PID_KEY, std::nullopt); }

bool KorvaneAppLogin::isLogged(std::string_view platform) const { return storedText(std::string(platform)) == "1"; }

void KorvaneAppLogin::setLogged(std::string_view platform, bool logged) {
    if (platform == GOOGLE_PLAY || platform == IOS) platform = MOBILE_PLATFORM_LOGIN;
    if (platform == FACEBOOK || platform == PORTAL || platform == MOBILE_PLATFORM_LOGIN)
        KorvaneApp::storage().setItem(std::string(platform), logged ? "1" : "0");
}

}  // namespace brinvale
