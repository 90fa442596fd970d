#pragma once

#include <string>

#include "base/Promise.h"
#include "platform/Timers.h"

namespace brinvale {

class KorvaneAppLogin;
struct ExtFBResponse;

/// One sign-in at Facebook, under way from the moment it is made. It gives the access token.
class FBToken : public Object {
public:
    /// How long Facebook may take to get ready.
    static constexpr int READY_SECONDS = 30;

    explicit FBToken(const KorvaneAppLogin& login) : _login(login) {}
    void init() override;

    Promise<std::string> promise() const { return _token.promise(); }

    /// Only where somebody has signed in during this launch.
    static void logout();

private:
    void onReady();
    void onAnswer(const ExtFBResponse& response);

    const KorvaneAppLogin& _login;  // holds its sign-ins
    Deferred<std::string> _token;
    TimerId _patience = 0;
};

}  // namespace brinvale
