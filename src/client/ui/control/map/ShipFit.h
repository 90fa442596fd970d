#pragma once

namespace brinvale {

class MapLocationModel;
class ShipModel;

/// The ship that the player has chosen to send; nullptr while there is none.
ShipModel* shipChosenToSend();

/// How a ship, with its captain's help, measures up to what a place asks for.
struct ShipFit {
    ShipFit(const ShipModel& ship, const MapLocationModel& place);
    bool canGo() const { return isLargeEnough && crew >= sailorsNeeded; }

    int crew;
    int sailorsNeeded;
    bool isLargeEnough;
};

}  // namespace brinvale
