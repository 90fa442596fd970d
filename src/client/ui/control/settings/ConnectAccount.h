#pragma once

#include <optional>
#include <string>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/settings/SettingsData.h"

namespace brinvale {

class ConnectSignInScreen;

/// Connects the account that is being played with an e-mail address. When an identity belongs to another account
/// already, it lets the player choose which of the two to keep.
class ConnectAccount : public ViewController<ConnectAccountData> {
public:
    /// Seconds after which a choice that isn't answered may be sent again.
    static constexpr int RESEND_DELAY = 10;

    void init() override;
    void start() override;
    void stop() override;

private:
    struct Side {
        Component<IHaveText> name, level;
        Component<IHaveInteraction> select, use;
    };

    void bindSide(const std::string& name, Side& side);
    void setData(const ConnectAccountData& data) override;
    void connectPortal();
    void onPortalResult(const std::optional<KorvaneConnectResult>& result);
    void displayAccountChoosing(const KorvaneConnectResult& conflict);
    void askIfSure(bool keepsDevice);
    void sendChoice();
    void onChoiceFailed(const Error& error);
    void allowSending();
    void goBack();

    Side _device, _account;
    Component<IHaveText> _lblAreYouSure;
    Component<IHaveInteraction> _btnIAmSure;
    Ref<ConnectSignInScreen> _signIn;
    KorvaneConnectResult _conflict;
    bool _keepsDevice = false;
    std::string _stateBeforeQuestion;
};

}  // namespace brinvale
