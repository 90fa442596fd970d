/*
 * Shows one upgrade track of a ship through a FactSheet, with tweens on its own numbers that call
 * write() as they move. Call show() first, as it sets the maximum that the bars are measured by;
 * countUp() then replaces the present value with a running one. The other way round, show() would
 * stop the counting.
 */
#include "client/ui/control/pieces/ShipGauge.h"

#include "base/Numbers.h"
#include "client/model/vessels/ShipModel.h"
#include "client/ui/control/pieces/Amounts.h"
#include "tween/Tweens.h"

namespace brinvale {

std::int32_t ShipGauge::valueAt(const ShipModel& ship, std::int32_t level) const {
    return _track == CREW ? ship.getSailors(level) : ship.getCapacity(level);
}

std::int32_t ShipGauge::boughtLevel(const ShipModel& ship) const {
    return _track == CREW ? ship.sailorsUpgradeLevel() : ship.capacityUpgradeLevel();
}

void ShipGauge::show(const ShipModel& ship) {
    // Running tweens would go on changing the values that are set below.
    tweens().stop(this);
    const std::int32_t level = boughtLevel(ship);
    const std::int32_t lastLevel = _track == CREW ? ship.sailorsMaxLevel() : ship.capacityMaxLevel();
    // Held at the last level: at 5 of 5 the next value equals the present one, so the text is
    // emptied and the arrow hidden.
    const std::int32_t after = valueAt(ship, std::min(level + 1, lastLevel));
    _now = valueAt(ship, level);
    _most = valueAt(ship, lastLevel);
    _running = 0;
    write();

    _sheet.text("lbl" + _name + "Max", "(" + toText(_most) + ")");
    _sheet.text("lbl" + _name + "Upgrade", after == _now ? "" : toText(after));
    _sheet.show("imgArrow" + _name, after != _now);
    _sheet.bar("pbar" + _name + "After", percentOf(after, _most));
    if (const auto bar = _sheet.find<IBaseControl>("pbar" + _name + "After")) bar->setAlpha(0.8);
    // At the last level nothing runs, and the animated bar stays at 0.
    if (level < lastLevel)
        tweens().to(tweened(this, "running", _running), percentOf(after, _most), 1, easing::expoOut,
                    {.repeats = TweenOptions::FOREVER, .onUpdate = on<&ShipGauge::write>(this)});
}

void ShipGauge::countUp(const ShipModel& ship, std::int32_t fromLevel) {
    _now = valueAt(ship, fromLevel);
    write();
    tweens().to(tweened(this, "now", _now), valueAt(ship, boughtLevel(ship)), 3, easing::expoOut,
                {.onUpdate = on<&ShipGauge::write>(this)});
}

void ShipGauge::write() {
    _sheet.text("lbl" + _name, toText(toInt32(_now)));
    _sheet.bar("pbar" + _name + "Current", percentOf(_now, _most));
    _sheet.bar("pbar" + _name + "AfterAnimation", _running);
}

}  // namespace brinvale
