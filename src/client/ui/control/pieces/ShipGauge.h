#pragma once

#include <cstdint>
#include <string>

#include "client/ui/control/pieces/FactSheet.h"

namespace brinvale {

class ShipModel;

/// Crew or hold of a ship that can be upgraded, X being "Tax" or "Capacity": the number now in "lblX", at the next
/// level in "lblXUpgrade" behind "imgArrowX", at most in "lblXMax", and the bars "pbarXCurrent", "pbarXAfter" and
/// "pbarXAfterAnimation", which runs without end. All motion ends with the gauge.
class ShipGauge : public Object {
public:
    enum Track { CREW, HOLD };

    ShipGauge(IView& view, Track track) : _sheet(view), _track(track), _name(track == CREW ? "Tax" : "Capacity") {}

    /// Ends the counting.
    void show(const ShipModel& ship);
    /// Lets number and bar run from what the ship had at that level to what it has bought.
    void countUp(const ShipModel& ship, std::int32_t fromLevel);

private:
    std::int32_t valueAt(const ShipModel& ship, std::int32_t level) const;
    std::int32_t boughtLevel(const ShipModel& ship) const;
    void write();

    const FactSheet _sheet;
    const Track _track;
    const std::string _name;
    double _now = 0, _most = 0, _running = 0;
};

}  // namespace brinvale
