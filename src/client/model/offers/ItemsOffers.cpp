// The chests of OffersModel.

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/SourceType.h"
#include "client/model/Reply.h"
#include "client/model/events/EventsModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

// Each known offer in the reply is stored, even one that is depleted or over, because
// startsItemOffer passes over whatever _itemOffers holds. Just those still open get a ship, and a
// new offer is looked for if there are none.
void OffersModel::initItemOffer(const XmlNode& reply) {
    bool isAnyRunning = false;
    for (const XmlNode item : reply.child("items_offer").children("item")) {
        const auto definition =
            context().definitions().getDefinition<ItemsOfferDefinition>(ObjectType::ITEMS_OFFER, item.textOf("def_id"));
        if (!definition) continue;
        const auto offer = make<ItemsOfferData>(definition, reply::real(item, "seed"), reply::time(item, "created"),
                                                reply::integer(item, "count"));
        offer->updateCounts(item);
        _itemOffers.set(offer->defId(), offer);
        // Offers with no more than OFFER_TIME_GAP left count as over. With a gap of 10 and the
        // clock at 1000, an end at 1010 is skipped and one at 1011 still runs.
        if (offer->depleted() || offer->endTime() <= _clock->timestamp() + OFFER_TIME_GAP) continue;
        runItemOffer(*offer);
        isAnyRunning = true;
    }
    if (!isAnyRunning) startsItemOffer();
}

// Starts the first offer that fits and stops there. If none fits, it comes back at the earliest
// start still ahead. An offer whose event isn't active sets no such time; onEventActivated calls
// here again for those.
void OffersModel::startsItemOffer() {
    const std::int64_t now = _clock->timestamp();
    std::optional<std::int64_t> nextStart;
    for (const auto& definition : context().definitions().listOf<ItemsOfferDefinition>(ObjectType::ITEMS_OFFER)) {
        if (_itemOffers.contains(definition->defId())) continue;
        if (definition->eventId() != EventDefinition::NONE && !context().eventsModel().isActive(definition->eventId()))
            continue;
        // An end time of 0 means that the offer has no closing date.
        if (definition->endTime() != 0 && definition->endTime() <= now) continue;
        if (definition->startTime() > now) {
            if (!nextStart || definition->startTime() < *nextStart) nextStart = definition->startTime();
            continue;
        }
        const double seed = Chests::itemsOfferSeed(definition->defId(), context().playerModel().pid());
        const auto offer = make<ItemsOfferData>(definition, seed, now);
        _itemOffers.set(offer->defId(), offer);
        return announce(runItemOffer(*offer));
    }
    if (nextStart) at(*nextStart, on<&OffersModel::startsItemOffer>(this));
}

Ref<ShipModel> OffersModel::runItemOffer(const ItemsOfferData& offer) {
    // This trigger also marks the offer as running: onSailingToDocksFinished asks for it before it
    // puts out a chest.
    at(offer.endTime(), endOf(offer.defId()));
    return addShip(SourceType::ITEMS_OFFER, offer.definition().shipDefId(), offer.defId(), offer.created());
}

// The name built from the offer's id lets separately made callbacks stand for the same trigger, so
// it can be found or removed later. The id is captured by value because the callback outlives this
// call.
Callback<> OffersModel::endOf(const std::string& offerId) {
    return on(this, "endItemOffer " + offerId, [this, offerId] { endItemOffer(offerId); });
}

void OffersModel::endItemOffer(const std::string& offerId) {
    // Walks a copy, since a ship that reaches the sea is erased from _ships by onShipStateChanged.
    for (const auto& ship : std::vector(_ships)) {
        if (ship->sourceType() != SourceType::ITEMS_OFFER || ship->offerId() != offerId) continue;
        // A ship still waiting or sailing in is left alone here; it is turned round when it
        // arrives.
        if (ship->state() == ShipModel::AT_DOCKS) ship->setSailFromDocks();
        sinkChest(*ship);
    }
    _clock->removeTrigger(on<&OffersModel::startsItemOffer>(this));
}

void OffersModel::onSailingToDocksFinished(const Event& event) {
    ShipModel& ship = *static_cast<ShipModel*>(event.target);
    // It may have waited for its berth for longer than its offer ran.
    if (!_clock->hasTrigger(endOf(ship.offerId()))) return ship.setSailFromDocks();
    const auto chest = make<ItemsOfferCargoModel>(ship, _itemOffers[ship.offerId()]);
    _cargo.push_back(chest);
    dispatchEvent(OffersModelEvent(chest));
}

Ref<ItemsOfferCargoModel> OffersModel::getCargoByObjectId(std::string_view objectId) const {
    for (const auto& chest : _cargo)
        if (chest->ship()->objectId() == objectId) return chest;
    return nullptr;
}

void OffersModel::buyItemsOffer(ItemsOfferCargoModel& chest) {
    ++chest.offer().boughtCount;
    ShipModel* const ship = chest.ship();
    if (!chest.depleted() || !ship) return;
    // A depleted offer is finished early, so its end must not come up later.
    _clock->removeTrigger(endOf(chest.defId()));
    sinkChest(*ship);
    if (ship->state() == ShipModel::AT_DOCKS) ship->setSailToDepot(false);
}

void OffersModel::sinkChest(const ShipModel& ship) {
    const auto found = std::ranges::find(_cargo, &ship, &CargoModel::ship);
    if (found == _cargo.end()) return;
    // Keeps the chest alive past the erase, which drops the list's reference and invalidates the
    // iterator. The chest is off the list before claim runs.
    const Ref<ItemsOfferCargoModel> chest = *found;
    _cargo.erase(found);
    chest->claim(false);
}

}  // namespace brinvale
