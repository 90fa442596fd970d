/*
 * Runs one Google sign-in or sign-out at a time, with retries and a timeout. request() first sets
 * the service up if needed, then onSetUp() leads to startSigning() and sign(). The extension's
 * answers end in succeed() or fail(), which close the process and dispatch the signals for the
 * current action. The running timer and _isInProgress together decide whether a new request is
 * taken.
 */
#include "ext/ExtGoogleIdentity.h"

#include "base/Log.h"
#include "platform/Extension.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

struct GoogleSettings {
    std::string clientId;
};

}  // namespace

std::string& ExtGoogleIdentity::clientId() { return ProcessState::of<GoogleSettings>().clientId; }

ExtGoogleIdentity& ExtGoogleIdentity::getInstance() {
    auto& instance = ProcessState::of<Ref<ExtGoogleIdentity>>();
    if (!instance) instance = make<ExtGoogleIdentity>();
    return *instance;
}

void ExtGoogleIdentity::request(Action action, int tries, bool rejectOnTimeout) {
    _rejectOnTimeout = rejectOnTimeout;
    // After a timeout that didn't reject, the process is still open but has no timer, so a new
    // request may start.
    const bool isBusy = _isInProgress && _timer;
    // While signing runs, the request is dropped, though its rejectOnTimeout already applies to
    // the running one.
    if (isBusy && _isInitialized) return;
    _action = action;
    _triesAllowed = tries;
    // Set-up is still under way: the new action and tries replace the old ones and are used once
    // it is done.
    if (isBusy) return;

    _isInProgress = true;
    if (_isInitialized) return startSigning();
    restartTimer();
    platform().timers().after(0, on<&ExtGoogleIdentity::setUp>(this));
}

void ExtGoogleIdentity::setUp() {
    _extension = extension<GoogleIdentityExtension>();
    if (!_extension) return fail("Google identity not supported", 0);

    log.info("initIdentityService()");
    _extension->onSetUp.add(on<&ExtGoogleIdentity::onSetUp>(this));
    _extension->onSignedIn.add(on<&ExtGoogleIdentity::onSignedIn>(this));
    _extension->onSignedOut.add(on<&ExtGoogleIdentity::onSignedOut>(this));
    _extension->onError.add(on<&ExtGoogleIdentity::onError>(this));
    try {
        _extension->setUp(clientId());
    } catch (...) {
        const Error error = Error::of(std::current_exception());
        fail("Google identity initialize error: " + error.message(), error.id());
    }
}

void ExtGoogleIdentity::onSetUp() {
    // Only the first set-up starts signing, and only if the request hasn't failed meanwhile.
    if (!std::exchange(_isInitialized, true) && _isInProgress) startSigning();
}

void ExtGoogleIdentity::startSigning() {
    // Signing gets a full delay of its own, whatever the set-up has used up. Retries don't renew
    // it.
    restartTimer();
    _triesMade = 0;
    sign();
}

void ExtGoogleIdentity::sign() {
    ++_triesMade;
    _action == Action::SIGN_IN ? _extension->signIn() : _extension->signOut();
}

void ExtGoogleIdentity::onSignedIn(const std::optional<GoogleUser>& user) {
    // Drops an answer that comes too late or belongs to the other action.
    if (!isSigning() || _action != Action::SIGN_IN) return;
    if (!user) return fail("Couldn't receive Google user", 0);
    _user = *user;
    succeed();
}

void ExtGoogleIdentity::onSignedOut() {
    if (isSigning() && _action == Action::SIGN_OUT) succeed();
}

void ExtGoogleIdentity::onError(int code, const std::string& text) {
    if (!isSigning()) return;
    // Counts the first attempt too: with 3 allowed, the third error fails, and with 0 or 1 the
    // first does.
    if (_triesMade < _triesAllowed) return sign();
    if (code == GP_NETWORK_ERROR) return fail("Sign in/out failed!", HttpCall::NETWORK_ERROR);

    const std::string_view message = "Sign in/out failed! errorCode: {0} error: {1}";
    isCancelledByPlayer(code) ? log.info(message, {code, text}) : log.warn(message, {code, text});
    fail("Sign in/out failed!", code);
}

void ExtGoogleIdentity::onTimeout() {
    // The timer has fired, so its id is void. Without rejection the process stays open, and a late
    // answer can still succeed.
    _timer = 0;
    if (_rejectOnTimeout) fail("Timeout", TIMEOUT_ERROR);
}

void ExtGoogleIdentity::succeed() {
    endProcess();
    (_action == Action::SIGN_IN ? signInSuccessSignal : signOutSuccessSignal).dispatch();
}

void ExtGoogleIdentity::fail(const std::string& message, int code) {
    // The process is closed already, so a handler may make a new request at once.
    endProcess();
    (_action == Action::SIGN_IN ? signInFailedSignal : signOutFailedSignal).dispatch(message, code);
    // A failure before the set-up is done is told twice: for the action and for the
    // initialization.
    if (!_isInitialized) initFailedSignal.dispatch(message, code);
}

void ExtGoogleIdentity::restartTimer() {
    platform().timers().cancel(_timer);
    _timer = platform().timers().after(TIMEOUT_DELAY * 1000, on<&ExtGoogleIdentity::onTimeout>(this));
}

void ExtGoogleIdentity::endProcess() {
    _isInProgress = false;
    platform().timers().cancel(std::exchange(_timer, 0));
}

}  // namespace brinvale
