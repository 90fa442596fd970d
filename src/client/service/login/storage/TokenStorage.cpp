/*
 * Holds the login token and its platform in memory and keeps them on the device, in the store for
 * secrets if that takes both, otherwise in a record. The getters load them from the device when
 * memory has no token; store() replaces and clear() removes them in both memory and device
 * storage. The held pair belongs to the process state, so all callers share it.
 */
#include "client/service/login/storage/TokenStorage.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/login/storage/EncryptedStorage.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

using SecretItems = EncryptedLocalStoreWrapper;

struct HeldToken {
    std::string token, platform;
};

HeldToken& heldToken() { return ProcessState::of<HeldToken>(); }
Records& tokenRecord() { return platform().records("brinvale_token"); }

/// Tells how it went.
std::string flushTokenRecord() {
    try {
        tokenRecord().flush();
        return "flushed";
    } catch (const Error& error) {
        return "flush error (" + std::to_string(error.id()) + " " + error.message() + ")";
    }
}

void removeSecretToken() {
    SecretItems::removeEncryptedLocalStoreString(TokenStorage::TOKEN_KEY_NAME);
    SecretItems::removeEncryptedLocalStoreString(TokenStorage::TOKEN_PLATFORM_KEY_NAME);
}

}  // namespace

std::string TokenStorage::token() {
    // The device is asked only while memory holds no token; once one is held, later calls return
    // it directly.
    if (heldToken().token.empty() && hasStoredLogin()) restore();
    return heldToken().token;
}

std::string TokenStorage::tokenPlatform() {
    if (heldToken().token.empty() && hasStoredLogin()) restore();
    return heldToken().platform;
}

void TokenStorage::store(const std::string& token, const std::string& platform) {
    Secrets::add(token);
    heldToken() = {token, platform};

    // Both parts must succeed. If the token fails, the platform isn't tried, and the record takes
    // the pair instead.
    const bool isEncrypted = SecretItems::setEncryptedLocalStoreString(TOKEN_KEY_NAME, token) &&
                             SecretItems::setEncryptedLocalStoreString(TOKEN_PLATFORM_KEY_NAME, platform);
    std::string status = "not needed";
    if (isEncrypted) {
        // The record is emptied only after both secrets are stored, so a failure before this point
        // leaves its old content in place.
        tokenRecord().clear();
        flushTokenRecord();
    } else {
        tokenRecord().set(TOKEN_KEY_NAME, token);
        tokenRecord().set(TOKEN_PLATFORM_KEY_NAME, platform);
        status = flushTokenRecord();
        // If the flush failed, the secrets stay untouched, because the record may not have reached
        // the device.
        if (status == "flushed") removeSecretToken();  // it would be found first
    }

    // The log gets the token's length, not the token.
    const std::string details = "Shared object status: " + status +
                                " Saved to EncryptedLocalStoreWrapper: " + Value(isEncrypted).asText() +
                                " Token length: " + std::to_string(token.size()) + " TokenPlatform: " + platform;
    if (isEncrypted || status == "flushed")
        log.info("Stored token data. {0}", {details});
    else
        log.warn("Token data not stored! {0}", {details});
}

void TokenStorage::restore() {
    // Each key is looked up by itself, first as a secret and then in the record; an empty secret
    // counts as missing.
    const auto stored = [](const char* key) {
        const std::string secret = SecretItems::getEncryptedLocalStoreString(key).value_or("");
        return secret.empty() ? tokenRecord().get(key).value_or("") : secret;
    };
    HeldToken& held = heldToken() = {stored(TOKEN_KEY_NAME), stored(TOKEN_PLATFORM_KEY_NAME)};
    Secrets::add(held.token);
    log.info("Restored token data. Token length: {0} TokenPlatform: {1}", {held.token.size(), held.platform});
    // A token without a platform, or the reverse, is dropped here, so both getters then return
    // empty texts.
    if (!isLogged()) held = {};
}

void TokenStorage::clear() {
    log.info("TokenStorage clear() - clearing shared object");
    heldToken() = {};
    tokenRecord().clear();
    flushTokenRecord();
    removeSecretToken();
}

bool TokenStorage::isLogged() { return !heldToken().token.empty() && !heldToken().platform.empty(); }

bool TokenStorage::hasStoredLogin() {
    const std::string secret = SecretItems::getEncryptedLocalStoreString(TOKEN_KEY_NAME).value_or("");
    // A secret that reads "null" is no login. The platform isn't checked here, so restore() may
    // still end with nothing held.
    return (!secret.empty() && secret != "null") || !tokenRecord().get(TOKEN_KEY_NAME).value_or("").empty();
}

}  // namespace brinvale
