#pragma once

#include <string_view>

namespace brinvale {

/// The main HUD while it is open, as the game without a screen sees it.
class IHud {
public:
    virtual ~IHud() = default;

    // The screen below it has changed.
    virtual void goToCity() = 0;
    virtual void goToMap() = 0;

    // The special box, which stands for the lost treasure.
    /// Its button, picture and light. Asked in every frame of the city while there is a treasure.
    virtual void showSpecialBox() = 0;
    /// Presses the button if the HUD still means to, which it does once. Asked in the frame after each of those.
    virtual void openSpecialBoxOnce() = 0;
    /// The mark that goes with a state of the LostTreasureModel: locked, counting down or ready.
    virtual void markSpecialBox(std::string_view state) = 0;
    virtual void hideSpecialBox() = 0;
};

}  // namespace brinvale
