#pragma once

#include "client/outer_ui/OuterUIScreen.h"
#include "platform/Timers.h"

namespace brinvale {

/// Says why the player can't get in, and offers another try: no sooner than five seconds after the last. There is one
/// box at a time; the next reason takes the place of the one that is shown.
class MobileLoginErrorScreen : public OuterUIScreen {
public:
    // The button calls back and closes the box.
    static void openNetworkError(const Callback<>& callback) { open("default", callback); }
    static void openGlobalMaintenanceError(const Callback<>& callback) { open("GLOBAL_MAINTENANCE", callback); }
    static void openPersonalMaintenanceError(const Callback<>& callback) { open("PERSONAL_MAINTENANCE", callback); }
    static void openBannedError(const Callback<>& callback) { open("BANNED", callback); }
    static void openLoginError(const Callback<>& callback) { open("LOGIN_ERROR", callback); }
    /// The button opens the store, and the box stays.
    static void openGoToStoreError();
    static void close();

    MobileLoginErrorScreen();

protected:
    void start() override;

private:
    static void open(const std::string& state, const Callback<>& callback, bool closeOnClick = true);
    void delayButton();
    void confirm();

    Component<IHaveInteraction> _btnConfirm;
    Callback<> _callback;
    bool _closeOnClick = true;
    TimerId _enable = 0;
};

}  // namespace brinvale
