/*
 * Wires up the start page. Guest and Facebook logins go straight to the login screen, and the
 * portal button asks the controller for the sign-in form. The close button calls off the swapping
 * of accounts and starts the game.
 */
#include "client/outer_ui/login/LoginStartScreen.h"

#include "client/config/GameContext.h"
#include "client/outer_ui/login/LoginScreen.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/screens/IGame.h"
#include "ext/ExtFB.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

void LoginStartScreen::init() {
    LoginViewController::init();
    bind("btnPlay", _btnPlay);
    bind("btnFacebook", _btnFacebook);
    bind("btnPortal", _btnPortal);
    bind("btnClose", _btnClose);
}

void LoginStartScreen::start() {
    LoginViewController::start();
    LoginScreen& screen = _controller.loginScreen();
    mapButton(_btnPlay, on<&LoginScreen::localLogin>(&screen));
    mapButton(_btnFacebook, on<&LoginScreen::fbLogin>(&screen));
    mapButton(_btnPortal, on<&LoginScreenController::openPortalLogin>(&_controller));
    mapButton(_btnClose, on<&LoginStartScreen::keepAccount>(this));

    _btnFacebook->setVisible(ExtFB::isSupported());
    // Only a player who is swapping accounts has one to go back to.
    _btnClose->setVisible(screen.swappingAccounts());
    // Without progress on the device the view keeps the state it is in.
    if (KorvaneApp::login().hasDeviceProgress()) setState("CONTINUE");
}

void LoginStartScreen::keepAccount() {
    KorvaneApp::login().cancelSwappingAccounts();
    if (auto* game = context().game()) game->start();
}

}  // namespace brinvale
