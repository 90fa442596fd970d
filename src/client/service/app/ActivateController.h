#pragma once

#include "base/Signal.h"

namespace brinvale {

/// Knows whether the game is in the foreground.
class ActivateController : public Object {
public:
    void init() override;

    bool isActive() const { return _isActive; }

    UISignal0 onActivated, onDeactivated;

protected:
    void onDispose() override;

private:
    void activate();
    void deactivate();

    bool _isActive = true;
};

}  // namespace brinvale
