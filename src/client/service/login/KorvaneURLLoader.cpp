#include "client/service/login/KorvaneURLLoader.h"

#include "base/Log.h"
#include "client/service/login/DeviceToken.h"
#include "client/service/login/GDPRConsent.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "zcommon/ZCommon.h"

namespace brinvale {

KorvaneURLLoader::KorvaneURLLoader(const KorvaneAppLogin& login, std::string url, UrlVariables fields, std::string note)
    : RepeatLoader(std::move(url), true), _login(login), _fields(std::move(fields)), _note(std::move(note)) {
    setFails(3);
}

std::string KorvaneURLLoader::platform() {
    return ZCommon::getInstance().isSupported() && ZCommon::isIOS() ? "ios" : "android";
}

void KorvaneURLLoader::addDeviceFields(UrlVariables& fields, const KorvaneAppLogin& login) {
    fields.set("device_id", DeviceToken::getDeviceId());
    fields.set("platform", platform());
    fields.set("game_lang", login.language());
    if (!login.CLIENT_VERSION.empty()) fields.set("version", login.CLIENT_VERSION);
}

Promise<Bytes> KorvaneURLLoader::start(std::optional<UrlVariables> fields) {
    if (fields) _fields = std::move(*fields);
    UrlVariables sent = _fields;
    addDeviceFields(sent, _login);
    if (GDPRConsent::sendYes() || GDPRConsent::sendNo()) sent.set("gdpr", GDPRConsent::sendYes() ? "yes" : "no");
    return RepeatLoader::start(std::move(sent));
}

void KorvaneURLLoader::logError(const std::string& reason) { log.warn("{0}", {reason}); }

LoginRequest::LoginRequest(const KorvaneAppLogin& login, const std::string& type, const std::string& identity,
                           const std::optional<std::string>& credentials)
    : KorvaneURLLoader(login, login.url, {{"login_type", type}, {"identity", identity}}, " Login type: " + type) {
    if (credentials) addField("credentials", *credentials);
}

LoginTokenLoader::LoginTokenLoader(const KorvaneAppLogin& login) : LoginRequest(login, "login_token", login.token()) {}

}  // namespace brinvale
