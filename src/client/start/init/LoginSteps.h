#pragma once

#include "client/service/connection/SingleRequest.h"
#include "client/start/init/SequenceStep.h"

namespace brinvale {

class KorvaneSessionData;
class LoginScreen;

/// Finds out who plays. It doesn't fail over a login: the player is told why, and tries again.
class SessionInitStep : public SequenceStep {
public:
    SessionInitStep();
    void start() override;
    void cancel() override;

    /// The result of a login, the step's own or one from the login screen.
    void setData(const Ref<KorvaneSessionData>& data);

private:
    void login();
    void openLoginScreen();
    void onError(const Error& error);

    Ref<LoginScreen> _screen;
};

/// Fetches all that the player owns, and starts the game's clock and the player's settings from it.
class LoginInitStep : public SequenceStep {
public:
    LoginInitStep();
    void start() override;
    void cancel() override;

private:
    void onLogin(const SingleRequest::Reply& reply);
    void onLoginFailed(const std::string& reason, const Error& error);
    void enter(const std::string& reply);

    Ref<SingleRequest> _login, _update;
};

}  // namespace brinvale
