#pragma once

#include <optional>
#include <string>

#include "base/Signal.h"
#include "platform/Timers.h"

namespace brinvale {

struct GoogleUser {
    std::string idToken, serverAuthCode;
};

/// A phone's kit for signing in with Google. It answers by its signals, in a later turn.
class GoogleIdentityExtension : public Object {
public:
    /// Asks for id tokens, and for no code that authorises a server. May throw.
    virtual void setUp(const std::string& clientId) = 0;
    virtual void signIn() = 0;
    virtual void signOut() = 0;

    UISignal0 onSetUp;
    UISignal1<const std::optional<GoogleUser>&> onSignedIn;
    UISignal0 onSignedOut;
    UISignal2<int, const std::string&> onError;  ///< code, text
};

/// Signs in with Google and out, one process at a time; whoever asks meanwhile hears how that one ends.
class ExtGoogleIdentity : public Object {
public:
    static constexpr int TIMEOUT_DELAY = 120;  // seconds
    static constexpr int TIMEOUT_ERROR = 1999;
    static constexpr int GP_NETWORK_ERROR = 7;

    /// The game's OAuth client id, a setting of the build.
    static std::string& clientId();
    static bool isCancelledByPlayer(int code) { return code == 8 || code == 12501; }

    static ExtGoogleIdentity& getInstance();

    /// A process that is overdue fails when that was asked for; else it waits on, until the next request takes its
    /// place.
    void signIn(int tries, bool rejectOnTimeout) { request(Action::SIGN_IN, tries, rejectOnTimeout); }
    void signOut(int tries, bool rejectOnTimeout) { request(Action::SIGN_OUT, tries, rejectOnTimeout); }

    BrinvaleSignal<> signInSuccessSignal, signOutSuccessSignal;
    /// Message and code. The last one is told as well when the kit hasn't been set up yet.
    BrinvaleSignal<const std::string&, int> signInFailedSignal, signOutFailedSignal, initFailedSignal;

    // Of the user who is signed in; empty without one.
    const std::string& getUserToken() const { return _user.idToken; }
    const std::string& getAccessToken() const { return _user.serverAuthCode; }
    bool isTokenReady() const { return !getUserToken().empty(); }
    void clearLoginData() { _user = {}; }

private:
    enum class Action { SIGN_IN, SIGN_OUT };

    void request(Action action, int tries, bool rejectOnTimeout);
    void setUp();
    void onSetUp();
    void startSigning();
    void sign();
    void onSignedIn(const std::optional<GoogleUser>& user);
    void onSignedOut();
    void onError(int code, const std::string& text);
    void onTimeout();
    void succeed();
    void fail(const std::string& message, int code);
    void restartTimer();
    void endProcess();
    bool isSigning() const { return _isInProgress && _isInitialized; }

    Ref<GoogleIdentityExtension> _extension;
    GoogleUser _user;
    Action _action = Action::SIGN_IN;
    int _triesAllowed = 0, _triesMade = 0;
    bool _isInitialized = false;
    bool _isInProgress = false;
    bool _rejectOnTimeout = false;
    TimerId _timer = 0;  // none while a process is overdue
};

}  // namespace brinvale
