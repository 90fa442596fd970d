#pragma once

#include "client/outer_ui/login/LoginScreenController.h"

namespace brinvale {

/// The login screen's first page: play as a guest, or go on to an account.
class LoginStartScreen : public LoginViewController {
public:
    explicit LoginStartScreen(LoginScreenController& controller) : _controller(controller) {}
    void init() override;
    void start() override;

private:
    void keepAccount();

    LoginScreenController& _controller;  // holds this
    Component<IHaveInteraction> _btnPlay, _btnFacebook, _btnPortal, _btnClose;
};

}  // namespace brinvale
