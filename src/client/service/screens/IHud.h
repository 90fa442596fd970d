#pragma once

namespace brinvale {

/// The main HUD while it is open, as the game without a screen sees it.
class IHud {
public:
    virtual ~IHud() = default;

    // The screen below it has changed.
    virtual void goToCity() = 0;
    virtual void goToMap() = 0;
};

}  // namespace brinvale
