/*
 * What the fleet views share: opening and closing on the map, scrolling to a ship, naming a
 * destination's state, and the rules for hurrying or cancelling a voyage. The price, its text and
 * the purchase all go through speedUpPrice(), which works out the cost from the time remaining at
 * the moment of the call, so no price is stored that could grow stale. The free functions keep no
 * state of their own and read the ship and the game context anew.
 */
#include "client/ui/control/fleet/FleetPieces.h"

#include "base/Error.h"
#include "base/Numbers.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractorModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/screens/ICityView.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/StarsFil.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void FleetView::init() {
    bind("btnClose", _btnClose);
    bind("lstShips", _lstShips);
    bind("grpRoot", _grpRoot);
    bind("lblCapacity", _lblCapacity);
    addTrait(make<InvisibleOnBuilder>());
    addTrait(make<HideOnScreenSwitch>());
}

void FleetView::start() {
    BaseViewController::start();
    // With the city on screen the window closes by a trigger of zero seconds instead of from
    // within start(). Neither the sound nor startOnMap() comes then, so a subclass's close() must
    // cope with startOnMap() never having run.
    if (const ICityView* city = context().cityView(); city && city->isRendered())
        return context().synchronizedTime().addTrigger(on<&FleetView::close>(this), 0);
    playFx(FxKey::UI_OPEN);
    startOnMap();
}

void FleetView::close() {
    if (auto* vessels = serviceOfRun<VesselsModel>()) vessels->setFocusOnShip();
    BaseViewController::close();
}

void FleetView::bringIntoView(const Ref<ShipModel>& ship) const {
    constexpr int SCROLL_MILLISECONDS = 300;
    ListControl& list = *_lstShips;
    // A negative index is taken as 0, which leads to the first row.
    const int index = std::max(list.dataProvider()->getItemIndex(ship), 0);
    // edge is where the row begins, counted from the start of the visible part. With a page of 600
    // for 4 rows the pitch is 150; row 5 at scroll position 200 has its edge at 550 and ends at
    // 700, so a viewport of 600 scrolls it in at the right.
    const double pitch = list.pageSize() / list.itemsPerPage(), edge = index * pitch - list.scrollPosition();
    if (edge < 0 || edge + pitch > list.viewportSize())
        list.scrollToItem(index, SCROLL_MILLISECONDS, edge < 0 ? ListControl::LEFT : ListControl::RIGHT);
}

FleetLoad FleetLoad::deliveredBy(const ShipModel& ship, const MapLocationModel& place) {
    if (place.errandKind() == Errand::CREW) return {ObjectType::SAILOR, {}, 1.0 * ship.sailorsUsed()};
    return {ObjectType::MATERIAL, place.materialId(), 1.0 * ship.capacityUsed()};
}

std::string destinationState(const MapLocationModel* place) {
    if (!place) return "EMPTY";
    switch (place->objectType()) {
        case ObjectType::UPGRADEABLE:
        case ObjectType::MARKETPLACE:
        case ObjectType::DEALER:
            return "DESTINATION";
        case ObjectType::SHIPWRECK:
        case ObjectType::SHIPTREASURE:
            return "SHIPWRECK";
        case ObjectType::CONTRACTOR:
            return "CONTRACTOR";
        case ObjectType::SOCIAL_CONTRACTOR:
            return "SOCIAL";
        case ObjectType::GLOBAL_CONTRACTOR:
            return "GLOBAL";
        case ObjectType::OUTPOST:
            return "OUTPOST";
        default:
            // A new kind of destination needs a case above before a card can show it.
            throw Error("The fleet's cards have no state for a " + std::string(place->objectType().toString()));
    }
}

bool isContractOfRandomFriend(const MapLocationModel* place) {
    // The cast gives null for a null place too, so no place counts as no such contract.
    const auto* contract = dynamic_cast<const SocialContractorModel*>(place);
    return contract && contract->contractorType() == SocialContractorType::RANDOM_FRIEND;
}

std::int32_t totalCapacity(const std::vector<Ref<ShipModel>>& ships) {
    double total = 0;
    for (const auto& ship : ships) total += ship->capacity();
    return toInt32(total);
}

void showShipStars(Group& row, const ShipModel& ship) {
    constexpr int MOST_SIDE_BY_SIDE = 6;  // more of them overlap
    const int levels = ship.totalLevels();
    fillWithMultiTexture(row, 1, levels > MOST_SIDE_BY_SIDE ? -5 : 2, levels).fill(ship.upgradeLevel(), 0);
}

std::int32_t speedUpPrice(const ShipModel& ship) {
    // The place is tested for null before it is asked anything. The 0 also tells speedUpShip()
    // that there is nothing to buy.
    if (!isUnderWay(ship) || !ship.mapLocation() || !ship.mapLocation()->speedupable()) return 0;
    return BussinessEquation::getShipSpeedupCost(
        toInt32(getTimeRemaining(ship, context().synchronizedTime().timestamp())));
}

std::string speedUpText(const ShipModel& ship) {
    return context().playerModel().getGemsTextByCheckIsFree(toText(speedUpPrice(ship)));
}

void speedUpShip(ShipModel& ship) {
    playFx(FxKey::SPEED_UP);
    const std::int32_t price = speedUpPrice(ship);
    if (price <= 0) return;
    const Callback<> purchase = on(&ship, "speedUp", [&ship] {
        // The price is worked out again when the purchase runs, since time passes while the player
        // decides. The ship may have arrived by then, and no command is sent.
        if (const std::int32_t left = speedUpPrice(ship); left > 0) SpeedupShipCommand(ship, left);
    });
    if (context().playerModel().checkIsFreeGems()) return purchase();
    payWithGems(price, UIView::FLEET_OVERVIEW.modelName(), purchase);
}

bool canCallBack(const ShipModel& ship) {
    return isUnderWay(ship) && ship.canCancel(context().synchronizedTime().timestamp());
}

void callBack(ShipModel& ship) {
    playFx(FxKey::UI_CLICKED);
    // Asked again at the press, because the time for cancelling may have run out since the button
    // was shown.
    if (canCallBack(ship)) CancelShipCommand{ship};
}

}  // namespace brinvale
