#pragma once

#include <string>

#include "client/ui/Thumbnail.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class CaptainDefinition;
class IShipWreckAndTreasureReward;
class ShipDefinition;

/// Goods in a list: an icon and an amount, which is read again whenever the list's signal comes. Its item is an
/// IShipWreckAndTreasureReward.
class WreckAndTreasureCargoItem : public BaseListController {
public:
    WreckAndTreasureCargoItem() : WreckAndTreasureCargoItem("imgItem", "lblAmount") {}
    void setSignal(const Ref<ListSignal>& signal) override;
    void setData(const Value& item) override;

protected:
    WreckAndTreasureCargoItem(std::string pictureId, std::string amountId);

    virtual void show(const IShipWreckAndTreasureReward& reward);

    Component<Image> _imgItem;
    Component<IHaveText> _lblAmount;

private:
    void showAmount();
};

/// Any reward in a list: goods, a captain with their bonus, or a ship with its figures.
class RewardRenderer : public WreckAndTreasureCargoItem {
public:
    RewardRenderer() : RewardRenderer("imgItem", "lblAmount", "lblTax") {}
    void setData(const Value& item) override;
    void destroy() override { _picture = nullptr; }

protected:
    RewardRenderer(std::string pictureId, std::string amountId, std::string sailorsId);

    virtual void showGoods(const IShipWreckAndTreasureReward& reward);
    virtual void showCaptain(const CaptainDefinition& captain);
    virtual void showShip(const ShipDefinition& ship);
    void showShipAt(const ShipDefinition& ship, int level);
    /// "default", "CAPTAIN" or "SHIP".
    virtual void showKind(const std::string& state) { view()->setCurrentState(state); }

    Component<Image> _imgBonus;
    Component<IHaveText> _lblBonusAmount;

private:
    void show(const IShipWreckAndTreasureReward& reward) override;

    Ref<Thumbnail> _picture;
    Component<IHaveText> _lblTax, _lblCapacity, _lblSlotUsage;
};

/// A reward with room for words: ships and captains have their names where goods have their amount.
class NamedRewardRenderer : public RewardRenderer {
public:
    NamedRewardRenderer() : RewardRenderer("imgReward", "lblAmountOrName", "lblSailors") {}

protected:
    void label(const std::string& text, int color);

private:
    void showCaptain(const CaptainDefinition& captain) override;
    void showShip(const ShipDefinition& ship) override;
};

}  // namespace brinvale
