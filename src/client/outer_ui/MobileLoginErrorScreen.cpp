/*
 * Shows one error box at a time and holds back its button after a recent press. Each opener goes
 * through open(), which reuses the visible box or makes one, then sets its callback, state and
 * delay. The box and the time of the last press live in the process state, so the delay carries
 * over from one box to the next.
 */
#include "client/outer_ui/MobileLoginErrorScreen.h"

#include <optional>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/service/app/MobileStoreUtil.h"
#include "platform/Platform.h"
#include "ui/View.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

namespace {

constexpr int CLICK_DELAY = 5;  // seconds

struct LoginErrorBox {
    Ref<MobileLoginErrorScreen> screen;
    std::optional<std::int64_t> lastPress;  // outlives the boxes, and the run
};

LoginErrorBox& loginErrorBox() { return ProcessState::of<LoginErrorBox>(); }

}  // namespace

MobileLoginErrorScreen::MobileLoginErrorScreen() : OuterUIScreen("errorNew") { bind("btnConfirm", _btnConfirm); }

void MobileLoginErrorScreen::start() { mapButton(_btnConfirm, on<&MobileLoginErrorScreen::confirm>(this)); }

void MobileLoginErrorScreen::openGoToStoreError() { open("STORE", unowned(&MobileStoreUtil::openStore), false); }

void MobileLoginErrorScreen::open(const std::string& state, const Callback<>& callback, bool closeOnClick) {
    Ref<MobileLoginErrorScreen>& box = loginErrorBox().screen;
    // A box without a view is closed or was made while no factory was ready, so it is replaced. If
    // the new one has no view either, the request is dropped.
    if (!box || !box->view()) box = make<MobileLoginErrorScreen>();
    if (!box->view()) return;

    box->_callback = callback;
    box->_closeOnClick = closeOnClick;
    box->view()->setCurrentState(state);
    box->delayButton();
}

void MobileLoginErrorScreen::close() {
    if (const auto box = std::exchange(loginErrorBox().screen, nullptr)) box->dispose();
}

void MobileLoginErrorScreen::delayButton() {
    const auto& lastPress = loginErrorBox().lastPress;
    if (!lastPress) return;
    // Works in whole seconds: a press 2400 ms ago rounds to 2, so the button waits 1000 * (5 - 2)
    // = 3000 ms. From 4500 ms on it rounds to 5 and there is no wait.
    const double seconds = roundHalfUp(static_cast<double>(platform().clock().millis() - *lastPress) / 1000);
    if (seconds >= CLICK_DELAY) return;

    _btnConfirm->setEnabled(false);
    // A reused box may still have an earlier timer pending; one timer at a time enables the
    // button.
    platform().timers().cancel(_enable);
    _enable = platform().timers().after(1000 * (CLICK_DELAY - toInt32(seconds)),
                                        on(this, "enable", [this] { _btnConfirm->setEnabled(true); }));
}

void MobileLoginErrorScreen::confirm() {
    loginErrorBox().lastPress = platform().clock().millis();
    // First, so that the callback may open the next box.
    if (_closeOnClick) close();
    _callback();
}

}  // namespace brinvale
