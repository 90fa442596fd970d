/*
 * Fills the session from the server's login reply and derives addresses from it. parseFrom() comes
 * first; the other methods work on the fields that it sets, and setSessionId() may later replace
 * the id. The content addresses are kept three times: the two sets as received, and the current
 * one that the getters read, which starts as the primary set.
 */
#include "client/config/SessionData.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr std::size_t SHORTEST_DEVICE_ID = 15;

}  // namespace

void SessionData::parseFrom(const XmlNode& reply) {
    const auto text = [&](std::string_view name) { return std::string(reply.textOf(name)); };
    // Only the exact text "1" switches something on; "true" leaves it off.
    const auto isOn = [&](std::string_view name) { return reply.textOf(name) == "1"; };
    const auto textOr = [&](std::string_view name, std::string otherwise) {
        return reply.child(name) ? text(name) : otherwise;
    };
    // Empty text counts as missing here, whereas textOr() above takes any element that is there,
    // even an empty one.
    const auto address = [&](const std::string& name, const std::string& otherwise) {
        const std::string given = text(name);
        return given.empty() ? otherwise : given;
    };
    const auto cdn = [&](const std::string& set, const Cdn& otherwise) {
        return Cdn{address("content_url" + set, otherwise.content), address("filelist_url" + set, otherwise.filelist),
                   address("loca_filelist_url" + set, otherwise.locaFilelist),
                   address("definition_filelist_url" + set, otherwise.definitionFilelist)};
    };

    _pid = parseLeadingInt(reply.textOf("pid"));
    setSessionId(text("session_id"));
    // An id of 14 characters is ignored and the one already held stays; one of 15 replaces it.
    if (reply.textOf("device_id").size() >= SHORTEST_DEVICE_ID) _deviceId = text("device_id");
    _loginToken = textOr("login_token", _loginToken);
    Secrets::add(_loginToken);
    // The element's presence counts, not its text, and a reply without it leaves an earlier true
    // in place.
    if (reply.child("gdpr_ok")) _gdprOk = true;

    _isDebug = !reply.textOf("debug").empty();  // any text, even "0"
    _isTester = isOn("tester");
    _versionsEnabled = isOn("versions_enabled");
    _enabledCRCChecks = isOn("crc_enabled");
    _disablePayments = isOn("disable_payments");
    _showStoreButtons = isOn("show_store_buttons");
    _getAvatar = isOn("get_avatar");

    _primary = cdn("1", {});
    // The fallback works address by address: a second set with only "content_url2" has its own
    // content address but the primary file lists. Without "content_url2" both content addresses
    // are equal, and canSwitchToSecondaryCDN() says no.
    _secondary = cdn("2", _primary);  // who names only one server has no other to switch to
    _cdn = _primary;
    _serverURL = text("server_url");
    _mobileUIURL = text("mobile_ui");
    // A 32-bit check sum can reach 4294967295, beyond a signed 32-bit int, so it is read as a real
    // number first.
    _mobileUIURLCrc = toUint32(parseReal(reply.textOf("mobile_ui_crc")));
    _localizationCode = text("lang");
    _logger = text("logger");
    _platform = textOr("platform", "mobile");
    _environment = text("environment");
    _portalURL = textOr("portal_url", appConfig().setting("portal_url"));
    _portalAvatarURL = textOr("portal_avatar_url", appConfig().setting("portal_avatar_url"));
    _domain = text("domain");
    _userAgent = text("http_user_agent");
}

void SessionData::setSessionId(std::string sessionId) {
    _sessionId = std::move(sessionId);
    Secrets::add(_sessionId);
}

void SessionData::switchToSecondaryCDN() {
    // _primary stays as it was, because usingPrimaryCDN() tells the current set by comparing
    // content addresses with it.
    _cdn = _secondary;
    log.info("Switch to secondary CDN.");
}

std::string SessionData::createLocalizationUrlForFile(std::string_view file) const {
    return "CSV/" + _localizationCode + "/" + std::string(file) + ".csv";
}

std::string SessionData::getAvatarURL(std::string_view facebookGameId) const {
    if (!_getAvatar || facebookGameId.empty()) return {};
    return appConfig().setting("facebook_graph_url") + std::string(facebookGameId) + "/picture?width=120&height=120";
}

std::string SessionData::toString() const {
    // The session id and the login token aren't listed; a new field that opens the session must
    // stay out too.
    const std::pair<std::string_view, Value> fields[] = {
        {"isDebug", _isDebug},
        {"pid", _pid},
        {"loginURL", loginURL()},
        {"synchronizeURL", synchronizeURL()},
        {"updateURL", updateURL()},
        {"friendListURL", friendlistURL()},
        {"portalAvatarURL", _portalAvatarURL},
        {"versionsEnabled", _versionsEnabled},
        {"portalURL", _portalURL},
        {"domain", _domain},
        {"isTester", _isTester},
        {"logger", _logger},
        {"userAgent", _userAgent},
        {"contentURL", _cdn.content},
        {"contentURL1", _primary.content},
        {"contentURL2", _secondary.content},
        {"filelistURL", _cdn.filelist},
        {"filelistURL1", _primary.filelist},
        {"filelistURL2", _secondary.filelist},
        {"localizationCode", _localizationCode},
        {"platform", _platform},
        {"mobileUIURL", _mobileUIURL},
        {"mobileUIURLCrc", static_cast<double>(_mobileUIURLCrc)},
        {"showStoreButtons", _showStoreButtons},
    };
    std::string text;
    for (const auto& [label, value] : fields) text.append(label).append(value.asText()).append("; ");
    return text;
}

}  // namespace brinvale
