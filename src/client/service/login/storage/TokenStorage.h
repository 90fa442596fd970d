#pragma once

#include <string>

namespace brinvale {

/// The login token with its platform: in the device's store for secrets, or else in a record that only the user can
/// read. A token counts only together with a platform; both are empty when there is none.
class TokenStorage {
public:
    static constexpr const char* TOKEN_KEY_NAME = "brinvale_token";
    static constexpr const char* TOKEN_PLATFORM_KEY_NAME = "brinvale_token_platform";

    static std::string token();
    static std::string tokenPlatform();
    /// The one before stays on the device until this one is there.
    static void store(const std::string& token, const std::string& platform);
    static void clear();

    /// Whether this launch knows a token, and whether the device has one.
    static bool isLogged();
    static bool hasStoredLogin();

private:
    static void restore();
};

}  // namespace brinvale
