#pragma once

#include <optional>

#include "client/ui/BaseViewController.h"
#include "client/ui/StarsFil.h"
#include "client/ui/control/ship/ShipData.h"

namespace brinvale {

class Thumbnail;

/// Hangs over a ship at its berth: sail, upgrade, captain, depot. A level that takes effect meanwhile is seen to rise,
/// star by star.
class ShipContextMenu : public ViewController<ShipWindowData> {
public:
    static constexpr double UPGRADE_STAR_ANIMATION_TIME = 0.8;  // seconds

    void init() override;
    void start() override;
    void stop() override;

    // The guide presses these for the player.
    Component<IHaveInteraction> btnSail, btnUpgrade;

private:
    void setData(const ShipWindowData& data) override;
    void showCaptain();
    void showValues();
    void refreshDepotButton();
    void refreshHint();
    bool isWeakest() const;

    void awaitNextStar();
    void fillNextStar();

    void toDepot();
    void sail();
    void upgrade();
    void openTavern();

    Component<IHaveText> _lblName, _lblTax, _lblCapacity, _lblSlotUsage, _lblNameCaptain, _lblProgress;
    Component<IHaveInteraction> _btnDepot, _btnDepotMarked, _btnAdd, _btnSwitch, _btnInteraction;
    Component<Group> _grpStars;
    Component<Image> _imgCaptain;
    Component<IBaseControl> _grpBackground, _tooltipPermaSail;

    Ref<ShipModel> _ship;
    std::int32_t _sailorsLevel = 0, _capacityLevel = 0;  // as shown
    bool _isMarked = false;
    std::optional<StarsFil> _stars;
    Ref<Thumbnail> _portrait;
};

}  // namespace brinvale
