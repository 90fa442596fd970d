/*
 * Drives the e-mail form as a set of view states: three pages to fill in, ERROR for a message and
 * LOCKED while a request runs. Buttons and Enter lead to the same handlers, which pass what was
 * typed to signIn() or registerAccount(), both left to the subclass, or ask for a password reset
 * directly. PortalSignIn sends a sign-in through the login screen, which locks and reports for
 * itself, but shows a failed registration in the form.
 */
#include "client/outer_ui/login/LoginSignIn.h"

#include "base/Log.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/settings/AppConfig.h"
#include "client/game/utils/Utils.h"
#include "client/outer_ui/login/LoginScreen.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "platform/Platform.h"
#include "platform/Xml.h"
#include "ui/base/Controls.h"

namespace brinvale {

void LoginSignIn::init() {
    LoginViewController::init();
    bind("tiEmail", _tiEmail);
    bind("tiPassword", _tiPassword);
    bind("tiPasswordAgain", _tiPasswordAgain);
    bind("btnEulaOk", _btnEulaOk);
    bind("btnEulaInfo", _btnEulaInfo);
    bind("btnPlay", _btnPlay);
    bind("btnRegister", _btnRegister);
    bind("btnSendRegister", _btnSendRegister);
    bind("btnPasswordReset", _btnPasswordReset);
    bind("btnSend", _btnSend);
    bind("btnBack", _btnBack);
    bind("lblErrorText", _lblErrorText);
    bind("lblWrongEmail", _lblWrongEmail);
}

void LoginSignIn::start() {
    LoginViewController::start();
    mapButton(_btnPlay, on<&LoginSignIn::onBtnPlay>(this));
    mapButton(_btnRegister, on(this, "register", [this] { setState("REGISTER"); }));
    mapButton(_btnSendRegister, on<&LoginSignIn::onSendRegistration>(this));
    mapButton(_btnPasswordReset, on(this, "forgotten", [this] { setState("FORGOTTEN_PASSWORD"); }));
    mapButton(_btnSend, on<&LoginSignIn::onForgottenSend>(this));
    mapButton(_btnEulaInfo, on(this, "licence", [] { platform().openAddress(appConfig().setting("eula_url")); }));
    mapButton(_btnBack, on<&LoginSignIn::onBtnBack>(this));
    mapSignal(_tiEmail->onChange(), on<&LoginSignIn::onEmailChanged>(this));
    for (const auto* field : {&_tiEmail, &_tiPassword, &_tiPasswordAgain})
        mapSignal((*field)->onEnter(), on<&LoginSignIn::onEnter>(this));

    // The layout's own colour, kept so that checkValidEmail() can put it back after the red. It
    // has to be read before the first check.
    _emailColor = _tiEmail->textColor();
    _btnEulaOk->setSelected(false);
    setState("SIGN_IN");
}

bool LoginSignIn::checkValidEmail() {
    const bool isValid = Utils::validMail(_tiEmail->text());
    _lblWrongEmail->setVisible(!isValid);
    _tiEmail->setTextColor(isValid ? _emailColor : 0xFF0000);
    return isValid;
}

void LoginSignIn::onEmailChanged() {
    // Checks while typing only once the warning is up, so a half-typed address is not marked
    // before it has been sent.
    if (_lblWrongEmail->visible()) checkValidEmail();
}

/// Enter presses the main button of the page.
void LoginSignIn::onEnter() {
    if (view()->isCurrentState("LOCKED")) return;
    // A copy, because the handlers change the state; one press of Enter thus acts for one page
    // only.
    const std::string page = view()->currentState();
    if (page == "SIGN_IN" && _btnPlay->enabled()) onBtnPlay();
    if (page == "REGISTER") onSendRegistration();
    if (page == "FORGOTTEN_PASSWORD") onForgottenSend();
}

void LoginSignIn::onBtnPlay() { signIn(_tiEmail->text(), _tiPassword->text()); }

void LoginSignIn::onSendRegistration() {
    // The first failed check ends the attempt. A bad address is marked beside its field, while the
    // other failures go to the ERROR state.
    if (!checkValidEmail()) return;
    if (!_btnEulaOk->selected()) return showError(localized("KTML027"));
    if (_tiPassword->text().empty()) return showError(localized("KTML024"));
    if (_tiPasswordAgain->text() != _tiPassword->text()) return showError(localized("KTML026"));

    setState("LOCKED");
    registerAccount(_tiEmail->text(), _tiPassword->text());
}

void LoginSignIn::onForgottenSend() {
    setState("LOCKED");
    KorvaneApp::login()
        .resetPassword(_tiEmail->text())
        .then(on(this, "sent", [this] { setState("FORGOTTEN_SUCCESS"); }))
        .failed(on<&LoginSignIn::onError>(this))
        .always(on<&LoginSignIn::unlock>(this));
}

void LoginSignIn::onBtnBack() {
    const std::string page = view()->currentState();
    if (page == "SIGN_IN") return close();
    // After a registration without the licence ticked, Back leads from ERROR to REGISTER, then to
    // SIGN_IN, and from there out of the form through close().
    setState(page == "ERROR" ? _stateBeforeError : "SIGN_IN");
}

void LoginSignIn::onError(const Error& error) {
    if (error.id() == ErrorCode::DISPLAY_NO_NETWORK) return showError(localized("KTCLMA016"));
    log.warn("The server has refused: {0} {1}", {error.message(), error.id()});
    showError(error.message());
}

void LoginSignIn::showError(const std::string& text) {
    // A second error on top of the first must not record ERROR as the place to return to, or Back
    // would stay on the message.
    if (!view()->isCurrentState("ERROR")) _stateBeforeError = view()->currentState();
    setState("ERROR");
    _lblErrorText->setText(text);
}

void PortalSignIn::signIn(const std::string& email, const std::string& password) {
    _controller.loginScreen().portalLogin(email, password);
}

// A success takes the same way as a login, through onLoginSuccess(), which closes the screen.
void PortalSignIn::registerAccount(const std::string& email, const std::string& password) {
    KorvaneApp::login()
        .registerAccount(email, password)
        .always(on<&PortalSignIn::unlock>(this))
        .then(on<&LoginScreen::onLoginSuccess>(&_controller.loginScreen()))
        .failed(on<&PortalSignIn::onError>(this));
}

}  // namespace brinvale
