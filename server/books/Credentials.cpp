/*
 * Turns secrets into text that can be stored, through OpenSSL. Random tokens also serve as salts.
 * sealPassword() joins rounds, salt and hash with '$', and isPassword() takes them apart and
 * hashes again with the same values. Nothing is kept between calls.
 */
#include "server/books/Credentials.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include "base/Error.h"
#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "platform/Codecs.h"

namespace brinvale::credentials {

namespace {

// New seals take this number, but isPassword() reads the one in the seal, so seals made with
// another still match after a change.
constexpr int ROUNDS = 210'000;

const unsigned char* bytesOf(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string stretch(std::string_view password, std::string_view salt, int rounds) {
    std::uint8_t hash[32];
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), bytesOf(salt),
                           static_cast<int>(salt.size()), rounds, EVP_sha512(), sizeof hash, hash))
        throw Error("A password can't be hashed");
    return hexEncode(hash);
}

}  // namespace

std::string randomToken() {
    std::uint8_t bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw Error("The system has no random numbers");
    return hexEncode(bytes);
}

std::string digest(std::string_view token) {
    std::uint8_t hash[SHA256_DIGEST_LENGTH];
    SHA256(bytesOf(token), token.size(), hash);
    return hexEncode(hash);
}

std::string sealPassword(std::string_view password) {
    const std::string salt = randomToken();
    return toText(ROUNDS) + "$" + salt + "$" + stretch(password, salt, ROUNDS);
}

bool isPassword(std::string_view password, std::string_view sealed) {
    const auto pieces = split(sealed, '$');
    if (pieces.size() != 3) return false;
    const std::string hash = stretch(password, pieces[1], parseLeadingInt(pieces[0]));
    // CRYPTO_memcmp() reads equally many bytes from both sides, so the sizes must agree first. Its
    // time doesn't tell where the two differ.
    return hash.size() == pieces[2].size() && CRYPTO_memcmp(hash.data(), pieces[2].data(), hash.size()) == 0;
}

}  // namespace brinvale::credentials
