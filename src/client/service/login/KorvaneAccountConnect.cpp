/*
 * Connects the account that is logged in with another identity: a portal login, Facebook or the
 * mobile platform's own. Each way ends in a reply from the server that resultOf() reads. An
 * accepted connection is taken over into the login at once, while any other result goes back to
 * the caller with the login unchanged. If that result names two accounts, choose() sends the
 * player's decision and then takes over the connected identity. Both paths change the login
 * through adopt().
 */
#include "client/service/login/KorvaneAccountConnect.h"

#include "base/Numbers.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/connection/Underway.h"
#include "client/service/login/FBToken.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/service/login/KorvaneURLLoader.h"
#include "client/service/login/MobilePlatformLoginHandler.h"
#include "platform/Json.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

std::optional<KorvaneConnectResultAccount> accountOf(const XmlNode& player, bool withLooks) {
    // A missing element gives no account, which callers must tell apart from an account with empty
    // fields.
    if (!player) return std::nullopt;
    KorvaneConnectResultAccount account{.pid = parseLeadingInt(player.textOf("pid")),
                                        .korvaneId = parseLeadingInt(player.textOf("korvane_id")),
                                        .sessionId = std::string(player.textOf("session_id")),
                                        .loginToken = std::string(player.textOf("login_token"))};
    // Registered as soon as they are read, before the account is passed on.
    Secrets::add(account.sessionId);
    Secrets::add(account.loginToken);
    if (withLooks) {
        account.name = player.textOf("name");
        account.level = parseLeadingInt(player.textOf("level"));
    }
    return account;
}

/// For the log: nothing that would let anybody in.
std::string describeAccount(const KorvaneConnectResultAccount& account) {
    return Json(Json::Members{{"pid", account.pid},
                              {"korvaneId", account.korvaneId},
                              {"name", account.name},
                              {"level", account.level}})
        .write();
}

// Posts both accounts with their credentials, while the description handed to the loader is built
// from describeAccount(), which leaves the credentials out.
struct ChooseAccount : KorvaneURLLoader {
    ChooseAccount(const KorvaneAppLogin& login, const std::string& url, const KorvaneConnectResultAccount& actual,
                  const KorvaneConnectResultAccount& connected, const std::string& actualSelected)
        : KorvaneURLLoader(login, url, {},
                           " Type: choose\nDevice: " + describeAccount(actual) +
                               "\nConnected: " + describeAccount(connected) + "\nactual_selected: " + actualSelected) {
        addAccount("actual_", actual);
        addAccount("connected_", connected);
        addField("actual_selected", actualSelected);
    }

    void addAccount(const std::string& prefix, const KorvaneConnectResultAccount& account) {
        // The prefix keeps the two accounts apart in one form: "actual_" gives actual_pid,
        // "connected_" gives connected_pid.
        addField(prefix + "pid", toText(account.pid));
        addField(prefix + "session_id", account.sessionId);
        addField(prefix + "login_token", account.loginToken);
    }
};

}  // namespace

bool KorvaneConnectResult::isFacebookPlatform() const { return platform == KorvaneAppLogin::FACEBOOK; }
bool KorvaneConnectResult::isPortalPlatform() const { return platform == KorvaneAppLogin::PORTAL; }
bool KorvaneConnectResult::isMobileLoginPlatform() const { return platform == KorvaneAppLogin::MOBILE_PLATFORM_LOGIN; }

bool KorvaneConnectResult::isGooglePlayPlatform() const {
    // The mobile platform login stands for Google Play on Android and for iOS on Apple's devices,
    // so one result can answer yes both here and to isMobileLoginPlatform().
    return platform == KorvaneAppLogin::GOOGLE_PLAY || (isMobileLoginPlatform() && appConfig().isAndroid());
}

bool KorvaneConnectResult::isIOSPlatform() const {
    return platform == KorvaneAppLogin::IOS || (isMobileLoginPlatform() && appConfig().isIos());
}

OrderedMap<std::string, std::string> KorvaneAccountConnect::accountFields() const {
    return {{"pid", toText(_login.pid())}, {"session_id", _login.sessionId()}, {"login_token", _login.token()}};
}

Promise<Bytes> KorvaneAccountConnect::send(UrlVariables fields, const std::string& type, const std::string& identity) {
    // The fields are a copy of the caller's own. What identity holds depends on the type: the user
    // name for the portal, the access token for Facebook.
    fields.set("connect_type", type);
    fields.set("identity", identity);
    return _login.underway().hold(
        make<KorvaneURLLoader>(_login, connectUrl, std::move(fields), " Login type: " + type));
}

KorvaneAccountConnect::Result KorvaneAccountConnect::portal(const std::string& username, const std::string& password,
                                                            bool registers) {
    // Registering and connecting differ in nothing but the connect type.
    UrlVariables fields = accountFields();
    fields.set("credentials", password);
    return resultOf(send(fields, registers ? "connect-with-registration" : "connect-with-email", username),
                    KorvaneAppLogin::PORTAL);
}

KorvaneAccountConnect::Result KorvaneAccountConnect::facebook() {
    // The account's fields are copied now, before the player signs in at Facebook, so the request
    // names the account that was logged in when facebook() was called.
    const auto request = [this, fields = accountFields()](const std::string& accessToken) {
        return send(fields, "connect-with-facebook", accessToken);
    };
    Underway& underway = _login.underway();
    // Two steps in a row: the sign-in gives the access token, and only then is the connect request
    // made with it.
    return resultOf(underway.then<Bytes>(underway.hold(make<FBToken>(_login)), request), KorvaneAppLogin::FACEBOOK);
}

KorvaneAccountConnect::Result KorvaneAccountConnect::mobilePlatformConnect() {
    // The handler makes the request itself, but its reply has the same form and is read by the
    // same resultOf().
    return resultOf(MobilePlatformLoginHandler::connect(_login, connectUrl, false),
                    KorvaneAppLogin::MOBILE_PLATFORM_LOGIN);
}

Promise<bool> KorvaneAccountConnect::mobilePlatformSignOut() {
    return MobilePlatformLoginHandler::logout(_login, true);
}

KorvaneAccountConnect::Result KorvaneAccountConnect::resultOf(Promise<Bytes> reply, std::string_view platform) {
    return _login.underway().then<KorvaneConnectResult>(reply, [this, platform](const Bytes& text) {
        const XmlDocument document = KorvaneAppLogin::processXML(text);
        const XmlNode answer = document.root();
        // Its presence also decides whether the name and level of the actual player are read, as
        // they matter when two accounts are set side by side.
        const XmlNode connected = answer.child("connected_player");
        const KorvaneConnectResult result{
            .status = std::string(answer.textOf("status")),
            .actualResult = accountOf(answer.child("actual_player"), static_cast<bool>(connected)),
            .connectedResult = accountOf(connected, true),
            .freshDeskURL = std::string(answer.textOf("freshdesk_url")),
            .platform = std::string(platform)};
        // Nothing is adopted here, so the player stays in the present account until choose() has
        // been answered.
        if (!result.isOK()) return result;
        // adopt() needs an account; an accepted reply without one would otherwise read an empty
        // optional.
        if (!result.actualResult) throw Error("The server has accepted the connection, but names no account.");
        adopt(*result.actualResult, platform);
        return result;
    });
}

Promise<XmlDocument> KorvaneAccountConnect::choose(const KorvaneConnectResult& conflict, bool chooseDevice) {
    // Both are needed, as the request carries the credentials of each. A result without a conflict
    // is turned down before anything is sent.
    if (!conflict.actualResult || !conflict.connectedResult)
        return rejected<XmlDocument>(Error("There are no two accounts to choose from."));

    // "1" keeps the device's account, "0" the connected one.
    const auto request = make<ChooseAccount>(_login, chooseUrl, *conflict.actualResult, *conflict.connectedResult,
                                             chooseDevice ? "1" : "0");
    // The conflict is captured by value, since the caller's object may be gone when the reply
    // comes.
    return _login.underway().then<XmlDocument>(_login.underway().hold(request), [this, conflict](const Bytes& text) {
        // Read before the login is touched, so an error thrown here leaves the token and platform
        // as they were.
        XmlDocument answer = KorvaneAppLogin::processXML(text);
        // Whichever account was kept, the identity's token leads to it now.
        adopt(*conflict.connectedResult, conflict.platform);
        return answer;
    });
}

void KorvaneAccountConnect::hearOfAddress() {
    // The empty account carries no token, so adopt() keeps the present one and changes only the
    // platform to the portal. A login that isn't by device is left as it is.
    if (_login.isLoggedViaDevice()) adopt({}, KorvaneAppLogin::PORTAL);
}

void KorvaneAccountConnect::adopt(const KorvaneConnectResultAccount& account, std::string_view platform) {
    // An empty token means that the server gave no new one. The old token is then set again,
    // because the platform has to change along with it.
    _login.setLoginToken(account.loginToken.empty() ? _login.token() : account.loginToken, platform);
    _login.clearDeviceProgress();
}

}  // namespace brinvale
