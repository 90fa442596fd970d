/*
 * Fills one fleet card by switching named states on its view and writing to its labels, images and
 * stars. The ship comes in with each call and isn't kept; what lasts between calls is the
 * thumbnails and the place last pictured. The voyage and the offer each have a full update that
 * ends in their own tick, so the tick alone is enough while nothing but the clock moves on.
 */
#include "client/ui/control/fleet/FleetManagers.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/SourceType.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/fleet/FleetContext.h"
#include "client/ui/control/fleet/FleetOrder.h"
#include "client/ui/control/fleet/FleetPieces.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CaptainFacts.h"

namespace brinvale {

namespace {

// The halfway mark splits a voyage in two legs, and a ship in TO_DOCKS looks the same as one in
// PENDING.
const char* tripStateOf(const ShipModel& ship) {
    if (isUnderWay(ship)) return ship.halfwayPassed() ? "FROM_DEST" : "TO_DEST";
    return ship.state() == ShipModel::PENDING || ship.state() == ShipModel::TO_DOCKS ? "PENDING" : "AT_DOCKS";
}

}  // namespace

void TripManager::reset() {
    for (const char* state : {"default", "CANCEL_OFF", "SPEEDUP_OFF", "NO_CARGO"}) _card.setCurrentState(state);
    // A null place also forgets the pictured one, so a later voyage to the same place gets its
    // picture again.
    updateDestination(nullptr);
}

void TripManager::updateState(const ShipModel& ship) {
    _card.setCurrentState(tripStateOf(ship));
    // A ship that isn't under way shows no destination, though updateCargo still shows what it has
    // on board.
    updateDestination(isUnderWay(ship) ? ship.mapLocation() : nullptr);
    updateCargo(ship);
    _sheet.find<IBaseControl>("btnCaptain")->setEnabled(!ship.cargo());
    tick(ship);
}

void TripManager::tick(const ShipModel& ship) {
    // Both states are set before the return below, so that the buttons also go off once the ship
    // is no longer under way.
    _card.setCurrentState(canCallBack(ship) ? "CANCEL_ON" : "CANCEL_OFF");
    _card.setCurrentState(speedUpPrice(ship) > 0 ? "SPEEDUP_ON" : "SPEEDUP_OFF");
    if (!isUnderWay(ship)) return;
    const std::int64_t now = context().synchronizedTime().timestamp(), remaining = getTimeRemaining(ship, now);
    _sheet.text("lblTime", remaining > 0 ? Utils::createTimeString(0, remaining) : "");
    _sheet.fill("lblCancelTime", {Utils::createTimeString(now, ship.sentTimestamp() + ShipModel::TIME_TO_CANCEL)});
    _sheet.text("lblSpeedUp", speedUpText(ship));
}

void TripManager::updateDestination(const MapLocationModel* place) {
    const std::string kind = destinationState(place);
    // A random friend's contract changes the card's state only; the choice of picture below still
    // goes by kind.
    _card.setCurrentState(isContractOfRandomFriend(place) ? "SOCIAL_RANDOM" : kind);
    // Repeated updates for the same place keep the thumbnail. The weak reference yields null once
    // the old place is gone, so a new one at the same address isn't taken for it.
    if (place && place == _pictured.lock().get()) return;
    _pictured = weakOf(place);
    _picture = nullptr;
    if (!place || kind == "SOCIAL" || kind == "OUTPOST") return;  // the view has their marks
    const auto image = _sheet.find<Image>("imgDestination");
    // Contractors have a picture of their own; other places use their texture.
    const auto* contractor = dynamic_cast<const ContractorModel*>(place);
    _picture = contractor ? Thumbnail::into(image, Thumbnail::CONTRACTOR, contractor->picture())
                          : Thumbnail::into(image, Thumbnail::MAP_LOCATION, place->texture());
}

void TripManager::updateCargo(const ShipModel& ship) {
    const ShipCargoModel* cargo = ship.cargo();
    _card.setCurrentState(cargo ? "CARGO" : "NO_CARGO");
    if (!cargo) return;
    const auto image = _sheet.find<Image>("imgMaterial");
    const std::string kind = destinationState(cargo->mapLocation());
    // What a wreck holds stays open, so a chest and a question mark replace the sum.
    if (kind == "SHIPWRECK") return image->setSkin(uiPicture("60x49-chest-icon")), _sheet.text("lblAmount", "?");

    // XP is what remains for a contract on its way home. A DESTINATION shows the cargo's output on
    // both legs, and other kinds show what they deliver until halfway.
    FleetLoad load{ObjectType::XP, {}, 1.0 * cargo->gain().totalXp()};
    if (kind == "DESTINATION")
        load = {cargo->outputType(), cargo->outputId(), 1.0 * cargo->gain().totalAmount()};
    else if (!ship.halfwayPassed())
        load = FleetLoad::deliveredBy(ship, *cargo->mapLocation());
    image->setSkin(rewardIcon(load.type, load.defId));
    // Without an icon for the reward, a bare number would mean nothing, so the label is emptied.
    _sheet.text("lblAmount", image->skin() ? Utils::formatNumber(load.amount) : "");
}

// A null ship counts as one without a captain. The old portrait is dropped first, so that none
// outlives its captain.
void CaptainManager::update(const ShipModel* ship) {
    _portrait = nullptr;
    const CaptainModel* captain = ship ? ship->captain() : nullptr;
    if (!captain) return _card.setCurrentState(FleetContext::showCaptainBar() ? "ADD_CAPTAIN" : "CAPTAINS_OFF");
    _card.setCurrentState("CAPTAIN");
    _portrait = Thumbnail::into(_sheet.find<Image>("imgCaptain"), Thumbnail::CAPTAIN, captain->texture());
    showCaptainBonus(*_sheet.find<Image>("imgBonus"), *_sheet.find<IHaveText>("lblCaptainBonus"), captain->definition(),
                     captain->bonusAmount());
}

void ShipStatsManager::update(const ShipModel& ship) const {
    _sheet.text("lblShipName", localized(ship.nameLoc()));
    _sheet.text("lblPeople", toText(ship.sailors()));
    _sheet.text("lblSize", toText(ship.capacity()));
    _sheet.text("lblSlotUsage", toText(ship.slotUsage()));
    showShipStars(*_sheet.find<Group>("grpStars"), ship);
    // Level 3 of 5 can be upgraded, level 5 of 5 can't.
    _card.setCurrentState(ship.level() < ship.totalLevels() ? "UPGRADE_ENABLED" : "UPGRADE_DISABLED");
    // The depot button depends on how many ships the player has in total, not on this ship.
    const bool hasDepot = context().gameValue().showDepotButton(context().vesselsModel().totalShips());
    _card.setCurrentState(hasDepot ? "DEPOT_ENABLED" : "DEPOT_DISABLED");
}

// A chest is priced by its cargo, other offers by the ship's start level. A missing chest, a free
// one or a missing price gives 0, which update shows as ZERO_PRICE.
std::int32_t OfferManager::getPrice(const ShipModel& ship) {
    if (ship.sourceType() == SourceType::ITEMS_OFFER) {
        const auto chest = context().offersModel().getCargoByObjectId(ship.objectId());
        return chest && !chest->isForFree() ? chest->gemPrice() : 0;
    }
    const PriceDefinition* price = ship.getPrice(ship.definition().startLevel(), ShipLevelDefinition::BOTH);
    return price ? price->gemPrice : 0;
}

void OfferManager::update(const ShipModel& ship) const {
    const bool isVintage = ship.sourceType() == SourceType::VINTAGE_OFFER;
    const bool isChest = ship.sourceType() == SourceType::ITEMS_OFFER;
    _card.setCurrentState(isChest ? "ITEM_OFFER" : isVintage ? "VINTAGE_OFFER" : "MERCHANT_OFFER");
    const std::int32_t price = getPrice(ship);
    _card.setCurrentState(price > 0 ? "PRICE" : "ZERO_PRICE");
    _sheet.fill("lblGemsAmount", {price});
    const DefinitionsDatabase& definitions = context().definitions();
    // The offer's name goes into the label that ShipStatsManager::update also writes, so on a card
    // with both displays this one must run last. If the definition isn't found, the label keeps
    // its text.
    if (isVintage)
        if (const auto offer =
                definitions.getDefinition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, ship.offerId()))
            _sheet.text("lblShipName", localized(offer->nameLoc()));
    if (isChest)  // the ship itself isn't for sale
        if (const auto offer = definitions.getDefinition<ItemsOfferDefinition>(ObjectType::ITEMS_OFFER, ship.offerId()))
            _sheet.text("lblShipName", localized(offer->nameLoc()));
    // Sets the countdown at once instead of leaving it blank until the next tick.
    tick(ship);
}

void OfferManager::tick(const ShipModel& ship) const {
    _sheet.text("lblCountdown", Utils::createTimeString(context().synchronizedTime().timestamp(),
                                                        context().offersModel().getEndTime(ship)));
}

}  // namespace brinvale
