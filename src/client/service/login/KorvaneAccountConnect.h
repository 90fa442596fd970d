#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "base/Promise.h"
#include "platform/Bytes.h"

namespace brinvale {

class KorvaneAppLogin;
class XmlDocument;

struct KorvaneConnectResultAccount {
    std::int32_t pid = 0;
    std::int32_t korvaneId = 0;
    std::string sessionId, loginToken;
    std::string name;
    std::int32_t level = 0;
};

/// What the server has made of the wish to link the account with an identity.
struct KorvaneConnectResult {
    std::string status;
    std::optional<KorvaneConnectResultAccount> actualResult;     ///< the account that this device plays
    std::optional<KorvaneConnectResultAccount> connectedResult;  ///< the one that the identity belongs to
    std::string freshDeskURL;                                    ///< where to ask for help
    std::string platform;                                        ///< of the identity

    bool isOK() const { return status == "ok"; }
    /// The identity belongs to another player: one of the two accounts must be chosen.
    bool isConflict() const { return status == "conflict"; }
    bool isUnableToResolve() const { return status == "unable_to_resolve"; }
    std::int32_t getActualResultPID() const { return actualResult ? actualResult->pid : 0; }

    bool isFacebookPlatform() const;
    bool isPortalPlatform() const;
    bool isMobileLoginPlatform() const;
    bool isGooglePlayPlatform() const;
    bool isIOSPlatform() const;
};

/// Links the account that is being played with an e-mail address, Facebook or Google, so that other devices can reach
/// it. What the server accepts is stored whether or not anybody still waits for the answer.
class KorvaneAccountConnect : public Object {
public:
    using Result = Promise<KorvaneConnectResult>;

    explicit KorvaneAccountConnect(KorvaneAppLogin& login) : _login(login) {}

    std::string connectUrl, chooseUrl;

    Result portal(const std::string& username, const std::string& password, bool registers);
    Result facebook();
    /// Waits for Google without a limit.
    Result mobilePlatformConnect();
    Promise<bool> mobilePlatformSignOut();

    /// Settles a conflict: keeps the device's account, or takes the other one.
    Promise<XmlDocument> choose(const KorvaneConnectResult& conflict, bool chooseDevice);

    /// A login has told that the player has an e-mail address. The device that took them for its guest notes it.
    void hearOfAddress();

    /// How a request names the account that is being played.
    OrderedMap<std::string, std::string> accountFields() const;

private:
    Promise<Bytes> send(OrderedMap<std::string, std::string> fields, const std::string& type,
                        const std::string& identity);
    Result resultOf(Promise<Bytes> reply, std::string_view platform);
    /// From now on the device logs in to this account, and is no longer a guest's.
    void adopt(const KorvaneConnectResultAccount& account, std::string_view platform);

    KorvaneAppLogin& _login;  // holds this
};

}  // namespace brinvale
