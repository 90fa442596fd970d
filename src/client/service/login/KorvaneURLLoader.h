#pragma once

#include <string>
#include <string_view>

#include "client/service/connection/RepeatLoader.h"

namespace brinvale {

class KorvaneAppLogin;

/// A request of the login library. Each attempt also tells the device, the language, the client's version, and a
/// consent or refusal that the server hasn't recorded yet.
class KorvaneURLLoader : public RepeatLoader {
public:
    /// The note tells requests apart in the log.
    KorvaneURLLoader(const KorvaneAppLogin& login, std::string url, std::string note = {});

    /// "android" or "ios"; the server knows no third.
    static std::string platform();
    /// The common fields but the consent.
    static void addDeviceFields(UrlVariables& fields, const KorvaneAppLogin& login);

    Promise<Bytes> start(std::optional<UrlVariables> fields = std::nullopt) override;
    std::string getDebugInfo() const override { return RepeatLoader::getDebugInfo() + _note; }

protected:
    void logError(const std::string& reason) override;

private:
    const KorvaneAppLogin& _login;  // holds its requests
    std::string _note;
    UrlVariables _fields;
};

/// A login of one kind, under way from the moment it is made.
class LoginRequest : public KorvaneURLLoader {
public:
    LoginRequest(const KorvaneAppLogin& login, const std::string& type, const std::string& identity,
                 const std::optional<std::string>& credentials = std::nullopt);
    void init() override { start(std::move(_first)); }

private:
    UrlVariables _first;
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
