#pragma once

#include <string>

#include "base/Promise.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "platform/Timers.h"

namespace brinvale {

class IHaveText;
class KorvaneSessionData;
class LoginScreenController;
class NestedView;

/// Asks who wants to play: this device's guest, or somebody with an account. It hands over the session of the first
/// login that succeeds, and closes.
class LoginScreen : public OuterUIScreen {
public:
    using Session = Ref<KorvaneSessionData>;

    explicit LoginScreen(Callback<const Session&> onSession);

    void localLogin();
    void fbLogin();
    void portalLogin(const std::string& email, const std::string& password);
    void mobilePlatformLogin();

    void onLoginSuccess(const Session& session);
    void setError(const std::string& message);

    /// The player has logged out, and may think better of it.
    bool swappingAccounts() const { return _swappingAccounts; }

protected:
    void start() override;
    void onDispose() override;

private:
    /// Locks the buttons while the login runs.
    void await(Promise<Session> login, const Callback<const Error&>& onFailure);
    void onError(const Error& error);
    void onErrorMobilePlatform(const Error& error);
    void closeError();
    void unlock();

    Callback<const Session&> _onSession;
    bool _swappingAccounts = false;
    Ref<LoginScreenController> _controller;
    TimerId _unlock = 0;
    Component<NestedView> _nestedLoginView;
    Component<IHaveText> _lblErrorText;
    Component<IHaveInteraction> _btnErrorClose;
};

}  // namespace brinvale
