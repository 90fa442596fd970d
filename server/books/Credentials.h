#pragma once

#include <string>
#include <string_view>

/// The books hold nothing that would let their reader in: of a token only its digest, of a password only a slow hash.
namespace brinvale::credentials {

/// 32 hexadecimal digits from the system's random source.
std::string randomToken();

/// SHA-256, in hexadecimal digits.
std::string digest(std::string_view token);

/// What is stored of a password: the rounds of PBKDF2, the salt and the hash.
std::string sealPassword(std::string_view password);
bool isPassword(std::string_view password, std::string_view sealed);

}  // namespace brinvale::credentials
