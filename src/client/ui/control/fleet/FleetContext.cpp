/*
 * Holds what the parts of the fleet bar share: the active ships, the current offer, slot use and
 * the selected ship. Changes come in from the clock and from the vessels and offers models, and go
 * out as signals such as onTick, onCaptain and onSortNeeded. newItems() rebuilds the ships and the
 * slot numbers, so slotsText() and the check for ships that can be called back work on what its
 * last call found. The offer is chosen apart from that, when the offers change.
 */
#include "client/ui/control/fleet/FleetContext.h"

#include <algorithm>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/enum/SourceType.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/FxKey.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/fleet/FleetPieces.h"
#include "client/ui/control/pieces/KeepPlaces.h"
#include "client/ui/control/pieces/ShipActions.h"

namespace brinvale {

namespace {

/// A chest goes before a merchant's ship, and that before a vintage one; of two of a kind, the older.
Ref<ShipModel> offerForFleetBar() {
    // The outer loop runs over the kinds and the inner one over the ships, so the kind outweighs
    // the place in the list: a chest listed third still beats a merchant listed first. Only ships
    // at the docks count.
    const OffersModel& offers = context().offersModel();
    for (const auto kind : {SourceType::ITEMS_OFFER, SourceType::MERCHANT_OFFER, SourceType::VINTAGE_OFFER})
        for (const auto& ship : offers.getShips()) {
            if (ship->sourceType() != kind || ship->state() != ShipModel::AT_DOCKS) continue;
            // A chest ship without cargo is passed over. The listener for added cargo in init()
            // makes the choice again once it arrives.
            if (kind != SourceType::ITEMS_OFFER || offers.getCargoByObjectId(ship->objectId())) return ship;
        }
    return nullptr;
}

}  // namespace

void FleetContext::init() {
    context().synchronizedTime().addTrigger(on<&FleetContext::tick>(this), 1, true);
    using Notice = VesselsModelEvent;
    for (const auto type : {Notice::CAPTAIN_UNASSIGN, Notice::CAPTAIN_ASSIGNED, Notice::CAPTAIN_ADDED,
                            Notice::CAPTAIN_SOLD, Notice::CAPTAIN_CONSUMED})
        context().vesselsModel().addEventListener(type, on<&FleetContext::onCaptainsChanged>(this));
    for (const auto type : {OffersModelEvent::SHIP_STATE_CHANGED, OffersModelEvent::ITEMS_OFFER_CARGO_ADDED})
        context().offersModel().addEventListener(type, on<&FleetContext::chooseOffer>(this));
    // The listeners tell only of changes, so an offer that is already there has to be picked up
    // here.
    chooseOffer();
}

// Refreshes the stored ships and slot numbers as well as building the list. The offer, if there is
// one, is put before the sorted ships, and keepPlaces() then gets the items with those seen
// before.
Value::List FleetContext::newItems(const Value::List& seen) {
    const VesselsModel& vessels = context().vesselsModel();
    _activeShips = vessels.getShips(true);
    sortShips(_activeShips, FleetOrder::BAR, context().synchronizedTime().timestamp());
    _usedSlots = vessels.getSlotUsage();
    _availableSlots = context().gameValue().shipSlots();
    // Needs the new ships from above; run earlier, it would judge the old ones.
    watchCancelable();

    Value::List items;
    if (_offer) items.emplace_back(_offer);
    items.insert(items.end(), _activeShips.begin(), _activeShips.end());
    keepPlaces(items, seen);
    // Added after keepPlaces(), so that EMPTY stays at the end.
    if (_usedSlots <= _availableSlots) items.emplace_back(EMPTY);
    return items;
}

std::string FleetContext::slotsText() const {
    return Utils::formatNumber(_usedSlots) + "/" + Utils::formatNumber(_availableSlots);
}

void FleetContext::setSelected(const Ref<ShipModel>& ship) {
    // The new ship is stored before the signal goes out, so listeners already find it. Selecting
    // the same ship again is silent.
    if (std::exchange(_selected, ship) != ship) onSelected.dispatch();
}

// Captains may be there without a tavern, and they are enough to show the bar.
bool FleetContext::showCaptainBar() {
    return context().buildablesModel().tavernBuilt() || context().vesselsModel().captainCount() > 0;
}

void FleetContext::addShip() {
    playFx(FxKey::UI_CLICKED);
    openShopForAnotherShip();
}

void FleetContext::tick() {
    watchCancelable();
    onTick.dispatch();
}

// Whether a ship can be called back may change with time alone, so this runs on each tick as well
// as after a rebuild. The width signal goes out only when the answer flips, not at every tick.
void FleetContext::watchCancelable() {
    const bool isAny = std::ranges::any_of(_activeShips, [](const auto& ship) { return canCallBack(*ship); });
    if (std::exchange(_isAnyCancelable, isAny) != isAny) onWidthChange.dispatch();
}

void FleetContext::onCaptainsChanged() {
    onCaptain.dispatch();
    onWidthChange.dispatch();
}

// Asks for a new sort even if the choice is the same as before or there is no offer at all, since
// a lost offer has to leave the bar too.
void FleetContext::chooseOffer() {
    _offer = offerForFleetBar();
    if (_offer)
        log.info("Current offer is {0}", {_offer->sourceType()});
    else
        log.info("No offer is active.");
    onSortNeeded.dispatch();
}

}  // namespace brinvale
