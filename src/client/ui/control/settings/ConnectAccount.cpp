/*
 * Runs a window that either connects an identity through a separate sign-in screen or settles a
 * conflict between two accounts. setData() picks the way, and a sign-in that ends in a conflict
 * goes over to the second one. There the player selects a side, is asked to confirm it, and
 * sendChoice() sends the kept conflict back with the decision. Both ways end in
 * playConnectedAccount(), which goes on with the same account or starts the game again. _conflict
 * must hold both accounts before a side can be used.
 */
#include "client/ui/control/settings/ConnectAccount.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/friend/FriendsModel.h"
#include "client/outer_ui/login/ConnectSignIn.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/service/screens/IGame.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/common/CommonData.h"
#include "client/ui/control/settings/AccountConnection.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

// Gives the view state that matches the platform of the identity. The first match wins, and an
// unknown platform gets "default".
const char* stateOfPlatform(const KorvaneConnectResult& result) {
    if (result.isFacebookPlatform()) return "FACEBOOK_CONNECT";
    if (result.isPortalPlatform()) return "PORTAL_CONNECT";
    if (result.isGooglePlayPlatform()) return "GOOGLE_PLAY_CONNECT";
    return result.isIOSPlatform() ? "GAME_CENTER" : "default";
}

/// The identity is connected: the game goes on, or begins anew with the login that the device has stored by now.
void playConnectedAccount(bool isSameAccount, const Callback<>& onFinishedDeviceConnect) {
    context().ui().hideAll(UIView::CONNECT_ACCOUNT);
    if (!isSameAccount) return context().game()->start();
    context().friendsModel().refreshFriends();
    onFinishedDeviceConnect();
}

}  // namespace

void ConnectAccount::init() {
    bindSide("Device", _device);
    bindSide("Account", _account);
    bind("lblAreYouSure", _lblAreYouSure);
    bind("btnIAmSure", _btnIAmSure);
    // Going back runs through goBack(), so that it can leave the question without closing the
    // window.
    addTrait(KeyboardTrait::closing({"btnBack"})->setCloseMethod(on<&ConnectAccount::goBack>(this)));
}

// Builds the element names of one side: "Device" gives lblDeviceName, lblDeviceLevel,
// btnUseDeviceSelect and btnUseDevice.
void ConnectAccount::bindSide(const std::string& name, Side& side) {
    bind("lbl" + name + "Name", side.name);
    bind("lbl" + name + "Level", side.level);
    bind("btnUse" + name + "Select", side.select);
    bind("btnUse" + name, side.use);
}

void ConnectAccount::start() {
    ViewController::start();
    // Selecting only changes the state that is shown; it is the use buttons that lead to the
    // question.
    mapButton(_device.select, on(this, "select device", [this] { setState("DEVICE_SELECTED"); }));
    mapButton(_account.select, on(this, "select account", [this] { setState("CONNECTED_SELECTED"); }));
    mapButton(_device.use, on(this, "use device", [this] { askIfSure(true); }));
    mapButton(_account.use, on(this, "use account", [this] { askIfSure(false); }));
    mapButton(_btnIAmSure, on<&ConnectAccount::sendChoice>(this));
}

void ConnectAccount::stop() {
    _signIn = nullptr;
    // Without this, a trigger left over from sendChoice() could still fire once the window has
    // stopped.
    context().synchronizedTime().removeTrigger(on<&ConnectAccount::allowSending>(this));
    ViewController::stop();
}

void ConnectAccount::setData(const ConnectAccountData& data) {
    data.conflict ? displayAccountChoosing(*data.conflict) : connectPortal();
}

// An e-mail address

void ConnectAccount::connectPortal() {
    _signIn = make<ConnectSignInScreen>();
    _signIn->outcome().then(on<&ConnectAccount::onPortalResult>(this));
    // The sign-in screen takes the place of this window, which stays hidden until there are two
    // accounts to show.
    view()->root()->setVisible(false);
}

void ConnectAccount::onPortalResult(const std::optional<KorvaneConnectResult>& result) {
    // The sign-in screen has done its work on each path below, so it is let go first.
    _signIn = nullptr;
    if (result && result->isConflict()) return displayAccountChoosing(*result);
    if (result && result->isOK())
        return playConnectedAccount(AccountConnection::isCurrentPlayer(*result), data().onFinishedDeviceConnect);
    if (result && result->isUnableToResolve())
        context().ui().show(UIView::SUPPORT_DIALOG, WindowLayer::WINDOW2, SupportDialogData{result->freshDeskURL});
    // An empty result, a failed one and one that was passed on to support all end here.
    close();
}

// Two accounts

void ConnectAccount::displayAccountChoosing(const KorvaneConnectResult& conflict) {
    // askIfSure() reads either account without checking again, so a conflict that lacks one must
    // not get further.
    if (!conflict.actualResult || !conflict.connectedResult) {
        log.warn("The server tells of a conflict, but not of two accounts");
        return close();
    }
    const auto show = [](const Side& side, const KorvaneConnectResultAccount& account) {
        // An account without a name leaves the label's present text as it is.
        if (!account.name.empty()) side.name->setText(account.name);
        side.level->setText(toText(account.level));
    };
    // A copy is kept because sendChoice() needs the whole conflict long after this call.
    _conflict = conflict;
    view()->root()->setVisible(true);
    setState(stateOfPlatform(conflict));
    show(_device, *conflict.actualResult);
    show(_account, *conflict.connectedResult);
    // The higher level is selected beforehand, and a tie goes to the connected account: 12 against
    // 9 selects the device, 9 against 9 doesn't.
    setState(conflict.actualResult->level > conflict.connectedResult->level ? "DEVICE_SELECTED" : "CONNECTED_SELECTED");
}

void ConnectAccount::askIfSure(bool keepsDevice) {
    const KorvaneConnectResultAccount& chosen = keepsDevice ? *_conflict.actualResult : *_conflict.connectedResult;
    _keepsDevice = keepsDevice;
    // Must be read before the next line changes the state, since goBack() returns to it.
    _stateBeforeQuestion = view()->currentState();
    setState("ARE_YOU_SURE");
    // A nameless account is called "ACCOUNT" in the question.
    fillText(_lblAreYouSure, {chosen.name.empty() ? "ACCOUNT" : chosen.name, chosen.level});
}

void ConnectAccount::goBack() { view()->isCurrentState("ARE_YOU_SURE") ? setState(_stateBeforeQuestion) : close(); }

void ConnectAccount::sendChoice() {
    // Blocks a second tap while the choice is on its way. A failure, or at the latest the trigger
    // after 10 seconds, enables the button again.
    _btnIAmSure->setEnabled(false);
    context().synchronizedTime().addTrigger(on<&ConnectAccount::allowSending>(this), RESEND_DELAY);
    // The answer belongs to the run, not to this window: an account that is given up must not be played on.
    const auto chosen = [keepsDevice = _keepsDevice, onFinished = data().onFinishedDeviceConnect] {
        playConnectedAccount(keepsDevice, onFinished);
    };
    KorvaneApp::login()
        .connect()
        .choose(_conflict, _keepsDevice)
        .then(on(&context().ui(), "account chosen", chosen))
        .failed(on<&ConnectAccount::onChoiceFailed>(this));
}

void ConnectAccount::onChoiceFailed(const Error& error) {
    log.warnVerbose("Could not connect.", {}, {}, &error);
    allowSending();
}

// Called by the trigger as well as by a failure. Removing the trigger makes it fire once, and
// keeps an early failure from being followed by a second call.
void ConnectAccount::allowSending() {
    context().synchronizedTime().removeTrigger(on<&ConnectAccount::allowSending>(this));
    _btnIAmSure->setEnabled(true);
}

}  // namespace brinvale
