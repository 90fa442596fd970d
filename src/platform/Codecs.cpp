#include "platform/Codecs.h"

#include <libdeflate.h>
#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <limits>
#include <memory>

#include "base/Error.h"

namespace brinvale {

namespace {

constexpr std::size_t BLOCK = 16;

std::span<const std::uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

std::string digest(const EVP_MD* kind, std::span<const std::uint8_t> bytes) {
    std::array<std::uint8_t, EVP_MAX_MD_SIZE> result{};
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), result.data(), &size, kind, nullptr))
        throw Error("The digest can't be worked out");
    return hexEncode(std::span(result.data(), size));
}

Bytes aes128Cbc(bool encrypts, std::span<const std::uint8_t> in, std::span<const std::uint8_t> key,
                std::span<const std::uint8_t> vector) {
    if (key.size() != BLOCK || vector.size() != BLOCK) throw Error("The cipher's key and start vector take 16 bytes");
    if (in.size() > static_cast<std::size_t>(std::numeric_limits<int>::max()) - BLOCK)
        throw Error("The text is too long for the cipher");
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 &EVP_CIPHER_CTX_free);
    Bytes out(in.size() + BLOCK);
    int size = 0, rest = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, key.data(), vector.data(), encrypts) ||
        !EVP_CipherUpdate(cipher.get(), out.data(), &size, in.data(), static_cast<int>(in.size())) ||
        !EVP_CipherFinal_ex(cipher.get(), out.data() + size, &rest))
        throw Error(encrypts ? "The text can't be encrypted" : "The text can't be decrypted");
    out.resize(static_cast<std::size_t>(size + rest));
    return out;
}

int hexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

constexpr char BASE64[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int base64Digit(char c) {
    if (c >= 'A' && c <= 'Z') return c - 'A';
    if (c >= 'a' && c <= 'z') return c - 'a' + 26;
    if (c >= '0' && c <= '9') return c - '0' + 52;
    return c == '+' ? 62 : c == '/' ? 63 : -1;
}

}  // namespace

std::string md5Hex(std::span<const std::uint8_t> bytes) { return digest(EVP_md5(), bytes); }
std::string md5Hex(std::string_view text) { return md5Hex(bytesOf(text)); }
std::string sha1Hex(std::span<const std::uint8_t> bytes) { return digest(EVP_sha1(), bytes); }
std::string sha1Hex(std::string_view text) { return sha1Hex(bytesOf(text)); }

std::uint32_t crc32(std::span<const std::uint8_t> bytes, std::uint32_t before) {
    return bytes.empty() ? before : libdeflate_crc32(before, bytes.data(), bytes.size());
}

Bytes aes128CbcEncrypt(std::span<const std::uint8_t> plain, std::span<const std::uint8_t> key,
                       std::span<const std::uint8_t> vector) {
    return aes128Cbc(true, plain, key, vector);
}

Bytes aes128CbcDecrypt(std::span<const std::uint8_t> secret, std::span<const std::uint8_t> key,
                       std::span<const std::uint8_t> vector) {
    return aes128Cbc(false, secret, key, vector);
}

std::string base64Encode(std::span<const std::uint8_t> bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    char* out = text.data();
    std::size_t i = 0;
    for (; i + 3 <= bytes.size(); i += 3) {
        const std::uint32_t group = bytes[i] << 16 | bytes[i + 1] << 8 | bytes[i + 2];
        *out++ = BASE64[group >> 18];
        *out++ = BASE64[group >> 12 & 63];
        *out++ = BASE64[group >> 6 & 63];
        *out++ = BASE64[group & 63];
    }
    if (i < bytes.size()) {
        const bool isPair = i + 1 < bytes.size();
        const std::uint32_t group = bytes[i] << 16 | (isPair ? bytes[i + 1] << 8 : 0);
        *out++ = BASE64[group >> 18];
        *out++ = BASE64[group >> 12 & 63];
        if (isPair) *out = BASE64[group >> 6 & 63];
    }
    return text;
}

Bytes base64Decode(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    int digits = 0, padding = 0;
    for (const char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        const int digit = c == '=' ? 0 : base64Digit(c);
        if (digit < 0 || (padding && c != '=')) throw Error("The text is not Base64");
        padding += c == '=';
        group = group << 6 | static_cast<std::uint32_t>(digit);
        if (++digits % 4) continue;
        if (padding > 2) throw Error("The text is not Base64");
        for (int byte = 0; byte < 3 - padding; ++byte)
            bytes.push_back(static_cast<std::uint8_t>(group >> (16 - 8 * byte)));
    }
    if (digits % 4) throw Error("The Base64 text is cut off");
    return bytes;
}

std::string hexEncode(std::span<const std::uint8_t> bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const std::uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

Bytes hexDecode(std::string_view text) {
    if (text.size() % 2) throw Error("The hexadecimal text is cut off");
    Bytes bytes(text.size() / 2);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const int high = hexDigit(text[2 * i]), low = hexDigit(text[2 * i + 1]);
        if (high < 0 || low < 0) throw Error("The text is not hexadecimal");
        bytes[i] = static_cast<std::uint8_t>(high << 4 | low);
    }
    return bytes;
}

std::string urlEncode(std::string_view text) {
    // What each byte becomes. Copying without asking beats a question for every letter.
    struct Code {
        char text[3];
        std::uint8_t length;
    };
    static constexpr auto CODES = [] {
        std::array<Code, 256> codes{};
        for (int byte = 0; byte < 256; ++byte)
            codes[byte] = {{'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]}, 3};
        for (const char c : std::string_view(BASE64).substr(0, 62)) codes[static_cast<std::uint8_t>(c)] = {{c}, 1};
        for (const char c : std::string_view("-_.~")) codes[static_cast<std::uint8_t>(c)] = {{c}, 1};
        return codes;
    }();
    std::string encoded(text.size() * 3 + 1, '\0');
    char* out = encoded.data();
    for (const char c : text) {
        const Code& code = CODES[static_cast<std::uint8_t>(c)];
        std::memcpy(out, &code, sizeof code);  // the next letter covers what is too much
        out += code.length;
    }
    encoded.resize(static_cast<std::size_t>(out - encoded.data()));
    return encoded;
}

std::string urlDecode(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isCode =
            text[i] == '%' && i + 2 < text.size() && hexDigit(text[i + 1]) >= 0 && hexDigit(text[i + 2]) >= 0;
        if (isCode) {
            decoded += static_cast<char>(hexDigit(text[i + 1]) << 4 | hexDigit(text[i + 2]));
            i += 2;
        } else {
            decoded += text[i];
        }
    }
    return decoded;
}

std::string formEncode(const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        if (!form.empty()) form += '&';
        form += urlEncode(name) + '=' + urlEncode(value);
    }
    return form;
}

}  // namespace brinvale
