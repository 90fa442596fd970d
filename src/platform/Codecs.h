#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/Bytes.h"

namespace brinvale {

/// Digests as small hexadecimal digits.
std::string md5Hex(std::span<const std::uint8_t> bytes);
std::string md5Hex(std::string_view text);
std::string sha1Hex(std::span<const std::uint8_t> bytes);
std::string sha1Hex(std::string_view text);

/// The check sum of zip and PNG files. A long file can be fed piece by piece: hand in the last result.
std::uint32_t crc32(std::span<const std::uint8_t> bytes, std::uint32_t before = 0);

/// AES with a key and a start vector of 16 bytes each, padded to whole blocks. Decoding throws when the length, the
/// padding or the key is wrong.
Bytes aes128CbcEncrypt(std::span<const std::uint8_t> plain, std::span<const std::uint8_t> key,
                       std::span<const std::uint8_t> vector);
Bytes aes128CbcDecrypt(std::span<const std::uint8_t> secret, std::span<const std::uint8_t> key,
                       std::span<const std::uint8_t> vector);

/// Base64 with padding. Decoding passes over white space and throws on anything else that doesn't belong there.
std::string base64Encode(std::span<const std::uint8_t> bytes);
Bytes base64Decode(std::string_view text);

/// Small digits; decoding takes both kinds and throws on anything else.
std::string hexEncode(std::span<const std::uint8_t> bytes);
Bytes hexDecode(std::string_view text);

/// A text as part of an address: all but letters, digits and "-_.~" become "%XX".
std::string urlEncode(std::string_view text);
std::string urlDecode(std::string_view text);
/// "a=1&b=two%20words", as forms are sent.
std::string formEncode(const std::vector<std::pair<std::string, std::string>>& fields);

}  // namespace brinvale
