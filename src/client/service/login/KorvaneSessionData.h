#pragma once

#include <cstdint>
#include <string>

#include "base/Object.h"

namespace brinvale {

class XmlNode;

/// What the login library needs to know of a session. The game's own session derives from it and reads the reply.
class KorvaneSessionData : public Object {
public:
    static Ref<KorvaneSessionData> createNew() { return make<KorvaneSessionData>(); }

    virtual void parseFrom(const XmlNode&) {}

    std::int32_t pid() const { return _pid; }
    const std::string& sessionId() const { return _sessionId; }
    /// For the next login; empty when the stored one stays.
    const std::string& loginToken() const { return _loginToken; }
    /// One that the server has given this device, or empty.
    const std::string& deviceId() const { return _deviceId; }
    /// The server has recorded the player's consent or refusal.
    bool gdprOk() const { return _gdprOk; }
    /// With one, the login fails.
    const std::string& errorMessage() const { return _errorMessage; }

protected:
    std::int32_t _pid = 0;
    std::string _sessionId, _loginToken, _deviceId, _errorMessage;
    bool _gdprOk = false;
};

}  // namespace brinvale
