/*
 * Runs two HUD controls for the harbour. The lighthouse takes its look from the counts of arriving
 * and pending ships, which refresh reads anew after each change of a ship's state; holding the
 * button starts a ticker that keeps the camera on one ship until it is let go. The special box is
 * shown or hidden by setShown, while mark picks its badge or countdown from the treasure's state.
 * Both start from a known state and drop their ticker or countdown in stop.
 */
#include "client/ui/control/hud/HarbourControls.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/screens/ICityView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/HudPieces.h"
#include "client/ui/control/hud/LighthouseButton.h"
#include "client/ui/control/hud/MainHUDControl.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

// The lighthouse

void LighthouseHUDControl::init() {
    bind("btnLighthouse", _btnLighthouse);
    bind("tooltipLighthouse", _tooltipLighthouse);
    bind("grpInfoLighthouse", _grpInfoLighthouse);
    bind("lblInfoLighthouse", _lblInfoLighthouse);
}

void LighthouseHUDControl::start() {
    BaseViewController::start();
    // Changes during a placement are passed over, so the button stays as it is until the next
    // refresh.
    mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_STATE_CHANGED, on(this, "ship", [this] {
                    if (!_hud.isPlacementStarted()) refresh();
                }));
    mapSignal(_btnLighthouse->onMouseDown(), on<&LighthouseHUDControl::startFollowing>(this));
    mapSignal(_btnLighthouse->onMouseOut(), on<&LighthouseHUDControl::stopFollowing>(this));
    mapSignal(_btnLighthouse->onMouseUp(), on<&LighthouseHUDControl::stopFollowing>(this));
    // The button may be gone by the time it is let go.
    mapSignal(_btnLighthouse->framework().onMouseUp(), on<&LighthouseHUDControl::stopFollowing>(this));
    refresh();
}

void LighthouseHUDControl::stop() {
    stopFollowing();
    BaseViewController::stop();
}

// With the map active, empty counts stand in for the real ones, which hides the button. Arriving
// ships go before pending ones: with 1 arriving and 2 pending the button looks as for an arrival,
// while the label still shows 2.
void LighthouseHUDControl::refresh() {
    const auto ships = _hud.isMapActive() ? VesselsModel::ShipsData() : context().vesselsModel().getShipsData();
    _grpInfoLighthouse->setVisible(ships.pendingCount > 0);
    _lblInfoLighthouse->setText(toText(ships.pendingCount));
    if (ships.arrivingCount > 0) {
        _tooltipLighthouse->setText(localized("KTPI055"));
        _btnLighthouse->setAsArriving();
    } else if (ships.pendingCount > 0) {
        _tooltipLighthouse->setText(localized("KTPI029", {ships.pendingCount}));
        _btnLighthouse->setAsPending();
    } else {
        _btnLighthouse->hideTooltip();
        _btnLighthouse->hide();
    }
}

// Picks the ship under way to the docks with the earliest arrival; on a tie the first one found
// stays. Of arrivals at 500, 300 and 300 it is the second. The old choice has to be cleared first,
// or it would compete with the new ones.
void LighthouseHUDControl::startFollowing() {
    stopFollowing();
    for (const auto& ship : context().vesselsModel().getShips(true))
        if (ship->state() == ShipModel::State::TO_DOCKS &&
            (!_followed || ship->arrivalTime() < _followed->arrivalTime()))
            _followed = ship;
    if (!_followed) return;
    // Glides to the ship first; the ticker's moves then take no time and keep up with it.
    context().cityView()->tweenCameraToPosition(_followed->isoX(), _followed->isoY(), 0.4);
    context().synchronizedTime().addTicker(on<&LighthouseHUDControl::follow>(this));
}

// Needs a followed ship. The ticker is added only once there is one, and stopFollowing removes it
// as it clears the ship.
void LighthouseHUDControl::follow() {
    context().cityView()->tweenCameraToPosition(_followed->isoX(), _followed->isoY(), 0);
}

// Also called when nothing is followed, by any mouse release and by startFollowing itself.
void LighthouseHUDControl::stopFollowing() {
    _followed = nullptr;
    context().synchronizedTime().removeTicker(on<&LighthouseHUDControl::follow>(this));
}

// The lost treasure

void LostTreasureHUDControl::init() {
    bind("grpSpecialBox", _grpSpecialBox);
    bind("btnSpecialBox", _btnSpecialBox);
    bind("imgSpecialBox", _imgSpecialBox);
    bind("imgLightSpecialBox", _imgLightSpecialBox);
    bind("imginfoSpecialBox", _imgInfoSpecialBox);
    bind("imgUnlockSpecialBox", _imgUnlockSpecialBox);
    bind("grpSpecialBoxTime", _grpSpecialBoxTime);
    bind("lblSpecialBoxTime", _lblSpecialBoxTime);
}

void LostTreasureHUDControl::start() {
    BaseViewController::start();
    // Has to exist before setShown below uses it.
    _place = make<ColumnPlace>(_grpSpecialBox);
    mapButton(_btnSpecialBox, on<&LostTreasureHUDControl::open>(this));
    spin(_imgLightSpecialBox, SHINE_SECONDS);
    setShown(false);
    const auto treasure = context().lostTreasures().getTreasure();
    mark(treasure ? treasure->state() : "");
}

void LostTreasureHUDControl::stop() {
    _countdown = nullptr;
    BaseViewController::stop();
}

// The place may keep its group for a while so that the column does not shift under the pointer.
// The button and its pictures are switched at once, so nothing can be pressed in the gap.
void LostTreasureHUDControl::setShown(bool isShown) {
    _place->setShown(isShown);
    _btnSpecialBox->setVisible(isShown);
    _imgSpecialBox->setVisible(isShown);
    _imgLightSpecialBox->setVisible(isShown);
}

// Changes what lies on the box, not whether the box is shown. A state other than these three
// leaves it bare, and UNLOCKING without a treasure shows no time.
void LostTreasureHUDControl::mark(std::string_view state) {
    const auto treasure = context().lostTreasures().getTreasure();
    const bool isUnlocking = treasure && state == LostTreasureModel::UNLOCKING;
    _imgUnlockSpecialBox->setVisible(state == LostTreasureModel::IDLE);
    _imgInfoSpecialBox->setVisible(state == LostTreasureModel::COLLECTABLE);
    _grpSpecialBoxTime->setVisible(isUnlocking);
    // The old countdown goes in any case, so it cannot write into the label after the state has
    // changed.
    _countdown = nullptr;
    if (!isUnlocking) return;
    // Start plus duration: begun at 1000 with an unlock time of 300, it counts down to 1300.
    const std::int64_t end = treasure->unlockStarted() + treasure->currentChest()->unlockTime;
    _countdown = make<Countdown>(_lblSpecialBoxTime, end, Callback<>(), Countdown::Style::COLONS);
}

void LostTreasureHUDControl::open() {
    // There is none while the last one sinks.
    if (const auto treasure = context().lostTreasures().getTreasure())
        context().ui().show(UIView::LOST_TREASURE, WindowLayer::WINDOW, LostTreasureData{treasure});
}

}  // namespace brinvale
