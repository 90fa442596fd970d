/*
 * Turns the steps of an offer into commands whose constructors do all the work: they queue tasks
 * for the server and, where something is bought, change the local models to match. The activation
 * commands touch no model. An items offer takes two commands. BuyItemsOfferCommand charges the
 * gems and hands over ships and captains; AddItemsOfferRewardsCommand adds the rest once the
 * server has confirmed.
 */
#include "client/command/live/OfferCommands.h"

#include "client/command/Grants.h"
#include "client/command/HeartbeatCommand.h"
#include "client/command/Payment.h"
#include "client/config/GameContext.h"
#include "client/game/rules/Arrivals.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/task/RewardList.h"

namespace brinvale {

namespace {

struct ActivateMerchantOfferTask : Task {
    explicit ActivateMerchantOfferTask(std::string_view offerId) : Task("activate_merchant_offer") {
        set("def_id", offerId);
    }
};

struct ActivateItemsOfferTask : Task {
    explicit ActivateItemsOfferTask(std::string_view offerId) : Task("activate_items_offer") { set("def_id", offerId); }
};

struct ActivateVintageOfferTask : Task {
    ActivateVintageOfferTask(std::string_view offerId, std::string_view shipDefId) : Task("activate_vintage_offer") {
        set("def_id", offerId).set("item_def_id", shipDefId);
    }
};

struct BuyShipsOfferShipTask : Task {
    BuyShipsOfferShipTask(const ShipModel& ship, bool forGems) : Task("purchase") {
        set("type", ship.sourceType()).set("def_id", ship.offerId()).set("item_id", ship.defId());
        set("payment_type", paymentType(forGems));
    }
};

// The rolled rewards travel with their full amounts and the player's level, so the server learns
// here what the chest has yielded.
struct BuyItemsOfferTask : Task {
    BuyItemsOfferTask(std::string_view offerId, std::int32_t playerLevel, std::span<const ItemsOfferRewardData> rewards)
        : Task("purchase") {
        RewardList list(RewardList::Form::OBJECT_TYPE);
        for (const ItemsOfferRewardData& reward : rewards)
            list.add(reward.objectTypeStr(), reward.defId(), reward.amount);
        set("type", "items_offer").set("def_id", offerId).set("player_level", playerLevel);
        set("rewards", list.markup());
    }
};

}  // namespace

ActivateMerchantOfferCommand::ActivateMerchantOfferCommand(std::string_view offerId)
    : BaseCommand("ActivateMerchantOfferCommand") {
    addTask(ActivateMerchantOfferTask(offerId));
}

ActivateItemsOfferCommand::ActivateItemsOfferCommand(std::string_view offerId)
    : BaseCommand("ActivateItemsOfferCommand") {
    addTask(ActivateItemsOfferTask(offerId));
}

ActivateVintageOfferCommand::ActivateVintageOfferCommand(std::string_view offerId, std::string_view shipDefId)
    : BaseCommand("ActivateVintageOfferCommand") {
    addTask(ActivateVintageOfferTask(offerId, shipDefId));
}

BuyShipsOfferCommand::BuyShipsOfferCommand(ShipModel& offerShip, bool forGems) : BaseCommand("BuyShipsOfferCommand") {
    addTask(BuyShipsOfferShipTask(offerShip, forGems));
    context().vesselsModel().addShip(offerShip.defId(), offerShip.sourceType());
    // The price is still read from the offer ship below, so the ship has to outlive this call.
    context().offersModel().buyOffer(offerShip);

    // The price is that of the ship's start level. If there is none, the command ends here and
    // books neither payment nor experience.
    const PriceDefinition* price = offerShip.getPrice(offerShip.definition().startLevel(), ShipLevelDefinition::BOTH);
    if (!price) return;
    // The same forGems has filled the task's payment_type, so both sides charge the same kind of
    // price.
    payEither(forGems, price->gemPrice, price->materialPrice);
    context().playerModel().updateXp(price->xp);
}

BuyItemsOfferCommand::BuyItemsOfferCommand(ItemsOfferCargoModel& chest, std::span<const ItemsOfferRewardData> rewards,
                                           const Callback<>& onConfirmed)
    : BaseCommand("BuyItemsOfferCommand") {
    // The callback below belongs to the newest task, so nothing may be queued between these two
    // lines.
    addTask(BuyItemsOfferTask(chest.defId(), context().playerModel().level(), rewards), true);
    context().communicationStack().onLastTaskConfirmed(onConfirmed);  // before a new captain's badge is queued
    // Worked out before buyItemsOffer() gets the chest, so the charge rests on the state in which
    // the player opened it.
    if (!chest.isForFree()) context().materialModel().substractGems(chest.gemPrice());
    context().offersModel().buyItemsOffer(chest);
    // Materials are off because AddItemsOfferRewardsCommand brings them later; here they would be
    // paid twice.
    constexpr Grants NUMBERED{
        .materials = false, .captains = true, .ships = true, .shipSource = SourceType::ITEMS_OFFER};
    // Gives one per entry, whatever its amount: a captain listed with 3 is still given with 1.
    for (const ItemsOfferRewardData& reward : rewards) NUMBERED.give(reward.objectType(), reward.defId(), 1);
}

AddItemsOfferRewardsCommand::AddItemsOfferRewardsCommand(std::span<const ItemsOfferRewardData> rewards)
    : BaseCommand("AddItemsOfferRewardsCommand") {
    // Ships and captains aren't switched on, as the purchase has already handed them over.
    for (const ItemsOfferRewardData& reward : rewards)
        Grants{.xp = true, .sailors = true}.give(reward.objectType(), reward.defId(), reward.amount);
    // One heartbeat is enough, however many of the rewards are of an arriving type.
    if (std::ranges::any_of(rewards, isArriving, &ItemsOfferRewardData::objectType)) addTask(HeartbeatTask());
}

}  // namespace brinvale
