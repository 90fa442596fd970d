#pragma once

#include <array>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/pieces/LevelStars.h"
#include "client/ui/control/ship/ShipData.h"

namespace brinvale {

class ShipGauge;
class Thumbnail;
struct PriceDefinition;

/// Raises crew and capacity of a ship together, a level at a time, for materials or for gems.
class ShipUpgradeMenu : public ViewController<ShipWindowData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const ShipWindowData& data) override;
    void render();
    void showOffer(const PriceDefinition& price);
    void showLastLevel();
    void onStockChanged();

    ShipModel& ship() const { return *data().ship; }
    /// Of the next level; nullptr when there is none to be had.
    const PriceDefinition* price() const;
    void onBuy();
    void onGemBuy();
    void buy(bool forGems);
    void onOk();
    void share();

    Component<IHaveText> _lblTitle, _lblShipName, _lblDefId, _lblSlotUsage, _lblXp, _lblGem, _lblFlavourText;
    Component<IHaveInteraction> _btnBuy, _btnGemBuy, _btnShare, _btnOk;
    Component<Image> _imgShip;
    Component<Group> _grpStars;
    Component<ISpineUIControl> _spineUpgradeShip;
    std::array<Ref<ShipGauge>, 2> _gauges;
    LevelStars _stars;
    Ref<Thumbnail> _picture;
};

}  // namespace brinvale
