/*
 * Turns a player's wish about a ship into a command, a window or a change of screen, chosen by the
 * ship's state or by what the fleet has to offer. The functions keep nothing between calls.
 * Windows get a counted reference to the ship or cargo, not the plain one that came in.
 */
#include "client/ui/control/pieces/ShipActions.h"

#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/ClaimCommands.h"
#include "client/config/GameContext.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/map/MapLocationModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "client/ui/control/ship/ShipData.h"
#include "client/ui/control/shop/ShopData.h"
#include "client/ui/control/tavern/TavernData.h"

namespace brinvale {

bool isChest(const ShipCargoModel& cargo) {
    return cargo.mapLocation() && cargo.mapLocation()->errandKind() == Errand::SALVAGE;
}

void collectCargo(ShipCargoModel& cargo, const Callback<>& onBooked, int chestLayer) {
    if (isChest(cargo)) {
        const bool isWreck = cargo.mapLocation()->objectType() == ObjectType::SHIPWRECK;
        // Nothing is booked yet at this point: the callback travels with the cargo to the window.
        context().ui().show(isWreck ? UIView::SHIPWRECK_CARGO : UIView::SHIPTREASURE_CARGO, chestLayer,
                            CargoChestData{refOf(&cargo), onBooked});
    } else {
        playFx(FxKey::SHIP_CARGO_CLICK);
        // The claim goes first, then the change made from the cargo's gain, and the callback last,
        // so that the caller finds the cargo already booked.
        ClaimShipCargoCommand{&cargo};
        ResourcesAndXpChangeCommand{cargo.gain()};
        onBooked();
    }
}

void openShipUpgrade(ShipModel& ship) {
    if (ship.definition().separatedUpgrade())
        context().ui().show(UIView::SHIP_TOKEN_UPGRADE_MENU, WindowLayer::WINDOW, ShipWindowData{refOf(&ship)});
    else
        context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, ShopShipsConfig{.details = refOf(&ship)});
}

void showShip(ShipModel& ship) {
    const bool isUnderWay = ship.state() == ShipModel::FROM_DOCKS || ship.state() == ShipModel::AT_SEA;
    // A pending ship is neither under way nor in the harbour: the map opens with its fleet
    // overview, but is not moved to the ship.
    const bool isInHarbour = !isUnderWay && ship.state() != ShipModel::PENDING;
    // Read before the switch to the city, as the ship's menu is told below whether the player was
    // in town already.
    const bool isInTown = context().cityView()->isRendered();
    if (isInHarbour) {
        if (!isInTown) context().sharedDispatcher().goToCity.dispatch();
    } else {
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        if (auto* map = MapScreenUIControl::current()) map->showFleetOverview();
    }
    // The tap that asks for it ends in this frame, and would count as one beside the ship.
    context().synchronizedTime().nextFrame(on(&ship, "show", [&ship, isInHarbour, isInTown, isUnderWay] {
        if (isUnderWay) context().vesselsModel().setFocusOnShip(ship.objectId());
        // The screen is looked up when the frame comes, since the switch above may have only just
        // brought it. Without a city screen nothing is shown.
        if (auto* city = CityScreenUIControl::current(); city && isInHarbour) city->showShip(ship, isInTown);
    }));
}

void openTavernFor(ShipModel& ship) {
    // A ship that has a captain offers a choice even when no other is free, since that one can be
    // dismissed.
    const bool hasChoice = ship.captain() || context().vesselsModel().unassignedCaptainCount() > 0;
    context().ui().show(UIView::TAVERN, WindowLayer::WINDOW,
                        TavernData{hasChoice ? TavernState::CHOOSE_CAPTAIN : TavernState::CAPTAINS, refOf(&ship)});
}

void openShopForAnotherShip() {
    const bool hasSpareShip = context().vesselsModel().getInActiveShipsCount() > 0;
    context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW,
                        ShopShipsConfig{hasSpareShip ? ShopShipsState::MY_SHIPS : ShopShipsState::SHIPS});
}

}  // namespace brinvale
