#pragma once

#include <string>
#include <string_view>

#include "client/service/connection/RepeatLoader.h"

namespace brinvale {

class KorvaneAppLogin;

/// A request of the login library, under way from the moment it is made. Each attempt also tells the device, the
/// language, the client's version, and a consent or refusal that the server hasn't recorded yet.
class KorvaneURLLoader : public RepeatLoader {
public:
    /// The note tells requests apart in the log.
    KorvaneURLLoader(const KorvaneAppLogin& login, std::string url, UrlVariables fields, std::string note = {});
    void init() override { start(); }

    /// "android" or "ios"; the server knows no third.
    static std::string platform();
    /// The common fields but the consent.
    static void addDeviceFields(UrlVariables& fields, const KorvaneAppLogin& login);

    Promise<Bytes> start(std::optional<UrlVariables> fields = std::nullopt) override;
    std::string getDebugInfo() const override { return RepeatLoader::getDebugInfo() + _note; }

protected:
    void addField(const std::string& name, const std::string& value) { _fields.set(name, value); }
    void logError(const std::string& reason) override;

private:
    const KorvaneAppLogin& _login;  // holds its requests
    UrlVariables _fields;
    std::string _note;
};

/// A login of one kind. A password lives no longer than its request.
struct LoginRequest : KorvaneURLLoader {
    LoginRequest(const KorvaneAppLogin& login, const std::string& type, const std::string& identity,
                 const std::optional<std::string>& credentials = std::nullopt);
};

struct LoginTokenLoader : LoginRequest {
    explicit LoginTokenLoader(const KorvaneAppLogin& login);
};

struct PortalToken : LoginRequest {
    PortalToken(const KorvaneAppLogin& login, const std::string& username, const std::string& password)
        : LoginRequest(login, "email", username, password) {}
};

struct RegisterToken : LoginRequest {
    RegisterToken(const KorvaneAppLogin& login, const std::string& username, const std::string& password)
        : LoginRequest(login, "registration", username, password) {}
};

}  // namespace brinvale
