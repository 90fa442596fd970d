#pragma once

#include <string>

#include "client/outer_ui/login/LoginScreenController.h"

namespace brinvale {

class Error;
class ICanBeSelected;
class TextInput;

/// The form for an e-mail account: sign in, register, or ask for a new password. What signing in and registering lead
/// to is up to whoever shows it; close() is the way back from its first page.
class LoginSignIn : public LoginViewController {
public:
    void init() override;
    void start() override;

protected:
    virtual void signIn(const std::string& email, const std::string& password) = 0;
    /// The form is locked, and waits for unlock().
    virtual void registerAccount(const std::string& email, const std::string& password) = 0;

    /// Shows the failure in the form's place; what was typed stays.
    void onError(const Error& error);
    void unlock() { setState("UNLOCKED"); }

    Component<IHaveInteraction> _btnPlay;

private:
    /// Warns of an address that can't be one, until it is mended.
    bool checkValidEmail();
    void onEmailChanged();
    void onEnter();
    void onBtnPlay();
    void onSendRegistration();
    void onForgottenSend();
    void onBtnBack();
    void showError(const std::string& text);

    Component<TextInput> _tiEmail, _tiPassword, _tiPasswordAgain;
    Component<ICanBeSelected> _btnEulaOk;
    Component<IHaveInteraction> _btnRegister, _btnSendRegister, _btnPasswordReset, _btnSend, _btnEulaInfo, _btnBack;
    Component<IHaveText> _lblErrorText, _lblWrongEmail;
    int _emailColor = 0;
    std::string _stateBeforeError;
};

/// The form on the login screen, where it logs in.
class PortalSignIn : public LoginSignIn {
public:
    explicit PortalSignIn(LoginScreenController& controller) : _controller(controller) {}
    void close() override { _controller.openStart(); }

protected:
    void signIn(const std::string& email, const std::string& password) override;
    void registerAccount(const std::string& email, const std::string& password) override;

private:
    LoginScreenController& _controller;  // holds this
};

}  // namespace brinvale
