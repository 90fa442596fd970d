#pragma once

#include <string>
#include <vector>

#include "client/ui/BaseViewController.h"

// What the windows share by which a ship is sent.

namespace brinvale {

class MapLocationModel;

struct BuySailorsData {
    int missingSailors = 0;
    bool forCrew = false;
};

/// Tells a player who presses "btnSendDisabled" to choose a ship first.
class TraitChooseShipFirst : public BaseViewController {
public:
    TraitChooseShipFirst() { bindOptional("btnSendDisabled", _btnSendDisabled); }
    void start() override;

private:
    void hint();

    Component<IHaveInteraction> _btnSendDisabled;
};

/// Lets "btnBuy" offer the sailors who are missing. The server hears of the first shortage.
class OpensBuySailors : public BaseViewController {
public:
    OpensBuySailors() { bind("btnBuy", _btnBuy); }
    void start() override;

    int missingSailors() const { return _missingSailors; }
    void setMissingSailors(int missing);

private:
    void offer();

    Component<IHaveInteraction> _btnBuy;
    int _missingSailors = 0;
    bool _hasReported = false;
};

/// Puts its window beside a place of the map, wherever there is room and the HUD stays free. The view needs
/// `autoPosition false`.
class PositionToMapLocation : public BaseViewController {
public:
    void start() override;
    void place(const MapLocationModel& location);

    /// The top left corner for a window of that size beside the area; all in UI units but the stage and the margins.
    static Point cornerBeside(const Rect& area, Point size, Point stage, double deviceScale, double topMargin);

private:
    void placeAgain();

    Weak<const MapLocationModel> _location;
};

}  // namespace brinvale
