/*
 * Declares the settings window and the small helpers that tie one control to one setting. Two
 * pointer-to-member types let the same code serve music and sounds, as each call names the setters
 * to use. The account part is handed to a connection object that the window holds and that calls
 * back when logins change.
 */
#pragma once

#include <string>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class AccountConnection;
class GameSettingsModel;

/// The player's settings, language and account. It only changes the model; the connection saves that.
class GameSettings : public BaseViewController {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    using Switch = void (GameSettingsModel::*)(bool);
    using Level = void (GameSettingsModel::*)(std::int32_t);

    // The controls of one volume: two buttons that move the slider, and the slider, which alone
    // writes the setting.
    struct Volume {
        Component<IHaveInteraction> minus, plus;
        Component<IHaveProgress> slider;
    };

    void bindVolume(const std::string& name, Volume& volume);
    void offerVolume(const Volume& volume, int value, Switch setOn, Level setVolume);
    void offerSwitch(const Ref<ICanBeSelected>& button, bool isOn, std::function<void(bool)> set);
    void offerAccounts();
    void showLoginStates();

    Volume _music, _sounds;
    Component<ICanBeSelected> _btnGemsConfirmation, _btnClouds, _btnAntialias, _btnFastShips, _btnSnow, _btnMainHUD;
    Component<IHaveInteraction> _btnLogout, _btnFacebook, _btnPortal, _btnGooglePlaySignIn, _btnGameCenterSignIn;
    Component<IHaveText> _lblPlayerName, _lblVersion, _lblDebug;
    Component<IBaseControl> _grpMainHUD;
    // Made in init(), so start(), stop() and the buttons can rely on it.
    Ref<AccountConnection> _connection;
};

}  // namespace brinvale
