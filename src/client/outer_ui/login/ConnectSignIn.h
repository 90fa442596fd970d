#pragma once

#include <optional>
#include <string>

#include "client/outer_ui/OuterUIScreen.h"
#include "client/outer_ui/login/LoginSignIn.h"
#include "client/service/login/KorvaneAccountConnect.h"

namespace brinvale {

/// The form for an e-mail account, over the running game: it connects the address with the account that is played.
class ConnectSignIn : public LoginSignIn {
public:
    /// What the server has answered; nothing when the player has backed out.
    using Outcome = std::optional<KorvaneConnectResult>;

    Promise<Outcome> outcome() const { return _outcome.promise(); }
    void start() override;
    void close() override { finish(std::nullopt); }

protected:
    /// The way back stays open meanwhile.
    void signIn(const std::string& email, const std::string& password) override;
    void registerAccount(const std::string& email, const std::string& password) override {
        connect(email, password, true);
    }

private:
    void connect(const std::string& email, const std::string& password, bool registers);
    void onAnswered();
    void finish(const Outcome& outcome);

    Deferred<Outcome> _outcome;
};

/// Lays that form over the stage, for as long as it is held.
class ConnectSignInScreen : public OuterUIScreen {
public:
    ConnectSignInScreen() : OuterUIScreen("connectSignIn") {}
    void init() override;

    Promise<ConnectSignIn::Outcome> outcome() const { return _form->outcome(); }

private:
    void start() override;
    void onDispose() override;

    Ref<ConnectSignIn> _form;
};

}  // namespace brinvale
