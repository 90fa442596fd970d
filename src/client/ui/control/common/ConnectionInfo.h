#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

/// Says that the server can't be reached, and tries again when the player wants. It stays until all is confirmed.
class ConnectionInfo : public BaseViewController {
public:
    void init() override { bind("btnOk", _btnOk); }
    void start() override;

private:
    void reconnect();
    void onLost() { view()->changeStateToDefault(); }
    void onAnswer();

    Component<IHaveInteraction> _btnOk;
};

}  // namespace brinvale
