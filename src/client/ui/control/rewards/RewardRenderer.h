#pragma once

#include <string>

#include "client/ui/Thumbnail.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class CaptainDefinition;
class IShipWreckAndTreasureReward;
class ShipDefinition;

/// A reward in a list: an icon with its amount, a captain with their bonus, or a ship with its figures.
class RewardRenderer : public BaseListController {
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

    Component<Image> _imgItem;
    Component<IHaveText> _lblAmount;

private:
    void load(Thumbnail::Kind kind, const std::string& texture);

    Ref<Thumbnail> _picture;
    Component<Image> _imgBonus;
    Component<IHaveText> _lblBonusAmount, _lblTax, _lblCapacity, _lblSlotUsage;
};

}  // namespace brinvale
