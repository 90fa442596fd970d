/*
 * Turns an error code into the title or body text of an error screen. Each public getter looks the
 * code up in its own table, falls back to a general key when the code isn't listed, and asks the
 * installed source for the wording. That source lives in process-wide state shared by the getters,
 * so setTexts() has to come first for real texts to show. If the lookup throws a standard
 * exception, a fixed English text takes its place.
 */
#include "client/service/connection/ErrorTexts.h"

#include <algorithm>

#include "base/Error.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"

namespace brinvale::ErrorCode {

namespace {

struct Texts {
    TextSource source;
};

struct CodeAndKey {
    std::string_view code, key;
};

constexpr CodeAndKey TITLES[] = {
    {MAINTENANCE, "KTCLMA005"},
    {PLAYER_MAINTENANCE, "KTCLMA005"},
    {PLAYER_BANNED, "KTCLMA005"},
    {INVALID_BUILD_VERSION, "KTCLMA002"},
};
constexpr CodeAndKey SERVER_ERRORS[] = {
    {MAINTENANCE, "KTCLMA006"},     {PLAYER_MAINTENANCE, "KTCLMA007"},    {PLAYER_BANNED, "KTCLMA007"},
    {EXPIRED_SESSION, "KTCLMA008"}, {INCOMPATIBLE_CONTENT, "KTCLMA009"},  {FORBIDDEN_CONTENT, "KTCLMA009"},
    {WRONG_SESSION, "KTCLMA003"},   {INVALID_BUILD_VERSION, "KTCLMA001"},
};
constexpr CodeAndKey CLIENT_ERRORS[] = {
    {WATCHDOG_TIMEOUT, "KTCLMA014"},
    {RENDER_CONTEXT_NOT_AVAILABLE, "KTCLMA018"},
    {DISPLAY_NO_NETWORK_STRING, "KTCLMA016"},
};

// Searches the table from the front. An empty result means that the code isn't listed, which the
// callers test before they choose a general key.
template <std::size_t N>
std::string_view keyOf(const CodeAndKey (&table)[N], std::string_view code) {
    const auto* found = std::ranges::find(table, code, &CodeAndKey::code);
    return found == std::end(table) ? std::string_view() : found->key;
}

// No source and a source without the key end alike: the key is shown between exclamation marks, so
// KTCLMA004 becomes "!!KTCLMA004!!".
std::string localizeKey(std::string_view key) {
    const TextSource& source = ProcessState::of<Texts>().source;
    const auto text = source ? source(key) : std::nullopt;
    return text ? *text : "!!" + std::string(key) + "!!";
}

/// Error screens come when much is broken already: a text that fails is replaced, never an error of its own.
template <class Make>
std::string textOr(Make make, std::string_view otherwise) {
    try {
        return make();
    } catch (const std::exception&) {
        return std::string(otherwise);
    }
}

std::string whereItHappened() {
    // The context or its session may not exist yet when an error comes. The labels then stay, with
    // nothing after them, and the version is still given.
    const SessionData* session = GameContext::exists() ? context().find<SessionData>() : nullptr;
    return "\nenvironment: " + (session ? session->environment() : "") +
           "\nplayer id: " + (session ? toText(session->pid()) : "") +
           "\nplatform: " + (session ? session->platform() : "") + "\nversion: " + appConfig().RELEASE_VERSION + "\n";
}

}  // namespace

void setTexts(TextSource source) { ProcessState::of<Texts>().source = std::move(source); }

std::string getTitle(std::string_view errorCode) {
    const std::string_view key = keyOf(TITLES, errorCode);
    return textOr([&] { return localizeKey(key.empty() ? "KTCLMA004" : key); }, "Error");
}

std::string getServerErrorText(std::string_view errorCode, std::string_view errorInfo) {
    const std::string_view key = keyOf(SERVER_ERRORS, errorCode);
    // Made ahead of the guarded call because the text for an unlisted code and the fallback
    // sentence both need it. A listed code such as EXPIRED_SESSION shows its own text without
    // these details.
    const std::string info = std::string(errorInfo) + whereItHappened();
    return textOr([&] { return key.empty() ? localizeKey("KTCLMA011") + "\n" + info : localizeKey(key); },
                  "We're really sorry but a SERVER ERROR has occurred. Please reload yout game! Error info: " + info);
}

std::string getErrorText(std::string_view errorCode, std::string_view errorInfo) {
    const std::string_view key = keyOf(CLIENT_ERRORS, errorCode);
    const std::string info(errorInfo);
    return textOr([&] { return key.empty() ? localizeKey("KTCLMA011") + "\n" + info : localizeKey(key); },
                  "We're really sorry but an ERROR has occurred. Please reload yout game! Error info: " + info);
}

}  // namespace brinvale::ErrorCode
