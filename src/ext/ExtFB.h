#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Callback.h"

namespace brinvale {

struct ExtFBResponse {
    bool success = false;
    bool canceled = false;
    std::string errorMessage;
};

/// A phone's Facebook kit. Its callbacks come in a later turn.
class FacebookExtension : public Object {
public:
    enum class Access { READ, PUBLISH };

    /// Tells whether it accepts; it shows its logs and uses no suffix for its URL scheme.
    virtual bool initialize(const std::string& applicationId, Callback<> onReady) = 0;
    virtual std::string version() const = 0;
    virtual void logEvent(std::string_view name) = 0;
    virtual void logIn(Access access, const std::vector<std::string>& permissions,
                       Callback<const ExtFBResponse&> onAnswer) = 0;
    virtual void logOut() = 0;
    virtual std::string accessToken() const = 0;
    /// Opens the kit's own dialog.
    virtual void shareLink(const std::string& address, const std::string& message) = 0;
};

/// Logs the player in to Facebook and out. Each callback is called at most once.
class ExtFB : public Object {
public:
    /// The game's id at Facebook, a setting of the build.
    static std::string& applicationId();
    static bool isSupported();

    /// Also counts as an activation of the game. Where Facebook isn't supported, nobody is called.
    void initialize(Callback<> onReady = nullptr);

    /// Where Facebook isn't supported, they fail at once.
    void logInWithReadPermissions(const std::vector<std::string>& permissions, Callback<const ExtFBResponse&> callback);
    void logInWithPublishPermissions(const std::vector<std::string>& permissions,
                                     Callback<const ExtFBResponse&> callback);
    void logOut();
    std::string accessToken() const;

    void share(const std::string& contentUrl, const std::string& contentTitle);

private:
    void onReady();
    void logIn(FacebookExtension::Access access, const std::vector<std::string>& permissions,
               Callback<const ExtFBResponse&> callback);
    void onLoginAnswer(const ExtFBResponse& response);

    Callback<> _initCallback;
    Callback<const ExtFBResponse&> _loginCallback;
};

}  // namespace brinvale
