/*
 * Swaps the pages of the login screen, of which at most one is attached as a trait at a time.
 * updateControl() takes off the old page, sets the states of both views and then attaches the new
 * one. A page looks up its components in the nested view, while the controller itself keeps to the
 * outer one.
 */
#include "client/outer_ui/login/LoginScreenController.h"

#include "client/outer_ui/login/LoginLanguageControl.h"
#include "client/outer_ui/login/LoginSignIn.h"
#include "client/outer_ui/login/LoginStartScreen.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

void LoginScreenController::init() {
    BaseViewController::init();
    bind("nestedLoginView", _nestedLoginView);
    addTrait(make<LoginLanguageControl>());
}

void LoginScreenController::start() {
    BaseViewController::start();
    openStart();
}

void LoginScreenController::openStart() { updateControl("START", make<LoginStartScreen>(*this)); }
void LoginScreenController::openPortalLogin() { updateControl("SIGN_IN", make<PortalSignIn>(*this)); }

void LoginScreenController::updateControl(const std::string& state, const Ref<BaseViewController>& page) {
    // There is no page to take off on the first call.
    if (_page) removeTrait(_page);
    // The nested view hands its last state on to the next page; this is one that both have.
    _nestedLoginView->setCurrentState("UNLOCKED");
    setState(state);
    _page = addTrait(page);
}

void LoginViewController::setView(const Ref<IView>& view, const Ref<UIView>& id) {
    const auto nested = view->componentsMap()->itemFor<IView>("nestedLoginView");
    BaseViewController::setView(nested ? nested : view, id);
}

}  // namespace brinvale
