/*
 * Starts one of three ways to connect an identity and turns the answer into what the player sees
 * next. Facebook and the phone's own sign-in both pass through await(), which leads to onResult()
 * or onError(), while the portal way opens a window that is given the same callback. An OK answer
 * for another account starts the game again; where the current account plays on, _onChanged is
 * called. _timeout holds the id of the one running timer, or 0 for none.
 */
#include "client/ui/control/settings/AccountConnection.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/localization/Localization.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/login/KorvaneAppLogin.h"
#include "client/service/screens/IGame.h"
#include "client/service/screens/IWindows.h"
#include "client/ui/control/common/CommonData.h"
#include "client/ui/control/settings/SettingsData.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

/// An answer may come between two runs.
bool isGameOnScreen() { return GameContext::exists() && context().windows(); }

}  // namespace

bool AccountConnection::isCurrentPlayer(const KorvaneConnectResult& result) {
    return toText(result.getActualResultPID()) == context().playerModel().pid();
}

void AccountConnection::connectFacebook() {
    // The player leaves the game to sign in, for however long.
    context().appService().watchOff();
    auto answer = KorvaneApp::login().connect().facebook();
    await(answer);
    // Success and failure both switch the watch back on. If only success did, a sign-in that was
    // called off would leave it off.
    answer.always(on<&IAppService::watchOn>(&context().appService()));
}

void AccountConnection::connectPortal() {
    context().windows()->show(UIView::CONNECT_ACCOUNT, WindowLayer::WINDOW2, ConnectAccountData{{}, _onChanged});
}

void AccountConnection::connectMobilePlatform() {
    // A second tap drops the earlier timer, so only the newest attempt can run out.
    cancelTimeout();
    // The constant is in seconds and the timer in milliseconds: 120 * 1000 = 120000.
    _timeout = platform().timers().after(CONNECT_TIMEOUT * 1000, on<&AccountConnection::onTimeout>(this));
    auto answer = KorvaneApp::login().connect().mobilePlatformConnect();
    await(answer);
    answer.always(on<&AccountConnection::cancelTimeout>(this));
}

void AccountConnection::cancelTimeout() {
    // The id is cleared as it is handed over, so a call without a running timer does nothing.
    if (_timeout) platform().timers().cancel(std::exchange(_timeout, 0));
}

void AccountConnection::onTimeout() {
    // The timer has fired, so its id is spent. The request itself isn't cancelled, and a late
    // answer is still handled.
    _timeout = 0;
    context().game()->showErrorScreen(nullptr, localized("KTCLMA011") + "\n" + localized("ERROR_TIMEOUT"));
}

void AccountConnection::await(Promise<KorvaneConnectResult> answer) {
    // Both callbacks hold a reference to this object, so it outlives the window that asked.
    answer.then(unowned([self = refOf(this)](const KorvaneConnectResult& result) { self->onResult(result); }))
        .failed(unowned([self = refOf(this)](const Error& error) { self->onError(error); }));
}

void AccountConnection::onResult(const KorvaneConnectResult& result) {
    if (!isGameOnScreen()) return;
    IWindows& windows = *context().windows();
    if (result.isConflict())
        windows.show(UIView::CONNECT_ACCOUNT, WindowLayer::WINDOW2, ConnectAccountData{result, _onChanged});
    else if (result.isUnableToResolve())
        windows.show(UIView::SUPPORT_DIALOG, WindowLayer::WINDOW2, SupportDialogData{result.freshDeskURL});
    else if (result.isOK() && !isCurrentPlayer(result))
        context().game()->start();
    else
        _onChanged();
}

void AccountConnection::onError(const Error& error) {
    if (!isGameOnScreen()) return;
    IGame& game = *context().game();
    // A player who backed out gets no error screen, but the callback at the end still runs.
    const bool wasCalledOff = error.id() == ErrorCode::USER_CANCELLED_ACTION ||
                              std::ranges::count(ErrorCode::USER_CANCELLED_ACTION_GP, error.id()) > 0;
    if (error.id() == ErrorCode::DISPLAY_NO_NETWORK)
        game.showErrorScreenWithData(localized("KTCLMA004"), localized("KTCLMA016"), false);
    else if (error.id() == ErrorCode::OPERATION_DISABLED_CANCELLED_IOS)
        game.showErrorScreenWithData(localized("KTCLMA021"), localized("KTCLMA027"), false);
    else if (!wasCalledOff)
        game.showErrorScreen(nullptr, error.message());
    _onChanged();
}

}  // namespace brinvale
