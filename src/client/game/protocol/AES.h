#pragma once

#include <string>
#include <string_view>

#include "platform/Http.h"

namespace brinvale {

/// The cipher of all that the client and the game server tell each other. The key and the start vector, 16 characters
/// each, are the settings "connection_key" and "connection_iv" of both sides.
class AES {
public:
    AES();
    AES(std::string key, std::string iv);

    /// An empty text stays empty, both ways. Decrypting throws when the text was made with another key, or is damaged.
    std::string encryptString2Base64(std::string_view text) const;
    std::string decryptFromBase64(std::string_view text) const;

    /// A request to the game server: its whole form travels as one encrypted field.
    HttpRequest post(std::string url, std::string_view form) const;

private:
    std::string _key;
    std::string _iv;
};

/// The signature of a task collection, by which the server knows who made it. Both sides compute it from the beginning
/// of the text, the session's id and the setting "connection_salt".
std::string signatureOf(std::string_view collection, std::string_view sessionId);

}  // namespace brinvale
