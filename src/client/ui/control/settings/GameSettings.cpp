/*
 * Shows the settings and passes each change straight to the settings model, with no separate step
 * for saving or undoing. init() binds the elements and makes the account connection once; start()
 * then fills the controls from the model and attaches their handlers. Volumes and switches go
 * through two helpers that differ in order: a slider gets its value before its handler, a switch
 * after it. The login part is redrawn by showLoginStates(), both at the start and whenever the
 * connection reports a change.
 */
#include "client/ui/control/settings/GameSettings.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/service/screens/IGame.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/SettingsTraits.h"
#include "client/ui/control/settings/AccountConnection.h"
#include "ext/ExtFB.h"

namespace brinvale {

void GameSettings::init() {
    bindVolume("Music", _music);
    bindVolume("Sounds", _sounds);
    bind("btnGemsConfirmation", _btnGemsConfirmation);
    bind("btnClouds", _btnClouds);
    bind("btnAntialias", _btnAntialias);
    bind("btnFastShips", _btnFastShips);
    bind("btnSnow", _btnSnow);
    bind("btnMainHUD", _btnMainHUD);
    bind("grpMainHUD", _grpMainHUD);
    bind("btnLogout", _btnLogout);
    bind("btnFacebook", _btnFacebook);
    bindOptional("btnPortal", _btnPortal);
    bindOptional("btnGooglePlaySignIn", _btnGooglePlaySignIn);
    bindOptional("btnGameCenterSignIn", _btnGameCenterSignIn);
    bind("lblPlayerName", _lblPlayerName);
    bindOptional("lblVersion", _lblVersion);
    bind("lblDebug", _lblDebug);
    addTrait(make<LanguageButtonTrait>());
    addTrait(make<LegalButtonsTrait>());
    addTrait(KeyboardTrait::closing());
    // The connection calls back here after an answer, which may come while the window is closed;
    // showLoginStates() checks for that.
    _connection = make<AccountConnection>(on<&GameSettings::showLoginStates>(this));
}

// Builds the element names of one volume: "Music" gives btnMinusMusic, btnPlusMusic and pbMusic.
void GameSettings::bindVolume(const std::string& name, Volume& volume) {
    bind("btnMinus" + name, volume.minus);
    bind("btnPlus" + name, volume.plus);
    bind("pb" + name, volume.slider);
}

void GameSettings::start() {
    BaseViewController::start();
    using Model = GameSettingsModel;
    // The handlers below run long after this call. They reach the model through this reference, so
    // they depend on the model living on and not on this function.
    Model& settings = context().gameSettings();
    offerVolume(_music, settings.musicVolume(), &Model::setMusicOn, &Model::setMusicVolume);
    offerVolume(_sounds, settings.fxVolume(), &Model::setFxOn, &Model::setFxVolume);
    // Both 2 and 4 are shown as on, but the switch itself writes only 4 or 0.
    offerSwitch(_btnAntialias, settings.antialias() == 2 || settings.antialias() == 4,
                [&](bool isOn) { settings.setAntialias(isOn ? 4 : 0); });
    offerSwitch(_btnGemsConfirmation, settings.gemConfirmation(),
                [&](bool isOn) { settings.setGemConfirmation(isOn); });
    offerSwitch(_btnClouds, settings.clouds(), [&](bool isOn) { settings.setClouds(isOn); });
    offerSwitch(_btnFastShips, settings.fastShips(), [&](bool isOn) { settings.setFastShips(isOn); });
    offerSwitch(_btnSnow, settings.snow(), [&](bool isOn) { settings.setSnow(isOn); });
    setState(settings.snowflake() ? "SHOW_SNOW" : "HIDE_SNOW");

    const bool isTester = context().sessionData().isTester();
    _grpMainHUD->setVisible(isTester);
    // There is no stored setting behind this switch. It starts as on each time, which also makes
    // the layer visible, and it is wired for testers only.
    if (isTester)
        offerSwitch(_btnMainHUD, true, [](bool isOn) { context().ui().layerVisible(WindowLayer::MAIN_HUD, isOn); });
    fillText(_lblVersion, {appConfig().RELEASE_VERSION});
    _lblDebug->setVisible(false);
    offerAccounts();
}

void GameSettings::stop() {
    // A sign-in that is still open must not bring up the timeout screen after the window has
    // closed. Its answer is followed all the same.
    _connection->cancelTimeout();
    BaseViewController::stop();
}

void GameSettings::offerVolume(const Volume& volume, int value, Switch setOn, Level setVolume) {
    constexpr double LOUDEST = 100, STEP = 10;
    IHaveProgress& slider = *volume.slider;
    slider.setMin(0);
    slider.setMax(LOUDEST);
    // The value is set before the handler is attached, so showing the stored volume doesn't write
    // it back to the model.
    slider.setValue(value);
    // A value of 0 switches the sound off, and anything from 1 up switches it on. The buttons only
    // move the slider, so their changes come through here too.
    mapSignal(slider.onValueChanged(), on(this, "volume", [&slider, setOn, setVolume] {
                  // In this order: a sound that is switched on gets a volume of the model's choosing.
                  (context().gameSettings().*setOn)(toInt32(slider.value()) > 0);
                  (context().gameSettings().*setVolume)(toInt32(slider.value()));
              }));
    // A step that would pass the end stops there: 5 becomes 0, not -5.
    mapButton(volume.minus, on(this, "softer", [&slider] { slider.setValue(std::max(slider.value() - STEP, 0.0)); }));
    // 96 becomes 100, not 106. The plus sign before LOUDEST makes a temporary copy for std::min,
    // which takes references; without it the lambda would have to capture the constant.
    mapButton(volume.plus,
              on(this, "louder", [&slider] { slider.setValue(std::min(slider.value() + STEP, +LOUDEST)); }));
}

/// A switch that is shown as on sets its setting, too.
void GameSettings::offerSwitch(const Ref<ICanBeSelected>& button, bool isOn, std::function<void(bool)> set) {
    // The handler has to be attached before the button is selected, or the initial state would not
    // reach it.
    mapSignal(button->onSelected(), on(this, "switched", std::move(set)));
    button->setSelected(isOn);
}

void GameSettings::offerAccounts() {
    // The label shows the player's id, not a chosen name.
    _lblPlayerName->setText(context().playerModel().pid());
    _btnFacebook->setVisible(ExtFB::isSupported());
    mapButton(_btnLogout, on(this, "logout", [] { context().game()->logout({}, true); }));
    mapButton(_btnFacebook, on<&AccountConnection::connectFacebook>(_connection.get()));
    mapButton(_btnPortal, on<&AccountConnection::connectPortal>(_connection.get()));
    // The two phone platforms share one way to connect, which also starts the timeout.
    mapButton(_btnGooglePlaySignIn, on<&AccountConnection::connectMobilePlatform>(_connection.get()));
    mapButton(_btnGameCenterSignIn, on<&AccountConnection::connectMobilePlatform>(_connection.get()));
    showLoginStates();
}

// Each group of states is set anew, so this can be called at any time while the window is open. A
// player logged in with Facebook alone gets CONNECTED, FB_CONNECTED and PORTAL_HIDDEN; a guest
// gets default, FB_DISCONNECTED and PORTAL_DISCONNECTED.
void GameSettings::showLoginStates() {
    if (!started()) return;
    const KorvaneAppLogin& login = KorvaneApp::login();
    setState(login.isAnythingLogged() ? "CONNECTED" : "default");
    setState(login.isFacebookLogged() ? "FB_CONNECTED" : "FB_DISCONNECTED");
    setState("IOS_HIDDEN");
    setState("GP_HIDDEN");
    // An e-mail address is offered only to a guest.
    setState(login.isPortalLogged()     ? "PORTAL_CONNECTED"
             : login.isAnythingLogged() ? "PORTAL_HIDDEN"
                                        : "PORTAL_DISCONNECTED");
}

}  // namespace brinvale
