#pragma once

#include <string>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class LoginScreen;
class NestedView;

/// Puts one of the login screen's two pages into its nested view, each with its own trait.
class LoginScreenController : public BaseViewController {
public:
    explicit LoginScreenController(LoginScreen& screen) : _screen(screen) {}
    void init() override;
    void start() override;

    LoginScreen& loginScreen() const { return _screen; }
    void openStart();
    void openPortalLogin();

private:
    void updateControl(const std::string& state, const Ref<BaseViewController>& page);

    LoginScreen& _screen;  // holds this
    Component<NestedView> _nestedLoginView;
    Ref<BaseViewController> _page;
};

/// A page of the login screen. Its components are those of the nested view, or of the view itself where it stands
/// alone.
class LoginViewController : public BaseViewController {
public:
    void setView(const Ref<IView>& view, const Ref<UIView>& id = nullptr) override;
};

}  // namespace brinvale
