/*
 * Routes an error to the screen that can show it. An order to visit the store goes to the login
 * error box; anything else becomes a title and a text, shown in the game's own window if possible
 * and in a plain outer screen if not. A flag lets the first error through and drops later ones
 * until the screen is hidden or marked as closed.
 */
#include "client/outer_ui/OuterUI.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/outer_ui/MobileLoginErrorScreen.h"
#include "client/outer_ui/PrettyErrorScreen.h"
#include "client/ui/UIService.h"
#include "client/ui/control/common/ErrorScreenControl.h"
#include "client/ui/debug/ErrorMessage.h"
#include "ui/UIFactory.h"

namespace brinvale {

namespace {

struct CurrentOuterUI {
    Ref<OuterUI> instance;
};

}  // namespace

OuterUI* OuterUI::instance() { return ProcessState::of<CurrentOuterUI>().instance.get(); }

void OuterUI::init() {
    ProcessState::of<CurrentOuterUI>().instance = refOf(this);
    OuterUIScreen::setFactory(_factory);
}

void OuterUI::onDispose() {
    showErrorSignal.removeAll();
    // Must come before the factory is disposed of: it closes the open screens, which still need
    // the framework to take their roots off the stage.
    OuterUIScreen::setFactory(nullptr);
    _factory->dispose();
    // With no owner left, the slot can't be holding this object, and clearing it could drop a
    // successor.
    if (!weak_from_this().expired()) ProcessState::of<CurrentOuterUI>().instance = nullptr;
    Object::onDispose();
}

void OuterUI::showErrorScreen(const Error* cause, const std::string& errorInfo) {
    if (_isErrorShown) return;
    // A null cause fails the cast and takes the general way. The store box doesn't set
    // _isErrorShown, so it doesn't block a later error.
    if (dynamic_cast<const ServerError*>(cause) && cause->id() == ErrorCode::GO_TO_STORE)
        return MobileLoginErrorScreen::openGoToStoreError();
    const auto message = ErrorMessage::of(cause, errorInfo);
    showErrorScreenWithData(message.title, message.text);
}

void OuterUI::showErrorScreenWithData(const std::string& title, const std::string& text, bool reloadApp) {
    if (std::exchange(_isErrorShown, true)) return;
    if (!showErrorWindow(title, text, reloadApp)) _errorScreen = make<PrettyErrorScreen>(title, text);
    showErrorSignal.dispatch();
}

// Returns false when the run has no UIService, when show() throws or when no controller exists
// afterwards; the caller then falls back to PrettyErrorScreen.
bool OuterUI::showErrorWindow(const std::string& title, const std::string& text, bool reloadApp) {
    auto* ui = serviceOfRun<UIService>();
    if (!ui) return false;
    try {
        ui->show(UIView::ERROR_SCREEN, WindowLayer::TOP, ErrorScreenData{title, text, reloadApp});
    } catch (const std::exception&) {
        const Error cause = Error::of(std::current_exception());
        log.infoVerbose("Could not display ErrorScreenControl", {}, {}, &cause);
        return false;
    }
    _errorWindow = ui->controllerFor(UIView::ERROR_SCREEN);
    return !_errorWindow.expired();
}

void OuterUI::hideErrorScreen() {
    _isErrorShown = false;
    // Both members are emptied before anything is closed, so a nested call finds nothing left to
    // close.
    if (const auto window = std::exchange(_errorWindow, {}).lock()) window->close();
    if (const auto screen = std::exchange(_errorScreen, nullptr)) screen->dispose();
}

}  // namespace brinvale
