/*
 * Fills two windows that the map opens when a tapped place can't take a ship. The first explains
 * what the chosen ship lacks and follows the ship and captain events: it either repaints or closes
 * and hands the place back to the map as a new tap. The second is driven by a repeating trigger
 * and works out time and price anew from the synchronized clock whenever they are needed, so
 * neither is stored.
 */
#include "client/ui/control/map/DestinationNotices.h"

#include "base/Numbers.h"
#include "client/command/map/MapCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/utils/Utils.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/map/ShipFit.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/GemPayment.h"

namespace brinvale {

void DestinationUnableToVisit::init() {
    bind("lblTitle", _lblTitle);
    bind("lblLine1", _lblLine1);
    bind("lblLine2", _lblLine2);
    bind("lblLine3", _lblLine3);
    bind("imgShip", _imgShip);
    addTrait(KeyboardTrait::closing({"btnOk"}));
}

void DestinationUnableToVisit::start() {
    ViewController::start();
    // A captain coming or going can change the result as well as another ship can, so the three
    // events share one handler.
    for (const auto type : {VesselsModelEvent::SEND_SHIP_CHANGED, VesselsModelEvent::CAPTAIN_ASSIGNED,
                            VesselsModelEvent::CAPTAIN_UNASSIGN})
        mapListener(context().vesselsModel(), type, on<&DestinationUnableToVisit::onChoiceChanged>(this));
}

void DestinationUnableToVisit::stop() {
    _shipPicture = nullptr;
    ViewController::stop();
}

void DestinationUnableToVisit::setData(const PlaceData& data) {
    playFx(FxKey::UI_OPEN);
    NotificationModel& badges = context().notificationModel();
    if (badges.hasNotification(*data.location)) badges.removeNotification(*data.location);
    fill();
}

void DestinationUnableToVisit::onChoiceChanged() {
    MapScreenUIControl& map = *MapScreenUIControl::current();
    // A reference of its own keeps the place alive past close(), as handleClick() takes a bare
    // pointer.
    const Ref<MapLocationModel> place = data().location;
    // This is also false when no ship is chosen any more, so fill() isn't reached from here
    // without one.
    if (map.locationUnreachable(*place)) return fill();
    // Must come before the new tap: while this window is shown, handleClick() would find the same
    // place open already and return.
    close();
    map.handleClick(place.get());
}

// Needs a chosen ship, since the pointer is dereferenced unchecked. The map opens this window just
// for a place that locationUnreachable() has refused, which implies a ship.
void DestinationUnableToVisit::fill() {
    const MapLocationModel& place = *data().location;
    const ShipModel& ship = *shipChosenToSend();
    const ShipFit fit(ship, place);
    _lblTitle->setText(localized(place.nameLoc()));
    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());

    // Size is judged before crew. A ship that is too small and also lacks sailors gets "SLOTS"
    // with its capacity, sailors and slot usage; one that is large enough gets the sailors needed
    // against its crew.
    setState(fit.isLargeEnough ? "default" : "SLOTS");
    _lblLine1->setText(toText(fit.isLargeEnough ? fit.sailorsNeeded : ship.capacity()));
    _lblLine2->setText(toText(fit.isLargeEnough ? fit.crew : ship.sailors()));
    _lblLine3->setText(toText(ship.slotUsage()));
}

void DestinationRefreshing::init() {
    bindOptional("lblTitle", _lblTitle);
    bind("lblRefreshTime", _lblRefreshTime);
    bind("lblCost", _lblCost);
    bind("btnSpeedup", _btnSpeedup);
    bind("imgMaterial", _imgMaterial);
    addTrait(KeyboardTrait::closing());
}

void DestinationRefreshing::start() {
    ViewController::start();
    mapButton(_btnSpeedup, on<&DestinationRefreshing::speedUp>(this));
}

void DestinationRefreshing::stop() {
    if (auto* clock = serviceOfRun<SynchronizedTime>()) clock->removeTrigger(on<&DestinationRefreshing::update>(this));
    ViewController::stop();
}

void DestinationRefreshing::setData(const PlaceData& data) {
    if (_lblTitle) _lblTitle->setText(localized(data.location->nameLoc()));
    _imgMaterial->setSkin(materialIcon(data.location->materialId()));
    // Added before the first update(), which closes the window if the time is already over. In the
    // other order the trigger would be added after stop() had removed it, and would go on ticking.
    context().synchronizedTime().addTrigger(on<&DestinationRefreshing::update>(this), 1, true);
    update();
}

// Zero or negative once the end has passed; update() takes both as the signal to close.
std::int32_t DestinationRefreshing::secondsLeft() const {
    return toInt32(static_cast<double>(data().location->refreshEndTime() - context().synchronizedTime().timestamp()));
}

std::int32_t DestinationRefreshing::cost() const { return BussinessEquation::getRefreshSpeedupCost(secondsLeft()); }

void DestinationRefreshing::update() {
    if (secondsLeft() <= 0) return close();
    _lblRefreshTime->setText(Utils::createEventTimeString(0, secondsLeft()));
    _lblCost->setText(toText(cost()));
}

void DestinationRefreshing::speedUp() {
    // The price shown may be up to one tick old, so it is worked out again. At 0 there is nothing
    // to pay and no question is asked.
    if (cost() > 0) payWithGems(cost(), id().modelName(), on<&DestinationRefreshing::pay>(this));
}

/// Time has passed while the player was asked: the price may have fallen, or the site be full again.
void DestinationRefreshing::pay() {
    playFx(FxKey::UI_CLICKED);
    // The command gets the price of this moment, not the one the player was asked about. The
    // window closes whether or not anything was bought.
    if (cost() > 0) SpeedupRefreshDestinationCommand{cost(), dynamic_cast<UpgradeableModel&>(*data().location)};
    close();
}

}  // namespace brinvale
