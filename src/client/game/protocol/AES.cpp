/*
 * Encrypts and decrypts the texts exchanged with the game server and signs task collections. A
 * form passes through AES-128 in CBC mode, then Base64, then URL encoding; decryptFromBase64
 * undoes the first two in reverse.
 */
#include "client/game/protocol/AES.h"

#include <span>

#include "client/game/settings/AppConfig.h"
#include "platform/Codecs.h"

namespace brinvale {

namespace {

// In bytes: AES-128 takes a key of 16, and the start vector is as long as a cipher block, also 16.
constexpr std::size_t KEY_SIZE = 16;
constexpr std::size_t SIGNED_LENGTH = 224;

// A view without a copy, so the text must outlive its use.
std::span<const std::uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

}  // namespace

AES::AES() : AES(appConfig().setting("connection_key"), appConfig().setting("connection_iv")) {}

AES::AES(std::string key, std::string iv) : _key(std::move(key)), _iv(std::move(iv)) {
    if (_key.size() != KEY_SIZE || _iv.size() != KEY_SIZE)
        throw Error("The settings connection_key and connection_iv must have 16 characters each");
}

std::string AES::encryptString2Base64(std::string_view text) const {
    if (text.empty()) return {};
    return base64Encode(aes128CbcEncrypt(bytesOf(text), bytesOf(_key), bytesOf(_iv)));
}

std::string AES::decryptFromBase64(std::string_view text) const {
    if (text.empty()) return {};
    const Bytes plain = aes128CbcDecrypt(base64Decode(text), bytesOf(_key), bytesOf(_iv));
    return std::string(asText(plain));
}

HttpRequest AES::post(std::string url, std::string_view form) const {
    // Base64 may contain "+", "/" and "=", and a form would read a bare "+" as a space, hence
    // urlEncode.
    return {.method = "POST",
            .url = std::move(url),
            .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
            .body = toBytes("encrypted_data=" + urlEncode(encryptString2Base64(form)))};
}

std::string signatureOf(std::string_view collection, std::string_view sessionId) {
    // substr takes a shorter collection whole. From one of 300 bytes it keeps 224; the session id
    // and the salt follow, in this order.
    std::string text(collection.substr(0, SIGNED_LENGTH));
    return md5Hex(text.append(sessionId).append(appConfig().setting("connection_salt")));
}

}  // namespace brinvale
