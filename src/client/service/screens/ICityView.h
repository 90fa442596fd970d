#pragma once

#include "client/model/ChangeData.h"

namespace brinvale {

class IInteractable;

/// The city on screen, as the game without a screen sees it.
class ICityView {
public:
    virtual ~ICityView() = default;

    // Only one of city and map runs at a time.
    virtual void start() = 0;
    virtual void stop() = 0;
    virtual bool isRendered() const = 0;
    /// The player is placing a building.
    virtual bool isBuilding() const = 0;

    /// Lets a gain or a cost float up from a thing.
    virtual void showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) = 0;
    /// Does what the player's tap on it does.
    virtual void handleUp(IInteractable& thing) = 0;
    /// Gently in and out; a camera that is locked stays.
    virtual void tweenCameraToPosition(double isoX, double isoY, double seconds) = 0;
    /// Gives city and map the themes of the first event that runs, or the usual ones.
    virtual void updateThemes() = 0;
};

}  // namespace brinvale
