/*
 * Runs the ships that bring offers to the harbour, from the login reply until they are out at sea.
 * A chosen offer is put on the clock and gets its ship through addShip, which listens to the ship
 * and seeks a berth for it. From then on the ship's state changes steer the rest:
 * onShipStateChanged frees the berth, passes it to a waiting ship and takes departed ships out of
 * the shared _ships. read has to run first, because it sets the clock and builds the berths that
 * the other methods use.
 */
#include "client/model/offers/OffersModel.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/PathDefinitions.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/SourceType.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/vessels/ShipDock.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

void OffersModel::read(const XmlNode& reply) {
    _clock = refOf(&context().synchronizedTime());
    // Berths come before ships, since addShip tries to assign one at once.
    initShipDocks();
    initMerchantShips(reply);
    initItemOffer(reply);
    switchVintageOffer(false);
}

void OffersModel::initShipDocks() {
    for (const auto& berth : context().definitions().listOf<ShipOfferPathDefinition>(ObjectType::SHIP_OFFER_PATH))
        if (berth->path()) _shipDocks.push_back(make<ShipDock>(*berth, berth->offerType()));
}

// Creates the ship of an offer and queues it for a berth. Returns null when the ship's definition
// is unknown, which announce accepts.
Ref<ShipModel> OffersModel::addShip(std::string_view sourceType, const std::string& shipDefId,
                                    const std::string& offerId, std::int64_t created) {
    const auto definition = context().definitions().getDefinition<ShipDefinition>(ObjectType::SHIP, shipDefId);
    if (!definition) return nullptr;
    const bool isMerchant = sourceType == SourceType::MERCHANT_OFFER;
    const bool bringsChest = sourceType == SourceType::ITEMS_OFFER;
    // The prefix keeps ships of one definition apart by kind: a ship "sloop" becomes
    // "merchant_sloop" or "items_sloop". The offer's id is not part of it.
    const std::string objectId = (isMerchant ? "merchant_" : bringsChest ? "items_" : "vintage_") + shipDefId;
    const auto ship =
        make<ShipModel>(definition, objectId, definition->startLevel(), definition->startLevel(), sourceType);
    // Set before the listener is added, so this first change doesn't reach onShipStateChanged,
    // which would seek a berth for a ship not yet in _ships.
    ship->setPending();
    ship->setOfferId(offerId);
    ship->setOfferCreated(created);
    if (isMerchant) ship->setScale(1.2);

    ship->addEventListener(ShipModelEvent::STATE_CHANGED, on<&OffersModel::onShipStateChanged>(this));
    if (bringsChest)
        ship->addEventListener(ShipModelEvent::SAILING_TO_DOCKS_FINISHED,
                               on<&OffersModel::onSailingToDocksFinished>(this));
    _ships.push_back(ship);
    // Comes last, so that a state change caused by getting a berth finds the listeners in place
    // and the ship in the list.
    ShipDock::tryToAssignArrivalDock(*ship, _shipDocks);
    return ship;
}

// A vintage offer ends at a fixed date, the other two a set time after they began: created at 1000
// with 3600 to run gives 4600. An offer whose definition is unknown gives 0.
std::int64_t OffersModel::getEndTime(const ShipModel& ship) const {
    const DefinitionsDatabase& definitions = context().definitions();
    if (ship.sourceType() == SourceType::VINTAGE_OFFER) {
        const auto offer = definitions.getDefinition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, ship.offerId());
        return offer ? offer->endTime() : 0;
    }
    if (ship.sourceType() == SourceType::MERCHANT_OFFER) {
        const auto offer =
            definitions.getDefinition<MerchantOfferDefinition>(ObjectType::MERCHANT_OFFER, ship.offerId());
        return offer ? ship.offerCreated() + offer->offerTime() : 0;
    }
    if (ship.sourceType() != SourceType::ITEMS_OFFER) return 0;
    const auto offer = definitions.getDefinition<ItemsOfferDefinition>(ObjectType::ITEMS_OFFER, ship.offerId());
    return offer ? ship.offerCreated() + offer->duration() : 0;
}

void OffersModel::announce(const Ref<ShipModel>& ship) {
    if (!ship) return;
    ship->addEventListener(ShipModelEvent::SAILING_TO_DOCKS_FINISHED, on<&OffersModel::ringFor>(this));
    dispatchEvent(OffersModelEvent(OffersModelEvent::SHIP_ADDED, ship));
}

void OffersModel::ringFor(const Event& event) {
    const ShipModel& ship = *static_cast<ShipModel*>(event.target);
    playFx(ship.sourceType() == SourceType::ITEMS_OFFER ? FxKey::ITEM_OFFER : FxKey::SHIP_OFFER);
}

void OffersModel::onShipStateChanged(const Event& event) {
    // Holds a reference for the whole call, because the AT_SEA case erases the ship from _ships.
    const Ref<ShipModel> ship = refOf(static_cast<ShipModel*>(event.target));
    ShipDock* const dock = ship->dock();
    switch (ship->state()) {
        case ShipModel::PENDING:
            ShipDock::tryToAssignArrivalDock(*ship, _shipDocks);
            break;
        case ShipModel::FROM_DOCKS:
            if (dock) dock->setDepartingShip(ship.get());
            break;
        case ShipModel::TO_DEPOT:
            passOn(dock);
            break;
        case ShipModel::AT_SEA:
            if (dock) dock->setDepartingShip(nullptr);
            // The ship leaves the list before passOn searches it for ships that wait. Listeners
            // hear SHIP_REMOVED first and then the SHIP_STATE_CHANGED below.
            std::erase(_ships, ship);
            ship->removeEventListener(ShipModelEvent::STATE_CHANGED, on<&OffersModel::onShipStateChanged>(this));
            dispatchEvent(OffersModelEvent(OffersModelEvent::SHIP_REMOVED, ship));
            passOn(dock);
            break;
        case ShipModel::IDLE:
        case ShipModel::TO_DOCKS:
        case ShipModel::AT_DOCKS:
            break;
    }
    dispatchEvent(OffersModelEvent(OffersModelEvent::SHIP_STATE_CHANGED, ship));
}

void OffersModel::passOn(ShipDock* dock) {
    if (!dock) return;
    // The berth has to be cleared before waiting ships are checked against it.
    dock->setArrivingShip(nullptr);
    ShipDock::checkPendingShips(*dock, _ships);
}

void OffersModel::sendAway(std::string_view sourceType) {
    // A copy, because departing ships may be erased from _ships on the way. Ships not at the docks
    // are passed over.
    const auto ships = _ships;
    for (auto ship = ships.rbegin(); ship != ships.rend(); ++ship)
        if ((*ship)->sourceType() == sourceType && (*ship)->state() == ShipModel::AT_DOCKS) (*ship)->setSailFromDocks();
}

// Turns a server second into the delay that the clock takes: time 1000 at 940 gives 60. A time
// already past gives a negative delay.
void OffersModel::at(std::int64_t time, const Callback<>& callback) {
    _clock->addTrigger(callback, static_cast<double>(time - _clock->timestamp()));
}

void OffersModel::buyOffer(ShipModel& ship) {
    // The bought ship sets off before endMerchantOffer brings the next one, which may need the
    // same berth.
    if (ship.state() == ShipModel::AT_DOCKS) ship.setSailToDepot(false);
    // A ship that is bought after its time has nothing to do with the merchant who came next.
    if (ship.sourceType() == SourceType::MERCHANT_OFFER && _merchantOffer && _merchantOffer->defId() == ship.offerId())
        endMerchantOffer();
}

void OffersModel::onDispose() {
    for (const auto& ship : _ships) ship->dispose();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
