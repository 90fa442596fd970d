#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/service/login/KorvaneSessionData.h"

namespace brinvale {

/// The session of one login: who plays, where the server and the content are, and what is switched on. It is made from
/// the reply to the mobile login and lasts until the next restart.
class SessionData : public KorvaneSessionData {
public:
    static Ref<KorvaneSessionData> createNew() { return make<SessionData>(); }

    void parseFrom(const XmlNode& reply) override;

    /// The game login gives a new id, which counts from then on.
    void setSessionId(std::string sessionId);

    /// A debug session takes logical asset paths as file names.
    bool isDebug() const { return _isDebug; }
    bool isTester() const { return _isTester; }
    void setTester(bool isTester) { _isTester = isTester; }
    bool versionsEnabled() const { return _versionsEnabled; }
    bool enabledCRCChecks() const { return _enabledCRCChecks; }
    bool disablePayments() const { return _disablePayments; }
    bool showStoreButtons() const { return _showStoreButtons; }

    // The content servers' addresses: those of the primary set until the switch to the secondary one.
    const std::string& contentURL() const { return _cdn.content; }
    const std::string& filelistURL() const { return _cdn.filelist; }
    const std::string& locaFilelistURL() const { return _cdn.locaFilelist; }
    const std::string& definitionFilelistURL() const { return _cdn.definitionFilelist; }
    bool usingPrimaryCDN() const { return _cdn.content == _primary.content; }
    bool usingSecondaryCDN() const { return _cdn.content == _secondary.content; }
    /// There is one switch in a session, and none back.
    bool canSwitchToSecondaryCDN() const { return usingPrimaryCDN() && !usingSecondaryCDN(); }
    void switchToSecondaryCDN();

    // The game server's actions.
    const std::string& serverURL() const { return _serverURL; }
    std::string loginURL() const { return _serverURL + "?a=client.login"; }
    std::string updateURL() const { return _serverURL + "?a=client.update"; }
    std::string synchronizeURL() const { return _serverURL + "?a=client.synchronize"; }
    std::string friendlistURL() const { return _serverURL + "?a=client.friendlist"; }
    std::string friendSyncURL() const { return _serverURL + "?a=ajax.friendSync"; }
    std::string newsURL() const { return _serverURL + "?a=index.news"; }
    std::string ckpsURL() const { return _serverURL + "?a=mobile.payment"; }
    std::string paymentPingURL() const { return _serverURL + "?a=ajax.payment_ping"; }

    /// The game's UI package: its hashed file name below contentURL(), and its check sum.
    const std::string& mobileUIURL() const { return _mobileUIURL; }
    std::uint32_t mobileUIURLCrc() const { return _mobileUIURLCrc; }

    const std::string& localizationCode() const { return _localizationCode; }
    /// The logical path of a localization file: "CSV/EN/localization.csv".
    std::string createLocalizationUrlForFile(std::string_view file) const;

    const std::string& logger() const { return _logger; }  ///< where error reports go
    const std::string& platform() const { return _platform; }
    const std::string& environment() const { return _environment; }
    const std::string& portalURL() const { return _portalURL; }

    /// The address of a friend's picture; empty when there is none or pictures are switched off.
    std::string getAvatarURL(std::string_view facebookGameId) const;

    /// For the log; leaves out what would let others into the session.
    std::string toString() const;

private:
    struct Cdn {
        std::string content, filelist, locaFilelist, definitionFilelist;
    };

    bool _isDebug = false;
    bool _isTester = false;
    bool _versionsEnabled = false;
    bool _enabledCRCChecks = false;
    bool _disablePayments = false;
    bool _showStoreButtons = false;
    bool _getAvatar = false;
    Cdn _cdn, _primary, _secondary;
    std::string _serverURL;
    std::string _mobileUIURL;
    std::uint32_t _mobileUIURLCrc = 0;
    std::string _localizationCode;
    std::string _logger;
    std::string _platform = "mobile";
    std::string _environment;
    std::string _portalURL, _portalAvatarURL;
    std::string _domain, _userAgent;
};

}  // namespace brinvale
