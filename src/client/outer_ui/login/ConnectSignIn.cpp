/*
 * Runs the e-mail form over the game and turns its end into one outcome: the server's result, or
 * nothing when the form is closed. Signing in and registering share connect(); a failed attempt
 * leaves the form open for another try.
 */
#include "client/outer_ui/login/ConnectSignIn.h"

#include "client/config/GameContext.h"
#include "client/service/app/IAppService.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "ui/View.h"

namespace brinvale {

void ConnectSignIn::start() {
    LoginSignIn::start();
    setState("THIS_HARBOUR");
}

void ConnectSignIn::signIn(const std::string& email, const std::string& password) {
    // Blocks a second attempt while this one is under way; onAnswered() enables the button again,
    // after success and failure alike.
    _btnPlay->setEnabled(false);
    connect(email, password, false);
}

void ConnectSignIn::connect(const std::string& email, const std::string& password, bool registers) {
    IAppService& app = context().appService();
    // The first always() below switches the watch on again, whatever the answer is.
    app.watchOff();
    KorvaneApp::login()
        .connect()
        .portal(email, password, registers)
        .always(on<&IAppService::watchOn>(&app))
        .always(on<&ConnectSignIn::onAnswered>(this))
        .then(on(this, "connected", [this](const KorvaneConnectResult& result) { finish(result); }))
        .failed(on<&ConnectSignIn::onError>(this));
}

void ConnectSignIn::onAnswered() {
    unlock();
    _btnPlay->setEnabled(true);
}

void ConnectSignIn::finish(const Outcome& outcome) {
    stop();
    _outcome.resolve(outcome);
}

void ConnectSignInScreen::init() {
    // start() makes the form, and it doesn't run without a factory; outcome() would then follow an
    // empty _form. Throwing here prevents that.
    if (!factory()) throw Error("Missing OuterUI factory.");
    OuterUIScreen::init();
}

void ConnectSignInScreen::start() {
    _form = make<ConnectSignIn>();
    _form->setView(view());
    _form->start();
}

void ConnectSignInScreen::onDispose() {
    _form = nullptr;
    OuterUIScreen::onDispose();
}

}  // namespace brinvale
