// The merchants and the vintage ships of OffersModel.

#include <algorithm>

#include "client/command/live/OfferCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/SourceType.h"
#include "client/model/Reply.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

/// The vintage offers among which to choose, and for which level.
struct VintageCandidates {
    std::vector<Ref<VintageOfferDefinition>> offers;
    // The level by which switchVintageOffer picks the item of an offer.
    std::int32_t level = 0;
    // Decides whether the server must still be told of the choice.
    bool areFromServer = false;
};

/// While the server lists offers, the player stays with those, whatever level they have reached since.
VintageCandidates vintageCandidates() {
    const DefinitionsDatabase& definitions = context().definitions();
    const PlayerModel& player = context().playerModel();
    if (!player.vintageOffers() || player.vintageOffers()->empty())
        return {definitions.listOf<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER), player.level(), false};

    // Starts from the player's level; each record with a known definition then replaces it, so the
    // last one counts for the whole list. If no record is known, the list stays empty and doesn't
    // fall back on the game data.
    VintageCandidates listed{{}, player.level(), true};
    for (const VintageOfferServerData& record : *player.vintageOffers()) {
        const auto offer = definitions.getDefinition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, record.defId);
        if (!offer) continue;
        listed.offers.push_back(offer);
        listed.level = record.level;
    }
    return listed;
}

// Counts ships in the fleet and in the museum, so handing the ship to the museum doesn't bring its
// offer back. The source restricts the count to ships from vintage offers.
bool ownsVintageShip(std::string_view defId) {
    const std::vector<std::string> source{std::string(SourceType::VINTAGE_OFFER)};
    return context().vesselsModel().getShipDefIdCount(defId, source) > 0 ||
           context().museumModel().getShipDefIdCount(defId, source) > 0;
}

}  // namespace

// Sorts the reply into merchants that are done, bought or over, and one that still runs. The done
// ones must be noted before switchMerchantOffer, which would otherwise choose them again. A
// resumed ship is not announced.
void OffersModel::initMerchantShips(const XmlNode& reply) {
    Ref<MerchantOfferDefinition> running;
    std::int64_t runsSince = 0;
    for (const XmlNode item : reply.child("merchant_offer").children("item")) {
        const auto offer = context().definitions().getDefinition<MerchantOfferDefinition>(ObjectType::MERCHANT_OFFER,
                                                                                          item.textOf("def_id"));
        if (!offer) continue;
        const std::int64_t created = reply::time(item, "created");
        // Counts an offer as over a little early. Created at 1000 with 500 to run and a gap of 10,
        // it still runs at 1490 and is over at 1491.
        const bool isOver = _clock->timestamp() > created - OFFER_TIME_GAP + offer->offerTime();
        if (reply::time(item, "purchased") > 0 || isOver) {
            _previousMerchantOffers.push_back(offer->defId());
        } else {
            running = offer;
            runsSince = created;
        }
    }
    if (running)
        runMerchantOffer(running, runsSince);
    else
        switchMerchantOffer();
}

void OffersModel::updateMerchantOnLevelup() {
    // A running merchant stays through a level-up; just an empty place is filled.
    if (!_merchantOffer) switchMerchantOffer();
}

// Takes the first enabled offer that fits the level and hasn't been here before. If there is none,
// _merchantOffer stays empty until a level-up tries again.
void OffersModel::switchMerchantOffer() {
    for (const auto& offer : context().definitions().listOf<MerchantOfferDefinition>(ObjectType::MERCHANT_OFFER)) {
        if (!offer->enabled() || !offer->fits(context().playerModel().level())) continue;
        if (std::ranges::find(_previousMerchantOffers, offer->defId()) != _previousMerchantOffers.end()) continue;
        return announce(runMerchantOffer(offer, _clock->timestamp()));
    }
}

Ref<ShipModel> OffersModel::runMerchantOffer(const Ref<MerchantOfferDefinition>& offer, std::int64_t created) {
    _merchantOffer = offer;
    // Counted from the original start, so a login doesn't prolong the offer: created at 1000 with
    // 600 to run, it ends at 1600 even if resumed at 1400.
    at(created + offer->offerTime(), on<&OffersModel::onMerchantOfferEndTime>(this));
    return addShip(SourceType::MERCHANT_OFFER, offer->shipDefId(), offer->defId(), created);
}

void OffersModel::onMerchantOfferEndTime() {
    sendAway(SourceType::MERCHANT_OFFER);
    endMerchantOffer();
}

// Serves both a purchase and the end of the time. The trigger goes first: after an early purchase
// it is still pending, and the next merchant uses the same callback. The ended offer must be noted
// before the switch, or it could be chosen again.
void OffersModel::endMerchantOffer() {
    _clock->removeTrigger(on<&OffersModel::onMerchantOfferEndTime>(this));
    if (const auto ended = std::exchange(_merchantOffer, nullptr)) _previousMerchantOffers.push_back(ended->defId());
    switchMerchantOffer();
}

// Brings the first offer open at the horizon, which lies OFFER_TIME_GAP ahead. With a gap of 10 at
// 1000, one that starts at 1008 begins now and one that ends at 1010 is passed over. If none is
// open, it waits for the earliest start.
void OffersModel::switchVintageOffer(bool dispatchAdded) {
    const std::int64_t horizon = _clock->timestamp() + OFFER_TIME_GAP;
    const VintageCandidates candidates = vintageCandidates();
    std::optional<std::int64_t> nextStart;
    for (const auto& offer : candidates.offers) {
        const VintageOfferItemDefinition* item = offer->itemFor(candidates.level);
        if (!offer->enabled() || !item) continue;
        if (offer->startTime() > horizon) {
            if (!nextStart || offer->startTime() < *nextStart) nextStart = offer->startTime();
            continue;
        }
        if (offer->endTime() <= horizon) continue;

        // Set before the ownership check, so that a player who has the ship already still gets the
        // next choice when this offer ends.
        at(offer->endTime(), on<&OffersModel::onVintageOfferEndTime>(this));
        if (ownsVintageShip(item->defId)) return;
        // Created is 0 because getEndTime reads a vintage offer's end from its definition.
        const auto ship = addShip(SourceType::VINTAGE_OFFER, item->defId, offer->defId(), 0);
        if (!candidates.areFromServer) ActivateVintageOfferCommand{offer->defId(), item->defId};
        if (dispatchAdded) announce(ship);
        return;
    }
    if (nextStart) at(*nextStart, on<&OffersModel::onVintageOfferEndTime>(this));
}

void OffersModel::onVintageOfferEndTime() {
    sendAway(SourceType::VINTAGE_OFFER);
    // Cleared before the new choice, so that vintageCandidates goes back to the game data and the
    // player's present level.
    context().playerModel().clearVintageOffers();
    switchVintageOffer(true);
}

}  // namespace brinvale
