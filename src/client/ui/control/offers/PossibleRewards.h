#pragma once

#include <string>
#include <vector>

#include "client/game/rules/GeneratedReward.h"
#include "client/ui/control/rewards/RewardRenderer.h"

// What an offered chest may hold, and the rows that show it.

namespace brinvale {

class ProductPicture;
struct ItemsOfferRewardDefinition;

/// Its amount is 0 where only the roll will tell.
class PossibleReward : public GeneratedRewardData {
public:
    explicit PossibleReward(const ItemsOfferRewardDefinition& definition);

    const std::string dropChance;  ///< as the player reads it
};

/// Gems, ships, captains, all other things, experience; then by their own order, and the larger amount first.
std::vector<Ref<PossibleReward>> sortByType(std::vector<ItemsOfferRewardDefinition> definitions);

/// Which of the products' pictures shows so many gems.
std::string gemHeapFor(std::int32_t gems);

/// The row of a PossibleReward: goods without an amount have their name in its place.
class ItemsOfferSpoilerReward : public RewardRenderer {
public:
    ItemsOfferSpoilerReward() : RewardRenderer("imgItem", "lblName", "lblTax") {}
    /// No amount changes here: the signal is the rows' own.
    void setSignal(const Ref<ListSignal>& signal) override { BaseListController::setSignal(signal); }

protected:
    void showGoods(const IShipWreckAndTreasureReward& reward) override;
    void showCaptain(const CaptainDefinition& captain) override;
    void showShip(const ShipDefinition& ship) override;
};

/// The same with a button, which tells the window the row's item.
class ItemsOfferRenderer : public ItemsOfferSpoilerReward {
public:
    ItemsOfferRenderer() { bind("btnInfo", _btnInfo); }
    void create() override;

private:
    Component<IHaveInteraction> _btnInfo;
};

/// Here ships have their names, and gems lie in heaps.
class ItemsOfferMobileRenderer : public ItemsOfferRenderer {
public:
    void setData(const Value& item) override;
    void destroy() override;

private:
    void showGoods(const IShipWreckAndTreasureReward& reward) override;
    void showShip(const ShipDefinition& ship) override;

    Ref<ProductPicture> _heap;
};

/// Fills the panel that tells more of one of them. It works on the window's own view.
class PossibleRewardInfo : public ItemsOfferSpoilerReward {
    void showKind(const std::string& state) override;
    void showCaptain(const CaptainDefinition& captain) override;
    void showShip(const ShipDefinition& ship) override;
};

}  // namespace brinvale
