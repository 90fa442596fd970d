#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Promise.h"
#include "client/service/login/KorvaneSessionData.h"
#include "platform/Bytes.h"

namespace brinvale {

class KorvaneAccountConnect;
class Underway;
class XmlDocument;

/// Finds out who the player is: runs one login at a time, makes a session of the server's reply, and remembers on the
/// device what the next launch needs. Cancelling a login's promise doesn't stop the login, nor what it stores.
class KorvaneAppLogin : public Object {
public:
    using Result = Promise<Ref<KorvaneSessionData>>;

    // The kinds of login, and the platforms that a token is stored with.
    static constexpr std::string_view DEVICE = "DEVICE";
    static constexpr std::string_view FACEBOOK = "FACEBOOK";
    static constexpr std::string_view PORTAL = "PORTAL";
    static constexpr std::string_view MOBILE_PLATFORM_LOGIN = "MOBILE_PLATFORM_LOGIN";
    // What earlier installations call the last one.
    static constexpr std::string_view GOOGLE_PLAY = "google_play";
    static constexpr std::string_view IOS = "ios";

    // The start-up sets these.
    std::string CLIENT_VERSION;  ///< not sent while it is empty
    std::string url, forgottenUrl;
    std::function<Ref<KorvaneSessionData>()> sessionDataFactory = KorvaneSessionData::createNew;
    /// Sets the addresses of all four actions, those of connect() too.
    void setServer(const std::string& mobileServer);

    const std::vector<std::string> fbPermissions{"public_profile", "user_friends"};

    void init() override;

    // Logins. While one runs, the next is refused.
    /// As this device's guest; development builds may name any player.
    Result device(const std::string& pid = {});
    Result loginTokenSession();
    Result portal(const std::string& username, const std::string& password);
    Result registerAccount(const std::string& username, const std::string& password);
    Result facebook();
    /// With the phone's own account. A forced one takes the place of a login that runs.
    Result mobilePlatformLogin(bool force = false);

    /// Ends a login that is still running, unheard.
    void abandon();

    /// Asks the server to send a mail; no login, and nothing is stored.
    Promise<XmlDocument> resetPassword(const std::string& username);
    KorvaneAccountConnect& connect() const { return *_connect; }

    /// With swapping, the next run asks who wants to play. Nothing stored is forgotten.
    void logout(bool swappingAccounts = false) { _isSwapping |= swappingAccounts; }
    void cancelSwappingAccounts() { _isSwapping = false; }
    bool swappingAccounts() const { return _isSwapping; }

    /// Never while accounts are swapped.
    bool hasToken() const;
    std::string token() const;
    std::string loginPlatform() const;
    void setLoginToken(const std::string& token, std::string_view platform);
    void clearToken();

    // Of the last session; empty and 0 before the first.
    std::string sessionId() const { return _session ? _session->sessionId() : ""; }
    std::int32_t pid() const { return _session ? _session->pid() : 0; }

    /// The id that the server has given this device, or empty.
    std::string deviceId() const;
    /// Empty until one is chosen.
    std::string language() const;
    void setLanguage(const std::string& code);

    bool isLoggedViaDevice() const { return loginPlatform() == DEVICE; }
    /// Whether a guest has played on this device, whom its id alone leads back to their harbour.
    bool hasDeviceProgress() const;
    void clearDeviceProgress();

    bool isFacebookLogged() const { return isLogged(FACEBOOK); }
    bool isPortalLogged() const { return isLogged(PORTAL); }
    bool isMobilePlatformLogged() const { return isLogged(MOBILE_PLATFORM_LOGIN); }
    bool isAnythingLogged() const { return isFacebookLogged() || isMobilePlatformLogged() || isPortalLogged(); }
    void setFacebookLogged(bool logged) { setLogged(FACEBOOK, logged); }
    void setPortalLogged(bool logged) { setLogged(PORTAL, logged); }
    void setMobilePlatformLogged(bool logged) { setLogged(MOBILE_PLATFORM_LOGIN, logged); }

    /// Reads a reply of any of the four actions. Throws the server's refusal, and for what isn't XML.
    static XmlDocument processXML(const Bytes& reply);

    /// Holds the library's requests and sign-ins until they have ended.
    Underway& underway() const { return *_underway; }

private:
    /// Refuses when a login runs; otherwise asks for the reply and makes a session of it.
    Result run(std::string_view type, const std::function<Promise<Bytes>()>& request, bool force = false);
    Ref<KorvaneSessionData> createSession(const Bytes& reply, const std::string& type);
    void remember(const KorvaneSessionData& session, const std::string& type);
    void endSwapping(const std::string& type);
    void logoutFacebook();
    bool isLogged(std::string_view platform) const;
    void setLogged(std::string_view platform, bool logged);

    Ref<Underway> _underway;
    Ref<KorvaneAccountConnect> _connect;
    Ref<KorvaneSessionData> _session;
    std::optional<std::string> _runningType;
    int _runs = 0;
    bool _isSwapping = false;
};

}  // namespace brinvale
