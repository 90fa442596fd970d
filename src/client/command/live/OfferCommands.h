#pragma once

#include <span>
#include <string_view>

#include "base/Callback.h"
#include "client/command/BaseCommand.h"

namespace brinvale {

class ItemsOfferCargoModel;
class ShipModel;
struct ItemsOfferRewardData;

// Each tells the server that an offer has begun.
struct ActivateMerchantOfferCommand : BaseCommand {
    explicit ActivateMerchantOfferCommand(std::string_view offerId);
};
struct ActivateItemsOfferCommand : BaseCommand {
    explicit ActivateItemsOfferCommand(std::string_view offerId);
};
struct ActivateVintageOfferCommand : BaseCommand {
    ActivateVintageOfferCommand(std::string_view offerId, std::string_view shipDefId);
};

/// Buys a merchant's or a vintage ship: one like it joins the fleet.
struct BuyShipsOfferCommand : BaseCommand {
    BuyShipsOfferCommand(ShipModel& offerShip, bool forGems);
};

/// Pays for the opening that has just been rolled, and tells the server at once. Ships and captains come at once, too;
/// the other rewards wait for its answer.
struct BuyItemsOfferCommand : BaseCommand {
    BuyItemsOfferCommand(ItemsOfferCargoModel& chest, std::span<const ItemsOfferRewardData> rewards,
                         const Callback<>& onConfirmed = {});
};

/// Takes those other rewards of an opening that the server has confirmed.
struct AddItemsOfferRewardsCommand : BaseCommand {
    explicit AddItemsOfferRewardsCommand(std::span<const ItemsOfferRewardData> rewards);
};

}  // namespace brinvale
