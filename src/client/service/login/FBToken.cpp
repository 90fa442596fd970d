/*
 * Signs the player in at Facebook and settles a promise with the access token or an error. The
 * first sign-in sets up the wrapper under a time limit, and later ones go straight to onReady().
 * From there the path leads through a logout to the login dialog and ends in onAnswer().
 */
#include "client/service/login/FBToken.h"

#include "base/ProcessState.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "ext/ExtFB.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

// Shared by all sign-ins and kept apart from them, so a wrapper that got ready once serves the
// next FBToken too.
struct FacebookSignIn {
    Ref<ExtFB> wrapper;
    bool isReady = false;
};

FacebookSignIn& facebookSignIn() { return ProcessState::of<FacebookSignIn>(); }

}  // namespace

void FBToken::init() {
    if (!ExtFB::isSupported()) return _token.reject(Error("Login error: Facebook is not supported on this device."));
    if (facebookSignIn().isReady) return onReady();

    const auto giveUp = on(this, "overdue", [this] { _token.reject(Error("Login error: Facebook doesn't answer.")); });
    _patience = platform().timers().after(READY_SECONDS * 1000, giveUp);
    // Reached only while no wrapper is ready, so one that never answered is replaced here.
    facebookSignIn().wrapper = make<ExtFB>();
    facebookSignIn().wrapper->initialize(on<&FBToken::onReady>(this));
}

void FBToken::onReady() {
    platform().timers().cancel(_patience);
    facebookSignIn().isReady = true;
    // Ends a session left by an earlier sign-in before the new one begins.
    logout();
    facebookSignIn().wrapper->logInWithReadPermissions(_login.fbPermissions, on<&FBToken::onAnswer>(this));
}

void FBToken::onAnswer(const ExtFBResponse& response) {
    if (response.canceled) return _token.reject(Error("Login cancelled.", ErrorCode::USER_CANCELLED_ACTION));
    if (!response.success) return _token.reject(Error("Login error: " + response.errorMessage));

    const std::string token = facebookSignIn().wrapper->accessToken();
    // A successful answer alone isn't enough; without a token there is nothing to send to the
    // server.
    if (token.empty()) return _token.reject(Error("could not get Facebook access token."));
    // Registered before the promise passes the token on.
    Secrets::add(token);
    _token.resolve(token);
}

void FBToken::logout() {
    // Before the first sign-in that needs the wrapper there is none, and nothing happens.
    if (const auto& wrapper = facebookSignIn().wrapper) wrapper->logOut();
}

}  // namespace brinvale
