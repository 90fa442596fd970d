/*
 * Drives two small panels of the map: the card of the ship chosen for sending, and a one-line
 * hint. The card is filled in full by setData; after that, events of the fleet model refresh just
 * its captain or its level figures, read afresh from data(). The hint follows the UI service's
 * show and hide events, and asks the map's control whether it has to make way.
 */
#include "client/ui/control/map/SendShipInfo.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CaptainFacts.h"
#include "client/ui/control/pieces/ShipActions.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"

namespace brinvale {

void SendShipInfo::init() {
    bind("lblShipName", _lblShipName);
    bind("imgShip", _imgShip);
    bind("lblPeople", _lblPeople);
    bind("lblSize", _lblSize);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("imgCaptain", _imgCaptain);
    bind("lblCharge", _lblCharge);
    // The captain's name and info line may be absent from a layout, so showCaptain tests both
    // labels before it writes to them.
    bindOptional("lblName", _lblName);
    bind("imgBonus", _imgBonus);
    bind("lblBonusAmount", _lblBonusAmount);
    bindOptional("lblInfo", _lblInfo);
    bind("btnAdd", _btnAdd);
    bind("btnSwitch", _btnSwitch);
}

void SendShipInfo::start() {
    ViewController::start();
    // Adding and switching share one handler, since the tavern opens for the ship, whether it has
    // a captain or not.
    mapButton(_btnAdd, on<&SendShipInfo::openTavern>(this));
    mapButton(_btnSwitch, on<&SendShipInfo::openTavern>(this));
    for (const auto type : {VesselsModelEvent::CAPTAIN_ASSIGNED, VesselsModelEvent::CAPTAIN_UNASSIGN})
        mapListener(context().vesselsModel(), type, on<&SendShipInfo::updateCaptain>(this));
    mapListener(context().vesselsModel(), VesselsModelEvent::SHIP_LEVEL_CHANGED, on<&SendShipInfo::updateLevel>(this));
}

void SendShipInfo::stop() {
    _shipPicture = _captainPicture = nullptr;
    ViewController::stop();
}

// updateLevel and updateCaptain read data() and not the parameter, so data() must already return
// the new ship when this runs.
void SendShipInfo::setData(const SendShipInfoData& data) {
    const ShipModel& ship = *data.ship;
    _lblShipName->setText(localized(ship.nameLoc()));
    _lblSlotUsage->setText(toText(ship.slotUsage()));
    updateLevel();
    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
    updateCaptain();
}

void SendShipInfo::updateLevel() {
    _lblPeople->setText(toText(data().ship->sailors()));
    _lblSize->setText(toText(data().ship->capacity()));
}

void SendShipInfo::updateCaptain() {
    // The old picture is let go first, so that none is held when the ship has lost its captain.
    _captainPicture = nullptr;
    if (const CaptainModel* captain = data().ship->captain()) return showCaptain(*captain);
    // The button to add a captain needs a source of captains: a tavern, or at least one captain
    // without a ship. With neither, the card stays in its default state.
    const bool canHaveOne = context().buildablesModel().existBuildingType(BuildingType::TAVERN) ||
                            context().vesselsModel().unassignedCaptainCount() > 0;
    setState(canHaveOne ? "ADD_CAPTAIN" : "default");
}

void SendShipInfo::showCaptain(const CaptainModel& captain) {
    setState("CAPTAIN");
    _captainPicture = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, captain.texture());
    _lblCharge->setText(toText(captain.charges()) + "x");
    if (_lblName) showCaptainName(*_lblName, captain.definition());
    showCaptainBonus(*_imgBonus, *_lblBonusAmount, captain.definition(), captain.bonusAmount());
    if (_lblInfo) _lblInfo->setText(captainBonusText(captain.bonusType(), captain.bonusObjectId()));
}

void SendShipInfo::openTavern() {
    playFx(FxKey::UI_CLICKED);
    openTavernFor(*data().ship);
}

void SendShipHint::start() {
    constexpr double FADE_SECONDS = 0.3;
    ViewController::start();
    // The line is blank until setData brings its text, so start has to run before setData.
    _lblText->setText("");
    auto* root = dynamic_cast<UIControl*>(view()->root().get());
    root->setAlpha(0);
    _fade = tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(root), 1, FADE_SECONDS, easing::quadIn);
    for (const auto event : {UIServiceEvent::SHOW_VIEW, UIServiceEvent::HIDE_VIEW})
        mapListener(context().ui(), event, on<&SendShipHint::makeRoom>(this));
}

void SendShipHint::makeRoom() {
    const auto* map = MapScreenUIControl::current();
    // Without a map control there is no place window to avoid, and the hint shows. Visibility is
    // separate from the alpha that the fade drives, so hiding the hint doesn't disturb a running
    // fade.
    view()->root()->setVisible(!map || !map->isPlaceOpen());
}

void SendShipHint::stop() {
    // The fade works on the root through a plain pointer, so it is stopped before the base class
    // ends the view.
    if (_fade) std::exchange(_fade, nullptr)->stop();
    ViewController::stop();
}

void SendShipHint::setData(const SendShipHintData& data) { _lblText->setText(localized(data.key)); }

}  // namespace brinvale
