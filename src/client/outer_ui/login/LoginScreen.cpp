/*
 * Runs the login dialogue. A button on one of the controller's pages calls a login method, which
 * hands its promise to await(), and the outcome returns through onLoginSuccess() or an error
 * handler. The pages live in the nested view, which is LOCKED while a login runs, whereas a
 * failure's message is a state of the outer view. A success closes the screen before the session
 * is handed over.
 */
#include "client/outer_ui/login/LoginScreen.h"

#include "base/Log.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/PreloaderScreen.h"
#include "client/outer_ui/login/LoginScreenController.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/MobilePlatformLoginHandler.h"
#include "ext/ExtGoogleIdentity.h"
#include "platform/Platform.h"
#include "ui/View.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

namespace {

/// After so long the player may choose again, though the login still runs.
constexpr int UNLOCK_MS = 20'000;

// Does nothing when there is no preloader at the moment.
void showPreloaderProgress(bool visible) {
    if (const auto preloader = PreloaderScreen::instance()) preloader->setProgressVisible(visible);
}

}  // namespace

LoginScreen::LoginScreen(Callback<const Session&> onSession)
    : OuterUIScreen("login"), _onSession(std::move(onSession)) {
    bind("nestedLoginView", _nestedLoginView);
    bind("lblErrorText", _lblErrorText);
    bind("btnErrorClose", _btnErrorClose);
}

void LoginScreen::start() {
    // Read before the controller starts, because the start page asks for it when it decides on its
    // close button.
    _swappingAccounts = KorvaneApp::login().swappingAccounts();
    mapButton(_btnErrorClose, on<&LoginScreen::closeError>(this));
    _controller = make<LoginScreenController>(*this);
    _controller->setView(view());
    _controller->start();
    showPreloaderProgress(false);
}

void LoginScreen::onDispose() {
    // The controller also marks that start() has run; without it there is no timer to cancel and
    // no hidden progress to bring back.
    if (_controller) {
        platform().timers().cancel(_unlock);
        _controller->stop();
        _controller = nullptr;
        showPreloaderProgress(true);
    }
    OuterUIScreen::onDispose();
}

void LoginScreen::localLogin() { await(KorvaneApp::login().device(), on<&LoginScreen::onError>(this)); }
void LoginScreen::fbLogin() { await(KorvaneApp::login().facebook(), on<&LoginScreen::onError>(this)); }

void LoginScreen::portalLogin(const std::string& email, const std::string& password) {
    await(KorvaneApp::login().portal(email, password), on<&LoginScreen::onError>(this));
}

void LoginScreen::mobilePlatformLogin() {
    await(KorvaneApp::login().mobilePlatformLogin(), on<&LoginScreen::onErrorMobilePlatform>(this));
}

void LoginScreen::await(Promise<Session> login, const Callback<const Error&>& onFailure) {
    // The timer of an earlier attempt must not unlock this one. If the first fails after 5 seconds
    // and the next begins at 8, the old timer would unlock it after only 12.
    platform().timers().cancel(_unlock);
    _unlock = platform().timers().after(UNLOCK_MS, on<&LoginScreen::unlock>(this));
    _nestedLoginView->setCurrentState("LOCKED");
    login.then(on<&LoginScreen::onLoginSuccess>(this)).failed(onFailure);
}

void LoginScreen::unlock() { _nestedLoginView->setCurrentState("UNLOCKED"); }

void LoginScreen::onLoginSuccess(const Session& session) {
    // Closing comes first, so the receiver of the session finds the preloader's progress showing
    // again. The object must outlive dispose(), as its callback is still needed.
    dispose();
    _onSession(session);
}

void LoginScreen::onErrorMobilePlatform(const Error& error) {
    // Only a validation error clears the login data; after other failures it is kept for the next
    // attempt.
    if (error.id() == ErrorCode::LOGIN_VALIDATION_ERROR) MobilePlatformLoginHandler::clearLoginData();
    onError(error);
}

void LoginScreen::onError(const Error& error) {
    const int id = error.id();
    if (id == ErrorCode::GO_TO_STORE || id == ErrorCode::USER_CANCELLED_ACTION)
        log.info("Login failed: {0} {1}", {error.message(), id});
    else
        log.warn("Login failed: {0} {1}", {error.message(), id});

    // The order matters: the store error has a screen of its own, and a player who cancelled gets
    // the buttons back without a message. What is left is shown as text.
    if (id == ErrorCode::GO_TO_STORE) return MobileLoginErrorScreen::openGoToStoreError();
    if (ExtGoogleIdentity::isCancelledByPlayer(id)) return unlock();
    if (id == ErrorCode::DISPLAY_NO_NETWORK) return setError("Please check internet connection.");
    setError(id == ErrorCode::OPERATION_DISABLED_CANCELLED_IOS ? localized("KTCLMA027") : error.message());
}

void LoginScreen::setError(const std::string& message) {
    view()->setCurrentState("ERROR");
    _lblErrorText->setText(message);
    // Keeps the page behind the message from being used; LoginSignIn::onEnter() ignores Enter in
    // this state too.
    _nestedLoginView->setCurrentState("LOCKED");
}

void LoginScreen::closeError() {
    unlock();
    view()->changeStateToDefault();
}

}  // namespace brinvale
