#pragma once

#include <string>

#include "base/Promise.h"
#include "platform/Bytes.h"

namespace brinvale {

class KorvaneAppLogin;

struct LoginGooglePlayResult {
    std::string googleIdToken, accessToken;
};

/// Signs in with the phone's own account, at Google, and takes what that gives to the game server. With
/// `rejectOnTimeout`, a sign-in that takes too long fails.
class MobilePlatformLoginHandler {
public:
    /// Both give the server's reply.
    static Promise<Bytes> login(KorvaneAppLogin& login, bool rejectOnTimeout);
    static Promise<Bytes> connect(KorvaneAppLogin& login, const std::string& connectUrl, bool rejectOnTimeout);

    static Promise<LoginGooglePlayResult> signInWithoutGameLogin(KorvaneAppLogin& login, bool rejectOnTimeout);
    static Promise<bool> logout(KorvaneAppLogin& login, bool rejectOnTimeout);

    /// Signed in during this launch.
    static bool isLogged();
    /// Forgets the user, so that the next sign-in asks Google again.
    static void clearLoginData();
};

}  // namespace brinvale
