#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class AccountConnection;
class Button;
class ToggleButton;

/// A tester's switches, and the ways to the other tools. The console opens it.
class TesterSettings : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void addButton(const std::string& id, const std::string& text, const Callback<>& action);
    void showShips();
    void switchFramework();
    void restart();

    Component<ToggleButton> _btnSynchronization, _btnMapEdit;
    Component<Button> _btnShipsOverview, _btnUIFramework, _btnRestart;
    Ref<Button> _lastButton;  // of the column below _btnRestart
    Ref<AccountConnection> _connection;
};

}  // namespace brinvale
